/*
 * Puts short-lived visuals into the scene: takes them from PoolManager by key, fetches or adds the
 * component that drives them, and gives it its place, icon or callback through Init. Damage and
 * experience numbers are also kept in two lists, oldest first, which limit how many are shown;
 * damage numbers, misses included, look through theirs for a free place first. Rewards aren't
 * tracked here: the hold visuals are returned to the caller instead. The level-up banner and the
 * screen shake are coroutines that go on over several frames.
 */
#include "game/entities/GameplayVisualController.h"

#include "engine/base/AtEnd.h"
#include "engine/drawing/Camera.h"
#include "game/config/ResourceConstant.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/core/PoolManager.h"
#include "game/core/SceneManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/player/InventoryData.h"
#include "game/player/WalletData.h"
#include "game/presentation/AudioConstants.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/VisualConstant.h"
#include "game/ui/LevelUpActivity.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr float SHAKE = 0.5f, SHAKE_SECONDS = 0.8f;  // world units
constexpr int32_t FIRST_LEVEL = 1;                   // players begin with it; there is nothing to celebrate
constexpr size_t MOST_DAMAGE_VISUALS = 50;
constexpr float LINE = 0.5f, HALF_NUMBER = 0.6f;  // units: a number's height, and half the width of a long one
constexpr int MOST_LINES = 3;                     // of numbers above each other

template<class T> T& Take(std::string_view key, Vec2 at)
{
    return PoolManager::Take(key, at).GetOrAdd<T>();
}

// When `most` are shown, the oldest makes room.
template<class T> T& Show(std::vector<UseRef<T>>& shown, size_t most, std::string_view key, Vec2 at)
{
    // A visual that is gone leaves an empty reference. These go first, so that they don't count
    // towards the limit and front() below can be dereferenced.
    std::erase_if(shown, [](auto& visual) { return !visual; });
    // With `most` at 50 and 50 shown, the first is removed and the new one becomes the fiftieth.
    // `most` must be at least 1: with 0 the loop would go on to an empty list.
    for (; shown.size() >= most; shown.erase(shown.begin()))
        PoolManager::Remove(shown.front()->Object());
    return *shown.emplace_back(Take<T>(key, at));
}

// A scroll's name ends with its rarity.
RarityType GetDungeonScrollResourceRarityType(ResourceType scroll)
{
    for (auto rarity : {RarityType::Common, RarityType::Rare, RarityType::Epic, RarityType::Legend})
        if (std::string_view(ToText(scroll)).ends_with(ToText(rarity)))
            return rarity;
    return RarityType::Rare;
}
}

void GameplayVisualController::OnCreated()
{
    Listen<GameStateChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        int32_t level = DataManager::Local<WalletData>().PlayerLevel();
                                        if (message.GameStateEventType == GameStateEventType::PlayerLevelChanged &&
                                            level > FIRST_LEVEL)
                                            DisplayLevelUp(level).Forget();
                                    });
}

// Numbers

bool GameplayVisualController::IsNumberAt(Vec2 place) const
{
    return std::ranges::any_of(_damageVisuals,
                               [&](auto& shown)
                               {
                                   if (!shown)
                                       return false;
                                   // A number hangs above the place it was made for; without its
                                   // offset the two places can be compared.
                                   Vec2 away = shown->Object().Position() - Vec2{0, shown->_visualHeightOffset} - place;
                                   // The limit of 0.4 is below LINE, so a number exactly one line
                                   // above or below doesn't take the place.
                                   return std::abs(away.x) < HALF_NUMBER && std::abs(away.y) < LINE * 0.8f;
                               });
}

// A blow and its bleeding hurt at the same moment: their numbers stand above each other, or they would read as one.
Vec2 GameplayVisualController::FreePlace(Vec2 at) const
{
    // Tries the place itself and one line above; the third line is taken without a look. From y =
    // 2, with 2 and 2.5 taken, the number goes to 3.
    for (int line = 1; line < MOST_LINES && IsNumberAt(at); line++)
        at.y += LINE;
    return at;
}

void GameplayVisualController::DisplayDamageVisual(std::string_view damageVisualKey, int32_t damageValue, bool isCrit,
                                                   Vec2 spawnPosition)
{
    // A zero is not shown, and must not push away another number.
    if (damageValue == 0)
        return;
    // Must come before Show, which puts the new number into the same list that FreePlace searches.
    Vec2 place = FreePlace(spawnPosition);
    Show(_damageVisuals, MOST_DAMAGE_VISUALS, damageVisualKey, place).Init(place, damageValue, isCrit);
}

void GameplayVisualController::DisplayDamageVisualMissed(std::string_view damageVisualKey, Vec2 spawnPosition)
{
    Vec2 place = FreePlace(spawnPosition);
    Show(_damageVisuals, MOST_DAMAGE_VISUALS, damageVisualKey, place).InitMissedDamage(place);
}

// The player gets the experience even if its number had to make room for others.
void GameplayVisualController::DisplayExpVisual(const ResourceData& resourceData, Vec2 spawnPosition,
                                                Action onCollectResource)
{
    // At least 1, as Show needs; a negative field would otherwise turn into a huge size_t and lift
    // the limit.
    Show(_expVisuals, size_t(std::max(_maxExpVisualsNumber, 1)), VFXKey::EXP_VISUAL, spawnPosition)
        .Init(spawnPosition, resourceData.resourceNumber, std::move(onCollectResource));
}

