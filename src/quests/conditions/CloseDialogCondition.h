#pragma once

#include "quests/conditions/TutorialCondition.h"

/// Met for one check after the dialog was read to its end. A step that holds one gives its dialog a button for that.
class CloseDialogCondition final : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Close the dialog.";

    bool CheckConditions() override { return std::exchange(hasAccepted, false); }
    void AcceptDialogTrigger() override { hasAccepted = true; }

    DESCRIBE(CloseDialogCondition, (TutorialCondition), ())

private:
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }

    bool hasAccepted = false;
};
