/*
 * Refills a container with copies of a prefab, as many as a bound number says, whenever UpdateUI
 * runs. Each copy's view gets a WholeNumber with its index as the target.
 */
#include "ui/binding/CodelessView.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/lists/ListEntries.h"
#include "ui/binding/lists/WholeNumber.h"

REGISTER_TYPE(WholeNumber)

namespace
{
/// Makes as many entries as a bound number says. Entry i is bound to the number i.
class RepeatedListView : public CodelessView
{
public:
    PropertyRef property;
    Ref<SceneObject> listParent; // none: the view's own
    Ref<SceneObject> viewPrefab;

    SceneObject* ListParent() const { return listParent; }

    DESCRIBE(RepeatedListView, (CodelessView), (property, listParent, viewPrefab))

private:
    void OnAuthored() override
    {
        if (!listParent)
            listParent = &Object();
    }

    std::vector<PropertyRef*> Properties() override { return {&property}; }

    void UpdateUI() override
    {
        if (!listParent || !viewPrefab)
            return;
        ListEntries::Clear(*listParent);
        const int count = property.GetValue<int>();
        // A count of 3 makes entries for 0, 1 and 2; zero or less leaves the list empty. A copy in
        // which no view is found stays in the list unbound.
        for (int i = 0; i < count; ++i)
            if (auto* view = Instantiate(*viewPrefab, listParent).Find<GenericViewBase>())
                view->SetManualTarget(ObjectRef(std::make_shared<WholeNumber>(i)));
        CodelessView::UpdateUI();
    }
};
REGISTER_TYPE(RepeatedListView)
}
