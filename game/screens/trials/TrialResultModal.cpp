/*
 * Shows the rewards of a finished run one after another and sends the player on when the window
 * closes. Initialize wires the buttons and spawns the reward cells; both buttons and Cleanup go
 * through Leave, which empties ownerModalData so that only the first way out runs its callback.
 * The dungeon window builds on this and offers an advertisement for a bonus. It keeps the data in
 * _reward as well, because the bonus may be due after Leave has let go of ownerModalData.
 */
#include "game/screens/trials/TrialResultModal.h"

#include "engine/content/Templates.h"
#include "engine/drawing/AutoTween.h"
#include "engine/objects/WhileHere.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/ResourceSource.h"
#include "game/player/AdsManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/WalletData.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/ReturnResourcesObj.h"

namespace
{
constexpr float ONE_AFTER_THE_OTHER = 0.12f;  // seconds between two rewards that appear
}

Task<> TrialResultModal::Initialize(std::shared_ptr<TrialResultModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("a run's end was shown without saying how it ended");
    _returnButton->tapped.Add([this] { Leave(&TrialResultModalData::receiveRewardCallbackAction); });
    if (_onwardButton)
    {
        // The button stays hidden without a callback, as after the last floor of a tower.
        _onwardButton->Object().SetActive(modalData->onwardCallbackAction != nullptr);
        _onwardButton->tapped.Add([this] { Leave(&TrialResultModalData::onwardCallbackAction); });
    }
    SpawnReturnResourcesReward();
    return {};
}

void TrialResultModal::SpawnReturnResourcesReward()
{
    // The delay runs on from resources to equipment: two resources and one item appear after 0.12,
    // 0.24 and 0.36 seconds.
    float delay = ONE_AFTER_THE_OTHER;
    auto spawn = [&](auto& reward)
    {
        auto& cell = Templates::Instantiate(_prefabeReturnResourcesObj, _container.Get(), false);
        cell.template Get<ReturnResourcesObj>()->Init(reward);
        if (auto* pop = cell.template Get<AutoTween>())
            pop->delay = delay;
        delay += ONE_AFTER_THE_OTHER;
        // The cell is switched on last, when its content and its delay are set.
        cell.SetActive(true);
    };
    for (auto& resource : ownerModalData->resourcesData)
        spawn(resource);
    for (auto& equipment : ownerModalData->equipmentDataResources)
        spawn(equipment);
}

void TrialResultModal::Leave(std::function<void()> TrialResultModalData::* where)
{
    // The data is taken out before the callback and Close run, so a second call through Cleanup
    // finds null and returns. The local pointer keeps the callback alive while it runs.
    auto data = std::exchange(ownerModalData, nullptr);
    if (!data)
        return;
    if (auto& go = (*data).*where)
        go();
    Close(true);
}

Task<> TrialResultModal::Cleanup()
{
    // Covers a window that closes without a button. After a button there is no data left, and
    // nothing happens.
    Leave(&TrialResultModalData::receiveRewardCallbackAction);
    return {};
}

// Dungeons

ResourceData RewardDungeonModalData::BonusOf(const ResourceData& reward) const
{
    // Only the surplus is returned, since the reward itself is paid: with a factor of 1.5, 5
    // pieces become 7 after truncation, so the bonus is 2. Other types get 0.
    auto [type, id, number] = reward;
    bool isScaled = std::ranges::count(resourceTypeAllowAds, type) > 0;
    return {type, id, isScaled ? TimesAsMuch(number) - number : 0};
}

Task<> RewardDungeonModal::Initialize(std::shared_ptr<TrialResultModalData> modalData)
{
    // The base goes first and rejects null, so a failed cast below can only mean data of another
    // type.
    co_await TrialResultModal::Initialize(modalData);
    _reward = std::dynamic_pointer_cast<RewardDungeonModalData>(modalData);
    if (!_reward)
        throw std::invalid_argument("a dungeon's rewards were shown without saying which");
    _endGameImage->SetSprite(_endGameSprites.at(_reward->isFailButHaveReward ? 0 : 1));
    _bonusText->SetText(LocalizationUtils::GetDungeonGameplayLocalized("bonus", std::lround(_reward->ratioAds * 100)));
    // Nobody should watch an advertisement for what his stores can't hold.
    auto arrives = [&](auto& reward)
    {
        return DataManager::Local<WalletData>().AmountThatArrives(_reward->BonusOf(reward),
                                                                  ResourceEarnSourceType::Dungeon) > 0;
    };
    // The first resource whose bonus would arrive also lends its icon to the button; if there is
    // none, the button is hidden.
    auto scaled = std::ranges::find_if(_reward->resourcesData, arrives);
    _adsButton->Object().SetActive(scaled != _reward->resourcesData.end());
    if (scaled != _reward->resourcesData.end())
        _adsIcon->SetSprite(ResourceIcons::Of(*scaled));
    _adsButton->tapped.Add([this] { OnClickAds(); });
}

// A watched advertisement pays the bonus, also when the window has been closed. If it is broken off, the player keeps
// what he has, and may watch another one.
void RewardDungeonModal::OnClickAds()
{
    if (!ownerModalData)  // the window is closing
        return;
    auto bonus = [self = Ref(*this), reward = _reward]
    {
        // The lambda shares ownership of the reward data, so it can pay without the window; only
        // leaving needs the window.
        CollectBonus(*reward);
        if (self)
            self->Leave(&TrialResultModalData::receiveRewardCallbackAction);
    };
    auto fail = WhileHere(*this, [this] { Leave(&TrialResultModalData::receiveRewardCallbackAction); });
    AdsManager::Instance().ShowRewardAds(TrackingKey::ADS_DUNGEON_VICTORY, EarnSource::AdsDungeonVictory, "", bonus,
                                         fail);
}

void RewardDungeonModal::CollectBonus(const RewardDungeonModalData& reward)
{
    for (auto& resource : reward.resourcesData)
        if (auto bonus = reward.BonusOf(resource); bonus.resourceNumber > 0)
            DataManager::Local<WalletData>().AddResource(bonus, ResourceEarnSourceType::Dungeon, false, "dungeon",
                                                         true);
    // There is a first resource, because the button is hidden when the list is empty. Analytics
    // gets its whole multiplied amount, not just the bonus.
    auto& first = reward.resourcesData.front();
    FirebaseManager::TrackAdsReward(
        ToText(reward.isFailButHaveReward ? EarnSource::AdsDungeonScrollFailHaveReward : EarnSource::AdsDungeonVictory),
        ToText(first.resourceType), reward.TimesAsMuch(first.resourceNumber));
}
