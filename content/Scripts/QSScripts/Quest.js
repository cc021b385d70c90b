// The quests that the player has, each with the step it stands at, and those that are done.
import { addOnce, remove } from 'QSRuntime/lists';

export const newGame = () => ({ currentQuestStates: {}, pastQuests: [] });

// The tutorial is a quest that nobody hands out: it begins with whatever happens to it first.
const questOf = ({ currentQuestStates }, questID) =>
  (currentQuestStates[questID] ??= { currentStep: 0, fallThroughSteps: [], completedConditions: 0, isUnread: true });

export const InitializeQuestAction = (quests, { questID }) => {
  questOf(quests, questID);
};

// `isTutorialCondition` tells the steps that the quest card counts.
export const CompleteQuestStepAction = (quests, { questID, stepNum, isTutorialCondition }) => {
  const quest = questOf(quests, questID);
  quest.currentStep = stepNum + 1;
  if (isTutorialCondition) quest.completedConditions += 1;
};

// A step that was passed unmet goes on beside the later ones until it is met.
export const AddQuestFallThroughStepAction = (quests, { questID, fallThroughStepNumber }) => {
  addOnce(questOf(quests, questID).fallThroughSteps, fallThroughStepNumber);
};

export const RemoveQuestFallThroughStepsAction = (quests, { questID, fallThroughStepNumbers }) => {
  remove(questOf(quests, questID).fallThroughSteps, ...fallThroughStepNumbers);
};

export const ReadQuestAction = (quests, { questID }) => {
  questOf(quests, questID).isUnread = false;
};

export const CollectQuestAction = ({ currentQuestStates, pastQuests }, { questID }) => {
  delete currentQuestStates[questID];
  addOnce(pastQuests, questID);
};

export const CancelQuestAction = ({ currentQuestStates }, { questID }) => {
  delete currentQuestStates[questID];
};
