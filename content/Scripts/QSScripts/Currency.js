// The purse. A new player can pay for what the first ten minutes ask for.
export const newGame = () => ({ goldAmount: 250, gemsAmount: 25 });

export const SetGoldAction = (purse, { amount }) => {
  purse.goldAmount = amount;
};

// Gems that leave the purse count as spent.
export const SetGemsAction = (purse, { amount }, { Stats }) => {
  Stats.totalGemsSpent += Math.max(0, purse.gemsAmount - amount);
  purse.gemsAmount = amount;
};
