#pragma once

#include "items/model/BaseItemScript.h"

#include <functional>

class GroundManager;
class ItemComponent;
class NPCTrader;

/// What conditions, hands and actions ask about the items of the level on which the player is. Between levels there are
/// none, and neither are there any of no kind. A kind is any item with its id, template or placed.
class LevelItems
{
public:
    using Items = std::vector<BaseItemScript*>;

    static GroundManager* Ground();

    /// The item of a part that may be missing.
    static BaseItemScript* Of(const ItemComponent* part);
    /// No wish is met by everything.
    static bool Fits(const BaseItemScript* wanted, const BaseItemScript* item);

    static Items All();
    static Items WithId(int id, bool onlyReachable);
    static int Count(const BaseItemScript* kind, bool onlyReachable = true);
    static int Stored(const BaseItemScript* kind);
    /// In reach and in the pantry.
    static int Owned(const BaseItemScript* kind) { return Count(kind) + Stored(kind); }
    /// One that can be seen, if there is such a one.
    static BaseItemScript* First(const BaseItemScript* kind, bool onlyReachable = true);
    /// The first with such a part that passes the test. It walks the whole level: not for every frame.
    template<class Part>
    static BaseItemScript* FirstWith(const std::function<bool(Part&)>& test = {})
    {
        for (BaseItemScript* item : All())
            if (auto* part = item->Find<Part>(); part && (!test || test(*part)))
                return item;
        return nullptr;
    }
    /// Somebody whose wish is shown, and rather one who can be served, then one whose dish is on the stove or can be
    /// made; none when nobody passes the test.
    static BaseItemScript* Guest(const std::function<bool(const NPCTrader&)>& test = {});
    /// The first of those that are equally near.
    static BaseItemScript* Nearest(const Items& items, const glm::vec3& point);
    /// Its cell is joined to where the player began.
    static bool IsInReachableSet(const BaseItemScript& item);

    static glm::vec3 CameraPosition();
    /// Takes the view there.
    static void Show(const BaseItemScript* item);
    static void Show(const glm::vec3& point);
};
