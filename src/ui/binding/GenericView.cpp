/*
 * Offers the value of its reference as its own Value, and turns the reference's notices into
 * notices under the names that bound views listen for.
 */
#include "ui/binding/GenericView.h"

REGISTER_TYPE(GenericViewBase)
REGISTER_TYPE(GenericView)

bool GenericViewBase::ValueIsNotNull() const
{
    const ::Value value = Value();
    return !value.IsNone() && !(value == ::Value(std::string()));
}

::Value GenericView::Value() const
{
    return property.GetValue<::Value>();
}

void GenericView::SetManualTarget(const ObjectRef& target)
{
    // Checked before anything changes, so a throw leaves the old target in place. An empty target
    // passes and clears the view.
    const TypeInfo* required = RequiredType();
    if (target && required && !TypeInfo::Of(*target.Get()).IsA(*required))
        throw TypeError(
            fmt::format("{} shows {}, not {}", Name(), required->fullName, TypeInfo::Of(*target.Get()).fullName));
    if (target == property.ManualTargetObject())
        return;
    property.SetManualTargetObject(target);
    // Without a name this stands for every property, and it is raised even while the view is
    // disabled and doesn't hear its reference.
    RaisePropertyChanged();
}

void GenericView::OnEnabled()
{
    property.AddValueChanged(this, &GenericView::OnValueChanged);
}

void GenericView::OnDisabled()
{
    property.RemoveValueChanged(this, &GenericView::OnValueChanged);
}

void GenericView::OnValueChanged()
{
    RaisePropertyChanged("Value");
    RaisePropertyChanged("ValueIsNotNull");
}
