/*
 * Holds what the views bind to for a leaderboard: an object for each row, and a board that builds
 * those rows from a ScoreboardData. LocalPlayerEntry shares its object with one of the Entries.
 * New data replaces the rows instead of altering them, so a row held from before keeps its old
 * values.
 */
#pragma once

#include "progression/events/EventProgression.h"
#include "progression/events/ScoreboardData.h"
#include "ui/binding/ObservableObjectBase.h"

#include <optional>

/// A row of the leaderboard.
class ScoreboardEntryViewModel : public Described
{
public:
    ScoreboardEntryViewModel(std::string userID, int score, int place,
                             const std::vector<EventProgression::StandingReward>& rewards,
                             const std::vector<std::string>& fakeNames);

    // Must stay declared before IsLocalPlayer: members are initialized in this order, and the
    // constructor compares UserID after the argument has been moved into it.
    std::string UserID;
    int Score;
    int Place; // from 1
    bool IsLocalPlayer;
    std::string DisplayName;
    bool HasReward = false;
    Purchasing::Reward Reward;

    bool IsEven() const { return Place % 2 == 0; }
    bool IsInTopSpots() const { return Place < 4; }

    DESCRIBE(ScoreboardEntryViewModel, (),
             (UserID, Score, Place, IsLocalPlayer, DisplayName, HasReward, Reward, IsEven, IsInTopSpots))
};

/// The leaderboard of one event, as the window shows it.
class ScoreboardViewModel : public ObservableObjectBase
{
public:
    explicit ScoreboardViewModel(std::vector<EventProgression::StandingReward> standingRewards);

    std::vector<std::shared_ptr<ScoreboardEntryViewModel>> Entries;
    std::shared_ptr<ScoreboardEntryViewModel> LocalPlayerEntry;

    bool HasData() const { return _data.has_value(); }
    // Is -1 before the first SetData, and also when the data has no entry with the local user's
    // id.
    int LocalPlayerPlace() const { return LocalPlayerEntry ? LocalPlayerEntry->Place : -1; }
    void SetData(ScoreboardData data, const std::vector<std::string>& fakeNames);
    void LogToConsole() const;

    DESCRIBE(ScoreboardViewModel, (ObservableObjectBase), (Entries, LocalPlayerEntry, HasData, LocalPlayerPlace))

private:
    void UpdateEntries(const std::vector<std::string>& fakeNames);
    void TellRivalsApart(const std::vector<std::string>& fakeNames);

    std::optional<ScoreboardData> _data;
    // Kept for the board's lifetime, because every SetData matches the places against the prizes
    // anew.
    std::vector<EventProgression::StandingReward> _standingRewards;
};
