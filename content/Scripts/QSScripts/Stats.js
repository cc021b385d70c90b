// What the player has done so far, the speed boost, and the numbers that upgrades change.
import { add } from 'QSRuntime/lists';

const speedBoostSeconds = 24 * 60 * 60;

export const newGame = () => ({
  mergesMade: 0,
  customersFedSinceLastRareReward: 0,
  totalGemsSpent: 0,
  customersFedPerItem: {},
  customersFedPerTraderPerItem: {},
  speedBoostStartTs: 0,
  speedBoostExpiresTs: 0,
  isSpeedBoostActive: false,
  mutableValueStats: {},
  statModifiers: {},
});

export const MergeItemAction = stats => {
  stats.mergesMade += 1;
};

// The longer the last rare reward is ago, the better the chance of the next.
export const FeedCustomerAction = (stats, { customerID, itemID, rolledRareItem }) => {
  add(stats.customersFedPerItem, itemID);
  add((stats.customersFedPerTraderPerItem[customerID] ??= {}), itemID);
  stats.customersFedSinceLastRareReward = rolledRareItem ? 0 : stats.customersFedSinceLastRareReward + 1;
};

// A second boost makes the first one longer.
export const ActivateSpeedBoostAction = (stats, { ts }) => {
  if (!stats.isSpeedBoostActive) stats.speedBoostStartTs = stats.speedBoostExpiresTs = ts;
  stats.speedBoostExpiresTs = Math.max(ts, stats.speedBoostExpiresTs) + speedBoostSeconds;
  stats.isSpeedBoostActive = true;
};

// The clock was ahead and has been put right. What was bought lasts as long from now on.
export const RestartSpeedBoostAction = (stats, { ts }) => {
  stats.speedBoostExpiresTs += ts - stats.speedBoostStartTs;
  stats.speedBoostStartTs = ts;
};

export const DeactivateSpeedBoostAction = stats => {
  stats.isSpeedBoostActive = false;
};

export const SetMutableValueStatAction = ({ mutableValueStats }, { statID, value }) => {
  mutableValueStats[statID] = value;
};

export const SetStatModifierAction = ({ statModifiers }, { statModID, value }) => {
  statModifiers[statModID] = value;
};
