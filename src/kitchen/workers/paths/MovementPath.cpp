/*
 * Keeps the one index that all walks of a path share: GoToLevel sets the goal and starts the
 * follower, MoveNext steps the index.
 */
#include "kitchen/workers/paths/MovementPath.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "kitchen/workers/paths/FollowPath.h"

REGISTER_TYPE(MovementPath)

void MovementPath::OnCreated()
{
    _pathSequence.assign(Object().Children().rbegin(), Object().Children().rend());
}

void MovementPath::GoToLevel(int level)
{
    // With 5 points, level 9 becomes 4.
    levelChosen = std::min(level, int(_pathSequence.size()) - 1);
    gorm->ableToMove = true;
}

void MovementPath::Advance()
{
    if (_pathSequence.size() <= 1)
        return;
    if (movingTo <= 0 || movingTo < levelChosen)
        ++movingTo;
    else
        gorm->ableToMove = false;
}

void MovementPath::Points::MoveNext()
{
    if (!_path || _path->_pathSequence.empty())
        return;
    // A walk's first step only picks up the point already reached.
    if (_current)
        _path->Advance();
    _current = _path->_pathSequence[std::size_t(_path->movingTo)];
}
