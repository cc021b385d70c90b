// People who stroll about. From time to time one of them gets ready to tip; one clock serves all areas.
import { draw } from 'QSRuntime/dice';

export const newGame = () => ({ nextRewardTs: 0, areaData: {} });

const strollers = ({ areaData }) => Object.values(areaData).flatMap(({ customers }) => Object.values(customers));
const readyOnes = state => strollers(state).filter(({ rewardReady }) => rewardReady);

export const InitializeIdleCustomerAreaAction = (state, { areaName, nextRewardTs }) => {
  state.areaData[areaName] ??= { customers: {} };
  state.nextRewardTs ||= nextRewardTs;
};

export const SpawnIdleCustomerAction = ({ areaData }, { areaName, instanceID, modelIndex }) => {
  areaData[areaName] ??= { customers: {} };
  areaData[areaName].customers[instanceID] = { instanceID, modelIndex, rewardReady: false };
};

// One customer for each round that has passed, until enough of them wait. A round that is further off than it lasts
// began while the clock was ahead.
export const AddIdleCustomerRewardsAction = (state, { currentTs, rewardTimeIncrement, maxReadyCount }, { random }) => {
  const round = Math.max(1, Math.round(rewardTimeIncrement));
  state.nextRewardTs = Math.min(state.nextRewardTs, currentTs + round);
  const rounds = Math.floor((currentTs - state.nextRewardTs) / round) + 1;
  if (rounds <= 0) return;
  state.nextRewardTs += rounds * round;

  const others = strollers(state).filter(({ rewardReady }) => !rewardReady);
  const tips = Math.min(rounds, others.length, maxReadyCount - readyOnes(state).length);
  for (let i = 0; i < tips; i++) draw(others, random).rewardReady = true;
};

// The clock stands still while enough customers wait. It starts again when one of them has tipped and left.
export const ClaimIdleCustomerRewardAction = (state, { areaName, instanceID, nextRewardTs, maxReadyCount }) => {
  if (readyOnes(state).length >= maxReadyCount) state.nextRewardTs = nextRewardTs;
  delete state.areaData[areaName]?.customers[instanceID];
};
