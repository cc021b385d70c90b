/*
 * Follows an amount of the game and shows it less a held-back part: with 100 owned and 30 held
 * back, 70 is shown. Lowering the held-back part lets the shown number climb. Changes of the
 * amount are passed on only between Subscribe and Unsubscribe.
 */
#include "items/rewards/DooberCurrencyViewModel.h"

#include "engine/core/Types.h"

REGISTER_TYPE(DooberCurrencyViewModel)

DooberCurrencyViewModel::DooberCurrencyViewModel(const ObjectRef& manager, const std::string& property)
    : _modelValue(manager, property)
{
}

int DooberCurrencyViewModel::ModelValue() const
{
    return _modelValue.GetValue<int>();
}

int DooberCurrencyViewModel::DisplayedValue() const
{
    return std::max(0, ModelValue() - _bufferedValue); // some may be spent before it has landed
}

void DooberCurrencyViewModel::SetBufferedValue(int value)
{
    if (value == _bufferedValue)
        return;
    _bufferedValue = std::max(0, value);
    RaisePropertyChanged();
}

void DooberCurrencyViewModel::Subscribe()
{
    _modelChanges = _modelValue.AddValueChanged([this] { ModelValueChanged(); });
}

void DooberCurrencyViewModel::Unsubscribe()
{
    _modelChanges.End();
}

void DooberCurrencyViewModel::ModelValueChanged()
{
    // The shown value is derived from the model, so listeners to either name must hear of the
    // change.
    RaisePropertyChanged("DisplayedValue");
    RaisePropertyChanged("ModelValue");
}
