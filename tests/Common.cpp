/*
 * Appends the path to the project's folder as it stands, so it needs its own leading slash.
 */
#include "tests/Common.h"

std::string SourcePath(std::string_view path)
{
    return SOURCE_DIR + std::string(path);
}
