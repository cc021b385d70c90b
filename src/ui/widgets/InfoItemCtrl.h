#pragma once

#include "engine/scene/Component.h"

class Label;

/// A line of "what: how much".
class InfoItemCtrl : public Component
{
public:
    Ref<Label> Property, Value;

    void SetData(const std::string& property, const std::string& value);

    DESCRIBE(InfoItemCtrl, (Component), (Property, Value))
};
