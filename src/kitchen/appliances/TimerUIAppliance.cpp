#include "hud/overlays/ProgressTimerUI.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "ui/binding/GenericView.h"

namespace
{
/// Lets the views on a timer bind to the appliance whose dish it counts down.
class TimerUIAppliance : public GenericViewBase
{
public:
    ::Value Value() const override
    {
        return dynamic_cast<ApplianceScript*>(_timerUI ? _timerUI->ProgressSource() : nullptr);
    }
    const TypeInfo* ValueType() const override { return &TypeInfo::Of<ApplianceScript>(); }
    ObjectRef ManualTarget() const override { return _manualTarget; }
    void SetManualTarget(const ObjectRef& target) override { _manualTarget = target; }

    DESCRIBE(TimerUIAppliance, (GenericViewBase), ())

private:
    void OnCreated() override { _timerUI = Find<ProgressTimerUI>(); }
    void OnStart() override { RaisePropertyChanged(); } // by now the timer has its source

    Ref<ProgressTimerUI> _timerUI;
    ObjectRef _manualTarget;
};

REGISTER_TYPE(TimerUIAppliance)
}
