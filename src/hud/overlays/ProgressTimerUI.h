#pragma once

#include "engine/core/Sprite.h"
#include "hud/overlays/IProgressSource.h"
#include "hud/overlays/OffscreenIndicatorUI.h"

class BaseItemScript;
class Button;
class Image;
class Label;
class PaymentWindow;

/// The timer above work on the board: what is being made, how long it takes, and finishing it at once. When the work is
/// done and out of sight, it points there.
class ProgressTimerUI : public OffscreenIndicatorUI
{
public:
    // Its parts, of which any may be missing.
    Ref<SceneObject> progressObjects, finishedObjects;
    Ref<Label> timerLabel, itemNameLabel, limitLabel;
    Ref<Image> progressImage, finishedImage; // of the item
    Ref<Image> radialTimer;
    bool radialTimerFills = false;
    Ref<Button> expediteButton;
    Ref<SceneObject> oldExpediteButton; // shown only while finishing costs something
    Ref<Label> expediteText;
    bool showButtonOnlyIfFree = false;
    Ref<PaymentWindow> expediteWindow; // a template
    Ref<SceneObject> watchAdButton;

    void Populate(IProgressSource* progressSource, BaseItemScript* displayedItem, const std::string& uniqueNamePrefix,
                  const Sprite& overrideIcon = {});
    void UpdateUIWithItem(BaseItemScript* displayedItem, const Sprite& overrideIcon = {});
    IProgressSource* ProgressSource() const { return _progressSource; }

    void OnTap() override;
    /// Little time is left.
    bool IsFree() const;
    /// At once when it is free, else after payment.
    void InitiateExpedite();
    void WatchAd();

    DESCRIBE(ProgressTimerUI, (OffscreenIndicatorUI),
             (progressObjects, finishedObjects, timerLabel, itemNameLabel, limitLabel, progressImage, finishedImage,
              radialTimer, radialTimerFills, expediteButton, oldExpediteButton, expediteText, showButtonOnlyIfFree,
              expediteWindow, watchAdButton, InitiateExpedite, WatchAd))

protected:
    void OnLateFrame() override;

private:
    /// What the texts were made of. They change once a second, not in each frame.
    struct Written
    {
        double fullSeconds, begunSeconds;
        bool isFree;
        int uses;

        bool operator==(const Written&) const = default;
    };

    void UpdateUIWithTime();
    void WriteTexts(TimeSpan remaining, bool isFree, int uses);

    Ref<IProgressSource> _progressSource;
    Ref<BaseItemScript> _displayedItem;
    Sprite _overrideIcon;
    bool _completed = false;
    std::optional<Written> _written;
};
