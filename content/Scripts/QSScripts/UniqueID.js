// The number that the next new item, pet or customer gets.
export const newGame = () => ({ currentID: 1 });

// `upTo` uses up all that a save holds already.
export const UseCurrentID = (id, { upTo = 0 }) => {
  id.currentID = Math.max(id.currentID, upTo) + 1;
};
