// The time that the player has skipped. The game's clock runs ahead by it.
export const newGame = () => ({ skippedTimeInSeconds: 0 });

export const SkipTimeAction = (time, { timeToSkipInSeconds }) => {
  time.skippedTimeInSeconds += Math.trunc(timeToSkipInSeconds);
};
