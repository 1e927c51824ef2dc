#pragma once

// Precompiled for every room: the heavy headers of the standard library and what nearly all files need.
#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/objects/ObjectFields.h"
#include "engine/tasks/Wait.h"

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>
