/*
 * Fills the views for the passes and their rewards from the shop's configuration, and activates a
 * pass when its button is tapped. ActivePremium marks the pass, lifts the experience, closes the
 * window and then starts the save.
 */
#include "game/screens/shop/BattlePassActivePremiumModal.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/PlayerService.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/screens/shop/OfferHero.h"

void BattlePassPack::Init(const BattlePassPackData& data, std::function<void()> action)
{
    _animation->SetActive(true);
    _title->SetText(LocalizationUtils::GetShopLocalized(data.nameKey));
    _description->SetText(LocalizationUtils::GetShopLocalized(data.descriptionKey, data.levelJump));
    _plusBadge->SetActive(data.isPlus);
    // Init may run again on the same view, and without this the earlier action would fire along
    // with the new one.
    _actionButton->tapped.Clear();
    _actionButton->tapped.Add(std::move(action));
}

Task<> BattlePassActivePremiumModal::Initialize(std::shared_ptr<BattlePassActivePremiumModalData> modalData)
{
    auto seasons = DataManager::Config().Loaded<BattlePassConfig>();
    for (size_t i = 0; i < _packs.size(); i++)
    {
        // Views beyond the configured packs are hidden; without a loaded configuration that means
        // all of them.
        bool isOffered = seasons && i < seasons->battlePassPacks.size();
        _packs[i]->Object().SetActive(isOffered);
        if (isOffered)
            _packs[i]->Init(seasons->battlePassPacks[i],
                            [this, pack = seasons->battlePassPacks[i]] { ActivePremium(pack); });
    }

    auto season = modalData ? DataManager::Config().Find<BattlePassConfig>(modalData->dataId) : nullptr;
    auto total = season ? season->GetTotalResourcePremium() : std::vector<ResourceData>();
    for (size_t i = 0; i < _rewards.size(); i++)
    {
        _rewards[i]->Object().SetActive(i < total.size());
        if (i < total.size())
            _rewards[i]->Init(total[i]);
    }
    for (auto& reward : total)
        if (reward.resourceType == ResourceType::HeroFragment)
        {
            auto idle = co_await OfferHero::LoadHeroIdleAnimationsAsync(std::to_string(reward.resourceId), Life());
            static_cast<SpriteAnimator&>(*_heroAnimator).Play(idle);
        }
}

void BattlePassActivePremiumModal::ActivePremium(const BattlePassPackData& pack)
{
    // Sets the flag and reads its old value in one step, so a second tap changes nothing.
    if (std::exchange(DataManager::Local<ShopData>().BattlePass().IsActivePremium, true))
        return;
    auto seasons = DataManager::Config().Loaded<BattlePassConfig>();
    int64_t expPerLevel = seasons && !seasons->items.empty() ? seasons->items.front().expPerLevel : 0;
    auto& player = DataManager::Local<WalletData>();
    // The pass lifts the experience to a floor and doesn't add to it. With a jump of 10 levels at
    // 100 each, 300 becomes 1000, while 1200 stays 1200.
    player.SetResource(ResourceType::BattlePassExp, 0,
                       std::max(pack.levelJump * expPerLevel, player.GetResource(ResourceType::BattlePassExp)));
    Close(true);
    Singleton::Of<PlayerService>().Save(true, false).Forget();
    ShowToast(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::SUCCESS));
}
