#pragma once

#include "engine/base/Json.h"

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// The one notation of all content files: lines of words, nested by indentation.
//
//     object sign at=(3, 4)              # a word, plain values and name=value fields
//         Image sprite=World[signpost]   # deeper lines belong to the line above
//             color=#ffd166              # a deeper line that begins with a field continues it
//
// A value is a bare word, a "quoted text" with \n and \", a (list, of values) or a {name=value record}; lists and
// records may span lines, and a list also fills a record's members in their order. Plain values stay text: the field
// that reads them knows its type. A comment is a # followed by a blank.
struct ContentLine
{
    int number = 0;    // in its file, from 1
    std::string word;  // empty when the line begins with a quoted text, a list or a record
    Json values = Json::array();
    Json fields = Json::object();
    std::vector<ContentLine> children;

    // The plain value number n as text; empty when the line has fewer.
    std::string Value(size_t n = 0) const;
};

struct ContentError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

// Throws a ContentError that says "path:line: what is wrong".
std::vector<ContentLine> ParseContent(std::string_view text, const std::string& path);
std::vector<ContentLine> LoadContent(const std::string& path);
