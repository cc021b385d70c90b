#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>

class BaseItemScript;
class BaseItemTappableUI;
class DrivenGame;
class SceneObject;

/// The only thing by which a player touches the game. It aims as a person does: at a spot where the thing isn't
/// covered, after dragging the view or a list there. False means that there was no such spot, and nothing was touched.
///
/// After each move a moment passes, in which anything may go: keep no raw pointer across one.
class Mouse
{
public:
    explicit Mouse(DrivenGame& game) : _game(game) {}

    /// The button with this text, or this end of its path.
    bool Press(const std::string& name);
    bool Press(const SceneObject& button);
    bool Tap(const BaseItemScript& item);
    /// What is no item: a cloud at its signpost, a pet, a marker.
    bool Tap(const BaseItemTappableUI& thing, glm::vec3 point);
    /// A far cell takes several moves.
    bool Carry(const BaseItemScript& item, glm::ivec2 cell);
    void Escape();
    /// False when the view doesn't follow the pointer.
    bool Pan(glm::vec2 pixels);

    /// In long frames, since nothing is pointed at.
    void Rest(float seconds, float secondsOfFrame = 0.25f);

    int Moves() const { return _moves; }
    double SecondsPlayed() const { return _seconds; }
    /// Told what is about to be touched.
    std::function<void(const std::string&)> beforeMove;

private:
    using PixelTest = std::function<bool(glm::vec2)>;

    void BringIntoView(glm::vec3 point, float leeway);
    /// As near to that as the wheel gets.
    void ZoomTo(float pixelsOfACell);
    bool ScrollTo(const SceneObject& button);
    bool TapNear(glm::vec3 point, const PixelTest& hits, const std::string& name);
    void Click(glm::vec2 pixel, const std::string& name, float pause);
    void Count(const std::string& name);

    DrivenGame& _game;
    int _moves = 0;
    double _seconds = 0;
};
