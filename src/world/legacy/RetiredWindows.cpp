// Windows that the game opens no more. Old templates may still name them.

#include "engine/core/Clock.h"
#include "engine/core/Rounding.h"
#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerHandler.h"
#include "hud/HudWindows.h"
#include "world/legacy/WindowScript.h"

namespace
{
class IdlePopupWindow : public WindowScript
{
public:
    Ref<Label> offlineTimeText;

    // Picks the format by the largest unit: 45 gives "45s", 125 gives "2m 5 s" and 3725 gives "1h
    // 2m 5s". Hours aren't wrapped into days, so 90061 gives "25h 1m 1s".
    void SetOfflineAmount(float offlineTime)
    {
        const int t = ToWhole(double(offlineTime)), minutes = t / 60 % 60;
        const auto digits = [](int number) { return number ? std::to_string(number) : std::string(); };
        offlineTimeText->SetText(t >= 3600     ? fmt::format("{}h {}m {}s", t / 3600, digits(minutes), digits(t % 60))
                                 : minutes > 0 ? fmt::format("{}m {} s", minutes, digits(t % 60))
                                               : fmt::format("{}s", t));
    }
    // Destroys the window's object through the base class, so a reference to it must not be used
    // afterwards.
    void CloseWindow() { Close(); }

    DESCRIBE(IdlePopupWindow, (WindowScript), (offlineTimeText, SetOfflineAmount, CloseWindow))
};
REGISTER_TYPE(IdlePopupWindow)

class NotEnoughMoneyWindow : public WindowScript
{
    DESCRIBE(NotEnoughMoneyWindow, (WindowScript), ())
};
REGISTER_TYPE(NotEnoughMoneyWindow)

class BuildersBusyWindowScript : public WindowScript
{
    DESCRIBE(BuildersBusyWindowScript, (WindowScript), ())
};
REGISTER_TYPE(BuildersBusyWindowScript)

class OnlySettingsWindow : public WindowScript
{
public:
    void OnClickSettingsButton() { ShowSettingsWidow(); }

    DESCRIBE(OnlySettingsWindow, (WindowScript), (OnClickSettingsButton))
};
REGISTER_TYPE(OnlySettingsWindow)

class DummyBattleMenu : public DefaultMenu
{
public:
    // This flag is all that sets the menu apart from its base class.
    DummyBattleMenu() { shouldHideMenusBelowMenu = true; }

    DESCRIBE(DummyBattleMenu, (DefaultMenu), ())
};
REGISTER_TYPE(DummyBattleMenu)

class TalentUpgradeBannerScript : public Component, public PointerClickHandler
{
public:
    Ref<Image> icon;
    Ref<Label> nameText, descriptionText;
    // In seconds of Clock::time, counted from the banner's creation.
    float undissmissableTimeMax = 1.5f;

    DESCRIBE(TalentUpgradeBannerScript, (Component), (icon, nameText, descriptionText, undissmissableTimeMax))

private:
    void OnCreated() override { _shownAt = Clock::time; }
    // An early click is dropped, not remembered. With the default of 1.5, a banner made at 10 s
    // ignores a click at 11.4 s and goes with one at 11.5 s.
    void OnPointerClick(const PointerEvent&) override
    {
        if (Clock::time - _shownAt >= double(undissmissableTimeMax))
            Destroy(&Object());
    }

    double _shownAt = 0;
};
REGISTER_TYPE(TalentUpgradeBannerScript)
}
