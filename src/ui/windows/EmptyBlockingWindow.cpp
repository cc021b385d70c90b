/*
 * Registers the window type, which adds nothing to DefaultMenu but its name.
 */
#include "ui/windows/EmptyBlockingWindow.h"

REGISTER_TYPE(EmptyBlockingWindow)
