#pragma once

#include <string>
#include <vector>

// Finds the mistakes in the content without playing it: broken references, unknown fields, missing pictures, sounds and
// texts. Each room of the code adds its own check in its Register.cpp. The command `./content-check` and a test run
// them all.
namespace ContentCheck
{
using Check = void (*)(std::vector<std::string>& problems);
void Add(Check check);

// One line for each mistake, with its place: "content/templates/sign.txt:3: ...".
std::vector<std::string> Run();
}
