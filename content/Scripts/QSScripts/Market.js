// The market has another selection every day.
import { draw } from 'QSRuntime/dice';

export const newGame = () => ({ availableItemsPerCategory: {}, newItemsAvailable: true, unlocked: false, lastRefreshTs: 0 });

const gemPriceChance = 1 / 4;

const offerIn = ({ availableItemsPerCategory }, { category, item }) =>
  availableItemsPerCategory[category]?.find(({ itemName }) => itemName === item);

export const UnlockMarketAction = market => {
  market.unlocked = true;
};

export const ViewMarketAction = market => {
  market.newItemsAvailable = false;
};

// What is always there comes first, and what was promised for free stays. Chance fills the rest of the shelf.
// Some goods ask for gems in place of gold today. A stock of -1 never runs out.
// A selection from the future was made while the clock was ahead. It stays for a day from now: it isn't a new one.
export const RefreshMarketAction = (market, { nowTs, categories }, { random }) => {
  if (market.lastRefreshTs > nowTs) {
    market.lastRefreshTs = nowTs;
    return;
  }
  const selectionOf = (category, { maxItemsAvailable, items }) => {
    const isFree = ({ itemName }) => offerIn(market, { category, item: itemName })?.nextOneIsFree ?? false;
    const unlocked = items.filter(item => item.unlocked);
    const sure = unlocked.filter(item => item.alwaysAvailable || isFree(item));
    const others = unlocked.filter(item => !sure.includes(item));
    while (sure.length < maxItemsAvailable && others.length) sure.push(draw(others, random));

    return sure.slice(0, maxItemsAvailable).map(item => ({
      categoryName: category,
      itemName: item.itemName,
      amountRemaining: item.stockPerDay,
      costsGems: item.canCostGems && item.costsGold && random() < gemPriceChance,
      costsAd: false,
      nextOneIsFree: isFree(item),
    }));
  };

  market.availableItemsPerCategory = Object.fromEntries(
    Object.entries(categories).map(([category, goods]) => [category, selectionOf(category, goods)]),
  );
  market.newItemsAvailable = true;
  market.lastRefreshTs = nowTs;
};

// A purchase from the store may be of something that is not on today's shelf.
export const PurchaseItemAction = (market, purchase) => {
  const offer = offerIn(market, purchase);
  if (!offer) return;
  if (offer.amountRemaining > 0) offer.amountRemaining -= 1;
  offer.nextOneIsFree = false;
};

export const MakeItemTemporarilyFreeAction = (market, { category, item }) => {
  let offer = offerIn(market, { category, item });
  if (!offer) {
    offer = { categoryName: category, itemName: item, amountRemaining: 0, costsGems: false, costsAd: false };
    (market.availableItemsPerCategory[category] ??= []).push(offer);
  }
  offer.amountRemaining ||= 1;
  offer.nextOneIsFree = true;
};
