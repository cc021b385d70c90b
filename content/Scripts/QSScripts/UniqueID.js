// The number that the next new item, pet or customer gets.
export const newGame = () => ({ currentID: 1 });

export const UseCurrentID = id => {
  id.currentID += 1;
};
