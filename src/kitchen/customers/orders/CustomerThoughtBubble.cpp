/*
 * Puts the icon of the dish a customer wants on an image and remembers that customer.
 */
#include "kitchen/customers/orders/CustomerThoughtBubble.h"

#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/customers/NPCTrader.h"

REGISTER_TYPE(CustomerThoughtBubble)

void CustomerThoughtBubble::Show(NPCTrader& customer)
{
    iconImage->sprite = customer.desiredItem->Icon();
    _customer = &customer;
}
