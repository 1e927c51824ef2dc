/*
 * Shows the season's steps, lets the player claim their rewards and sells experience for gems.
 * Init copies the season into _data, and nearly everything else reads that copy, so it must come
 * first. The level is not stored but worked out from the experience in the wallet, which is why
 * Refresh rebuilds the whole view after a purchase. A tap in a row comes back through ClaimFree or
 * ClaimPremium to Claim, which updates that row alone.
 */
#include "game/screens/shop/BattlePassModal.h"

#include "engine/content/Templates.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/objects/WhileHere.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/TimeManager.h"
#include "game/player/BattlePassUtil.h"
#include "game/player/WalletData.h"
#include "game/screens/shop/BattlePassActivePremiumModal.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr float ROW_HEIGHT = 177;
constexpr size_t ROWS_IN_VIEW = 2;  // no scrolling for the first ones

int64_t Experience()
{
    return DataManager::Local<WalletData>().GetResource(ResourceType::BattlePassExp);
}
}

void BattlePassModal::OnCreated()
{
    _payLevelButton->tapped.Add([this] { PayLevelOnClick(); });
    for (auto& button : {_activePremium, _activePremiumOther})
        button->tapped.Add([this] { ActivePremiumClick(); });
}

Task<> BattlePassModal::Initialize(std::shared_ptr<ModalData>)
{
    Init(BattlePassUtil::GetDataId());
    InitTime();
    return {};
}

void BattlePassModal::Init(int32_t dataId)
{
    auto season = DataManager::Config().Find<BattlePassConfig>(dataId);
    // An empty ladder is refused here because ShownLevel calls back() on the rewards, and Refresh
    // subtracts one from their unsigned count.
    if (!season || season->rewards.empty())
        throw std::runtime_error(fmt::format("there is no season {}", dataId));
    _data = *season;
    _payLevelCell->Init({ResourceType::Gem, 0, _data.costPayExp});
    _banner->SetSprite({SpriteAtlasKey::SPRITE_WORLD_MAP_ATLAS, fmt::format("bp_banner_{}", dataId)});
    Refresh();
}

void BattlePassModal::InitTime()
{
    // The window closes by itself when the season's time runs out.
    _timeRemainElement->SetTimeRemain(TimeManager::ConvertToSeconds(BattlePassUtil::EndTime()),
                                      TimeFormatType::AutoDetect, [this] { Close(true); });
}

PlayerBattlePass& BattlePassModal::Pass()
{
    return DataManager::Local<ShopData>().BattlePass();
}

int64_t BattlePassModal::Level() const
{
    // With 100 experience for each level, 250 gives level 2. The test avoids a division by zero.
    return _data.expPerLevel > 0 ? Experience() / _data.expPerLevel : 0;
}

int32_t BattlePassModal::ShownLevel() const
{
    // Caps the level at the last step, so level 7 on a ladder that ends at 5 is shown as 5. This
    // relies on the last reward having the highest level.
    return int32_t(std::min<int64_t>(Level(), _data.rewards.back().levelRequired));
}

void BattlePassModal::Refresh()
{
    // What is left over from full levels: 250 at 100 each shows "50/100" and a half-filled bar.
    int64_t progress = _data.expPerLevel > 0 ? Experience() % _data.expPerLevel : 0;
    _levelText->SetText(std::to_string(ShownLevel()));
    _experienceText->SetText(fmt::format("{}/{}", progress, _data.expPerLevel));
    _levelBar->fill = _data.expPerLevel > 0 ? float(progress) / float(_data.expPerLevel) : 0;
    _activePremium->Object().SetActive(!Pass().IsActivePremium);
    _payLevelObject->SetActive(false);

    // The last step has a row of its own, outside the list. With 5 rewards, last is 4, rows 0 to 3
    // come from the template and step 4 uses _rowElementLast.
    size_t last = _data.rewards.size() - 1, current = 0;
    bool isCurrent = ShownLevel() == 0;  // whether the row above is the player's level
    auto* rows = _scrollViewport->Get<Column>();
    // At level 0 the object for buying a level hangs on the first row, and half of its height is
    // kept free above that row.
    rows->padding.top = isCurrent ? _payLevelObject->Get<RectTransform>()->Size().y / 2 : 0;
    rows->Rect().MarkStale();
    for (size_t i = 0; i <= last; i++)
    {
        // Rows are created only while the list is too short, so a later Refresh uses the same ones
        // again.
        if (i < last && i == _allRowElement.size())
            _allRowElement.push_back(
                Templates::Instantiate(_rowElement, _scrollViewport.Get()).Get<BattlePassRowElement>());
        auto& row = i < last ? *_allRowElement[i] : *_rowElementLast;
        // isCurrent still speaks of the row before, so the object lands on the step after the
        // player's level. With steps 1 to 5 and level 3, index 2 is current and index 3 gets the
        // object. At the last step the loop ends first, and the object stays hidden.
        if (isCurrent)
        {
            _payLevelObject->SetActive(true);
            _payLevelObject->SetParent(&row.Object(), false);
        }
        row.SetUpCallback([this](auto& reward, auto& on) { ClaimFree(reward, on); },
                          [this](auto& reward, auto& on) { ClaimPremium(reward, on); });
        isCurrent = row.InitUI(ShownLevel(), _data.rewards[i], Pass());
        if (isCurrent)
            current = i;
    }
    ScrollTo(current < ROWS_IN_VIEW ? 0 : current);
}

