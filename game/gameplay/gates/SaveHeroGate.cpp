/*
 * Runs the freeing of a caged hero, from the waiting figure to the empty cage. Init shows the gate
 * only while the player lacks the hero. After payment SaveData stores the hero and decides in
 * _joinsTeam whether there is a place for him. CompleteUnlockedAnimationAsync reads that decision
 * later: ComeOut sends him to the team, GoHome lets him fade with the cage. Both paths end in
 * Leave, which switches the gate off.
 */
#include "game/gameplay/gates/SaveHeroGate.h"

#include "engine/drawing/Tween.h"
#include "game/config/WorldTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/TimeManager.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/TeamMessages.h"
#include "game/player/FirebaseManager.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroesData.h"
#include "game/presentation/SpriteAnimator.h"
#include "game/ui/ToastManager.h"

constexpr float FADE_TIME = 0.5f, TIME_TO_BE_SEEN = 1.5f;  // seconds

void SaveHeroGate::Init(const std::string&)
{
    auto row = GetSaveHeroItemInfo();
    bool isWaiting = row && !DataManager::Local<HeroesData>().HasHeroFragment(row->savedHeroId);
    Object().SetActive(isWaiting);
    // A gate without a row, or whose hero is already owned, stops here with no id and no panel.
    if (!isWaiting)
        return;
    // The id must be set before ShowFigure, which builds the animation's key from it.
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

// If the player has got this hero in another way meanwhile, freeing him costs nothing.
void SaveHeroGate::OnClickUnlockButtonActionCallback()
{
    // Ownership is checked again at the click, because Init looked only once.
    if (DataManager::Local<HeroesData>().HasHeroFragment(_savedHeroId))
        Leave();
    else
        MapResourceGate::OnClickUnlockButtonActionCallback();
}

// Saved before the animation, so quitting loses nothing.
void SaveHeroGate::SaveData()
{
    auto& player = DataManager::Local<HeroesData>();
    // Read before the hero is added, and kept, because the slots may look different by the time
    // the animation asks.
    _joinsTeam = !player.IsFullHeroSlot();
    player.AddHeroFragmentCount(_savedHeroId, 1, false);
    if (_joinsTeam)
        player.SetIndexPositionHeroInTeam(_savedHeroId);
}

Task<> SaveHeroGate::CompleteUnlockedAnimationAsync()
{
    std::string name = LocalizationUtils::GetHeroLocalized(_savedHeroId);
    ToastManager::Instance().Show(_joinsTeam
                                      ? LocalizationUtils::GetToastLocalized("hero_joined", name)
                                      : LocalizationUtils::GetToastLocalized(
                                            "hero_freed", name, LocalizationUtils::GetGeneralLocalized("heroes")));
    ToastManager::Instance().Show(LocalizationUtils::GetHeroLocalized(_savedHeroId + "_description"));
    // The toasts and the choice of path use the same flag, so the text matches what the player
    // sees.
    if (_joinsTeam)
        ComeOut();
    else
        GoHome();
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::SaveHero, _savedHeroId, 1});
    FirebaseManager::TrackTutorialEvent(TrackingKey::MAIN_WORLD,
                                        fmt::format(fmt::runtime(TrackingKey::SAVE_HERO_FORMAT), _savedHeroId), 1,
                                        TimeManager::Instance().TotalElapsedTimeSinceStartUp());
    return {};
}

void SaveHeroGate::ComeOut()
{
    // The cages are swapped before the navigation map is built, so that the map is made from the
    // open cage.
    _closedCage->SetActive(false);
    _openCage->SetActive(true);
    NavigationManager::Instance().GenerateNavigationMap();  // so that the hero can walk out of the cage
    // The gate stays in place until the receiver of the message calls back; only then does the
    // cage fade.
    Messenger::Publish(
        SingleHeroSpawnedMessage{_savedHeroId, spriteRendererTransform->Position(), [this] { FadeAway(); }});
}

// The hero stands before his open cage for a moment, and fades.
void SaveHeroGate::GoHome()
{
    // The figure is moved directly under the gate first, so that switching off the closed cage
    // cannot hide him with it.
    spriteRendererTransform->SetParent(&Object());
    _closedCage->SetActive(false);
    _openCage->SetActive(true);
    FadeAway(TIME_TO_BE_SEEN);
}

void SaveHeroGate::FadeAway(float delay)
{
    // Unscaled time keeps the fade running when game time is slowed or stopped. After GoHome the
    // gate is gone in 2 seconds: 1.5 of waiting and 0.5 of fading.
    Tweens::Fade(Object(), 0, FADE_TIME).SetDelay(delay).SetUnscaled().OnComplete([this] { Leave(); });
}
