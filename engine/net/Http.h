#pragma once

#include "engine/tasks/Wait.h"

#include <string>
#include <utility>
#include <vector>

struct HttpAnswer
{
    enum class Outcome { Done, Failed, TimedOut };
    Outcome outcome = Outcome::Failed;
    int status = 0;  // only when done
    std::string body;
};

// Requests on the main loop: no threads, the answer comes in a later frame. Redirects are not followed.
namespace Http
{
struct Options
{
    std::vector<std::string> headers;  // "Name: value"
    double timeoutSeconds = 10;
    size_t maxBodyBytes = 1 << 20;
    bool reuseConnection = false;
};

Task<HttpAnswer> Get(std::string url, Options options = {}, CancelToken token = {});
Task<HttpAnswer> PostForm(std::string url, std::vector<std::pair<std::string, std::string>> fields,
                          Options options = {}, CancelToken token = {});

void Poll();
void Clear();
}
