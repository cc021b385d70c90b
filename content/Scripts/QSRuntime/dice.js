// Dice that fall the same way for the same seed, on every device and on the server.
export const dice = seed => {
  let state = 2166136261;
  for (const letter of seed) state = Math.imul(state ^ letter.codePointAt(0), 16777619);
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let roll = Math.imul(state ^ (state >>> 15), state | 1);
    roll ^= roll + Math.imul(roll ^ (roll >>> 7), roll | 61);
    return ((roll ^ (roll >>> 14)) >>> 0) / 2 ** 32;
  };
};

// Takes one element out of the list.
export const draw = (list, random) => list.splice(Math.floor(random() * list.length), 1)[0];
