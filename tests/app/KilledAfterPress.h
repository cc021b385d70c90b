/*
 * Checks that a game killed right after a press loses and gains nothing compared with one that
 * went on. While the press plays, the data folder is copied at the end of frames that changed both
 * the database and the player's belongings. Each copy then takes the place of the real folder, is
 * opened as a game and brought to rest. Belongings are compared as sorted text at one fixed later
 * time, so growth under way has finished in both games.
 */
#pragma once

#include "app/KeptTown.h"
#include "backend/services/state/DataBase.h"
#include "backend/services/state/DataManager.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/Engine.h"
#include "engine/core/JsonValues.h"
#include "engine/core/Pool.h"
#include "frame/save/PersistenceManager.h"
#include "frame/save/SaveRecords.h"
#include "items/rewards/MergeBonusItem.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/storage/ItemTransportManager.h"
#include "progression/pets/PetManager.h"

#include <sqlite3.h>

/// A town whose game is killed at the end of any frame in which a press has changed what the player has. Started again,
/// it comes to the same as the game that went on.
class KilledAfterPress : public KeptTown
{
protected:
    // `prepare` runs in the open game before the script. `owed` is played only if a restarted
    // game, once at rest, has something other than the one that went on.
    struct Row
    {
        const char* name;
        std::function<void()> prepare;
        std::string script;    // its last line is the press
        std::string owed = {}; // brings what is not there by itself
    };

    ~KilledAfterPress() override { std::filesystem::remove_all(Killed()); }

    void ExpectTheSame(const std::vector<Row>& rows)
    {
        for (const Row& row : rows)
        {
            SCOPED_TRACE(row.name);
            row.prepare();
            // Splits off the last line. Without a line break, rfind gives npos, which plus one is
            // 0, so the first part is empty and the whole script is the press.
            const std::size_t press = row.script.rfind('\n') + 1;
            game->Play(row.script.substr(0, press));
            const auto moments = PlayAndKill(row.script.substr(press));
            const std::string atRest = Owned();
            // Fixed once per row, so the game that went on and each restarted one are compared at
            // the same time of their clocks.
            const DateTime later = DateTime::UtcNow() + TimeSpan::FromHours(1); // all that grows has grown
            const std::string after = OwnedAt(later);
            for (const Files::Path& moment : moments)
            {
                game.reset();
                // The copy is moved, not copied again, so each one serves a single restart. The
                // game must be closed before its folder is replaced.
                std::filesystem::remove_all(folder);
                std::filesystem::rename(moment, folder);
                Open();
                Rest();
                if (!row.owed.empty() && Owned() != atRest)
                {
                    game->Play(row.owed);
                    Rest();
                }
                EXPECT_EQ(OwnedAt(later), after) << "killed at change " << moment.filename();
            }
        }
    }

    /// Until nobody eats, flies or celebrates any more.
    void Rest()
    {
        // Longer frames let the waiting pass in fewer steps. Windows are closed in three rounds
        // because further ones may open after the first are gone.
        game->frameTime = 0.05f;
        for (int i = 0; i < 3; ++i)
        {
            game->Wait(2);
            Gallery::CloseWindows(*game);
        }
        game->frameTime = 1 / 60.f;
    }

private:
    Files::Path Killed() const { return folder.string() + "-killed"; }

