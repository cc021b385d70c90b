#include "ui/binding/CodelessView.h"

namespace
{
/// Copies one truth value into another member, so that the one mirrors the other.
class BoolView : public CodelessView
{
public:
    PropertyRef inProperty, outProperty;

    DESCRIBE(BoolView, (CodelessView), (inProperty, outProperty))

private:
    std::vector<PropertyRef*> Properties() override { return {&inProperty}; }

    void UpdateUI() override
    {
        outProperty.SetValue(inProperty.GetValue<bool>());
        CodelessView::UpdateUI();
    }
};
REGISTER_TYPE(BoolView)
}
