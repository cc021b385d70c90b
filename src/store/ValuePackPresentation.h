#pragma once

#include "store/PurchasablePack.h"

#include "engine/core/DateTime.h"
#include "engine/core/JsonReader.h"

namespace Purchasing
{
/// A special offer that ends after a while, and how it is shown.
class ValuePackPresentation final : public DataAsset
{
public:
    Ref<PurchasablePack> pack; // costs a store product
    float discountPercent = 33;
    std::string discount;
    glm::ivec3 offerDurationHMS{0};
    std::string displayName;
    std::string description;
    std::string infoText;
    Ref<BaseItemScript> presenterItem;
    ::Sprite hudIcon;

    TimeSpan OfferDuration() const;
    /// As actions name it.
    Json ToDict() const;

    DESCRIBE(ValuePackPresentation, (DataAsset),
             (pack, discountPercent, discount, offerDurationHMS, displayName, description, infoText, presenterItem,
              hudIcon))
};

/// Every special offer of the game: the asset "ValuePackRegistry".
class ValuePackRegistry final : public DataAsset
{
public:
    static constexpr const char* ValuePackRegistryPath = "ValuePackRegistry";

    std::vector<Ref<ValuePackPresentation>> allValuePacks;

    /// None when there is no such file.
    static ValuePackRegistry* Instance();

    DESCRIBE(ValuePackRegistry, (DataAsset), (allValuePacks))
};
}
