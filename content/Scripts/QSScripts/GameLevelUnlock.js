// The levels that the player may travel to, beside home.
import { addOnce } from 'QSRuntime/lists';

// LATER(quests): Crab Cove is opened by the first quests.
export const newGame = () => ({ unlockedLevels: ['Expedition1'] });

export const UnlockGameLevelAction = ({ unlockedLevels }, { level }) => {
  addOnce(unlockedLevels, level);
};
