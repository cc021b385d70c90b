/*
 * Shows timed work above the board and lets the player finish it early. Populate sets the source
 * and the look; from then on each late frame reads the source again, stores whether it is
 * completed, and lets that decide which parts show and whether the marker may point from the
 * border. Texts are rewritten only when the values behind them change. Finishing calls CompleteNow
 * on the source, at once when it is free, else from the payment window's callback.
 */
#include "hud/overlays/ProgressTimerUI.h"

#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "frame/util/StringUtils.h"
#include "items/model/BaseItemScript.h"
#include "progression/economy/CurrencyManager.h"
#include "store/ads/GormRewardedAds.h"
#include "store/payment/PaymentWindow.h"
#include "ui/SoundManager.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(ProgressTimerUI)

namespace
{
constexpr const char* kLocalizationKey_Limited_Label = "{0} HARVESTS LEFT";
constexpr const char* kLocalizationKey_Harvest_Now = "HARVEST NOW";
constexpr const char* kLocalizationKey_Free = "FREE";
constexpr const char* kLocalizationKey_Expedite_Title = "Complete Now";
constexpr const char* kLocalizationKey_Expedite_Question = "Complete this action now?";
constexpr const char* spendingSource = "ProgressTimerUI";

void MakeKnownAs(SceneObject& object, const std::string& name)
{
    // Reuses the name component if there is one, so populating again renames the object instead of
    // adding a second.
    auto* named = object.Find<ObjectUniqueName>();
    (named ? *named : object.Add<ObjectUniqueName>()).SetUniqueName(name);
}
}

void ProgressTimerUI::Populate(IProgressSource* progressSource, BaseItemScript* displayedItem,
                               const std::string& uniqueNamePrefix, const Sprite& overrideIcon)
{
    _progressSource = progressSource;
    // Forgetting what was written makes the next timed update write the texts again, now in the
    // new language.
    LocalizationManager::TextsChanged.Add(this, [this] { _written.reset(); });
    UpdateUIWithItem(displayedItem, overrideIcon);
    if (!uniqueNamePrefix.empty())
        MakeKnownAs(Object(), uniqueNamePrefix + "ProgressTimer");
    if (expediteButton)
        MakeKnownAs(expediteButton->Object(), uniqueNamePrefix + "ExpediteButton");
}

void ProgressTimerUI::UpdateUIWithItem(BaseItemScript* displayedItem, const Sprite& overrideIcon)
{
    // UIScript may call this again for a timer already shown; the same item and icon leave
    // everything as it is, including the completed state.
    if (displayedItem == _displayedItem && overrideIcon == _overrideIcon)
        return;
    _completed = false;
    _displayedItem = displayedItem;
    _overrideIcon = overrideIcon;
    Show(watchAdButton, false);

    // The override wins over the item's own icon; with neither, the images get an empty sprite.
    const Sprite icon = overrideIcon ? overrideIcon : displayedItem ? displayedItem->Icon() : Sprite();
    Image* const edgeIcon = edgeArrowIcon ? edgeArrowIcon->Find<Image>() : nullptr;
    for (Image* image : {progressImage.Get(), finishedImage.Get(), edgeIcon})
        if (image)
            image->sprite = icon;
    if (itemNameLabel && displayedItem)
        itemNameLabel->SetText(StringExtensions::GetLocalizedString(displayedItem->displayName));
}

void ProgressTimerUI::OnLateFrame()
{
    if (_progressSource)
        UpdateUIWithTime();
    // Needs the completed state just read from the source, and must be set before tracking, which
    // uses it to decide whether to pin the marker. The Show calls below in turn need the fresh
    // result of the tracking.
    OffscreenEnabled = _completed;
    TrackAndClampToScreen();
    Show(finishedObjects, _completed && !IsOffscreen());
    Show(progressObjects, !_completed && !IsOffscreen());
    Show(progressImage, !IsOffscreen());
}

bool ProgressTimerUI::IsFree() const
{
    // The limit is inclusive: with 30 free seconds, work with exactly 30 left is free. Without a
    // wallet or a source nothing is.
    const ::CurrencyManager* wallet = AppInterface::CurrencyManager;
    return wallet && _progressSource && _progressSource->ExpeditingEnabled() &&
           _progressSource->TimeRemaining() <= wallet->FreeExpediteTime();
}

