#pragma once

#include <nlohmann/json.hpp>

// JSON with its members in the order written.
using Json = nlohmann::ordered_json;
