// One event follows the other without end. Each is active for some days, then its prizes can still be claimed for some.
import { setFlag } from 'QSRuntime/lists';

export const newGame = () => ({
  isUnlocked: false,
  currentEventIndex: 0,
  currentEventPoints: 0,
  hasPurchasedVIP: false,
  currentPrizeTiersClaimed: [],
  currentVIPPrizeTiersClaimed: [],
  currentEventStartTs: 0,
  currentEventInactiveTs: 0,
  currentEventEndTs: 0,
  eventValuePackLevels: {},
  didPurchasePack: false,
  currentEventInstanceID: 0,
  hasClaimedStandingReward: false,
});

const day = 24 * 60 * 60;
const lengthOf = ({ daysActive, daysInactive }) => (daysActive + daysInactive) * day;

// Each event offers one of its packs, from cheap to dear.
const offerPack = ({ eventValuePackLevels }, { name, valuePacks }, step) => {
  if (!valuePacks?.length) return;
  const level = (eventValuePackLevels[name] ?? 0) + step;
  eventValuePackLevels[name] = Math.min(Math.max(level, 0), valuePacks.length - 1);
};

// The rotation has gone round since `epoch`. An event that ends now is over.
// The game counts the same way, so that it can show the next event at once: change both or none.
const startEventOf = (state, { currentTs, epoch, events }) => {
  const cycle = events.reduce((sum, event) => sum + lengthOf(event), 0);
  const cycles = Math.floor((currentTs - epoch) / cycle); // also when an empty battery has set the clock before it
  let index = 0;
  let start = epoch + cycles * cycle;
  while (start + lengthOf(events[index]) <= currentTs) start += lengthOf(events[index++]);

  const event = events[index];
  const unclaimed = () => event.progression.stages.map(() => false);
  Object.assign(state, {
    currentEventIndex: index,
    currentEventPoints: 0,
    hasPurchasedVIP: false,
    currentPrizeTiersClaimed: unclaimed(),
    currentVIPPrizeTiersClaimed: unclaimed(),
    currentEventStartTs: start,
    currentEventInactiveTs: start + event.daysActive * day,
    currentEventEndTs: start + lengthOf(event),
    didPurchasePack: false,
    currentEventInstanceID: index + events.length * cycles,
    hasClaimedStandingReward: false,
  });
  offerPack(state, event, 0);
};

export const UnlockTimedEventsAction = (state, calendar) => {
  if (state.isUnlocked) return;
  state.isUnlocked = true;
  startEventOf(state, calendar);
};

// Who bought the pack is offered a dearer one next time, who did not a cheaper one.
export const StartTimedEventAction = (state, calendar) => {
  const ended = calendar.events[state.currentEventIndex]; // none when an update has taken it away
  const { currentEventStartTs: start, currentEventEndTs: end } = state;
  const isFarAhead = start - calendar.currentTs > end - start; // a clock that was ahead has begun it
  if (ended && calendar.currentTs < end && !isFarAhead) return;
  if (ended) offerPack(state, ended, state.didPurchasePack ? 1 : -1);
  startEventOf(state, calendar);
};

export const AddPointsForTimedEventAction = (state, { points }) => {
  state.currentEventPoints += points;
};

export const ClaimRewardForTimedEventAction = (state, { tierIndex, isVIP }) => {
  setFlag(isVIP ? state.currentVIPPrizeTiersClaimed : state.currentPrizeTiersClaimed, tierIndex, true);
};

export const ClaimStandingRewardForTimedEventAction = state => {
  state.hasClaimedStandingReward = true;
};

export const PurchaseTimedEventVIPAction = state => {
  state.hasPurchasedVIP = true;
};

export const PurchaseValuePackForTimedEventAction = state => {
  state.didPurchasePack = true;
};
