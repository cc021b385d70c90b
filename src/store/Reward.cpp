#include "store/Reward.h"

#include "frame/AppInterface.h"
#include "frame/util/Common.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/ItemTransportManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

REGISTER_TYPE(Purchasing::Reward)

using namespace Purchasing;
using Reports = AnalyticsEventService::CustomEvents;

namespace
{
constexpr float effectTime = 5; // of an item that has just landed

void SpawnOnBoard(BaseItemScript& granted, const glm::vec3& position, bool fromUI, bool moveCamera, bool doober)
{
    // A placeholder that stands for nothing would wait in the bubble for ever.
    const BaseItemScript* kind = ItemFactory::GetRealItem(&granted);
    if (!kind)
        return;
    const BaseItemScript& item = *kind;
    GameLevel& level = *GameLevel::Current;
    const auto cell = level.Ground->GetRandomFreeGridPointForItem(item.gridSize, item.placeableGroundTypes, -1);
    BaseItemScript* placed = cell ? level.Ground->AddItem(item.uniqueId, cell) : nullptr;
    if (!placed)
    {
        const auto record = ItemData::Create(item.uniqueId, {0, 0}, false);
        return doober ? level.AddItemToOverflowWithDoober(record, position, 0, fromUI)
                      : level.AddItemToOverflow(record);
    }
    if (doober)
        placed->Renderer()->FlyIn(position, 0, fromUI, effectTime);
    if (moveCamera)
        BringIntoSight(placed->GetPosition());
}
}

BaseItemScript* Reward::ItemPrefab() const
{
    return items.empty() || itemAmounts.empty() ? nullptr : items.front().Get();
}

int Reward::Quantity() const
{
    if (ItemPrefab())
        return itemAmounts.front();
    for (const int amount : {gemsAmount, goldAmount, energyAmount, expAmount})
        if (amount > 0)
            return amount;
    return 0;
}

std::string Reward::DisplayName() const
{
    if (const BaseItemScript* item = ItemPrefab())
        return item->displayName;
    return gemsAmount > 0     ? kLocalizationKey_Gems
           : goldAmount > 0   ? kLocalizationKey_Coins
           : energyAmount > 0 ? kLocalizationKey_Energy
           : expAmount > 0    ? kLocalizationKey_XP
                              : "";
}

Sprite Reward::Icon() const
{
    if (const BaseItemScript* item = ItemPrefab())
        return item->Icon();
    const UIManager& ui = *AppInterface::UIManager;
    return gemsAmount > 0     ? ui.gemIcon
           : goldAmount > 0   ? ui.coinIcon
           : energyAmount > 0 ? ui.energyIcon
           : expAmount > 0    ? ui.expIcon
                              : Sprite();
}

std::vector<Reward> Reward::SingleRewards() const
{
    std::vector<Reward> singles;
    for (const auto part : {&Reward::energyAmount, &Reward::expAmount, &Reward::goldAmount, &Reward::gemsAmount})
        if (this->*part > 0)
            singles.emplace_back().*part = this->*part;
    for (std::size_t i = 0; i < std::min(items.size(), itemAmounts.size()); ++i)
        singles.push_back({.items = {items[i]}, .itemAmounts = {itemAmounts[i]}});
    return singles;
}

void Reward::Add(const Reward& other)
{
    for (const auto part : {&Reward::goldAmount, &Reward::gemsAmount, &Reward::energyAmount, &Reward::expAmount})
        this->*part += other.*part;
    for (std::size_t i = 0; i < std::min(other.items.size(), other.itemAmounts.size()); ++i)
    {
        items.push_back(other.items[i]);
        itemAmounts.push_back(other.itemAmounts[i]);
    }
}

void Reward::GrantContents(const glm::vec3& dooberSource, bool fromUI, bool moveCamera) const
{
    DooberManager& doobers = *AppInterface::DooberManager;
    float delay = 0;
    if (goldAmount > 0)
        delay = doobers.SpawnGoldDoobers(dooberSource, 0, goldAmount, fromUI);
    if (gemsAmount > 0)
        delay = doobers.SpawnGemDoobers(dooberSource, delay, gemsAmount, fromUI);
    if (energyAmount > 0)
        delay = doobers.SpawnEnergyDoobers(dooberSource, delay, energyAmount, fromUI);
    if (expAmount > 0)
        doobers.SpawnExpDoobers(dooberSource, delay, expAmount, fromUI);
    for (std::size_t i = 0; i < std::min(items.size(), itemAmounts.size()); ++i)
        if (items[i])
            SpawnItem(*items[i], itemAmounts[i], dooberSource, fromUI, moveCamera, true);
}

void Reward::LogGranted(const std::string& source, BaseItemScript* fromItem) const
{
    const std::pair<const char*, int> currencies[] = {{Common::goldCurrency, goldAmount},
                                                      {Common::gemCurrency, gemsAmount},
                                                      {Common::energyCurrency, energyAmount},
                                                      {Common::expCurrency, expAmount}};
    for (const auto& [currency, amount] : currencies)
        if (amount > 0)
            Reports::LogCurrencyGained(source, nullptr, currency, amount);
    for (std::size_t i = 0; i < std::min(items.size(), itemAmounts.size()); ++i)
        if (items[i])
            Reports::LogItemGained(source, fromItem, items[i], itemAmounts[i]);
}

static void SendHome(const BaseItemScript& item, const glm::vec3& position, bool fromUI, bool doober)
{
    AppInterface::ItemTransportManager->AddItemData(ItemData::Create(item.uniqueId, {0, 0}, false));
    if (const GameOverlayHudMenu* hud = ActiveGameOverlayHudMenu(); hud && doober)
        AppInterface::DooberManager->SpawnDoober(position, hud->expeditionButton, 0, DooberManager::ItemDooberSize, {},
                                                 item.Icon(), fromUI, true);
}

void Reward::SpawnItem(BaseItemScript& item, int amount, const glm::vec3& position, bool fromUI, bool moveCamera,
                       bool doober)
{
    AppInterface::CompendiumManager->GainedItem(item.uniqueId);
    if (item.instantTransport && GameLevel::Current && GameLevel::Current->Type() == LevelType::EXPEDITION)
        return SendHome(item, position, fromUI, doober);
    if (const auto* pet = item.Find<PetParams>())
        return AppInterface::PetManager->AddPet(*pet);
    if (StoredItemManager::GoesToPantry(item))
    {
        AppInterface::StoredItemManager->AddItemID(item.uniqueId, amount);
        if (doober)
            AppInterface::DooberManager->SpawnItemDooberToPantry(position, item, 0, {}, fromUI);
        return;
    }
    for (int i = 0; i < amount; ++i)
        SpawnOnBoard(item, position, fromUI, moveCamera, doober);
}
