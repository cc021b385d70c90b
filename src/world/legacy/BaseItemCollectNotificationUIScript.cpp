/*
 * Shows and hides the icons and texts of a bubble over an item and sizes its background to match.
 * SetIcon picks what is seen by a type name, and the text setters fill the labels. The
 * background's first tint is kept at creation, so that UpdateBG can bring it back.
 */
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Picture.h"
#include "engine/view/WorldLabel.h"
#include "ui/widgets/Show.h"

namespace
{
/// A bubble above an item that has something to collect.
class BaseItemCollectNotificationUIScript : public Component
{
public:
    Ref<SceneObject> Container, GoldIcon, ElixirIcon;
    Ref<WorldLabel> FullText, AttackReadyText, AttackReadyText2, AttackReadyText3;
    Ref<Picture> BackgroundRenderer;
    float buttonPulseSpeed = 1, buttonPulseScaleAmount = 1.15f;
    Color pulseToColor, inactiveColor;
    Color StandardColor{0, 1, 0}, ReadyToStartColor{0.56f, 0.3f, 0.87f}, InsufficientStarsColor{1, 0, 0};
    bool canActivate = true;

    // At most one of the three is shown, as the names exclude each other; any other name, also an
    // empty one, hides them all.
    void SetIcon(const std::string& type)
    {
        Show(GoldIcon, type == "gold");
        Show(ElixirIcon, type == "elixir");
        SetAttackReadyActive(type == "attackText");
    }
    void SetAttackReadyActive(bool shouldSetActive)
    {
        Show(AttackReadyText, shouldSetActive);
        // The background is stretched to 1.75 in width for the text and drawn in to 0.85 without
        // it; the height stays at 0.9.
        BackgroundRenderer->squash = {shouldSetActive ? 1.75f : 0.85f, 0.9f};
    }
    void SetFullText(const std::string& text) { ShowText(*FullText, text); }
    void SetAttackText(const std::string& text) { AttackReadyText->SetText(text); }
    void SetAttackText2(const std::string& text) { ShowText(*AttackReadyText2, text); }
    void SetAttackText3(const std::string& text) { ShowText(*AttackReadyText3, text); }
    void UpdateBG() { BackgroundRenderer->tint = _baseColor; }

    DESCRIBE(BaseItemCollectNotificationUIScript, (Component),
             (Container, GoldIcon, ElixirIcon, FullText, AttackReadyText, AttackReadyText2, AttackReadyText3,
              BackgroundRenderer, buttonPulseSpeed, buttonPulseScaleAmount, pulseToColor, inactiveColor, StandardColor,
              ReadyToStartColor, InsufficientStarsColor, canActivate, SetIcon, SetAttackReadyActive, SetFullText,
              SetAttackText, SetAttackText2, SetAttackText3, UpdateBG))

private:
    // Read before UpdateBG can be of use, which would otherwise lay on the default colour.
    void OnCreated() override { _baseColor = BackgroundRenderer->tint; }

    // An empty text hides its label, so a caller clears a line by passing an empty string.
    static void ShowText(WorldLabel& label, const std::string& text)
    {
        Show(&label, !text.empty());
        label.SetText(text);
    }

    Color _baseColor;
};
REGISTER_TYPE(BaseItemCollectNotificationUIScript)
}
