#include "store/purchases/PurchaseLedger.h"

#include "backend/services/state/PersistentDictionary.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "world/GameLevel.h"

namespace
{
class DeliveredPurchases : public StateRecord
{
public:
    static constexpr const char* key = "DeliveredPurchases";

    std::set<std::string> transactions;

    DESCRIBE(DeliveredPurchases, (StateRecord), (transactions))
};
REGISTER_TYPE(DeliveredPurchases)

PersistentDictionary CreditedPurchases()
{
    return {QSConfigs::DBFilePath.Value(), "CreditedPurchases"};
}

DeliveredPurchases* DeliveredTo(const std::string& level)
{
    const auto* record =
        AppInterface::PersistenceManager->GetLevelData(level).persistedObjects.Get(DeliveredPurchases::key);
    return record ? dynamic_cast<DeliveredPurchases*>(record->get()) : nullptr;
}

/// The player may have travelled since. Older notes don't say where they were.
std::string LevelOf(const std::optional<std::string>& credited)
{
    const bool isKnown = credited && AppInterface::PersistenceManager->ValidLevels().contains(*credited);
    return isKnown ? *credited : GameLevel::Current->LevelIdentifier();
}
}

bool PurchaseLedger::IsCredited(const std::string& transaction)
{
    return !transaction.empty() && CreditedPurchases().ContainsKey(transaction);
}

void PurchaseLedger::NoteAsCredited(const std::string& transaction)
{
    CreditedPurchases().Set(transaction, GameLevel::Current->LevelIdentifier());
}

bool PurchaseLedger::IsDelivered(const std::string& transaction)
{
    const auto* delivered = DeliveredTo(LevelOf(CreditedPurchases().Get(transaction)));
    return !transaction.empty() && delivered && delivered->transactions.contains(transaction);
}

void PurchaseLedger::NoteAsDelivered(const std::string& transaction)
{
    PersistenceManager& save = *AppInterface::PersistenceManager;
    const std::string& level = GameLevel::Current->LevelIdentifier();
    NoteAsCredited(transaction); // the player may have travelled between a kill and this
    if (!DeliveredTo(level))
        save.GetLevelData(level).persistedObjects[DeliveredPurchases::key] = std::make_shared<DeliveredPurchases>();
    DeliveredTo(level)->transactions.insert(transaction);
    save.SetLevelDirty(level);
}

void PurchaseLedger::ForgetAllBut(const std::set<std::string>& openTransactions)
{
    PersistentDictionary credited = CreditedPurchases();
    for (const auto& [transaction, level] : credited.Entries())
    {
        if (openTransactions.contains(transaction))
            continue;
        if (auto* delivered = DeliveredTo(LevelOf(level)); delivered && delivered->transactions.erase(transaction))
            AppInterface::PersistenceManager->SetLevelDirty(LevelOf(level));
        credited.Remove(transaction);
    }
}
