// Whether the player has rated the game, and when we asked last.
export const newGame = () => ({ rated: false, lastAskedTs: 0 });

export const AskToRateAppAction = (rating, { currentTs }) => {
  rating.lastAskedTs = currentTs;
};

export const RateAppAction = rating => {
  rating.rated = true;
};
