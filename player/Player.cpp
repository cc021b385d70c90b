/*
 * Plays the game turn after turn until a given quest has been collected. A turn first obeys
 * windows and hands, then takes what lies ready, works on the quests by priority and falls back on
 * chores; when nothing makes a move, the turn is spent waiting. Seconds played and waited add up
 * to one clock, and bedtime is a point on it. Past bedtime the game restarts a day later, and a
 * sitting with many mouse moves ends in a plain restart.
 */
#include "Player.h"

#include "Sight.h"
#include "app/DrivenGame.h"
#include "frame/AppInterface.h"
#include "progression/events/TimedEventManager.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/conditions/TutorialCondition.h"
#include "ui/menus/DefaultMenu.h"
#include "world/GameLevel.h"

namespace
{
constexpr int movesOfASitting = 450;
constexpr int mostTurnsForAStep = 900;
constexpr double longestWaitAtTheScreen = 180;
constexpr double secondsOfPottering = 8 * 60; // when the story has nothing more for today

// A collected quest weighs 100 and a current one its step: three past quests and two at steps 2
// and 5 make 307. PlayThrough asks no more than whether the sum has changed.
int StepsTaken()
{
    const Managers::QuestManager* quests = AppInterface::QuestManager;
    int steps = quests ? 100 * int(quests->PastQuests().size()) : 0;
    if (quests)
        for (const Quests::Quest* quest : quests->CurrentQuests())
            steps += quest->CurrentStep();
    return steps;
}

/// Somebody has something to say there. It is no task, but the quest's card leads home, too.
bool IsAwaitedAtHome(const Quests::Quest* quest)
{
    const Component* step = quest ? quest->debugCurrentStep.Get() : nullptr;
    const auto waits = [](TutorialCondition* condition)
    { return TypeInfo::Of(*condition).shortName == "EnteredFarmCondition" && !condition->CheckConditions(); };
    return step && std::ranges::any_of(step->Object().FindAllBelow<TutorialCondition>(), waits);
}
}

void Player::PlayThrough(const std::string& quest)
{
    int sittingEnds = mouse.Moves() + movesOfASitting, steps = StepsTaken(), turns = 0;
    while (!AppInterface::QuestManager || !AppInterface::QuestManager->WasCollected(quest))
    {
        TakeTurn();
        // The exchange stores the new sum and hands back the old, so this counts the turns in a
        // row that left the story where it was.
        turns = std::exchange(steps, StepsTaken()) == StepsTaken() ? turns + 1 : 0;
        if (turns > mostTurnsForAStep)
            throw std::runtime_error("The player is stuck: " + Whereabouts());
        // Bedtime wins when both are due, since a plain QuitAndReturn doesn't move it.
        if (const bool isLate = SecondsAtTheScreen() > _bedtime; isLate || mouse.Moves() > sittingEnds)
        {
            isLate ? Sleep() : QuitAndReturn();
            sittingEnds = mouse.Moves() + movesOfASitting;
        }
    }
    mouse.Rest(3); // the reward is on its way
}

void Player::TakeTurn()
{
    const double begin = SecondsAtTheScreen();
    if (Move())
        _waitingFor = 0;
    else
        Wait();
    // The whole turn, waiting included, is booked on both currencies if both are short at its end,
    // so the two sums may overlap.
    for (const auto means : {Purchasing::CostType::Gold, Purchasing::CostType::Energy})
        secondsShortOf[means] += _supplies.IsSavingUp(means) ? SecondsAtTheScreen() - begin : 0;
}

bool Player::Move()
{
    if (FollowTheGame())
        return true;
    // The next hand is on its way, unless they have spoilt the lesson.
    if (!GameLevel::Current || (!AppInterface::QuestManager->WasCollected("TutorialManager") && ++_unguidedFor < 120))
        return TakeDishes() || (mouse.Rest(1), true);

    _supplies.Forget();
    if (Whim() || TakeWhatIsReady())
        return true;
    auto quests = AppInterface::QuestManager->CurrentQuests();
    std::ranges::stable_sort(quests, {}, [](const Quests::Quest* quest) { return -quest->uiPriority; });
    for (Quests::Quest* quest : quests)
        if (quest && !quest->IsCompleted() && (WorkOn(*quest) || Shop()))
            return true;
    if (std::ranges::any_of(quests, IsAwaitedAtHome) && Travel(nullptr))
        return true;
    _supplies.Reserve();
    return KeepBusy();
}

void Player::Wait()
{
    // A moment's pause is part of playing: somebody is about to speak, or a guest to walk in.
    constexpr float moment = 4, glance = 10, teaBreak = 120;
    if (_waitingFor < 2 * moment)
        return mouse.Rest(moment), void(_waitingFor += moment);

    // From 8 seconds on, glances of 10 lead to 188, the first value past the limit; then come
    // breaks of 120. Glances rest with another Mouse, because secondsWaited is added to this one's
    // seconds and would count them twice.
    const float seconds = _waitingFor < longestWaitAtTheScreen ? glance : teaBreak;
    if (seconds == teaBreak)
        _game.Skip(TimeSpan::FromSeconds(seconds));
    else
        Mouse(_game).Rest(seconds, 0.5f);
    secondsWaited += seconds;
    longestWait = std::max(longestWait, _waitingFor += seconds);
}

void Player::CallItADaySoon()
{
    // Repeated calls can't push bedtime back: at 1000 seconds it becomes 1480 at the latest, and a
    // call at 1200 leaves it there.
    _bedtime = std::min(_bedtime, SecondsAtTheScreen() + secondsOfPottering);
}

void Player::Sleep()
{
    const DateTime eventBegan = AppInterface::TimedEventManager->CurrentEventStartTime();
    QuitAndReturn(TimeSpan::FromHours(24));
    if (AppInterface::TimedEventManager->CurrentEventStartTime() > eventBegan)
        Did("wake to a new event");
    ++nights;
    _waitingFor = 0;
    _bedtime = SecondsAtTheScreen() + _secondsOfAnEvening;
}

void Player::QuitAndReturn(TimeSpan away)
{
    _fetching.reset();
    _followedHints.clear();
    _game.Restart(away);
    mouse.Rest(3);
}

void Player::Did(const std::string& deed)
{
    deeds.insert(fmt::format("{} on day {}", deed, DateTime::UtcNow().ToEpoch() / (24 * 60 * 60)));
}

bool Player::IsTimeFor(const std::string& errand, double minutes)
{
    // Asking when the errand is due also books its next time, so checks that may fail belong in
    // front of the call. Asking too early changes nothing.
    const DateTime now = DateTime::UtcNow();
    if (const auto last = _errands.find(errand); last != _errands.end() && now < last->second)
        return false;
    _errands[errand] = now + TimeSpan::FromSeconds(minutes * 60);
    return true;
}

std::string Player::Whereabouts()
{
    std::string text = GameLevel::Current ? GameLevel::Current->LevelIdentifier() : "no level";
    if (const DefaultMenu* window = Sight::TopWindow())
        text += ", in " + window->Name();
    if (AppInterface::QuestManager)
        for (const Quests::Quest* quest : AppInterface::QuestManager->CurrentQuests())
            if (quest->debugCurrentStep)
                text += fmt::format(", {} at {}", quest->Name(), quest->debugCurrentStep->Name());
    return text;
}
