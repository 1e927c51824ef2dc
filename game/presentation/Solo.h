#pragma once

#include <string>
#include <vector>

// While one exists, somebody has the stage alone: the interface leaves, only his own music plays, or none, and rewards
// wait until it is over.
//
//     Solo solo;
//     co_await Speak(lastWords);
class Solo
{
public:
    explicit Solo(std::string music = {}) : _music(std::move(music)) { s_all.push_back(this); }
    ~Solo() { std::erase(s_all, this); }
    Solo(const Solo&) = delete;

    static bool IsPlaying() { return !s_all.empty(); }
    static const std::string& Music() { return s_all.back()->_music; }  // of the latest

private:
    std::string _music;
    static inline std::vector<const Solo*> s_all;
};
