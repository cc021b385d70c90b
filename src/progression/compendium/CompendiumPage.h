#pragma once

#include "engine/scene/Component.h"

class BaseItemScript;

/// A page of chains in the collection's window. It is filled when it is first shown or searched.
class CompendiumPage : public Component
{
public:
    void Initialize();

    DESCRIBE(CompendiumPage, (Component), ())

protected:
    /// On the item's own page.
    void ShowItem(BaseItemScript* item);

private:
    void OnStart() override { Initialize(); }
    virtual void Fill() = 0;

    bool _initialized = false;
};
