#pragma once

#include "engine/base/Common.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
