#include "store/purchases/PurchaseLedger.h"

#include "backend/services/state/PersistentDictionary.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "world/GameLevel.h"

class DeliveredPurchases : public StateRecord
{
public:
    static constexpr const char* key = "DeliveredPurchases";

    std::set<std::string> transactions;

    DESCRIBE(DeliveredPurchases, (StateRecord), (transactions))
};
REGISTER_TYPE(DeliveredPurchases)

namespace
{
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
}

bool PurchaseLedger::IsCredited(const std::string& transaction)
{
    return !transaction.empty() && CreditedPurchases().ContainsKey(transaction);
}

void PurchaseLedger::NoteAsCredited(const std::string& transaction)
{
    CreditedPurchases().Set(transaction, "yes");
}

bool PurchaseLedger::IsDelivered(const std::string& transaction)
{
    for (const std::string& level : AppInterface::PersistenceManager->ValidLevels())
        if (const auto* delivered = DeliveredTo(level); delivered && delivered->transactions.contains(transaction))
            return !transaction.empty();
    return false;
}

void PurchaseLedger::NoteAsDelivered(const std::string& transaction)
{
    PersistenceManager& save = *AppInterface::PersistenceManager;
    const std::string& level = GameLevel::Current->LevelIdentifier();
    if (!DeliveredTo(level))
        save.GetLevelData(level).persistedObjects[DeliveredPurchases::key] = std::make_shared<DeliveredPurchases>();
    DeliveredTo(level)->transactions.insert(transaction);
    save.SetLevelDirty(level);
}
