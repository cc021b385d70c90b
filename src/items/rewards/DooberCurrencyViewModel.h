#pragma once

#include "ui/binding/ObservableObjectBase.h"
#include "ui/binding/PropertyRef.h"

/// An amount as the HUD shows it: what the player has, less what is still flying there.
class DooberCurrencyViewModel : public LazySubscribingObservableObject
{
public:
    DooberCurrencyViewModel() = default;
    DooberCurrencyViewModel(const ObjectRef& manager, const std::string& property);

    int ModelValue() const;
    int BufferedValue() const { return _bufferedValue; }
    void SetBufferedValue(int value);
    int DisplayedValue() const;

    DESCRIBE(DooberCurrencyViewModel, (LazySubscribingObservableObject), (ModelValue, BufferedValue, DisplayedValue))

private:
    void Subscribe() override;
    void Unsubscribe() override;
    void ModelValueChanged();

    PropertyRef _modelValue;
    Subscription _modelChanges;
    int _bufferedValue = 0;
};
