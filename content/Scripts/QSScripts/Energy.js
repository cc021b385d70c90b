// Energy clears the land. A new player has enough of it for a first sitting.
export const newGame = ({ currentTs = 0 }) => ({ currentEnergy: 80, nextGainTs: currentTs });

// Rewards and purchases may fill it beyond the cap.
export const AddEnergyAction = (energy, { amount }) => {
  energy.currentEnergy += amount;
};

// The clock of the next gain starts when energy falls below the cap.
export const ConsumeEnergyAction = (energy, { amount, currentTs, secondsUntilNextEnergyGain, maxEnergy }) => {
  const wasFull = energy.currentEnergy >= maxEnergy;
  energy.currentEnergy -= amount;
  energy.knownCap = maxEnergy;
  if (wasFull && energy.currentEnergy < maxEnergy) energy.nextGainTs = currentTs + secondsUntilNextEnergyGain;
};

// Energy comes back over time, up to the cap. Above the cap it stays, but does not grow.
export const RegenerateEnergyAction = (energy, { currentTs, secondsUntilNextEnergyGain, maxEnergy, energyPerGain }) => {
  const pace = Math.max(1, secondsUntilNextEnergyGain);
  // The clock stood still at a cap that has risen since, or a wrong date once set it far ahead.
  const wasFull = energy.currentEnergy >= energy.knownCap;
  if (wasFull || energy.nextGainTs > currentTs + pace) energy.nextGainTs = currentTs + pace;
  energy.knownCap = maxEnergy;

  const due = Math.floor((currentTs - energy.nextGainTs) / pace) + 1;
  if (due <= 0 || energy.currentEnergy >= maxEnergy) return;
  energy.currentEnergy = Math.min(maxEnergy, energy.currentEnergy + due * energyPerGain);
  energy.nextGainTs += due * pace;
};
