#pragma once

class BaseItemScript;

/// An item on which others can be dropped.
class IItemDropTarget
{
public:
    virtual ~IItemDropTarget() = default;
    virtual bool CanDrop(BaseItemScript& item) = 0;
    /// False when it does not take the item.
    virtual bool Drop(BaseItemScript& item) = 0;
    virtual void AddHighlighter(BaseItemScript& item) = 0;
    virtual void RemoveHighlighter(BaseItemScript& item) = 0;
};
