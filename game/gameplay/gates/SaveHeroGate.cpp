#include "game/gameplay/gates/SaveHeroGate.h"

#include "engine/drawing/Tween.h"
#include "game/config/WorldTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/TimeManager.h"
#include "game/gameplay/CameraSequences.h"
#include "game/gameplay/NavigationManager.h"
#include "game/gameplay/TeamMessages.h"
#include "game/player/FirebaseManager.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroesData.h"
#include "game/presentation/SpriteAnimator.h"

constexpr float FADE_TIME = 0.5f;  // seconds

void SaveHeroGate::Init(const std::string&)
{
    auto row = GetSaveHeroItemInfo();
    bool isWaiting = row && !DataManager::Local<HeroesData>().HasHeroFragment(row->savedHeroId);
    Object().SetActive(isWaiting);
    if (!isWaiting)
        return;
    _savedHeroId = row->savedHeroId;
    _closedCage->SetActive(true);
    _openCage->SetActive(false);
    ShowFigure();
    InitUnlockPanel();
}

void SaveHeroGate::ShowFigure()
{
    auto idle = fmt::format(fmt::runtime(AssetKeyFormat::HERO_IDLE_ANIMATION), _savedHeroId);
    spriteRendererTransform->Get<SpriteAnimator>()->Play(Assets::Get<SpriteAnimation>(idle));
}

RowRef<SaveHeroConfigItem> SaveHeroGate::GetSaveHeroItemInfo() const
{
    return DataManager::Config().Find<WorldSaveHeroConfig>(GateID());
}

std::vector<ResourceData> SaveHeroGate::GetRequiredResourcesData() const
{
    return GetSaveHeroItemInfo()->requiredResourceData;
}

// A hero who has come to the player another way meanwhile costs nothing.
void SaveHeroGate::OnClickUnlockButtonActionCallback()
{
    if (DataManager::Local<HeroesData>().HasHeroFragment(_savedHeroId))
        Leave();
    else
        MapResourceGate::OnClickUnlockButtonActionCallback();
}

// His place in the team is his at once: whoever leaves now finds him there later.
void SaveHeroGate::SaveData()
{
    auto& player = DataManager::Local<HeroesData>();
    _joinsTeam = !player.IsFullHeroSlot();
    player.AddHeroFragmentCount(_savedHeroId, 1, false);
    if (_joinsTeam)
        player.SetIndexPositionHeroInTeam(_savedHeroId);
}

void SaveHeroGate::PlayUnlockedVisual(std::vector<ResourceData> price)
{
    CameraSequences::Instance()
        .PlayGateUnlockedAnimation(UnlockedGateType::SaveHero, std::move(price), Position(),
                                   [this] { return CompleteUnlockedAnimationAsync(); })
        .Forget();
}

Task<> SaveHeroGate::CompleteUnlockedAnimationAsync()
{
    if (_joinsTeam)
        ComeOut();
    else
        FadeAway();
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::SaveHero, _savedHeroId, 1});
    FirebaseManager::TrackTutorialEvent(TrackingKey::MAIN_WORLD,
                                        fmt::format(fmt::runtime(TrackingKey::SAVE_HERO_FORMAT), _savedHeroId), 1,
                                        TimeManager::Instance().TotalElapsedTimeSinceStartUp());
    return {};
}

void SaveHeroGate::ComeOut()
{
    _closedCage->SetActive(false);
    _openCage->SetActive(true);
    NavigationManager::Instance().GenerateNavigationMap();  // he can walk out
    Messenger::Publish(
        SingleHeroSpawnedMessage{_savedHeroId, spriteRendererTransform->Position(), [this] { FadeAway(); }});
}

void SaveHeroGate::FadeAway()
{
    Tweens::Fade(Object(), 0, FADE_TIME).SetUnscaled().OnComplete([this] { Leave(); });
}
