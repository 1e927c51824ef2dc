/*
 * Runs numbered shares of one job on the calling thread and on helper threads that sleep between
 * jobs; helpers are added when a job needs more than there are.
 */
#include "engine/drawing/Crew.h"

void Crew::Do(int shares, const std::function<void(int)>& work)
{
    {
        std::lock_guard lock(_mutex);
        _work = &work;
        _shares = shares;
        _left = shares - 1;
        _round++;
    }
    while (int(_threads.size()) < shares - 1)
        _threads.emplace_back([this, share = int(_threads.size()) + 1](std::stop_token end) { Serve(share, end); });
    if (shares > 1)
        _hasBegun.notify_all();
    work(0);
    std::unique_lock lock(_mutex);
    _isDone.wait(lock, [this] { return _left == 0; });
}

void Crew::Serve(int share, std::stop_token end)
{
    std::unique_lock lock(_mutex);
    // A new helper starts from 0 while the round is already higher, so it joins the round that
    // created it without a signal.
    for (int last = 0; _hasBegun.wait(lock, end, [&] { return _round != last && share < _shares; });)
    {
        last = _round;
        lock.unlock();
        (*_work)(share);
        lock.lock();
        if (--_left == 0)
            _isDone.notify_one();
    }
}
