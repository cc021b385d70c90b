// The precompiled header of the tests.
#include "common.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
