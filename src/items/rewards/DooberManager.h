#pragma once

#include "engine/core/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/view/Easing.h"
#include "frame/IManager.h"

#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <optional>
#include <vector>

class BaseItemScript;
class Doober;
class DooberCurrencyViewModel;

/// Brings rewards to the player: credits them at once, then lets a handful of icons fly to the HUD, whose numbers rise
/// as they land.
///
/// A start point is one of the world or, `fromUI`, of the screen; a target is an object of either. What is to happen on
/// landing always happens, also when the target has gone. Every function gives the delay for the next pickups.
class DooberManager : public Component, public IManager
{
public:
    using Landed = std::function<void()>;

    static constexpr float DooberLabelDelay = 0.88f; // between the labels of one reward's kinds
    static constexpr float ItemDooberSize = 4;
    static constexpr float DooberTravelTime = 1; // what callers wait for a pickup

    Ref<Doober> dooberTemplate;

    // Made by Initialize.
    std::shared_ptr<DooberCurrencyViewModel> Gold, Gems, Exp, Energy;

    void Initialize() override;

    /// Some of what the player has been paid is still flying to the HUD.
    bool IsPaying() const;

    // These credit the amount.
    float SpawnExpDoobers(const glm::vec3& position, float delay, int numExp, bool fromUI = false);
    float SpawnGoldDoobers(const glm::vec3& position, float delay, int numCoins, bool fromUI = false);
    float SpawnGemDoobers(const glm::vec3& position, float delay, int numGems, bool fromUI = false);
    float SpawnEnergyDoobers(const glm::vec3& position, float delay, int energyAmt, bool fromUI = false);
    /// The timed event has credited its points itself.
    float SpawnEventPointDoobers(const glm::vec3& position, float delay, int pointAmt, bool fromUI = false);

    // Icons of items, which credit nothing.
    float SpawnItemDooberToPantry(const glm::vec3& position, const BaseItemScript& item, float delay = 0,
                                  Landed landed = {}, bool fromUI = false);
    float SpawnItemDooberFromPantry(SceneObject* target, const BaseItemScript& item, float delay = 0,
                                    Landed landed = {}, bool toUI = false);
    float SpawnDoober(const glm::vec3& position, SceneObject* target, float delay, float scale, Landed landed,
                      const Sprite& sprite, bool fromUI, bool toUI, float extraHoverDelay = 0);
    /// Thrown up high first.
    float SpawnTossedDoober(const glm::vec3& position, SceneObject* target, float delay, float scale, Landed landed,
                            const Sprite& sprite, bool fromUI, bool toUI, float extraHoverDelay = 0);

    /// An amount as a few pickups, the large ones first. `landed` hears the worth of each.
    float SpawnTieredDoobers(const glm::vec3& position, float delay, int amount, const std::vector<int>& tiers,
                             SceneObject* target, float defaultScale, std::function<void(int)> landed,
                             const Sprite& sprite, bool fromUI, bool toUI, float incrementalDelay);

    /// One pickup: it rises from its start, hovers, and travels to its target.
    struct Flight
    {
        glm::vec3 from;
        bool fromUI;
        Ref<SceneObject> target;
        bool toUI;
        float delay;
        float scale;
        Sprite sprite;
        Landed landed;
        float extraHover = 0;
        std::optional<float> overrideHoverTime = {};
        std::optional<glm::vec2> overrideHoverOffset = {};
        std::optional<Easing> overrideHoverEasingFunc = {}, overrideTravelEasingFunc = {};
    };
    Routine AnimateDoober(Flight flight);

    DESCRIBE(DooberManager, (Component), (dooberTemplate, Gold, Gems, Exp, Energy))

private:
    /// Shows an amount that has been credited and holds it back from the HUD until it lands.
    float Fly(int amount, DooberCurrencyViewModel& currency, const char* label, const std::vector<int>& tiers,
              SceneObject* target, float defaultScale, const Sprite& sprite, const glm::vec3& from, float delay,
              bool fromUI);
};
