// The levels that the player may travel to, beside home.
import { addOnce } from 'QSRuntime/lists';

export const newGame = () => ({ unlockedLevels: [] });

export const UnlockGameLevelAction = ({ unlockedLevels }, { level }) => {
  addOnce(unlockedLevels, level);
};
