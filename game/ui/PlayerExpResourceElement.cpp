/*
 * Turns experience into a level, a percentage and two bars. The level is looked up from the
 * experience and stored in the wallet data, then the share of the way to the next level fills both
 * images.
 */
#include "game/ui/PlayerExpResourceElement.h"

#include "game/config/PlayerTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/core/SceneManager.h"
#include "game/player/WalletData.h"

void PlayerExpResourceElement::OnCreated()
{
    Listen<GameStateChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        if (message.GameStateEventType == GameStateEventType::DataLoaded)
                                            UpdateData();
                                    });
}

void PlayerExpResourceElement::OnStarted()
{
    // A clone doesn't wait for the DataLoaded message, which may have passed before it existed.
    if (_isClone)
        UpdateData();
}

void PlayerExpResourceElement::SetLongToValueText(int64_t value, bool, bool)
{
    auto& config = DataManager::Config();
    int32_t level = config.GetPlayerLevelConfigItem(value);
    DataManager::Local<WalletData>().SetPlayerLevel(level);

    auto current = config.GetPlayerInfoConfigItem(level), next = config.GetPlayerInfoConfigItem(level + 1);
    int64_t low = current ? current->expRequire : 0, high = next ? next->expRequire : 0;
    // With 100 needed for this level and 300 for the next, 150 gives 0.25, shown as 25%.
    float ratio = high > low ? float(value - low) / float(high - low) : 1;  // the bar is full at the last level
    _valueText->SetText(fmt::format("EXP {}%", int(std::floor(ratio * 100))));
    // Drops a fill that still waits for the cover to go, so only the newest ratio is shown.
    _filling.Renew();
    FillWhenSeen(ratio, CancelToken::Either(Life(), _filling.Token())).Forget();
}

Task<> PlayerExpResourceElement::FillWhenSeen(float ratio, CancelToken token)
{
    co_await Until([] { return !SceneManager::IsSceneCovered(); }, token);
    // Otherwise an older tween would pull the same image towards its old ratio.
    _firstSliderTween.Kill();
    _sliderTween.Kill();
    _firstSliderTween = Tweens::Fill(*_firstFilledImage, ratio, _firstDurationSlider);
    _sliderTween = Tweens::Fill(*_filledImage, ratio, _durationSlider);
}
