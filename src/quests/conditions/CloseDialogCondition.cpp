/*
 * Registers the condition's type in one source file, as the header may be included by several.
 */
#include "quests/conditions/CloseDialogCondition.h"

REGISTER_TYPE(CloseDialogCondition)
