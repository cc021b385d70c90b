// Experience is paid for the next level. The last price holds for all levels beyond the list.
export const newGame = () => ({ currentLevel: 1, currentExperience: 0 });

export const PlayerGainExperienceAction = (player, { expValue }) => {
  player.currentExperience += expValue;
};

export const PlayerLevelUpAction = (player, { levelExpCosts }) => {
  player.currentExperience -= levelExpCosts[Math.min(player.currentLevel, levelExpCosts.length) - 1];
  player.currentLevel += 1;
  player.unpaidLevels = (player.unpaidLevels ?? 0) + 1;
};

// A level's reward waits for its celebration, also over a quit.
export const TakeLevelUpRewardAction = player => {
  player.unpaidLevels = 0;
};
