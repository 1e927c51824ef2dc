/*
 * Works out a mine's yield from the time since a saved checkpoint instead of counting it up live,
 * so time away needs no special handling. Init picks the resource whose record in MiningData the
 * other methods read and write, so it has to run first. Mining turns elapsed time into stock when
 * the server's time is known, and otherwise only passes the amount on for display. TriggerClaim
 * moves stock into the wallet. Both end by redrawing the sign, and _pending remembers the
 * displayed amount that is not in the stock.
 */
#include "game/gameplay/gates/MiningCheck.h"

#include "engine/drawing/Camera.h"
#include "game/config/MiningTables.h"
#include "game/config/ResourceConstant.h"
#include "game/core/TimeManager.h"
#include "game/player/MiningData.h"
#include "game/player/WalletData.h"
#include "game/presentation/SpriteAnimator.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/ToastManager.h"

void MiningCheck::Describe(Fields& f)
{
    f.AddAll(NAMED(_miningCheckRender, _miningCheckText, _spriteAnimator, _defaultAnimtion, _fullAnimtion));
}

void MiningCheck::Init(MiningResourceType type)
{
    _miningResourceType = type;
    _miningCheckRender->sprite = ResourceIcons::Of(Constant::GetResourceTypeByMiningResourceType(type));
    UpdateTextMiningCheck();
}

std::optional<MiningCheck::Level> MiningCheck::CurrentLevel() const
{
    auto row = DataManager::Config().GetSingleInfoMiningItemByLevel(
        _miningResourceType, DataManager::Local<MiningData>().GetCurrentMiningLevel(_miningResourceType));
    // Without upgrade entries there is no level: Mining then produces nothing and the sign stays
    // blank.
    if (row->upgradeMiningItems.empty())
        return std::nullopt;
    Level level;
    // Any type other than quantity and capacity is taken as the cycle. Values are rounded, so 59.6
    // becomes 60. An entry that is absent leaves the default, and the default cycle of INT32_MAX
    // seconds practically never ends.
    for (auto& [type, value] : row->upgradeMiningItems)
        (type == UpgradeMiningType::ProductionQuantity ? level.quantity
         : type == UpgradeMiningType::MaxCapacity      ? level.capacity
                                                       : level.cycle) = int64_t(std::nearbyint(value));
    return level;
}

void MiningCheck::StartMining()
{
    auto& player = DataManager::Local<MiningData>();
    // The gate calls this for a mine that was built earlier as well as for a new one, so without
    // this check each loading would fill the mine again.
    if (player.IsMiningStarted(_miningResourceType))
        return;
    player.SaveMiningCheckPointTime(_miningResourceType, 0);
    if (auto level = CurrentLevel())
        player.AddMiningValueCanClaim(_miningResourceType, int32_t(level->capacity));
    UpdateTextMiningCheck();
}

void MiningCheck::Mining()
{
    auto& player = DataManager::Local<MiningData>();
    auto& clock = TimeManager::Instance();
    auto level = CurrentLevel();
    int64_t elapsed = clock.NowInSeconds() - player.GetMiningCheckPointTime(_miningResourceType);
    if (!level || level->cycle <= 0 || elapsed < level->cycle)
        return;
    // Only whole cycles count: with 5 per cycle of 60 seconds, 200 seconds give 3 cycles and 15
    // units. Capping the cycles at the capacity keeps the product small after a long absence, and
    // still fills the mine when a cycle yields at least 1.
    int64_t produced = level->quantity * std::min(elapsed / level->cycle, level->capacity);
    if (clock.HasServerTime())
    {
        int64_t stock = player.GetMiningValueCanClaim(_miningResourceType);
        // The seconds of the unfinished cycle are handed over, 200 % 60 = 20 in the example, so
        // that they are not lost with the cycles just paid out.
        player.SaveMiningCheckPointTime(_miningResourceType, int32_t(elapsed % level->cycle));
        // Adds only what still fits: a stock of 95 with 15 produced and a capacity of 100 grows by
        // 5.
        player.AddMiningValueCanClaim(_miningResourceType,
                                      int32_t(std::min(stock + produced, level->capacity) - stock));
        // The stock now contains this amount, so showing it as an extra would count it twice.
        produced = 0;
    }
    UpdateTextMiningCheck(produced);
}

void MiningCheck::UpdateTextMiningCheck(int64_t fakeValue)
{
    // Without the server's time Mining comes here on every update past the first cycle, and
    // redrawing would restart the animation each time. Zero is let through, because the stock
    // itself may have changed.
    if (fakeValue > 0 && fakeValue == _pending)
        return;
    _pending = fakeValue;
    auto level = CurrentLevel();
    int64_t stock = fakeValue + DataManager::Local<MiningData>().GetMiningValueCanClaim(_miningResourceType);
    _miningCheckText->SetText(level ? fmt::format("{} / {}", std::min(stock, level->capacity), level->capacity)
                                    : std::string());
    PlayAnim(level && stock >= level->capacity);
}

void MiningCheck::PlayAnim(bool isFull)
{
    if (!_spriteAnimator)
        return;
    _spriteAnimator->Stop();
    // A missing animation clears the picture, so that the previous state does not stay on display.
    if (auto& animation = isFull ? _fullAnimtion : _defaultAnimtion)
        _spriteAnimator->Play(animation);
    else
        _spriteAnimator->ClearRenderer();
}

void MiningCheck::TriggerClaim()
{
    auto& player = DataManager::Local<MiningData, WalletData>();
    auto source = Constant::ParseMiningResourceTypeToResourceEarnType(_miningResourceType);
    ResourceData resource{Constant::GetResourceTypeByMiningResourceType(_miningResourceType), 0,
                          player.GetMiningValueCanClaim(_miningResourceType)};
    // Only the part that arrives is taken out of the mine. With 40 in stock and room for 25, the
    // other 15 stay for a later claim.
    resource.resourceNumber = player.AmountThatArrives(resource, source);
    if (resource.resourceNumber <= 0 || !player.IsMiningStarted(_miningResourceType))
        return;
    player.RemoveMiningValueCanClaim(_miningResourceType, int32_t(resource.resourceNumber));
    player.AddResource(resource, source, true, "", true);
    if (auto* camera = Camera::Main())
        ToastManager::Instance().ShowToastWithVisualResource(resource, camera->WorldToCanvas(Object().Position()));
    // _pending is set to 0 before the call, because an equal amount would make the method return
    // early and leave the old stock on the sign.
    UpdateTextMiningCheck(std::exchange(_pending, 0));
}
