// A recipe is locked, then pending until the player collects it, then unlocked. Some are unlocked at once.
import { addOnce, remove } from 'QSRuntime/lists';

export const newGame = () => ({ pendingUnlockRecipeIds: [], frozenVisualRecipeIds: [], unlockedRecipeIds: [] });

export const AddUnlockedRecipesAction = ({ unlockedRecipeIds }, { recipeIds }) => {
  addOnce(unlockedRecipeIds, ...recipeIds);
};

export const AddPendingUnlockRecipesAction = ({ pendingUnlockRecipeIds }, { recipeIds }) => {
  addOnce(pendingUnlockRecipeIds, ...recipeIds);
};

export const DebugMarkPendingUnlockRecipeAction = ({ pendingUnlockRecipeIds }, { recipeId }) => {
  addOnce(pendingUnlockRecipeIds, recipeId);
};

export const UnlockRecipeAction = ({ pendingUnlockRecipeIds, unlockedRecipeIds }, { recipeId }) => {
  remove(pendingUnlockRecipeIds, recipeId);
  addOnce(unlockedRecipeIds, recipeId);
};

// The window that collects recipes shows this list, so that nothing moves under the player's finger.
export const SetFrozenVisualRecipesAction = (recipes, { recipeIds }) => {
  recipes.frozenVisualRecipeIds = recipeIds;
};

export const ClearFrozenVisualRecipesAction = recipes => {
  recipes.frozenVisualRecipeIds = [];
};
