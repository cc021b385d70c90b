#pragma once

#include "ui/binding/ObservableObjectBase.h"

#include <string>

namespace IdleCustomers
{
/// One of those who stroll about, and whether a tip is to be had.
class IdleCustomerViewModel : public ObservableObjectBase
{
public:
    std::int64_t InstanceID = 0;
    int TemplateIndex = 0;
    std::string AreaName;

    bool Claimed() const { return _claimed; }
    void SetClaimed(bool claimed);
    bool HasDropsAvailable() const;

    DESCRIBE(IdleCustomerViewModel, (ObservableObjectBase),
             (InstanceID, TemplateIndex, AreaName, Claimed, SetClaimed, HasDropsAvailable))

private:
    bool _claimed = false;
};
}
