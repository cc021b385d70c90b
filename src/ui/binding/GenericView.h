#pragma once

#include "ui/binding/ObservableComponent.h"
#include "ui/binding/PropertyRef.h"

/// A view that holds one value for the views below it: they bind to it with "parent …". Windows and list entries carry
/// one at their root, and whoever opens them gives it the object to show.
class GenericViewBase : public ObservableComponent
{
public:
    virtual ::Value Value() const = 0;
    /// The class of what it shows.
    virtual const TypeInfo* ValueType() const = 0;
    virtual ObjectRef ManualTarget() const = 0;
    virtual void SetManualTarget(const ObjectRef& target) = 0;
    /// False also for an empty text and a destroyed object.
    bool ValueIsNotNull() const;

    DESCRIBE(GenericViewBase, (ObservableComponent), (Value, ManualTarget, SetManualTarget, ValueIsNotNull))
};

/// Shows whatever its reference is bound to; "manual Quests.QuestViewModel" waits for code to set it.
class GenericView : public GenericViewBase
{
public:
    PropertyRef property;

    ::Value Value() const override;
    const TypeInfo* ValueType() const override { return property.ValueType(); }
    ObjectRef ManualTarget() const override { return property.ManualTargetObject(); }
    /// Throws TypeError when the view is for another type.
    void SetManualTarget(const ObjectRef& target) override;
    /// The type that this view requires; none when it takes any object.
    virtual const TypeInfo* RequiredType() const { return nullptr; }

    DESCRIBE(GenericView, (GenericViewBase), (property))

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnValueChanged();
};

/// The base of a view with behaviour of its own for one type. It is described with GenericView as its base.
template<class T>
class GenericViewOf : public GenericView
{
public:
    T* Target() const { return property.ManualTargetObject().template As<T>(); }
    const TypeInfo* RequiredType() const override { return &TypeInfo::Of<T>(); }
};