void BattlePassModal::ScrollTo(size_t row)
{
    auto* view = _scrollContent->Object().GetInParents<ScrollView>(true);
    float hidden = _scrollContent->Size().y - view->Rect().Size().y;
    // Position 1 is the top and 0 the bottom. With 1062 hidden, row 3 lies 531 down and gives 0.5,
    // while row 10 would fall below 0 and is held there. Content that fits the view stays at the
    // top.
    view->SetNormalizedPosition({0, hidden > 0 ? std::max(0.0f, 1 - float(row) * ROW_HEIGHT / hidden) : 1});
}

// Claiming

void BattlePassModal::ClaimFree(const BattlePassRewardData& reward, BattlePassRowElement& row)
{
    Claim(reward, reward.freeReward, Pass().FreeReceived, "free", row, row.FreeButtonPosition());
}

void BattlePassModal::ClaimPremium(const BattlePassRewardData& reward, BattlePassRowElement& row)
{
    // Without the pass a tap on a premium reward opens the offer of passes instead of claiming.
    if (Pass().IsActivePremium)
        Claim(reward, reward.premiumReward, Pass().PremiumReceived, "premium", row, row.PremiumButtonPosition());
    else
        ActivePremiumClick();
}

void BattlePassModal::Claim(const BattlePassRewardData& step, const ResourceData& reward,
                            std::vector<int32_t>& received, const char* track, BattlePassRowElement& row, Vec2 position)
{
    if (Level() < step.levelRequired)
        return ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::NOT_ENOUGH_LEVEL));
    // The level required serves as the key of a step, so two steps with the same level would count
    // as one claim.
    if (std::ranges::count(received, step.levelRequired))
        return ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::CLAIMED_BEFORE));
    // Refers to the list of the chosen track in the player's data, so this records the claim
    // itself. It must come before row.Refresh, which reads the list to set the tick and disable
    // the button.
    received.push_back(step.levelRequired);
    // The track and the level together name the source, such as "free3" or "premium3".
    auto arrived = DataManager::Local<WalletData>().AddResource(reward, ResourceEarnSourceType::BattlePass, true,
                                                                track + std::to_string(step.levelRequired), true);
    row.Refresh(ShownLevel(), Pass());
    ToastManager::Instance().ShowToastWithVisualResource(arrived, position);
}

// Buying

void BattlePassModal::PayLevelOnClick()
{
    ToastManager::Instance()
        .ShowPopupNotification(
            LocalizationUtils::GetToastLocalized(LocalizeKeys::BUY_WITH_GEM),
            {LocalizationUtils::GetGeneralLocalized(LocalizeKeys::CONFIRM), WhileHere(*this, [this] { BuyLevel(); })},
            {LocalizationUtils::GetGeneralLocalized(LocalizeKeys::CANCEL), {}})
        .Forget();
}

// The season may have ended while the player was deciding.
void BattlePassModal::BuyLevel()
{
    if (!BattlePassUtil::IsUnlocked())
        return;
    auto& player = DataManager::Local<WalletData>();
    if (!player.EnoughResource({ResourceType::Gem, 0, _data.costPayExp}))
        return ShowToast(LocalizationUtils::GetShortageLocalized(ResourceType::Gem));
    // Taken before the experience is added, so that the spending and the earning are both recorded
    // under the level the player bought from.
    std::string level = std::to_string(Level());
    player.RemoveResource({ResourceType::Gem, 0, _data.costPayExp}, ResourceSpendSourceType::BattlePass, level);
    player.AddResource({ResourceType::BattlePassExp, 0, _data.expPay}, ResourceEarnSourceType::BattlePass, false, level,
                       true);
    Refresh();
    ShowToast(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::SUCCESS));
}

void BattlePassModal::ActivePremiumClick()
{
    // Rows and both buttons lead here, so the check for a pass already active stands in this one
    // place.
    if (Pass().IsActivePremium)
        return;
    WindowNavigator::Instance()
        .LoadModal({ModalId::BATTLE_PASS_ACTIVE_PACK_MODAL},
                   std::make_shared<BattlePassActivePremiumModalData>(_data.dataId))
        .Forget();
}
