#include "ui/binding/CodelessView.h"

/// Lets other views draw anew when something changes that they don't listen to themselves.
class UpdateViewWhenAnyPropertyChanges : public CodelessView
{
public:
    std::vector<PropertyRef> _properties;
    std::vector<Ref<CodelessView>> _viewsToUpdate;

    DESCRIBE(UpdateViewWhenAnyPropertyChanges, (CodelessView), (_properties, _viewsToUpdate))

private:
    std::vector<PropertyRef*> Properties() override { return All(_properties); }

    void UpdateUI() override
    {
        for (const Ref<CodelessView>& view : _viewsToUpdate)
            if (view)
                view->ForceUIUpdate();
        CodelessView::UpdateUI();
    }
};
REGISTER_TYPE(UpdateViewWhenAnyPropertyChanges)
