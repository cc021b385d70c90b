// When and how often the game has been played.
export const newGame = () => ({ hasLoggedUser: false, sessionNum: 0, sessionStartTs: 0, firstSessionStartTs: 0 });

export const LogUserAction = session => {
  session.hasLoggedUser = true;
};

export const StartSessionAction = (session, { sessionStartTs }) => {
  session.sessionNum += 1;
  session.sessionStartTs = sessionStartTs;
  session.firstSessionStartTs ||= sessionStartTs;
};