void ProgressTimerUI::UpdateUIWithTime()
{
    const TimeSpan remaining = _progressSource->TimeRemaining();
    _completed = _progressSource->IsCompleted();
    Show(timerLabel, remaining > TimeSpan());
    if (radialTimer)
    {
        const double total = _progressSource->TotalTime().TotalSeconds();
        // With 15 of 60 seconds left this is 0.25, so the dial shows 0.25, or 0.75 if it fills up.
        // A total of 0 counts as nothing left instead of dividing by it.
        const float left = total > 0 ? std::clamp(float(remaining.TotalSeconds() / total), 0.f, 1.f) : 0;
        radialTimer->fillAmount = radialTimerFills ? 1 - left : left;
    }
    if (watchAdButton)
        Show(watchAdButton, GormRewardedAds::CanExpediteTimerWithAd(*_progressSource));

    const bool canExpedite = _progressSource->ExpeditingEnabled();
    const bool isFree = IsFree();
    Show(expediteText, canExpedite);
    Show(expediteButton, canExpedite && !_completed && (isFree || !showButtonOnlyIfFree));
    if (canExpedite)
        Show(oldExpediteButton, !_completed && !isFree);

    const double seconds = remaining.TotalSeconds();
    // 4.5 seconds gives 4 and 5, exactly 4 gives 4 and 4. Keeping both notices a change on
    // reaching a whole second as well as on passing it.
    const Written now{std::floor(seconds), std::ceil(seconds), isFree, _progressSource->UsesRemaining()};
    // Stores the new values while comparing the old ones. At first, and after a change of
    // language, the old ones are empty and so differ.
    if (std::exchange(_written, now) != now)
        WriteTexts(remaining, isFree, now.uses);
}

void ProgressTimerUI::WriteTexts(TimeSpan remaining, bool isFree, int uses)
{
    if (timerLabel)
        timerLabel->SetText(StringUtils::ToHMSString(remaining));
    if (expediteText)
        expediteText->SetText(
            StringExtensions::GetLocalizedString(isFree ? kLocalizationKey_Free : kLocalizationKey_Harvest_Now));
    // Unlimited work reports a negative number and leaves this label untouched.
    if (uses >= 0 && limitLabel)
        limitLabel->SetText(StringExtensions::GetLocalizedString(kLocalizationKey_Limited_Label, uses));
}

void ProgressTimerUI::OnTap()
{
    // The base class moves the camera there if the marker is pinned; otherwise the tap goes on to
    // the host, which is how finished work gets its tap.
    if (IsOffscreen() || _completed)
        OffscreenIndicatorUI::OnTap();
    else if (_progressSource && _progressSource->ExpeditingEnabled())
        InitiateExpedite();
}

void ProgressTimerUI::InitiateExpedite()
{
    if (!_progressSource)
        return;
    // Free work ends here, with no sound and no window.
    if (IsFree())
        return _progressSource->CompleteNow();
    ::SoundManager::Play(&::SoundManager::MenuTap);
    if (!expediteWindow)
        return;
    // The work may be gone by the time the payment is through, so the callback holds its own
    // reference to the source, not to this timer, and checks it.
    const auto complete = [source = _progressSource]
    {
        if (source)
            source->CompleteNow();
    };
    const Sprite icon = _overrideIcon ? _overrideIcon : _displayedItem ? _displayedItem->Icon() : Sprite();
    AppInterface::UIManager->CreateAndAddMenu(*expediteWindow)
        ->PopulateTimer(StringExtensions::GetLocalizedString(kLocalizationKey_Expedite_Title),
                        StringExtensions::GetLocalizedString(kLocalizationKey_Expedite_Question), spendingSource,
                        _progressSource->ToText(), *_progressSource, icon, complete);
}

void ProgressTimerUI::WatchAd()
{
    // Asked again because the button's state dates from an earlier frame.
    if (_progressSource && GormRewardedAds::CanExpediteTimerWithAd(*_progressSource))
        GormRewardedAds::WatchToExpedite(*_progressSource, spendingSource);
}
