#pragma once

#include "ui/widgets/BadgableButton.h"

/// The HUD's way into the compendium. Its badge calls when a discovery waits for its reward.
class CompendiumButtonScript : public BadgableButton
{
public:
    DESCRIBE(CompendiumButtonScript, (BadgableButton), ())

private:
    bool IsBadged() const override;
};