void GameplayVisualController::DisplayKillStreakBonusVisual(std::string_view killStreakBonusVisualKey,
                                                            Vec2 spawnPosition)
{
    Take<KillStreakBonusVisual>(killStreakBonusVisualKey, spawnPosition).Init(spawnPosition);
}

// Rewards

void GameplayVisualController::DisplayRewardVisual(const ResourceData& resourceData, Vec2 spawnPosition,
                                                   std::function<int64_t()> onCollectResource, bool isDynamic)
{
    Take<RewardResourceVisual>(VFXKey::REWARD_VISUAL, spawnPosition)
        .Init(spawnPosition, ResourceIcons::Of(resourceData), std::move(onCollectResource), isDynamic, 0);
}

void GameplayVisualController::DisplayRewardEquipmentVisual(const EquipmentData& equipmentData, Vec2 spawnPosition,
                                                            Action onCollectResource, bool isDynamic)
{
    // RewardResourceVisual expects a callback that answers the number to show. Equipment comes as
    // a single piece, so the wrapper collects it and answers 1.
    auto own = [collect = std::move(onCollectResource)]
    {
        collect();
        return 1;
    };
    Take<RewardResourceVisual>(VFXKey::REWARD_VISUAL, spawnPosition)
        .Init(spawnPosition, ResourceIcons::Of(equipmentData), own, isDynamic, int32_t(equipmentData.EquipmentRarity));
}

RewardResourceHoldVisual& GameplayVisualController::DisplayRewardHoldVisual(const ResourceData& resourceData,
                                                                            Vec2 spawnPosition,
                                                                            Action onCollectResource, bool isDynamic)
{
    ResourceType type = resourceData.resourceType;
    // Only scrolls have a rarity that can be read from their name; other resources are passed on
    // as Common.
    auto rarity =
        Constant::IsResourceTypeByDungeonScroll(type) ? GetDungeonScrollResourceRarityType(type) : RarityType::Common;
    auto& visual = Take<RewardResourceHoldVisual>(VFXKey::REWARD_HOLD_VISUAL, spawnPosition);
    visual.Init(spawnPosition, ResourceIcons::Of(resourceData), std::move(onCollectResource), isDynamic,
                int32_t(rarity), type == ResourceType::Gold);
    return visual;
}

RewardResourceHoldVisual& GameplayVisualController::DisplayGoldHoldVisual(Vec2 spawnPosition, Action onCollectResource,
                                                                          bool isDynamic)
{
    // No amount is passed on: the visual gets just an icon and the callback, so the callback has
    // to know how much gold it brings.
    return DisplayRewardHoldVisual({.resourceType = ResourceType::Gold}, spawnPosition, std::move(onCollectResource),
                                   isDynamic);
}

RewardResourceHoldVisual& GameplayVisualController::DisplayRewardEquipmentHoldVisual(const EquipmentData& equipmentData,
                                                                                     Vec2 spawnPosition,
                                                                                     Action onCollectResource,
                                                                                     bool isDynamic)
{
    auto& visual = Take<RewardResourceHoldVisual>(VFXKey::REWARD_HOLD_VISUAL, spawnPosition);
    visual.Init(spawnPosition, ResourceIcons::Of(equipmentData), std::move(onCollectResource), isDynamic,
                int32_t(equipmentData.EquipmentRarity), false);
    return visual;
}

// The player

// Begins to move when it hangs above the windows, as the game's time may be paused. A level from a trial is reached
// behind the valley's cover, and celebrated when that lifts.
Task<> GameplayVisualController::DisplayLevelUp(int32_t level)
{
    // Looks again each frame. The level was fixed at the call, so the banner shows that one even
    // if the wallet changes meanwhile.
    while (SceneManager::IsSceneCovered())
        co_await NextFrame(Life());
    auto* banner = co_await PoolManager::Get(UIObjectKey::LEVEL_UP, Life(), false);
    banner->SetParent(&WindowNavigator::Instance().TopMostTransform(), false);
    banner->GetOrAdd<LevelUpActivity>().Init(level);
    // Last, so that the banner is in its place and knows its level before it is switched on.
    banner->SetActive(true);
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::LEVEL_UP, Life()).Forget();
    if (auto* entities = EntitiesManager::Existing())
        for (auto* hero : entities->Heroes())
            PoolManager::Take("level_up_effect", hero->Position()).SetParent(&hero->Object());  // the hero may walk on
}

Task<> GameplayVisualController::PlayShakeScreenEffectAsync()
{
    GameManager::Instance().StopGameFlow();
    auto fingersOff = ScreenInteractionBlocker::Instance().Block();
    // Runs when the coroutine ends in whatever way, also when it is abandoned during the wait, or
    // the game would stay stopped. It is declared after fingersOff and so destroyed before it: the
    // game goes on first, then the player's input returns.
    AtEnd goOn{[] { GameManager::Instance().ContinueGameFlow(); }};
    if (auto* camera = Camera::Main())
        camera->Shake(SHAKE, SHAKE_SECONDS);
    // Unscaled, as it has to pass while the game is stopped; 0.8 seconds become 800 milliseconds.
    // Without a camera the stop lasts just as long.
    co_await DelayUnscaled(int64_t(SHAKE_SECONDS * 1000), Life());
}
