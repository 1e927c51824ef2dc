#pragma once

#include "game/config/ConfigDataManager.h"

class LocalDataManager;
struct TransitionedData;

// Several subjects of the player's data in one object. Subjects have no state of their own, and neither has this, so
// tests may keep one as their `player`.
template<class... Subject> struct Subjects : Subject...
{
};

// The way to all of the game's data.
struct DataManager
{
    // All of the player's data, or only some subjects, whose headers are then enough:
    //
    //     DataManager::Local<WalletData>().EnoughResource(price)
    //     auto& player = DataManager::Local<MapData, WalletData>();
    template<class Subject = LocalDataManager> static Subject& Local()
    {
        static_assert(requires { sizeof(Subject); }, "include the subject's header, or game/player/LocalDataManager.h");
        if constexpr (std::is_base_of_v<Component, Subject>)
            return Subject::Instance();
        else
            return Singleton::Of<Subject>();
    }
    template<class First, class Second, class... More> static Subjects<First, Second, More...>& Local()
    {
        return Local<Subjects<First, Second, More...>>();
    }
    static ConfigDataManager& Config() { return ConfigDataManager::Instance(); }
    static TransitionedData& Transitioned();  // what one scene leaves for the next
};
