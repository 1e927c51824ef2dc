#pragma once

#include <memory>
#include <string>

// The game's own web service, inside the game: tells the time ("location/get") and redeems gift codes. It listens on a
// free port of the loopback address, on a thread that touches nothing of the game's.
class LocalWebService
{
public:
    explicit LocalWebService(std::string dataFile);
    ~LocalWebService();

    int Port() const { return _port; }  // -1: it can't listen

    static bool servesTesters;  // accepts the testers' gift codes, as in builds for them

private:
    struct Server;
    std::unique_ptr<Server> _server;
    int _port = -1;
};
