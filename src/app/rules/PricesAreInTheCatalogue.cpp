/*
 * Reports packs sold for real money whose product the catalogue doesn't have. The search goes by
 * SKUCost(), while the message shows the skuCost field.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "store/PurchasablePack.h"
#include "store/purchases/ProductCatalog.h"

void Rules::PricesAreInTheCatalogue(Mistakes& mistakes)
{
    // FindAsset gives null for files of another type, so these drop out before cost is read.
    for (const std::string& path : ContentFiles::All())
        if (const auto* pack = Content::FindAsset<Purchasing::PurchasablePack>(path);
            pack && pack->cost.costType == Purchasing::CostType::IAP &&
            !ProductCatalog::LoadDefaultCatalog().Find(pack->cost.SKUCost()))
            mistakes.Add(path, fmt::format("Store/ProductCatalog.json has no \"{}\"", pack->cost.skuCost));
}
