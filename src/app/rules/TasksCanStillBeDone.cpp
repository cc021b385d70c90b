#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "engine/scene/SceneObject.h"
#include "items/kinds/Harvestable.h"

#include <nlohmann/json.hpp>

namespace
{
/// Conditions that look at how things are, whenever it came about.
const std::set<std::string> resultTasks{
    "HaveItemCondition",     "HaveOneOfItemsCondition",  "NotHaveItemCondition", "DailyChestCollectedCondition",
    "HaveChargeCondition",   "CollectCurrencyCondition", "StatValueCondition",   "UpgradeStatCondition",
    "PetGrownCondition",     "ReputationTitleCondition", "EnteredFarmCondition", "EnteredExpeditionCondition",
    "TooFewToMergeCondition"};

/// Conditions that wait for something to happen which soon happens again.
const std::set<std::string> repeatableTasks{"CollectStorableItemCondition", // the board is full of them
                                            "ClaimCompendiumItemCondition", // met when none is left
                                            "StartCreativeCookingDishCondition",
                                            "OpenWindowCondition",
                                            "CatchFlyerCondition", // it comes back
                                            "WaitSecondsCondition"};

/// Conditions that do so only with one of these fields.
const std::map<std::string, std::vector<std::string>> wantedFields{
    {"CookItemCondition", {"includeExisting"}},
    {"TradeWithNPCCondition", {"onlyCustomers", "includeExisting"}},
    {"ClearAreaBlockerCondition", {"requiredUniqueName"}},
    {"ClearConsumablesCondition", {"skipIfNoItem"}},
    {"MergeChainCondition", {"countsAhead"}}, // it may be used at once
    {"PurchasePackCondition", {"otherValidPacks"}},
    {"ClaimEventRewardCondition", {"includeExisting"}},
    {"CollectQuestTutorialCondition", {"includeAlreadyCompleted"}}};

bool GrowsBackSoon(const Json& task)
{
    const auto* producer =
        Content::Template(task.at("producerToHarvest").get<std::string>().substr(1)).Find<Harvestable>();
    return producer && producer->productionTimeHMS.x == 0 && producer->productionTimeHMS.y <= 5;
}

/// What is wrong with a task; empty when nothing is.
std::string FaultOf(const std::string& kind, const Json& task)
{
    if (resultTasks.contains(kind) || repeatableTasks.contains(kind))
        return {};
    if (kind == "HarvestItemsCondition")
        return GrowsBackSoon(task) ? "" : "its producerToHarvest must grow again within 5 minutes";
    if (kind == "CookItemCondition" && task.value("stopAction", "") != "CollectItem")
        return "its stopAction must be CollectItem";
    const auto wanted = wantedFields.find(kind);
    if (wanted == wantedFields.end())
        return "src/app/rules/TasksCanStillBeDone.cpp must know it";
    const auto isSet = [&](const std::string& field) { return task.contains(field) && task.at(field) != false; };
    return std::ranges::any_of(wanted->second, isSet) ? ""
                                                      : fmt::format("it wants {}", fmt::join(wanted->second, " or "));
}

bool IsScripted(const Json& step)
{
    const std::string kind = step.value("extends", "");
    return !kind.empty() && kind != "@Story/Steps/Fog" && kind != "@Story/Steps/Level";
}
}

/// A task counts only from when its turn has come. Who has done it a moment before must find it done, or do it again
/// within minutes.
void Rules::TasksCanStillBeDone(Mistakes& mistakes)
{
    for (const std::string& path : Content::List("Quests"))
    {
        const Json steps = Content::ReadJsonFile(path + ".json").value("children", Json::object());
        for (const auto& [name, step] : steps.items())
            if (!IsScripted(step))
                for (const Json& component : step.value("components", Json::array()))
                {
                    const bool hasFields = component.is_object();
                    const std::string kind = hasFields ? component.begin().key() : component.get<std::string>();
                    const Json task = hasFields ? component.begin().value() : Json::object();
                    if (const std::string fault = FaultOf(kind, task); !fault.empty())
                        mistakes.Add(path, fmt::format("{}: {}: {}, or who has done it before its turn is stuck", name,
                                                       kind, fault));
                }
    }
}
