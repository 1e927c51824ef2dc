#pragma once

#include "engine/interface/Label.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerService.h"
#include "game/ui/WindowNavigator.h"

#include "tests/Play.h"

struct UserHeroFragmentData;

// A player at home, with all tables loaded and nothing on the screen: for tests of the windows that open there.
struct Village : testing::Test, Play
{
    explicit Village(SharedList<UserHeroFragmentData> heroes);
    static std::shared_ptr<UserHeroFragmentData> Hero(const std::string& id, int32_t level, int32_t foothold = -1);

    void Await(Task<> task)
    {
        ASSERT_TRUE(Until([&] { return task.IsDone(); }));
        task.await_resume();
    }
    void Open(const char* key, std::shared_ptr<ModalData> data = {})
    {
        Await(WindowNavigator::Instance().LoadModal({key}, std::move(data)));
    }
};
