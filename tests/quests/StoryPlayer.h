#pragma once

#include "app/KeptTown.h"

#include <glm/vec3.hpp>

class SceneObject;

/// Somebody who plays the story with the pointer, and does what dialogs and hands say.
class StoryPlayer : public KeptTown
{
protected:
    void AcceptTerms();
    /// One move and a moment to see what comes of it. False when nothing asked for a move.
    bool FollowTheGame();
    /// Until the test holds, for some minutes of the game at most.
    bool FollowUntil(const std::function<bool()>& isDone, const std::function<void()>& betweenMoves = {});

    /// Until nothing has asked for a move for some seconds.
    void Settle();

    /// Of the running button with this name or text, if there is one.
    bool TapIfThere(const std::string& button);
    void TapOn(const SceneObject& part);
    /// Pans there first when it is out of sight.
    void TapAt(const glm::vec3& point);
    /// With FENWOBLE_GALLERY set.
    void SavePicture();

private:
    bool AnswerWindow();
    bool TakeDish();
    bool FollowHand();
    void BringIntoView(const glm::vec3& point);

    int _pictures = 0;
};
