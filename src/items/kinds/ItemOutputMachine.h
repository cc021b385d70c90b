#pragma once

#include "items/model/ItemComponent.h"

#include <glm/vec2.hpp>
#include <vector>

/// Puts a list of items on the board, one after the other. It may be an item itself. Nothing of it is saved.
class ItemOutputMachine : public ItemComponent
{
public:
    std::vector<Ref<BaseItemScript>> outputItems;
    float initialDelay = 0, perItemDelay = 0;
    bool destroyOnFinish = false;
    glm::ivec2 targetOffset{0};

    DESCRIBE(ItemOutputMachine, (ItemComponent),
             (outputItems, initialDelay, perItemDelay, destroyOnFinish, targetOffset))

private:
    void OnFrame() override;
    bool Output(const BaseItemScript& kind) const;
    void Remove() const;

    std::size_t _nextItemIndex = 0;
    float _timer = 0;
};
