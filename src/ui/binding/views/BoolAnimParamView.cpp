/*
 * Reads the bound value at each update and passes it on as the animator flag named by parameter.
 * An animator left unset is looked up by OnAuthored; if there is still none, only the base update
 * runs.
 */
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "ui/binding/CodelessView.h"

namespace
{
/// Sets an animator's flag to a bound truth value.
class BoolAnimParamView : public CodelessView
{
public:
    PropertyRef property;
    std::string parameter;
    Ref<Animator> animator; // none: the object's own

    DESCRIBE(BoolAnimParamView, (CodelessView), (property, parameter, animator))

private:
    void OnAuthored() override
    {
        if (!animator)
            animator = Find<Animator>();
    }

    std::vector<PropertyRef*> Properties() override { return {&property}; }

    void UpdateUI() override
    {
        const bool value = property.GetValue<bool>();
        if (animator)
            animator->SetFlag(parameter, value);
        CodelessView::UpdateUI();
    }
};
REGISTER_TYPE(BoolAnimParamView)
}
