/*
 * Draws one step of the ladder and passes taps on its two rewards to the owner's callbacks.
 * Buttons and cells both go through Claim, which lets a tap pass only while the button is
 * interactable. The row changes no player data; the owner does that and then calls Refresh.
 */
#include "game/screens/shop/BattlePassRowElement.h"

void BattlePassRowElement::OnCreated()
{
    _freeButton->tapped.Add([this] { Claim(_freeButton, _freeCallback); });
    _premiumButton->tapped.Add([this] { Claim(_premiumButton, _premiumCallback); });
}

void BattlePassRowElement::SetUpCallback(OnClaim freeCallback, OnClaim premiumCallback)
{
    _freeCallback = std::move(freeCallback);
    _premiumCallback = std::move(premiumCallback);
}

bool BattlePassRowElement::Claim(Ref<Button> button, OnClaim action)
{
    // The action is a copy, so the owner may replace the callbacks while it runs.
    if (!button->IsInteractable() || !action)
        return false;
    action(_data, *this);
    return true;
}

bool BattlePassRowElement::InitUI(int32_t levelCurrent, const BattlePassRewardData& reward,
                                  const PlayerBattlePass& pass)
{
    _data = reward;
    _freeCell->Init(reward.freeReward, [this] { return Claim(_freeButton, _freeCallback); });
    _premiumCell->Init(reward.premiumReward, [this] { return Claim(_premiumButton, _premiumCallback); });
    _levelText->SetText(std::to_string(reward.levelRequired));
    return Refresh(levelCurrent, pass);
}

bool BattlePassRowElement::Refresh(int32_t levelCurrent, const PlayerBattlePass& pass)
{
    auto isIn = [this](auto& levels) { return std::ranges::count(levels, _data.levelRequired) > 0; };
    bool isReached = levelCurrent >= _data.levelRequired;
    bool hasFree = isIn(pass.FreeReceived), hasPremium = isIn(pass.PremiumReceived);

    _greyEffect->amount = isReached ? 0 : 1;
    _fadeCover->SetActive(!isReached);
    _completeMark->SetActive(isReached);
    _freeButton->SetInteractable(isReached && !hasFree);
    // Stays interactable without the pass, so that a tap can lead to the offer. The dot below does
    // ask for the pass.
    _premiumButton->SetInteractable(isReached && !hasPremium);
    _freeTick->SetActive(hasFree);
    _premiumTick->SetActive(hasPremium);
    _lockIcon->SetActive(!pass.IsActivePremium);
    _freeDot->SetActive(_freeButton->IsInteractable());
    _premiumDot->SetActive(pass.IsActivePremium && _premiumButton->IsInteractable());
    // Equal, not merely reached: at level 5 the step for level 4 is complete but gives false.
    return levelCurrent == _data.levelRequired;
}
