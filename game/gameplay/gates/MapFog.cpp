/*
 * Keeps a fog in step with the player's progress: a lifted one is switched off, and the others
 * stand in a shared list that IsHidden searches. The gate calls SaveUnlockGateData first and
 * PlayUnlockedAnimation later, so the progress is stored while the fog is still visible.
 */
#include "game/gameplay/gates/MapFog.h"

#include "engine/drawing/Tween.h"
#include "game/entities/Effects.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/gates/FogGate.h"
#include "game/player/MapData.h"
#include "game/player/TrackingData.h"

namespace
{
constexpr float FADE_TIME = 1;  // seconds

// "2_1_1" becomes 211. The numbers rise along the player's way through the valley.
std::optional<int32_t> NumberOf(std::string fullFogId)
{
    std::erase(fullFogId, '_');
    return ParseNumber<int32_t>(fullFogId);
}
}

void MapFog::Describe(Fields& f)
{
    f.Add("fogGate", _fogGate);
}

bool MapFog::IsHidden(Vec2 place)
{
    return std::ranges::any_of(s_unlifted,
                               [&](auto* fog) { return fog->Object().template Get<FogLayer>()->Covers(place); });
}

void MapFog::Init(const std::string& belongedMapAreaId)
{
    _belongedMapAreaId = belongedMapAreaId;
    bool isLifted = DataManager::Local<MapData>().IsFogUnlocked(FullFogId());
    // Switching the object also enters it in s_unlifted or removes it, through OnEnabled and
    // OnDisabled.
    Object().SetActive(!isLifted);
    _fogGate->Init(*this, isLifted);
}

void MapFog::SaveUnlockGateData()
{
    DataManager::Local<MapData>().UnlockFog(FullFogId());
    SetCurrentFog();
}

// Only a fog farther along the way replaces the present one.
void MapFog::SetCurrentFog() const
{
    auto& player = DataManager::Local<TrackingData>();
    auto now = NumberOf(player.CurrentFogId()), lifted = NumberOf(FullFogId());
    // With 211 stored, 212 replaces it but 121 doesn't. An id that gives no number is taken only
    // when none is stored.
    if (player.CurrentFogId().empty() || (now && lifted && *now < *lifted))
        player.SetCurrentFogId(FullFogId());
}

// The fog fades behind the flash, while the game is paused.
void MapFog::PlayUnlockedAnimation()
{
    Object().Get<FogLayer>()->FleeFrom(_fogGate->Position());
    Effects::PlaySound("sfx_fog_flees");
    Tweens::Fade(Object(), 0, FADE_TIME)
        .SetEase(Ease::Linear)
        .SetUnscaled()
        .OnComplete(
            [this]
            {
                // The walls go with the object, so the navigation map must be made after this line
                // to open the way.
                Object().SetActive(false);
                NavigationManager::Instance().GenerateNavigationMap();
            });
}

void MapFog::PlayReappearAnimation()
{
    auto& clouds = *Object().Get<FogLayer>();
    // Starts out clear, or the fade to 1 would have nothing to show.
    clouds.SetColor(clouds.GetColor().WithAlpha(0));
    Object().SetActive(true);
    NavigationManager::Instance().GenerateNavigationMap();
    Tweens::Fade(Object(), 1, FADE_TIME).SetEase(Ease::Linear).SetUnscaled();
}
