/*
 * Asks the player after certain quests whether the game is fun, and no more often than the
 * parameters allow. One answer leads to the store's review flow, the other to a question about
 * feedback, which may open a mail. What happened is passed on through DoAction: once when the
 * question is put, and once more when a review flow or the feedback mail has been gone through.
 */
#include "reports/feedback/RateOurAppManager.h"

#include "engine/platform/Browser.h"
#include "frame/save/PersistenceManager.h"
#include "frame/time/GameTime.h"
#include "params/IParameterManager.h"
#include "params/records/RateOurAppParameters.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "reports/feedback/IReviewService.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/Turns.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"

REGISTER_TYPE(RateOurAppState)
REGISTER_TYPE(RateOurAppManager)

namespace
{
PryxParameters::RateOurAppParameters RatingParameters()
{
    return AppInterface::ParameterManager->Settings<PryxParameters::RateOurAppParameters>();
}
}

void RateOurAppManager::Initialize()
{
    QSPersistedManager::Initialize();
    // The quests are read once, here, while the days between two questions are read anew at each
    // check.
    const auto parameters = RatingParameters();
    for (int i = 0; i < parameters.QuestsTriggeringRateLength(); ++i)
        QuestsTriggeringRate.push_back(parameters.QuestsTriggeringRate(i));
    AppInterface::QuestManager->QuestCollected.Add(this, &RateOurAppManager::QuestCollected);
}

// Without saved state there is no earlier question, and a default DateTime takes its place in the
// reckoning of days.
DateTime RateOurAppManager::LastAskedTime() const
{
    return HasState() ? GameTime::ToDateTime(InternalState().lastAskedTs) : DateTime();
}

void RateOurAppManager::QuestCollected(Quests::Quest& quest)
{
    if (IsEnabled() && std::ranges::find(QuestsTriggeringRate, quest.ID()) != QuestsTriggeringRate.end())
        RateOurAppIfNeeded();
}

void RateOurAppManager::RateOurAppIfNeeded()
{
    // Whoever has rated isn't asked again, nor is anyone whose game state was reset.
    if (Rated() || AppInterface::PersistenceManager->DidResetGameState())
        return;
    // With 3 days between questions, a difference whose Days() is 2 still waits, and 3 asks.
    if (float((GameTime::Now() - LastAskedTime()).Days()) >= RatingParameters().DaysBetweenAsks())
        RateOurApp();
}

void RateOurAppManager::RateOurApp()
{
    AppInterface::UIManager->ShowQuestionWindow(
        "Having fun?", "Are you enjoying Fenwoble?", [this] { Run(Review()); }, [this] { AskForFeedback(); }, false,
        [](QuestionWindow& question) { question.Object().Add<Turns>(); });
    // Sent without waiting for the answer, so a question that is merely closed counts as asked
    // too.
    DoAction("AskToRateAppAction", {{"currentTs", GameTime::EpochNow()}});
}

Routine RateOurAppManager::Review()
{
    const Ref<IReviewService> store = Find<IReviewService>();
    const Task<IReviewService::Result> request = store->RequestReviewFlow();
    // The store's flow has two steps, and the reviewInfo of the first is what the second is
    // launched with. An error in either ends the routine with a warning and without RateAppAction.
    const IReviewService::Result requested = co_await request;
    if (!requested.error.empty())
        co_return Log::Warning("RateOurApp: RequestReviewFlow returned {}", requested.error);

    const Task<IReviewService::Result> flow = store->LaunchReviewFlow(requested.reviewInfo);
    const IReviewService::Result ended = co_await flow;
    if (!ended.error.empty())
        co_return Log::Warning("RateOurApp: LaunchReviewFlow returned {}", ended.error);
    // Means only that the flow ended without an error; the service doesn't tell whether the player
    // rated.
    DoAction("RateAppAction");
}

void RateOurAppManager::AskForFeedback()
{
    // Without an address there is nowhere to write to, so the question isn't put.
    if (feedbackAddress.empty())
        return;
    QuestionWindow* question =
        AppInterface::UIManager->CreateAndAddMenuFromResource<QuestionWindow>("FeedbackQuestion");
    // The empty last callback means that declining has no further effect.
    question->Populate(StringExtensions::GetLocalizedString("Feedback"),
                       StringExtensions::GetLocalizedString("Would you like to give us feedback on how to improve?"),
                       [this] { SendFeedback(); }, {});
}

void RateOurAppManager::SendFeedback()
{
    Browser::WriteMail(feedbackAddress, "Fenwoble Feedback");
    // The same action as after a review, so opening the feedback mail counts like rating.
    DoAction("RateAppAction");
}
