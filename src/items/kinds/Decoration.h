#pragma once

#include "items/model/BaseItemTappableUI.h"
#include "items/model/PersistedItemComponent.h"
#include "world/GridUtil.h"

class DecorationState : public StateRecord
{
public:
    bool isActive = false;

    DESCRIBE(DecorationState, (StateRecord), (isActive))
};

/// What a decoration does for the town while it stands in its place.
class IDecorationEffect
{
public:
    virtual ~IDecorationEffect() = default;
    virtual void SetEffectActive(bool active) = 0;
};

/// Adorns the town. On ordinary ground it does nothing but wait to be put away. Only design mode puts it in its place and
/// takes it from there: the pantry keeps its own, so one that could be dragged away would be a gift each time.
class Decoration : public PersistedItemComponent<DecorationState>, public BaseItemTappableUI
{
public:
    bool isTrophy = false;

    void SetEffectActive(bool value);
    void DidTapItemUi() override;

    DESCRIBE(Decoration, (ItemComponent), (isTrophy))

private:
    void OnCreated() override;
    void OnStart() override;
    void SwitchOff() { SetEffectActive(false); }

    std::vector<IDecorationEffect*> _effects; // on the same object
    GroundType _groundType = GroundType::None;
};
