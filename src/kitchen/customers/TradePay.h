#pragma once

#include "store/Reward.h"

#include <glm/vec3.hpp>

class NPCTrader;
struct TradeDebt;

/// What one trade pays. It is handed over in two steps, each of which happens once however often it is asked for.
class TradePay
{
public:
    /// Rolls the reward. Its items take their places at once, unseen.
    explicit TradePay(const NPCTrader& trader);
    /// The rest of one that was saved.
    TradePay(const NPCTrader& trader, const TradeDebt& debt);

    bool IsRare() const { return _isRare; }
    const BaseItemScript* FirstItem() const;
    TradeDebt Debt() const;

    void FlyItems(const glm::vec3& from);
    /// Coins, energy and experience.
    void PayCurrencies();

private:
    struct Drop
    {
        enum class To
        {
            Pantry,
            Board,
            Overflow
        };
        To to;
        Ref<BaseItemScript> item; // on the board the new item itself, else its kind
    };

    void DropRewards();
    Drop Put(BaseItemScript& kind) const;

    Ref<const NPCTrader> _trader;
    Purchasing::Reward _reward;
    std::vector<Drop> _drops; // that have yet to fly
    bool _isRare = false;
    bool _hasPaidCurrencies = false;
};
