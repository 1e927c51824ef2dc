#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

// Threads that share a picture's work. They stay for the next one, since a new thread costs more than a small share.
class Crew
{
public:
    // Returns when all is done; share 0 runs on this thread.
    void Do(int shares, const std::function<void(int share)>& work);

private:
    void Serve(int share, std::stop_token end);

    std::mutex _mutex;
    std::condition_variable_any _hasBegun, _isDone;
    const std::function<void(int)>* _work = nullptr;
    int _round = 0, _shares = 0, _left = 0;
    std::vector<std::jthread> _threads;
};
