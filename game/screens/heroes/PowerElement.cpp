/*
 * Keeps the team's power on screen up to date. Messages about the game's state, an action or a
 * selected hero start UpdateData, which ends the count still running, waits for a new total and
 * writes it. The last total is kept, so that a change can be told in a toast.
 */
#include "game/screens/heroes/PowerElement.h"

#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/HeroMessages.h"
#include "game/ui/ToastManager.h"

namespace
{
bool ChangesPower(GameStateEventType event)
{
    return event == GameStateEventType::DataLoaded || event == GameStateEventType::HeroTeamPickUpdated;
}

bool ChangesPower(GameActionType action)
{
    using enum GameActionType;
    return action == SaveHero || action == UpgradeHero || action == LevelUpTrainingGround || action == Equip ||
           action == UpdatePlayerPowerUI;
}
}

void PowerElement::OnCreated()
{
    Listen<GameStateChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        if (ChangesPower(message.GameStateEventType))
                                            UpdateData().Forget();
                                    });
    Listen<GameActionNotifiedMessage>(*this,
                                      [this](auto& message)
                                      {
                                          if (ChangesPower(message.GameActionType))
                                              UpdateData().Forget();
                                      });
    Listen<HeroSelectedMessage>(*this, [this](auto&) { UpdateData().Forget(); });
}

void PowerElement::OnStarted()
{
    // A clone comes after the data has loaded, so it would miss DataLoaded and must ask for the
    // power itself.
    if (_isClone)
        UpdateData().Forget();
}

Task<> PowerElement::UpdateData()
{
    _counting.Renew();
    // Either the end of this object or a newer call cancels the count, so that an older total does
    // not overwrite a newer one.
    auto token = CancelToken::Either(Life(), _counting.Token());
    int64_t power = co_await GameplayDataManager::Instance().GetTotalHeroesTeamCombatPowerAsync(std::move(token));
    // The first total raises no toast: 0 to 1200 is silent, 1200 to 1350 is told.
    if (_currentPower != 0 && power != _currentPower)
        ToastManager::Instance().ShowPower(_currentPower, power);
    _currentPower = power;
    _valueText->SetText(std::to_string(power));
}
