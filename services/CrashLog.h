#pragma once

#include <string>

// The last events before something went wrong, for the game's makers.
class CrashLog
{
public:
    virtual ~CrashLog() = default;

    virtual void SetCollectionEnabled(bool enabled) = 0;
    virtual void SetReportsUncaughtAsFatal(bool fatal) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void Log(const std::string& line) = 0;
    virtual void RecordException(const std::string& message) = 0;
};
