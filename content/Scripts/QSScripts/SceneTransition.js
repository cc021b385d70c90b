// The level where the player is. Absent until the first level has been entered: the game then goes home.
export const LoadSceneAction = (transition, { gameLevel }) => {
  transition.currentGameLevel = gameLevel;
};
