// The cooking competition. The game decides its course; here it is written down.
import { setFlag } from 'QSRuntime/lists';

export const newGame = () => ({
  isUnlocked: false,
  currentCompetition: -1,
  currentCompetitionStartTs: 0,
  currentCompetitionEndTs: 0,
  currentCompetitionDishStates: [],
  currentPrizeTiersClaimed: [],
  hasShownMainInfoPopup: false,
  hasShownDishInfoPopup: false,
});

const notCooking = -62135596800; // the first day of year 1

const newDish = () => ({
  cookFinishTs: notCooking,
  ingredientsUsed: [],
  dishPoints: 0,
  previousAttempts: [],
  didTriggerCookingFinishedNotify: false,
  didTriggerUnlockedNotify: false,
});

const set = field => (competition, { value }) => {
  competition[field] = value;
};
const setAt = field => (competition, { index, value }) => {
  competition[field][index] = value;
};
const setOfDish = field => ({ currentCompetitionDishStates }, { index, value }) => {
  currentCompetitionDishStates[index][field] = value;
};

export const UnlockCreativeCookingAction = competition => {
  competition.isUnlocked = true;
};

export const SetCurrentCompetitionAction = set('currentCompetition');
export const SetCurrentCompetitionStartTimeAction = set('currentCompetitionStartTs');
export const SetCurrentCompetitionEndTimeAction = set('currentCompetitionEndTs');
export const SetHasShownMainInfoPopupAction = set('hasShownMainInfoPopup');
export const SetHasShownDishInfoPopupAction = set('hasShownDishInfoPopup');

export const SetCurrentPrizeTiersClaimedAction = set('currentPrizeTiersClaimed');
export const SetCurrentPrizeTierClaimedAtAction = ({ currentPrizeTiersClaimed }, { index, value }) => {
  setFlag(currentPrizeTiersClaimed, index, value);
};
export const DebugSetCurrentPrizeTierClaimedAtAction = SetCurrentPrizeTierClaimedAtAction;

export const InitializeCurrentCompetitionDishStatesAction = (competition, { value }) => {
  competition.currentCompetitionDishStates = Array.from({ length: value }, newDish);
};
export const SetCurrentCompetitionDishStateAtAction = setAt('currentCompetitionDishStates');
export const SetCCDSCookFinishTimeAction = setOfDish('cookFinishTs');
export const SetCCDSIngredientsUsedAction = setOfDish('ingredientsUsed');
export const SetCCDSDishPointsAction = setOfDish('dishPoints');
export const DebugSetCCDSDishPointsAction = setOfDish('dishPoints');
export const SetCCDSDidTriggerCookingFinishedNotifyAction = setOfDish('didTriggerCookingFinishedNotify');
export const SetCCDSDidTriggerUnlockedNotifyAction = setOfDish('didTriggerUnlockedNotify');

export const InsertCCDSPreviousAttemptAction = (competition, { dishIndex, attemptIndex, value }) => {
  competition.currentCompetitionDishStates[dishIndex].previousAttempts.splice(attemptIndex, 0, value);
};

// Any moment in the past will do.
export const DebugFinishCookingDishAction = ({ currentCompetitionDishStates }, { index }) => {
  currentCompetitionDishStates[index].cookFinishTs = 0;
};
