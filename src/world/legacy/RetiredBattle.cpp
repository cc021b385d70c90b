// What is left of the battles. Old templates may still name it.

#include "engine/content/DataAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Color.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRect.h"
#include "ui/widgets/Show.h"

namespace
{
// Holds nothing, like several types below. What counts is the registered name: a template that
// names the type could no longer find it after a renaming.
class TowerType : public DataAsset
{
    DESCRIBE(TowerType, (DataAsset), ())
};
REGISTER_TYPE(TowerType)

class Turret : public Component
{
    DESCRIBE(Turret, (Component), ())
};
REGISTER_TYPE(Turret)

class BattleItemInfoCell : public Component
{
    DESCRIBE(BattleItemInfoCell, (Component), ())
};
REGISTER_TYPE(BattleItemInfoCell)

class BattleUI : public Component
{
    DESCRIBE(BattleUI, (Component), ())
};
REGISTER_TYPE(BattleUI)

class SpawnItemInWorldSpaceOnDeath : public Component
{
    DESCRIBE(SpawnItemInWorldSpaceOnDeath, (Component), ())
};
REGISTER_TYPE(SpawnItemInWorldSpaceOnDeath)

/// A marker under an item, which its selection shows or hides. An animator beside it moves it.
class RangeIndicator : public Component
{
    DESCRIBE(RangeIndicator, (Component), ())
};
REGISTER_TYPE(RangeIndicator)

class TowerRarity : public DataAsset
{
public:
    Color color;

    std::string RichRarityString() const
    {
        // Clamping keeps each part to two hex digits: 1.2 would otherwise become 306, which is 132
        // in hex. A colour of 1, 0.5, 0 gives FF8000. Alpha is left out.
        const auto byte = [](float part) { return std::lround(std::clamp(part, 0.f, 1.f) * 255); };
        return fmt::format("<color=#{:02X}{:02X}{:02X}>{}</color>", byte(color.r), byte(color.g), byte(color.b),
                           Name());
    }

    DESCRIBE(TowerRarity, (DataAsset), (color, RichRarityString))
};
REGISTER_TYPE(TowerRarity)

class EnemyWaveData : public DataAsset
{
public:
    float startDelay = 1, spawnTime = 1;
    int enemyLevel = 1;

    DESCRIBE(EnemyWaveData, (DataAsset), (startDelay, spawnTime, enemyLevel))
};
REGISTER_TYPE(EnemyWaveData)

class PlayButtonScript : public Component
{
public:
    Ref<SceneObject> highlight;

    void SetHighlighted(bool shown) { Show(highlight, shown); }

    DESCRIBE(PlayButtonScript, (Component), (highlight, SetHighlighted))
};
REGISTER_TYPE(PlayButtonScript)

class Healthbar : public Component
{
public:
    Ref<UiRect> fill;
    bool shouldPulse = false;
    float scaleFactor = 1, cycleSpeed = 0.5f; // seconds each way

    // May be called before the bar has been measured: the value is kept, and Measure applies it
    // later. With a measured width of 200, a value of 0.25 makes the fill 50 wide. At zero or
    // below the fill is hidden. The value isn't clamped, so one above 1 makes the fill wider than
    // the bar.
    void SetValue(float value)
    {
        _value = value;
        Show(fill, value > 0);
        if (_initialWidth > 0) // else it is still to be measured
            fill->SetSize({_initialWidth * value, fill->Size().y});
    }

    DESCRIBE(Healthbar, (Component), (fill, shouldPulse, scaleFactor, cycleSpeed, SetValue))

private:
    // Taken once, so that OnFrame scales from a fixed base and the pulse doesn't build upon
    // itself.
    void OnCreated() override { _initialScale = Object().LocalScale(); }
    void OnStart() override { Run(Measure()); }
    void OnFrame() override
    {
        if (!shouldPulse)
            return;
        // Swings from 0 to 1 and back in a straight line. With a cycleSpeed of 0.5 it is 0 at 0 s,
        // 1 at 0.5 s, 0.5 at 0.75 s and 0 again at 1 s. The division is done in doubles, so a long
        // running time doesn't make it coarse.
        const auto swing = float(std::abs(std::remainder(Clock::time / double(cycleSpeed), 2)));
        Object().SetLocalScale(_initialScale * glm::mix(1.f, scaleFactor, swing));
    }

    Routine Measure()
    {
        co_await NextFrame(); // it has been laid out then
        // The full width is that of this object, not of the fill, whose own size SetValue changes.
        _initialWidth = Object().Rect()->Size().x;
        SetValue(_value);
    }

    float _value = 1, _initialWidth = 0;
    glm::vec3 _initialScale{1};
};
REGISTER_TYPE(Healthbar)

class SpellBarUI : public Component
{
public:
    Ref<UiRect> filler;

    void SetProgress(float progress) { filler->SetSize({_fullWidth * progress, filler->size.y}); }

    DESCRIBE(SpellBarUI, (Component), (filler, SetProgress))

private:
    // Read before SetProgress shrinks the filler; until then the full width is 0.
    void OnCreated() override { _fullWidth = filler->size.x; }

    float _fullWidth = 0;
};
REGISTER_TYPE(SpellBarUI)
}
