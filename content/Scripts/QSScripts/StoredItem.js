// The pantry: how many of each item it holds. What has run out is not listed.
import { add } from 'QSRuntime/lists';

export const newGame = () => ({ itemCounts: {} });

export const AddStoredItemAction = ({ itemCounts }, { itemId, count }) => {
  add(itemCounts, itemId, count);
};

export const RemoveStoredItemAction = ({ itemCounts }, { itemId, count }) => {
  add(itemCounts, itemId, -count);
  if (itemCounts[itemId] <= 0) delete itemCounts[itemId];
};

export const ClearStoredItemsAction = pantry => {
  pantry.itemCounts = {};
};
