// The appliances that the player owns, and the level where each one stands.
export const newGame = () => ({ appliances: {} });

export const AddApplianceAction = ({ appliances }, { applianceID, instanceID, gameLevelID }) => {
  appliances[applianceID] ??= {};
  appliances[applianceID][instanceID] = gameLevelID;
};
