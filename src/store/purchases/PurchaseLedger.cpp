/*
 * Remembers which transactions were delivered, in a record within the saved data of the level that
 * was current at the time. A transaction may return while another level is open, so IsDelivered
 * searches all valid levels. ForgetAllBut drops the transactions that the store no longer holds
 * open, so the records don't grow forever.
 */
#include "store/purchases/PurchaseLedger.h"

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

DeliveredPurchases* DeliveredTo(const std::string& level)
{
    const auto* record =
        AppInterface::PersistenceManager->GetLevelData(level).persistedObjects.Get(DeliveredPurchases::key);
    // Null both when the level has no record and when the one under this key is of another type.
    return record ? dynamic_cast<DeliveredPurchases*>(record->get()) : nullptr;
}
}

bool PurchaseLedger::IsDelivered(const std::string& transaction)
{
    // An empty ID never counts as delivered, or one such purchase would block all later ones
    // without an ID.
    return !transaction.empty() && std::ranges::any_of(AppInterface::PersistenceManager->ValidLevels(),
                                                       [&](const std::string& level)
                                                       {
                                                           const auto* delivered = DeliveredTo(level);
                                                           return delivered &&
                                                                  delivered->transactions.contains(transaction);
                                                       });
}

void PurchaseLedger::NoteAsDelivered(const std::string& transaction)
{
    PersistenceManager& save = *AppInterface::PersistenceManager;
    // Needs a current level; GormIAPManager delivers nothing until there is one.
    const std::string& level = GameLevel::Current->LevelIdentifier();
    if (!DeliveredTo(level))
        save.GetLevelData(level).persistedObjects[DeliveredPurchases::key] = std::make_shared<DeliveredPurchases>();
    // Looked up again, because the record may have been created just above.
    DeliveredTo(level)->transactions.insert(transaction);
    save.SetLevelDirty(level);
}

void PurchaseLedger::ForgetAllBut(const std::set<std::string>& openTransactions)
{
    // Only levels that lost an entry are marked as dirty.
    for (const std::string& level : AppInterface::PersistenceManager->ValidLevels())
        if (DeliveredPurchases* delivered = DeliveredTo(level))
            if (std::erase_if(delivered->transactions,
                              [&](const std::string& transaction) { return !openTransactions.contains(transaction); }))
                AppInterface::PersistenceManager->SetLevelDirty(level);
}
