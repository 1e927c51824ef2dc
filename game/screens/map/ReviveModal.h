#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/player/AdsManager.h"
#include "game/ui/Modal.h"
#include "game/ui/PerfectButton.h"

enum class ResourceSpendSourceType : int32_t;

struct ReviveModalData : ModalData
{
    std::function<void()> reviveSucceededCallbackAction, giveUpReviveCallbackAction;  // exactly one of them runs, once

    ReviveModalData(std::function<void()> reviveSucceededCallbackAction,
                    std::function<void()> giveUpReviveCallbackAction)
        : reviveSucceededCallbackAction(std::move(reviveSucceededCallbackAction)),
          giveUpReviveCallbackAction(std::move(giveUpReviveCallbackAction))
    {
    }
};
using WorldReviveModalData = ReviveModalData;
using RewardDungeonReviveModalData = ReviveModalData;

// The whole team has fallen. For a few seconds the player can revive it, for gems or for an advertisement. However the
// window closes, one of the callbacks runs.
class ReviveModal : public Modal<ReviveModalData>
{
public:
    Task<> Initialize(std::shared_ptr<ReviveModalData> modalData) override;
    Task<> Cleanup() override;
    void OnEntered() override { _hasEntered = true; }

    FIELDS_OF(Modal, isOnWorldMap, _titleText, _descriptionText, _giveUpButton, _giveUpText, _reviveGemButton, _gemText,
              _reviveAdsButton, _adsText, _timeFillImage, _timeText)

protected:
    void OnUpdate() override;

private:
    // The price, and how it is tracked.
    struct Terms
    {
        const char* descriptionKey;
        int32_t gems, seconds;
        ResourceSpendSourceType spendSource;
        const char* adsPlacement;
        EarnSource adsSource;
    };
    const Terms& GetTerms() const;
    void ShowAdsLeft();
    void ReviveForGems();
    void ReviveByAds();
    void End(bool isRevived);

    // Otherwise in a dungeon. In the valley, advertisements revive only a few times until the next rest.
    bool isOnWorldMap = false;
    Ref<Label> _titleText, _descriptionText, _giveUpText, _gemText, _adsText, _timeText;
    Ref<Button> _giveUpButton, _reviveGemButton;
    Ref<PerfectButton> _reviveAdsButton;
    Ref<Image> _timeFillImage;
    float _valueTimeKeepRevive = 0;  // seconds left
    bool _hasEntered = false;
};
using WorldReviveModal = ReviveModal;
using RewardDungeonReviveModal = ReviveModal;
