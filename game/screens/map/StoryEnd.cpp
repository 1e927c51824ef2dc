#include "game/screens/map/StoryEnd.h"

#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Tween.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/SceneManager.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/modes/ModeConstant.h"
#include "game/player/HeroRecords.h"
#include "game/player/TutorialData.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/Solo.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr float WITHIN_EARSHOT = 15;  // units: enemies this near would join the fight after the last boss has fallen
constexpr float SLOW = 2.4f, SLOWEST = 0.15f;  // real seconds of slow motion after the last blow, and its slowest pace
constexpr int64_t UNTIL_THE_SMOKE_CLEARS = 2200, AT_HOME = 1000;       // milliseconds
constexpr int64_t BEFORE_LAST_WORDS = 6500, AFTER_LAST_WORDS = 10000;  // together as long as the last picture's music
constexpr float LAST_LIGHT = 3;                                        // seconds

bool IsInRestStation()
{
    return HeroesControlManager::Instance().IsInRestStation;
}
}

void StoryEnd::OnCreated()
{
    _storyQuest->lastBegun.Add([this]
                               { _conversation->Tell(Constant::TUTORIAL_ID_12, Constant::TUTORIAL_ID_12).Forget(); });
    _storyQuest->lastDone.Add([this] { EndTheLastFight().Forget(); });
    _storyQuest->told.Add([this] { ComeHome().Forget(); });
}

// The last boss's helpers, and enemies near enough to join them, die with him: a won fight can't be lost.
Task<> StoryEnd::EndTheLastFight()
{
    Solo solo;
    AudioController::Instance().Stop();
    co_await NextFrame(Life());
    auto team = WorldMapTeam::Middle();
    auto couldCome = [&](auto& enemy)
    { return team && enemy.isActive && !enemy.IsDead() && Distance(enemy.position, *team) < WITHIN_EARSHOT; };
    for (auto& enemy : std::vector(EntitiesManager::Instance().EnemyModels()))
        if (EnemyEntity::IsFighting(*enemy) || couldCome(*enemy))
            enemy->DeductHp(1);
    co_await SlowDown();
    co_await Delay(UNTIL_THE_SMOKE_CLEARS, Life());
    co_await _farewell->Tell(Constant::TUTORIAL_ID_13, Constant::TUTORIAL_ID_13);
}

// Slow motion that returns to the usual pace. If a window stops the time meanwhile, the time stays stopped.
Task<> StoryEnd::SlowDown()
{
    AtEnd goOn{[]
               {
                   if (Time::Scale() > 0)
                       Time::SetScale(1);
               }};
    float share = 0;
    for (double begin = Time::UnscaledNow(); share < 1; share = float(Time::UnscaledNow() - begin) / SLOW)
    {
        if (Time::Scale() > 0)
            Time::SetScale(std::lerp(SLOWEST, 1.0f, std::pow(share, 4.0f)));
        co_await NextFrame(Life());
    }
}

// The story's end at home. A player who leaves before the last words sees it in his next session.
Task<> StoryEnd::ComeHome()
{
    if (DataManager::Local<TutorialData>().IsTutorialCompleted(TutorialType::LastWords))
        co_return;
    co_await Until(
        [this]
        {
            bool hasFallen = GameManager::Instance().IsGameOver();  // a fallen team is brought home at once
            return !SceneManager::IsSceneCovered() && !WindowNavigator::Instance().IsOpenAWindowAbove() &&
                   (hasFallen || !_farewell->Object().IsActive());
        },
        Life());
    Solo solo;
    AudioController::Instance().Stop();
    if (!IsInRestStation())
    {
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::GiveUpWorldMapTriggered});
        co_await Until(IsInRestStation, Life());
    }
    co_await Delay(AT_HOME, Life());  // until the last toasts have been read
    co_await Templates::Instantiate("story_end", &Object()).Get<LastPicture>()->Show();
}

void LastPicture::OnCreated()
{
    auto team = WorldMapTeam::InOrder();
    for (size_t i = 0; i < _heroes.size(); i++)
        if (i < team.size())
            _heroes[i]->animations = {Assets::Get<SpriteAnimation>("Idle_" + team[i]->id)};
        else
            _heroes[i]->Object().Parent()->SetActive(false);
}

Task<> LastPicture::Show()
{
    co_await Delay(BEFORE_LAST_WORDS, Life());
    co_await _conversation->Tell(Constant::TUTORIAL_ID_14, Constant::TUTORIAL_ID_15);
    DataManager::Local<TutorialData>().CompletedTutorial(TutorialType::LastWords);
    co_await Delay(AFTER_LAST_WORDS, Life());
    Tweens::Fade(Object(), 0, LAST_LIGHT);
    co_await Delay(int64_t(LAST_LIGHT * 1000), Life());
    Object().Destroy();
}
