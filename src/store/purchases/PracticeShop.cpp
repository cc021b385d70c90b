/*
 * Plays the part of a store without taking money. Initialize builds the product list, reads back
 * the open transactions, and a frame later reports to the listener and hands those over again. A
 * purchase runs as a coroutine: it asks the player, writes the transaction to a file, closes the
 * product for the day and hands it over. The transaction leaves the file only when the listener
 * answers Complete or calls ConfirmPendingPurchase.
 */
#include "store/purchases/PracticeShop.h"

#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/ui/Label.h"
#include "frame/time/GameTime.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"

#include <random>

REGISTER_TYPE(PracticeShop)

namespace
{
using Transactions = std::map<std::string, std::string>;

Files::Path TransactionsFile()
{
    return Files::DataFolder() / "PracticeShop.json";
}

void WriteTransactions(const Transactions& open)
{
    Files::Write(TransactionsFile(), ToJson(open).dump());
}

std::string PriceText(std::int64_t millionths)
{
    // 4,050,000 millionths are 405 cents, which split into 4 and 05 and read $4.05. Anything below
    // a cent is cut off.
    const std::int64_t cents = millionths / 10'000;
    return StringExtensions::GetLocalizedString("${0}.{1:00}", cents / 100, cents % 100);
}

/// Each product is sold once a day, or nothing in the town would be worth its price. A day that the player's clock has
/// shown by mistake closes no other.
class DayOfSale
{
public:
    explicit DayOfSale(const std::string& product) : _key("PracticeShop.Sold." + product) {}

    // Only the very same day counts as sold, so a note from a later or an earlier day leaves the
    // product on sale.
    bool IsToday() const { return Preferences::GetInt(_key) == GameTime::Today(); }
    void NoteToday() const
    {
        Preferences::Set(_key, GameTime::Today());
        Preferences::Save(); // whoever kills the game now has the goods, and the shop is closed
    }

private:
    std::string _key;
};

/// Not by the game's own dice, which may fall the same way after a restart.
std::string NewTransactionID()
{
    std::random_device dice;
    // Padding each draw to eight hex digits keeps the halves apart: 1 followed by 23 can't read
    // the same as 12 followed by 3.
    return fmt::format("{:08x}{:08x}", dice(), dice());
}
}

void PracticeShop::Initialize(const std::vector<ProductCatalogItem>& products, IStoreListener& listener)
{
    _listener = &listener;
    _products.clear();
    for (const ProductCatalogItem& item : products)
    {
        // A product without an ID of its own for this shop goes by its catalogue ID.
        const auto ownId = item.storeIds.find("PracticeShop");
        _products.push_back({.id = item.id,
                             .type = item.type,
                             .storeSpecificId = ownId == item.storeIds.end() ? item.id : ownId->second,
                             .localizedPrice = item.PriceInMillionths()});
    }
    WritePrices();
    // The price text and the note are localized, so they are written again whenever the texts
    // change.
    LocalizationManager::TextsChanged.Add(this, &PracticeShop::WritePrices);
    if (const auto text = Files::Read(TransactionsFile()))
        Guarded("The practice shop can't read its open transactions",
                [&] { _openTransactions = FromJson<Transactions>(Json::parse(*text)); });
    Run(Open());
}

void PracticeShop::WritePrices()
{
    for (StoreProduct& product : _products)
    {
        product.localizedPriceString = PriceText(product.localizedPrice);
        product.priceNote = StringExtensions::GetLocalizedString("Practice");
    }
}

Routine PracticeShop::Open()
{
    // Waits a frame, so that the listener is never called from inside Initialize.
    co_await NextFrame();
    if (_products.empty())
        co_return _listener->OnInitializeFailed(InitializationFailureReason::NoProductsAvailable);
    // Must come before the handing over: the listener keeps the controller it gets here, needs it
    // to confirm a purchase later, and reads the open transactions while they are all still there.
    _listener->OnInitialized(*this);
    // Goes over a copy, because a completed purchase is erased from _openTransactions during the
    // loop. Transactions whose product is no longer sold stay open.
    for (const auto& [transaction, id] : Transactions(_openTransactions))
        if (const StoreProduct* product = ProductOf(id))
            HandOver(*product, transaction);
}

const StoreProduct* PracticeShop::ProductOf(const std::string& id) const
{
    const auto found = std::ranges::find(_products, id, &StoreProduct::id);
    return found == _products.end() ? nullptr : &*found;
}

std::set<std::string> PracticeShop::OpenTransactions() const
{
    const auto transactions = std::views::keys(_openTransactions);
    return {transactions.begin(), transactions.end()};
}

bool PracticeShop::IsSoldOut(const std::string& productId) const
{
    return DayOfSale(productId).IsToday();
}

void PracticeShop::InitiatePurchase(const std::string& productId)
{
    // One sale at a time: a request made while another is running is dropped.
    if (!_sale.IsRunning())
        _sale = Run(Sell({.id = productId}));
}

Routine PracticeShop::Sell(StoreProduct product)
{
    co_await NextFrame();
    const StoreProduct* offered = ProductOf(product.id);
    if (!offered)
        co_return _listener->OnPurchaseFailed(product, PurchaseFailureReason::ProductUnavailable);
    // A copy, so that the sale doesn't depend on a pointer into _products across the frames it
    // waits.
    product = *offered;

    // Starts as false and is shared with the window's action, so it stays valid for whichever of
    // the two lasts longer.
    const auto isBought = std::make_shared<bool>();
    const Ref<QuestionWindow> question = AppInterface::UIManager->SystemStack()->CreateAndAddMenu(sheet.Get());
    const std::string title =
        StringExtensions::GetLocalizedString(ProductCatalog::LoadDefaultCatalog().Find(product.id)->title);
    // A sold-out product gets a question with no buying action, so the flag stays false and the
    // sale ends as UserCancelled.
    if (IsSoldOut(product.id))
        question->Populate(question->titleText->text,
                           title + "\n" + StringExtensions::GetLocalizedString("Sold out. Tomorrow there is one more."),
                           {});
    else
    {
        question->Populate([isBought] { *isBought = true; }, {});
        question->questionText->SetText(title + "\n" + product.localizedPriceString);
    }
    // The reference turns empty when the window is gone, whichever way it was closed.
    while (question)
        co_await NextFrame();
    if (!*isBought)
        co_return _listener->OnPurchaseFailed(product, PurchaseFailureReason::UserCancelled);

    const std::string transaction = NewTransactionID();
    _openTransactions[transaction] = product.id;
    // Written before the goods are handed over. If the game stops in between, Open finds the
    // transaction at the next start and delivers it.
    Guarded("The practice shop can't note a transaction", [&] { WriteTransactions(_openTransactions); });
    DayOfSale(product.id).NoteToday();
    HandOver(product, transaction);
}

void PracticeShop::HandOver(StoreProduct product, const std::string& transaction)
{
    product.transactionID = transaction;
    product.receipt = "practice:" + transaction;
    Guarded("A purchase stays open",
            [&]
            {
                // With Pending the transaction stays in the map and in the file, and comes again
                // at the next start.
                if (_listener->ProcessPurchase(product) == PurchaseProcessingResult::Complete)
                    ConfirmPendingPurchase(product);
            });
}

void PracticeShop::ConfirmPendingPurchase(const StoreProduct& product)
{
    // An unknown or already confirmed transaction erases nothing, and the file isn't written
    // again.
    if (_openTransactions.erase(product.transactionID))
        WriteTransactions(_openTransactions);
}
