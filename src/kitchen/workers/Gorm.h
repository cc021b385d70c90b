#pragma once

#include "kitchen/workers/LastEnabled.h"
#include "kitchen/workers/SousGorm.h"

#include <functional>

/// The cook himself. He lends a hand all over town, to one thing at a time.
class Gorm : public SousGorm
{
public:
    using Action = std::function<void()>;

    /// None on a level without him.
    static Gorm* Instance() { return LastEnabled<Gorm>::Get(); }

    float moveSpeed = 8; // cells per second
    float maxMovementTime = 1;
    bool resetToTruck = false; // he begins each visit beside it

    /// His own cell when that touches the item's; else a free one near it.
    std::optional<glm::ivec2> CellToWorkOn(const BaseItemScript& item) const;
    /// Only his model moves.
    RoutineHandle MoveAlongPath(std::vector<glm::ivec2> path, Action onEnd = {});
    void PlayIntroAnimation();

    /// What he was doing is dropped and its `cancelAction` runs. The routine calls ActionCoroutineFinished at its end.
    void StartActionCoroutine(Routine routine, Action cancelAction = {});
    void ActionCoroutineFinished();

    void UpdateReadyItem() override;
    void DidTapItemUi() override;

    DESCRIBE(Gorm, (SousGorm), (moveSpeed, maxMovementTime, resetToTruck, PlayIntroAnimation))

private:
    void OnEnabled() override { LastEnabled<Gorm>::Add(*this); }
    void OnDisabled() override { LastEnabled<Gorm>::Remove(*this); }
    void OnStart() override;
    void OnQuit() override;
    void CancelAction();
    bool IsFarFromTruck() const;
    void MoveNearTruck() const;
    Routine Walk(std::vector<glm::ivec2> path, Action onEnd);
    Routine Rise();

    RoutineHandle _currentCoroutine;
    Action _coroutineCancelAction;
};
