#pragma once

#include "ui/binding/CodelessView.h"

class ObtainUseViewText;

/// Lists every way to get the bound item, one line each.
class ObtainingViewCodeless : public CodelessView
{
public:
    PropertyRef itemProperty;
    Ref<ObtainUseViewText> itemViewObtainUseTemplate;

    DESCRIBE(ObtainingViewCodeless, (CodelessView), (itemProperty, itemViewObtainUseTemplate))

private:
    std::vector<PropertyRef*> Properties() override { return {&itemProperty}; }
    void UpdateUI() override;
};
