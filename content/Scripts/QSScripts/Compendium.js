// The items that the player has discovered, those of them whose reward waits, and those that were ever stored.
import { addOnce, remove } from 'QSRuntime/lists';

export const newGame = () => ({ unlockedItemIDs: [], claimableItemIDs: [], collectedItemIDs: [] });

export const UnlockItemAction = ({ unlockedItemIDs }, { itemID }) => {
  addOnce(unlockedItemIDs, itemID);
};

export const BulkUnlockItemsAction = ({ unlockedItemIDs }, { itemIDs }) => {
  addOnce(unlockedItemIDs, ...itemIDs);
};

export const AddClaimableItemAction = ({ claimableItemIDs }, { itemID }) => {
  addOnce(claimableItemIDs, itemID);
};

export const BulkAddClaimableItemsAction = ({ claimableItemIDs }, { itemIDs }) => {
  addOnce(claimableItemIDs, ...itemIDs);
};

export const ClaimItemRewardAction = ({ claimableItemIDs }, { itemID }) => {
  remove(claimableItemIDs, itemID);
};

export const CollectItemAction = ({ collectedItemIDs }, { itemID }) => {
  addOnce(collectedItemIDs, itemID);
};
