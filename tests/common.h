// The precompiled header of the tests.
#include "../src/common.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
