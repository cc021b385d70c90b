#pragma once

#include "engine/core/Ref.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <vector>

class BaseItemScript;
class GroundManager;
class IItemDropTarget;
class SceneObject;

/// A finger holds an item: it follows, shows where it would stand and what it would merge with, and is put down. Its
/// cells are free meanwhile.
class ItemDrag
{
public:
    explicit ItemDrag(BaseItemScript& item);
    ~ItemDrag();
    ItemDrag(const ItemDrag&) = delete;

    void MoveTo(const glm::vec3& point);
    /// Merges it or finds a place for it. False when it is not on the board afterwards.
    bool Drop();

private:
    void ShowPlace(glm::ivec2 cell);
    glm::ivec2 OnTheGrid(glm::ivec2 cell) const;
    void FindPartners(glm::ivec2 cell);
    void Release(BaseItemScript& partner) const;
    void SetHighlightedTarget(IItemDropTarget* target);
    IItemDropTarget* DropTargetAt(glm::ivec2 cell) const;

    void ExplainNoMerge(const BaseItemScript* occupant) const;
    std::optional<glm::ivec2> PlaceFor(glm::ivec2 cell) const;
    void PutDown(glm::ivec2 cell);
    void PushAside(BaseItemScript& other) const;
    void SendToOverflow(BaseItemScript& item) const;

    BaseItemScript& _item;
    GroundManager& _ground;
    std::optional<glm::ivec2> _cell; // below the finger, when it was last looked at
    std::vector<Ref<SceneObject>> _placementIndicators;
    std::vector<Ref<BaseItemScript>> _willMergeItems;
    std::vector<BaseItemScript*> _found;     // room for each frame's search
    Ref<IItemDropTarget> _highlightedTarget; // it may be used up while the finger rests on it
};
