// The last value that an advertiser was told.
export const newGame = () => ({ lastConversionValueSent: 0, lastConversionValueSentTs: 0 });

export const SetLastConversionValueSentAction = (state, { value, nowTs }) => {
  state.lastConversionValueSent = value;
  state.lastConversionValueSentTs = nowTs;
};
