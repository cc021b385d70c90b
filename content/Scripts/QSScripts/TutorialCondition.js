// How often something has happened that a quest waits for.
export const newGame = () => ({ states: {} });

const countOf = ({ states }, { conditionID, conditionType }) => {
  states[conditionID] ??= {};
  return (states[conditionID][conditionType] ??= { amount: 0 });
};

export const InitializeTutorialConditionAction = (conditions, condition) => {
  countOf(conditions, condition);
};

export const IncrementAmountForTutorialConditionAction = (conditions, condition) => {
  countOf(conditions, condition).amount += condition.amount;
};

export const SetAmountForTutorialConditionAction = (conditions, condition) => {
  countOf(conditions, condition).amount = condition.amount;
};
