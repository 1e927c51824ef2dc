#pragma once

#include <nlohmann/json.hpp>

// JSON with its members in the order written.
using Json = nlohmann::ordered_json;

// For what comes from outside: saved files, answers. Never throws: a text that is no JSON is_discarded(), and so is one
// nested so deeply that whoever copies or prints it would run out of stack.
Json ParseJson(std::string_view text);

// For the project's own files. Throws, and says which one is broken.
Json LoadJson(const std::string& path);
