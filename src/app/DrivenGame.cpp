/*
 * Runs the game without a window and plays commands to it as a user would, by pointer and keys.
 * Play splits the text into lines, Do turns a line into calls such as Tap or Wait, and these
 * change _input and advance the game through Step. The game's clock is _startedAt plus the
 * engine's real time, so time passes by frames, and can be moved on without playing them. Start
 * and End enclose each run of the game: End puts the moment reached into _startedAt, and the next
 * Start counts from there. The constructor makes the first Start, the destructor the last End.
 */
#include "app/DrivenGame.h"

#include "app/Game.h"
#include "app/ScriptTarget.h"
#include "backend/services/state/PendingAction.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Pool.h"
#include "engine/core/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/LastPress.h"
#include "world/CameraManager.h"

#include <iomanip>
#include <sstream>
#include <unistd.h>

namespace
{
constexpr int framesOfTap = 4, framesOfDrag = 20;
constexpr DateTime firstMoment = DateTime::FromEpoch(1'767'268'800); // noon of 1 January 2026

const std::map<std::string_view, Key> keys{{"escape", Key::Back},         {"enter", Key::Enter},   {"tab", Key::Tab},
                                           {"backspace", Key::Backspace}, {"delete", Key::Delete}, {"left", Key::Left},
                                           {"right", Key::Right},         {"home", Key::Home},     {"end", Key::End},
                                           {"f1", Key::DeveloperMenu}};

template<class... Values>
void Read(std::istream& words, Values&... values)
{
    // Values are read in their order, and one that fails makes the rest fail too. Words left over
    // are not looked at.
    if (!(words >> ... >> values))
        throw std::invalid_argument("something is missing or no number");
}

std::string ReadName(std::istream& words)
{
    std::string name;
    // A name with blanks needs quotation marks, as in "Go Home"; without them it ends at the first
    // blank.
    if (!(words >> std::quoted(name)))
        throw std::invalid_argument("a name is missing");
    return name;
}

bool ComesNumber(std::istream& words)
{
    // Looks at the next character without taking it. A name that begins with a digit must be
    // quoted to be taken for a name, and a minus sign doesn't count as a number. At the end of the
    // line the answer is no.
    return std::isdigit((words >> std::ws).peek());
}

/// From the upper left corner: two numbers, or the place of what has this name.
glm::vec2 ReadPoint(std::istream& words)
{
    if (!ComesNumber(words))
        return DrivenGame::PlaceOf(ReadName(words));
    glm::vec2 point;
    Read(words, point.x, point.y);
    return point;
}

void SetSize(glm::ivec2 size)
{
    Renderer::OpenWithoutWindow(size);
    Screen::Resize(size);
}
}

DrivenGame::DrivenGame(const std::string& scene) : DrivenGame(Launch(), scene)
{
}

DrivenGame::DrivenGame(const Launch& launch, const std::string& scene)
    : _dataFolder(launch.dataFolder), _keepsData(!launch.dataFolder.empty()), _startedAt(firstMoment)
{
    if (!_keepsData)
    {
        // The process number keeps games that run at the same time out of each other's folders.
        _dataFolder = std::filesystem::temp_directory_path() / fmt::format("fenwoble-driven-{}", getpid());
        std::filesystem::remove_all(_dataFolder); // of a process that had this number, and was killed
    }
    // Has to come before Start, as the clock counts from this moment. Without a kept date it stays
    // at firstMoment.
    if (const auto date = Files::Read(_dataFolder / dateFile))
        std::istringstream(*date) >> _startedAt.ticks;
    Files::SetDataFolder(_dataFolder);
    // The exception leaves an unfinished constructor, so the destructor doesn't run and can't
    // overwrite the date of the game that holds the folder.
    if (_lock.emplace(_dataFolder).IsHeldByAnother())
        throw std::runtime_error(Game::isRunningAlready);
    Game::isForDevelopers = launch.isForDevelopers;
    SetSize({1280, 720});
    PendingAction::CountAnew();
    Start(scene);
}

DrivenGame::~DrivenGame()
{
    // Must come first: it reads the clock before its source is taken away, and sets the _startedAt
    // that is written below.
    End();
    Renderer::Close();
    // The source refers to this object, and would dangle after it.
    Clock::utcSource = nullptr;
    Game::isForDevelopers = false;
    std::error_code ignored;
    if (_keepsData)
        Guarded("The date can't be kept",
                [this] { Files::Write(_dataFolder / dateFile, std::to_string(_startedAt.ticks)); });
    else
        std::filesystem::remove_all(_dataFolder, ignored);
}

void DrivenGame::Start(const std::string& scene)
{
    // The same seed at each start, so that the same commands meet the same random numbers.
    Random::Seed(1);
    // Reads _startedAt anew at each call, which is why Skip and Restart can move the time by
    // changing that field. Starting at noon, 90 seconds of real time give 12:01:30.
    Clock::utcSource = [this] { return _startedAt + TimeSpan::FromSeconds(Clock::realTime); };
    scene.empty() ? Game::Start() : Game::Start(scene);
    Step();
}

void DrivenGame::End()
{
    // Taken before the game ends, while its clock still stands at the moment reached.
    const DateTime now = DateTime::UtcNow();
    Game::End();
    _startedAt = now;
}

void DrivenGame::Restart(TimeSpan away)
{
    End();
    // Added after End, which overwrites _startedAt and would lose the time away.
    _startedAt = _startedAt + away;
    // A quit from the last run would otherwise stop Play and Wait at once.
    _isOver = false;
    Start({});
}

void DrivenGame::PlayFile(const std::filesystem::path& file)
{
    const auto commands = Files::Read(file);
    if (!commands)
        throw std::runtime_error(fmt::format("{} can't be read", file.string()));
    Play(*commands, file.string());
    // Looked at after the last command, so logged errors don't cut the file short. The count isn't
    // reset here: errors from before this file also make it fail.
    if (_errors > 0)
        throw std::runtime_error(fmt::format("{}: the game has logged errors", file.string()));
}

void DrivenGame::Play(const std::string& commands, const std::string& source)
{
    std::istringstream lines(commands);
    std::string line;
    // Blank lines and comments are counted too, so that the number fits the line in the file.
    // After a quit no further line is read.
    for (int number = 1; !_isOver && std::getline(lines, line); ++number)
    {
        std::istringstream words(line);
        std::string command;
        if (!(words >> command) || command.starts_with('#'))
            continue;
        try
        {
            if (!Do(command, words))
                throw std::invalid_argument("there is no such command");
        }
        catch (const std::exception& error)
        {
            throw std::runtime_error(fmt::format("{}:{}: {}: {}", source, number, line, error.what()));
        }
    }
}

bool DrivenGame::Do(const std::string& command, std::istream& words)
{
    std::string text;
    if (command == "wait")
    {
        float seconds = 0;
        Read(words, seconds);
        Wait(seconds);
    }
    else if (command == "skip")
    {
        double seconds = 0;
        Read(words, seconds);
        Skip(TimeSpan::FromSeconds(seconds));
    }
    else if (command == "tap" && !ComesNumber(words))
        TapWhenCalm(ReadName(words));
    else if (command == "tap")
        Tap(ReadPoint(words));
    else if (command == "drag")
    {
        // Read in a statement of its own, since C++ doesn't fix the order in which arguments are
        // evaluated, and the two points could change places.
        const glm::vec2 from = ReadPoint(words);
        Drag(from, ReadPoint(words));
    }
    else if (command == "hold")
    {
        const glm::vec2 from = ReadPoint(words);
        Hold(from, ReadPoint(words));
    }
    else if (command == "drop")
        Press(false);
    else if (command == "look")
    {
        CameraManager::instance->MoveCameraToLocation(ScriptTarget(ReadName(words)).Object().Position());
        Step();
    }
    else if (command == "scroll")
    {
        Read(words, _input.scroll);
        Step();
    }
    else if (command == "key")
    {
        Read(words, text);
        const auto key = keys.find(text);
        if (key == keys.end())
            throw std::invalid_argument("there is no such key");
        _input.keys = {key->second};
        Step();
    }
    else if (command == "type")
    {
        // Takes the rest of the line with its inner blanks; those in front are skipped.
        std::getline(words >> std::ws, _input.text);
        Step();
    }
    else if (command == "shot")
        Renderer::Save(ReadName(words));
    else if (command == "size")
    {
        glm::ivec2 size;
        Read(words, size.x, size.y);
        SetSize(size);
        Step();
    }
    else if (command == "scene")
    {
        Read(words, text);
        End();
        Start(text);
    }
    else if (command == "quit")
        _isOver = true;
    else
        return false;
    return true;
}

void DrivenGame::Step(bool isSeen)
{
    Pool::Settle();
    // With an afterFrame callback even unseen frames take the full step, so that it gets each of
    // them.
    isSeen || afterFrame ? Engine::Step(frameTime, _input) : Engine::StepUnseen(frameTime, _input);
    if (afterFrame)
        afterFrame();
    // Keys, text and scrolling last for one frame. The pointer and isDown stay as they are, which
    // is what keeps a button held over many steps.
    _input.keys.clear();
    _input.text.clear();
    _input.scroll = 0;
    // Once set, this stays set here, whatever the engine says later; Restart clears it.
    _isOver |= Engine::IsQuitRequested();
}

void DrivenGame::Wait(float seconds)
{
    // Rounded to whole frames: if a frame took 0.02 seconds, 0.5 would give 25. Less than half a
    // frame, zero or a negative time gives none. The last frame alone is seen, unless afterFrame
    // is set.
    for (int frames = int(std::lround(seconds / frameTime)); frames > 0 && !_isOver; --frames)
        Step(frames == 1);
}

void DrivenGame::Skip(TimeSpan time)
{
    // The clock jumps, but just one frame is played: what counts frames or real time hardly moves.
    _startedAt = _startedAt + time;
    Step();
}

void DrivenGame::MoveTo(glm::vec2 point)
{
    // Commands count from the upper edge, the engine from the lower: at a height of 720, 0 becomes
    // 719. The step lets the pointer arrive before a press follows.
    _input.pointer = {point.x, Screen::Size().y - 1 - point.y};
    Step(false);
}

void DrivenGame::Press(bool isDown)
{
    _input.isDown = isDown;
    Step();
}

glm::vec2 DrivenGame::PlaceOf(const std::string& name)
{
    const glm::vec2 pixel = ScriptTarget(name).Pixel();
    return {pixel.x, Screen::Size().y - 1 - pixel.y};
}

void DrivenGame::TapWhenCalm(const std::string& name)
{
    // The extra frame makes sure that the wait is over and not just about to end.
    if (const auto* button = ScriptTarget(name).Object().Find<Button>(); button && button->SecondsToWait() > 0)
        Wait(float(button->SecondsToWait()) + frameTime);
    if (LastPress::AwaitsSecondClick(ScriptTarget(name).Pixel()))
        Wait(LastPress::DoubleClickSeconds); // what is called by its name was seen, and is meant
    // The name is looked up again, because what it stands for may have moved or gone during the
    // waits.
    Tap(PlaceOf(name));
}

void DrivenGame::Tap(glm::vec2 point)
{
    MoveTo(point);
    Press(true);
    // Press has already played one frame with the button down, so three more make framesOfTap.
    for (int i = 1; i < framesOfTap; ++i)
        Step(false);
    Press(false);
}

void DrivenGame::Drag(glm::vec2 from, glm::vec2 to)
{
    Hold(from, to);
    Press(false);
}

void DrivenGame::Hold(glm::vec2 from, glm::vec2 to)
{
    MoveTo(from);
    Press(true);
    // From 100 to 300 the pointer moves 10 pixels a frame, and at i = 20 it is exactly at the
    // goal.
    for (int i = 1; i <= framesOfDrag; ++i)
        MoveTo(glm::mix(from, to, float(i) / framesOfDrag));
    // One seen frame at rest on the goal, with the button still down. Drag lets go afterwards;
    // after a Hold the "drop" command does.
    Step();
}
