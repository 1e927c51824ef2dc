#pragma once

#include "engine/interface/Button.h"
#include "game/gameplay/CalmMoment.h"
#include "game/player/GrowPackUtil.h"
#include "game/screens/shop/FlashSaleButton.h"

struct ChangeRestStateMessage;
struct FlashSale;
struct GameStateChangedMessage;

// The buttons of the running offers, at the edge of the valley's screen. They look by themselves what runs, for that
// may depend on anything: levels, heroes, fogs, the hour, a clock that was put right. An offer opens by itself when it
// begins, and now and then when the player comes to the valley or the team rests. It waits for a calm moment.
class WorldMapOffers : public Component
{
public:
    // Returns whether an offer will open.
    bool Begin();

    FIELDS_OF(Component, _flashSaleHolder, _battlePassButton, _battlePassDayText, _battlePassTimeRemain,
              _growPackButton, _growPackDayText, _growPackTimeRemain)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    void OnGameStateChanged(const GameStateChangedMessage& message);
    void OnChangeRestState(const ChangeRestStateMessage& message);

    // Functions called Show... begin what is due and update the buttons. Functions called RemindOf... let an offer open
    // soon, and return whether any runs.
    void Show();
    void ShowBattlePass();
    Task<> AskForNextSeason();
    static void ShowTimeLeft(int64_t end, int64_t countsDownFor, Label& days, TimeRemainElement& time);

    void ShowFlashSales();
    bool RemindOfFlashSales();
    void OpenFlashSale(const FlashSale& sale);

    void ShowGrowPack();
    bool RemindOfGrowPack();
    void OpenGrowPack();
    void NoteOpened(const FlashSale* offer);

    Ref<SceneObject> _flashSaleHolder;
    Ref<Button> _battlePassButton, _growPackButton;
    Ref<Label> _battlePassDayText, _growPackDayText;
    Ref<TimeRemainElement> _battlePassTimeRemain, _growPackTimeRemain;
    std::map<int32_t, Ref<FlashSaleButton>> _flashSaleButtons;
    GrowPackUtil::Running _growPack;
    CalmMoment _calm;
    std::optional<const FlashSale*> _reminder;  // opens at the next calm moment
    int32_t nextPopupPack = 0;                  // counts the opened offers, so that two kinds take turns
};
