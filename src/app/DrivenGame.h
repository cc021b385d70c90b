#pragma once

#include "app/Launch.h"
#include "engine/core/DateTime.h"
#include "engine/core/FolderLock.h"
#include "engine/core/Input.h"
#include "engine/core/Log.h"

#include <atomic>
#include <filesystem>
#include <functional>
#include <string>

/// A game without a window, played by a script. Frame time, date, chance and the moment at which background work
/// arrives are fixed: it runs as fast as it can and gives the same pictures each time. One command a line:
///
///     scene Demo              ends the game and starts it with this scene; what was saved is there
///     size 1920 1080          of the picture; 1280 720 at first
///     wait 1.5                seconds of the game
///     skip 3600               seconds pass on the calendar, and nobody plays them
///     tap 640 360             points count from the picture's upper left corner
///     tap Pantry              or a name: a button, an item's kind, a cloud; see ScriptTarget. A button that
///                             still waits for a calm moment is pressed after it
///     drag Tomato Tomato#2    and from one to the other
///     hold Tomato Tomato#2    the same without letting go, until
///     drop
///     look HerbGarden         moves the view there
///     scroll -3               notches of the wheel, where the last tap was
///     key escape              or enter, tab, backspace, delete, left, right, home, end, f1
///     type Hello
///     shot NAME.png
///     quit
class DrivenGame
{
public:
    static constexpr const char* dateFile = "driven-date"; // in the data folder: when it was played last

    explicit DrivenGame(const std::string& scene = {}); // none: the game's own first one
    explicit DrivenGame(const Launch& launch, const std::string& scene = {});
    ~DrivenGame();
    DrivenGame(const DrivenGame&) = delete;

    /// Throws with the file's name and line where a command is wrong, and at the end when the game has logged errors.
    void PlayFile(const std::filesystem::path& file);
    void Play(const std::string& commands, const std::string& source = "script");

    /// For who measures frames: with it every frame is drawn, as for a player.
    std::function<void()> afterFrame;

    float frameTime = 1.f / 60;

    /// It was told to quit, or has asked to.
    bool IsOver() const { return _isOver; }
    /// What was saved is there again, so much later.
    void Restart(TimeSpan away = {});

    void Wait(float seconds);
    void Skip(TimeSpan time);
    void Tap(glm::vec2 point);
    void Drag(glm::vec2 from, glm::vec2 to);
    void MoveTo(glm::vec2 point);
    void Press(bool isDown);
    /// From the upper left corner, as all points here.
    static glm::vec2 PlaceOf(const std::string& name);

private:
    bool Do(const std::string& command, std::istream& words);
    void TapWhenCalm(const std::string& name);
    void Start(const std::string& scene);
    void End();
    /// Only the frame that ends a command can be looked at.
    void Step(bool isSeen = true);
    void Hold(glm::vec2 from, glm::vec2 to);

    std::filesystem::path _dataFolder;
    std::optional<FolderLock> _lock;
    bool _keepsData;
    DateTime _startedAt; // the date goes on from one start to the next
    InputState _input;
    bool _isOver = false;
    std::atomic<int> _errors = 0;
    std::shared_ptr<void> _listening =
        Log::Listen([this](const LogEntry& entry) { _errors += entry.level >= LogLevel::Error; });
};