    /// Gives what a killed game would leave at each change.
    std::vector<Files::Path> PlayAndKill(const std::string& press)
    {
        std::vector<Files::Path> moments;
        std::string known = Owned();
        int changes = ChangesOnDisk();
        // The callback refers to this function's locals, so the subscription is held in a local as
        // well and ends with them. It still watches during the final rest.
        const Subscription frames = Engine::FrameEnded.Add(
            [&]
            {
                // A cheap test comes first: if the database's count of changes hasn't moved, the
                // costly listing is skipped. The exchange stores the new count and returns the old
                // one.
                if (const int now = ChangesOnDisk(); std::exchange(changes, now) == now)
                    return;
                // A write that leaves the belongings as they were is no moment of interest. Three
                // copies at most are taken for a press.
                if (std::string now = Owned(); std::exchange(known, now) == now || moments.size() == 3)
                    return;
                Pool::Settle();
                moments.push_back(Killed() / std::to_string(moments.size()));
                // The copies are numbered from 0 for each row, so a leftover of the same name has
                // to go first.
                std::filesystem::remove_all(moments.back());
                std::filesystem::create_directories(Killed());
                std::filesystem::copy(folder, moments.back(), std::filesystem::copy_options::recursive);
                // Puts the game's current time into the copy, so the restarted game can take up
                // the clock where this one stood.
                Files::Write(moments.back() / DrivenGame::dateFile, std::to_string(DateTime::UtcNow().ticks));
            });
        game->Play(press);
        game->Wait(1); // a chest takes its time to open
        EXPECT_FALSE(moments.empty()) << "It does nothing";
        Rest();
        return moments;
    }

    static int ChangesOnDisk()
    {
        // SQLite counts the rows changed since the connection was opened, so the values are
        // comparable only on one connection.
        return sqlite3_total_changes(DataBase::Open(QSConfigs::DBFilePath.Value())->connection.get());
    }

    std::string OwnedAt(DateTime time)
    {
        game->Skip(time - DateTime::UtcNow());
        game->Wait(0.1f);
        return Owned();
    }

    /// A line for each thing and each of its properties, but for those that move by themselves.
    static std::string Owned()
    {
        // Sorted and counted, so the order in which things are stored doesn't matter. Two equal
        // items give one line ending in "x 2".
        std::map<std::string, int> lines;
        const auto add = [&](const std::string& place, const Json& values)
        {
            // Turns nested values into paths: {"a": {"b": 1}} becomes "/a/b" with the value 1. The
            // excluded words are searched for anywhere in such a path and with regard to case.
            const Json flat = values.flatten();
            for (const auto& [path, value] : flat.items())
                if (std::ranges::none_of(std::array{"/ver", "Ts", "UTC", "Time", "/_id", "Rotation", "$type",
                                                    "isUnread", "transactions"},
                                         [&](const char* part) { return path.find(part) != path.npos; }))
                    ++lines[place + path + ": " + value.dump()];
        };
        const auto addModel = [&](const std::string& name, const Json& key)
        {
            if (const JsonData model = AppInterface::DataManager->GetModel(name, key))
                add(name, Json::parse(model.ToJson()));
        };
        for (const char* model :
             {"Compendium", "CreativeCooking", "Currency", "Energy", "Gacha", "GameLevelUnlock", "Market",
              "PlayerLevel", "Quest", "RecipeUnlock", "Stats", "StoredItem", "TimedEvent"})
            addModel(model, {});
        PersistenceManager& save = *AppInterface::PersistenceManager;
        for (const std::string& level : save.ValidLevels())
        {
            addModel("Cloud", level);
            // The item's ID is left out of the lines, so games that differ only in IDs count as
            // the same.
            for (const auto& [id, item] : save.ItemsForLevel(level))
            {
                const std::string name = level + "/" + ItemFactory::GetPrefabBaseItem(item->templateID)->Name();
                ++lines[name];
                add(name, ToJson(item->componentData));
            }
        }
        // The bubble and the merge bonuses are read from the level that is open, so without one
        // they add no lines.
        if (const GameLevel* here = GameLevel::Current)
        {
            add("Bubble", ToJson(here->overflowBubble->StoredItems()));
            for (const auto& bonus : here->MergeBonusManager->MergeBonusItems())
                add("Bonus", ToJson(*bonus->MergeBonusItemData()));
        }
        add("Truck", ToJson(AppInterface::ItemTransportManager->StoredItems()));
        add("Pets", ToJson(AppInterface::PetManager->State()));
        std::string text;
        for (const auto& [line, count] : lines)
            text += fmt::format("{} x {}\n", line, count);
        return text;
    }
};
