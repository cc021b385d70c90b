#pragma once

#include "kitchen/workers/Worker.h"

class ApplianceScript;

/// The cook of a food truck. Points out a signature dish that could be made for the first time, and hands one that is
/// in the pantry to the builder.
class SousGorm : public Worker
{
public:
    Ref<ApplianceScript> truckTemplate;

    ApplianceScript* TruckInstance() const;
    /// The dish on offer, and whether it is in the pantry or still to be cooked.
    BaseItemScript* ReadyItem() const;
    bool ReadyItemIsCooked() const { return _readyItemIsCooked; }
    bool IsServing() const { return _isServing; }
    bool CanInteract() const { return _readyItem && _truck && !_isServing; }

    virtual void UpdateReadyItem();
    void DidTapItemUi() override;
    void TossIngredient() const { Fire("TossIngredient"); }

    DESCRIBE(SousGorm, (Worker), (truckTemplate))

protected:
    void OnStart() override;

private:
    void ApplianceCreated(ApplianceScript& appliance);
    void FogLifted();
    void ChooseOffer();
    void OfferToBuilder();
    Routine CRT_AnimateServeToForeman();

    Ref<ApplianceScript> _truck;
    Ref<BaseItemScript> _readyItem;
    bool _readyItemIsCooked = false;
    bool _isServing = false;
};
