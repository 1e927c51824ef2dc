/*
 * Writes the level from the wallet data into the label, at the start and again after each
 * PlayerLevelChanged message. The message only prompts a fresh read; the number itself comes from
 * WalletData.
 */
#include "game/ui/PlayerLevelElement.h"

#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/player/WalletData.h"

void PlayerLevelElement::OnCreated()
{
    Listen<GameStateChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        if (message.GameStateEventType == GameStateEventType::PlayerLevelChanged)
                                            UpdateData();
                                    });
}

void PlayerLevelElement::UpdateData()
{
    _valueText->SetText(std::to_string(DataManager::Local<WalletData>().PlayerLevel()));
}
