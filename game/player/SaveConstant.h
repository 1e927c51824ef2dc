#pragma once

#include <cstdint>

namespace Constant
{
constexpr int32_t TIME_SAVE_DATA = 500;  // milliseconds between two passes of the save loop
// Preference: 1 when this device has the cloud's progress.
constexpr const char* HAS_LOAD_SERVER_DATA = "has_load_server_data";
constexpr const char* KNOWN_SERVER_DATA = "/known_server_data";  // file with the marks of the cloud's known progress
constexpr const char* DATA_SAVED_FOLDER = "/Save/";
}

// Names of preferences on this device.
namespace DataKey
{
constexpr const char* PLAYER_ID = "player_id";
constexpr const char* FIRST_OPEN_FOG = "first_open_fog";
}
