/*
 * Declares the row for one step of a season, which keeps a copy of its reward data and leaves the
 * claiming to its owner. The owner gives it callbacks and fills it with InitUI; after a claim,
 * Refresh alone brings the marks up to date.
 */
#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/ShopTables.h"
#include "game/player/ShopData.h"
#include "game/ui/ReturnResourcesObj.h"

// A step of the season: a reward for everyone, and one for players with the pass.
class BattlePassRowElement : public Component
{
public:
    using OnClaim = std::function<void(const BattlePassRewardData&, BattlePassRowElement&)>;

    void SetUpCallback(OnClaim freeCallback, OnClaim premiumCallback);

    // Both return whether this is the player's current step.
    bool InitUI(int32_t levelCurrent, const BattlePassRewardData& reward, const PlayerBattlePass& pass);
    // Compares against the step stored by InitUI, so that must have run first.
    bool Refresh(int32_t levelCurrent, const PlayerBattlePass& pass);

    // These let the owner show the toast for a claimed reward at the button that was tapped.
    Vec2 FreeButtonPosition() const { return _freeButton->Object().Position(); }
    Vec2 PremiumButtonPosition() const { return _premiumButton->Object().Position(); }

    FIELDS_OF(Component, _freeCell, _premiumCell, _levelText, _greyEffect, _completeMark, _freeButton, _premiumButton,
              _freeTick, _premiumTick, _lockIcon, _fadeCover, _freeDot, _premiumDot)

protected:
    void OnCreated() override;

private:
    // Returns whether the callback was run, which the cells pass on as their own answer.
    bool Claim(Ref<Button> button, OnClaim action);

    Ref<ReturnResourcesObj> _freeCell, _premiumCell;
    Ref<Label> _levelText;
    Ref<GreyOut> _greyEffect;
    Ref<Button> _freeButton, _premiumButton;
    Ref<SceneObject> _completeMark, _freeTick, _premiumTick, _lockIcon, _fadeCover, _freeDot, _premiumDot;

    BattlePassRewardData _data;
    OnClaim _freeCallback, _premiumCallback;
};
