/*
 * Passes the bound number to the bar as its fill amount at each update, without limiting it here.
 * A bar left unset is looked up by OnAuthored; if there is still none, only the base update runs.
 */
#include "engine/scene/SceneObject.h"
#include "ui/binding/CodelessView.h"
#include "ui/binding/ProgressBar.h"

namespace
{
/// Fills a bar to a bound part of 1.
class ProgressBarView : public CodelessView
{
public:
    PropertyRef property;
    Ref<ProgressBar> bar; // none: the object's own

    DESCRIBE(ProgressBarView, (CodelessView), (property, bar))

private:
    void OnAuthored() override
    {
        if (!bar)
            bar = Find<ProgressBar>();
    }

    std::vector<PropertyRef*> Properties() override { return {&property}; }

    void UpdateUI() override
    {
        if (bar)
            bar->SetFillAmount(property.GetValue<float>());
        CodelessView::UpdateUI();
    }
};
REGISTER_TYPE(ProgressBarView)
}
