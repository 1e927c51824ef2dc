#pragma once

#include <nlohmann/json.hpp>

// JSON with its members in the order written.
using Json = nlohmann::ordered_json;

// For text from outside, such as saved files and answers. Never throws: for text that is no JSON, is_discarded() is
// true. So it is for JSON nested so deeply that copying or printing it would overflow the stack.
Json ParseJson(std::string_view text);

// For the project's own files. Throws, and names the broken file.
Json LoadJson(const std::string& path);
