/*
 * Runs a one-time trade whose price and goods come from one configuration row, found by the
 * object's name. The base class handles the payment and asks here for the price, for room, for
 * saving and for the closing animation. MapData remembers that the trade is done, and ShowDone
 * turns that into what is seen, both on loading and after a purchase.
 */
#include "game/gameplay/gates/NPCExchangeGate.h"

#include "engine/drawing/Camera.h"
#include "game/config/WorldTables.h"
#include "game/gameplay/gates/StorageGate.h"
#include "game/player/MapData.h"
#include "game/player/WalletData.h"
#include "game/presentation/SpriteAnimator.h"
#include "game/ui/ToastManager.h"

void NPCExchangeGate::Describe(Fields& f)
{
    MapResourceGate::Describe(f);
    f.AddAll(NAMED(_notiQuest, _wares, _resourcesExchangeTransform, _spriteAnimator, _spriteAnimation));
}

void NPCExchangeGate::Init(const std::string&)
{
    InitUnlockPanel();
    // Only the first of the goods is shown over his head, though all of them are handed over.
    if (auto row = Row(); row && !row->exchangedResourceData.empty())
        _notiQuest->Show(row->exchangedResourceData.front());
    ShowDone(DataManager::Local<MapData>().IsNPCExchangeUnlocked(ExchangeId()));
}

// Who sees the price sees what he gets for it.
void NPCExchangeGate::OnUpdate()
{
    MapResourceGate::OnUpdate();
    // The wares follow the panel's current offset on each update, so the two move together.
    _wares->SetLocalPosition(GetPanel().Moved());
}

RowRef<WorldNPCExchangeConfigItem> NPCExchangeGate::Row() const
{
    return DataManager::Config().Find<WorldNPCExchangeConfig>(ExchangeId());
}

std::vector<ResourceData> NPCExchangeGate::GetRequiredResourcesData() const
{
    auto row = Row();
    // A missing row gives an empty price, which makes the trade impossible to buy.
    return row ? row->requiredResourceData : std::vector<ResourceData>();
}

NPCExchangeType NPCExchangeGate::ExchangeType() const
{
    auto price = GetRequiredResourcesData();
    // An empty price has no front element to look at, so it is treated as wood and ends in the
    // default case.
    switch (price.empty() ? ResourceType::Wood : price.front().resourceType)
    {
    case ResourceType::GreenCrystal:
        return NPCExchangeType::GreenCrystal;
    case ResourceType::Food:
        return NPCExchangeType::FoodNPC;
    default:
        return NPCExchangeType::WoodNPC;
    }
}

void NPCExchangeGate::ShowDone(bool isDone)
{
    // A served trader needs no more updates, and the flag turns them off.
    updateEnable = !isDone;
    _notiQuest->Object().SetActive(!isDone);
    size_t pair = size_t(ExchangeType()) - size_t(NPCExchangeType::WoodNPC);
    // Animations lie in pairs, waiting then served, in the order of the enum after None. A served
    // food trader has pair 1, so 2 * 1 + 1 picks index 3. The list needs six entries, as at()
    // throws beyond its end.
    _spriteAnimator->Play(_spriteAnimation.at(2 * pair + (isDone ? 1 : 0)));
}

// Nobody must pay for goods that his stores can't hold.
bool NPCExchangeGate::HasRoom() const
{
    auto& player = DataManager::Local<WalletData>();
    auto row = Row();
    // It is all or nothing: if 50 are offered and only 30 would arrive, the trade is refused, even
    // if the other goods fit.
    for (auto& goods : row ? row->exchangedResourceData : std::vector<ResourceData>())
        if (player.AmountThatArrives(goods, ResourceEarnSourceType::NPCExchange) < goods.resourceNumber)
        {
            StorageGate::ShowCapacity(goods.resourceType);
            return false;
        }
    return true;
}

// The player has the goods from the moment of payment, even if the animation is cut short.
void NPCExchangeGate::SaveData()
{
    auto& player = DataManager::Local<MapData, WalletData>();
    player.UnlockNPCExchange(ExchangeId());
    if (auto row = Row())
        player.AddResource(row->exchangedResourceData, ResourceEarnSourceType::NPCExchange, true, "", true);
}

Task<> NPCExchangeGate::CompleteUnlockedAnimationAsync()
{
    ShowDone(true);
    // Without a main camera there is no canvas position to start from, so only the toast is
    // skipped; the goods were added in SaveData.
    if (auto row = Row(); row && Camera::Main())
        ToastManager::Instance().ShowToastWithVisualResource(
            row->exchangedResourceData, Camera::Main()->WorldToCanvas(_resourcesExchangeTransform->Position()));
    return {};
}
