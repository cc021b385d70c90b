#pragma once

#include <string>

/// The calls that lead here, one a line.
std::string CurrentStack();

/// The calls that led to this thread's latest throw. By the time a failure is caught its stack is gone.
std::string StackOfLastThrow();
