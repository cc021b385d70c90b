#pragma once

#include "engine/scene/Component.h"

#include <vector>

class FollowPath;

/// A way whose points are this object's children, from the last to the first. It leads forward only, as far as the
/// chosen level.
class MovementPath : public Component
{
public:
    /// An endless walk over the points. All walks of a path share their progress.
    class Points
    {
    public:
        explicit Points(MovementPath* path = nullptr) : _path(path) {}
        /// None before the first step, and on a path without points.
        SceneObject* Current() const { return _current; }
        void MoveNext();

    private:
        Ref<MovementPath> _path;
        Ref<SceneObject> _current;
    };

    Ref<FollowPath> gorm; // who follows it

    void GoToLevel(int level);
    Points GetNextPathPoint() { return Points(this); }

    DESCRIBE(MovementPath, (Component), (gorm, GoToLevel))

private:
    void OnCreated() override;
    void Advance();

    std::vector<Ref<SceneObject>> _pathSequence;
    int movingTo = 0;
    int levelChosen = 0;
};
