#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

class BaseItemScript;
class Image;
class Label;

/// A plain cell for one item. A discovery claimed here pays the item's own gold on top of the usual coins.
class ItemCompendiumScript : public Component
{
public:
    Ref<Label> Name;
    Ref<::Image> Image;
    Ref<SceneObject> Badge;

    /// Only of an item that is discovered and claimed.
    Event<BaseItemScript&> ItemClicked;

    void Initialize(BaseItemScript& item);
    void OnClick();

    DESCRIBE(ItemCompendiumScript, (Component), (Name, Image, Badge, OnClick))

private:
    Ref<BaseItemScript> _baseItem;
};
