export const addOnce = (list, ...additions) => {
  for (const one of additions) if (!list.includes(one)) list.push(one);
};

export const remove = (list, ...unwanted) => {
  for (const one of unwanted) if (list.includes(one)) list.splice(list.indexOf(one), 1);
};

// Adds to the number that a map keeps under a key.
export const add = (map, key, amount = 1) => {
  map[key] = (map[key] ?? 0) + amount;
};

// A list of flags may have been made for fewer; it grows without holes.
export const setFlag = (flags, index, value) => {
  while (flags.length < index) flags.push(false);
  flags[index] = value;
};
