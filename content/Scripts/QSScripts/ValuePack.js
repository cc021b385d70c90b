// Packs that are offered for a limited time.
export const newGame = () => ({ activePacks: [], queuedPacks: [], lastDayOfferCheckTs: 0 });

const add = ({ activePacks }, pack) => {
  if (!activePacks.some(({ packName }) => packName === pack.packName)) activePacks.push(pack);
};

export const AddValuePackAction = (state, { pack }) => {
  add(state, pack);
};

export const RemoveValuePackAction = (state, { packName }) => {
  state.activePacks = state.activePacks.filter(pack => pack.packName !== packName);
};

// Comes once a start: packs that the game no longer has go, those whose day has come are added.
export const ActivateQueuedPackAction = (state, { validPackNames, packsToAdd, ts }) => {
  state.activePacks = state.activePacks.filter(({ packName }) => validPackNames.includes(packName));
  for (const pack of packsToAdd) add(state, pack);
  state.lastDayOfferCheckTs = ts;
};
