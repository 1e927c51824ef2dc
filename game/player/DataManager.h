#pragma once

#include "game/config/ConfigDataManager.h"

class LocalDataManager;
struct TransitionedData;

// Where the game's data is.
struct DataManager
{
    // All of the player's data, or one subject of it, which needs no more than that subject's header:
    //
    //     DataManager::Local<WalletData>().EnoughResource(price)
    template<class Subject = LocalDataManager> static Subject& Local()
    {
        static_assert(requires { sizeof(Subject); }, "include the subject's header, or game/player/LocalDataManager.h");
        if constexpr (std::is_base_of_v<Component, Subject>)
            return Subject::Instance();
        else
            return Singleton::Of<Subject>();
    }
    static ConfigDataManager& Config() { return ConfigDataManager::Instance(); }
    static TransitionedData& Transitioned();  // what one scene hands to the next
};
