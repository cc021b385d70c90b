/*
 * Turns a ranked list of scores into rows for display. SetData stores the list, UpdateEntries
 * builds a row with place, name and prize for each entry, and TellRivalsApart then resolves rivals
 * that share a name; observers are told after that. The entries must arrive sorted, since a place
 * is just a position in the list.
 */
#include "progression/events/ScoreboardViewModel.h"

#include "frame/util/StringUtils.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(ScoreboardEntryViewModel)
REGISTER_TYPE(ScoreboardViewModel)

ScoreboardEntryViewModel::ScoreboardEntryViewModel(std::string userID, int score, int place,
                                                   const std::vector<EventProgression::StandingReward>& rewards,
                                                   const std::vector<std::string>& fakeNames)
    : UserID(std::move(userID)), Score(score), Place(place), IsLocalPlayer(UserID == ScoreboardEntry::LocalUserId)
{
    // Adding the count before the second remainder keeps the index in range for a negative hash
    // too: -7 with 5 names gives -2, then 3.
    if (IsLocalPlayer)
        DisplayName = "Me";
    else if (const int names = int(fakeNames.size()); names > 0)
        DisplayName = fakeNames[(StringUtils::StringHash(UserID) % names + names) % names];

    if (const auto* prize = EventProgression::StandingReward::TryGetStandingReward(place, rewards))
    {
        HasReward = true;
        Reward = *prize;
    }
}

ScoreboardViewModel::ScoreboardViewModel(std::vector<EventProgression::StandingReward> standingRewards)
    : _standingRewards(std::move(standingRewards))
{
}

void ScoreboardViewModel::SetData(ScoreboardData data, const std::vector<std::string>& fakeNames)
{
    // Has to come first, because UpdateEntries reads the optional without checking it.
    _data = std::move(data);
    UpdateEntries(fakeNames);
    RaisePropertyChanged();
}

void ScoreboardViewModel::UpdateEntries(const std::vector<std::string>& fakeNames)
{
    Entries.clear();
    // Without this reset a board that lacks the player would still report the place from the
    // previous one.
    LocalPlayerEntry = nullptr;
    for (const auto& [userId, score] : _data->entries)
    {
        const int place = int(Entries.size()) + 1;
        Entries.push_back(
            std::make_shared<ScoreboardEntryViewModel>(userId, score, place, _standingRewards, fakeNames));
        if (Entries.back()->IsLocalPlayer)
            LocalPlayerEntry = Entries.back();
    }
    TellRivalsApart(fakeNames);
}

/// Two ids can lead to one name. The lower place then takes the next free one, while there are any.
void ScoreboardViewModel::TellRivalsApart(const std::vector<std::string>& fakeNames)
{
    std::set<std::string> taken;
    for (const auto& entry : Entries)
    {
        const auto own = std::ranges::find(fakeNames, entry->DisplayName);
        if (entry->IsLocalPlayer || own == fakeNames.end())
            continue;
        const std::size_t first = std::size_t(own - fakeNames.begin());
        // With the names A, B and C, a second rival called B becomes C and a third wraps round to
        // A. A fourth finds nothing free and keeps the name that its hash gave it.
        for (std::size_t i = 0; i < fakeNames.size(); ++i)
            if (const std::string& name = fakeNames[(first + i) % fakeNames.size()]; taken.insert(name).second)
            {
                entry->DisplayName = name;
                break;
            }
    }
}

void ScoreboardViewModel::LogToConsole() const
{
    if (!_data)
        return Log::Info("No Data");
    Log::Info("{}", _data->scoreboardName);
    for (const auto& entry : Entries)
        Log::Info("({}). {} ({})({}): {}", entry->Place, entry->DisplayName, entry->UserID, entry->IsLocalPlayer,
                  entry->Score);
    Log::Info("==============================");
}
