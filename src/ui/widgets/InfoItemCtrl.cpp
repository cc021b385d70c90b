/*
 * Puts a name and its value into two labels, both required.
 */
#include "ui/widgets/InfoItemCtrl.h"

#include "engine/core/Types.h"
#include "engine/ui/Label.h"

REGISTER_TYPE(InfoItemCtrl)

void InfoItemCtrl::SetData(const std::string& property, const std::string& value)
{
    Property->SetText(property);
    Value->SetText(value);
}
