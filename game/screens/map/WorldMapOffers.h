#pragma once

#include "engine/interface/Button.h"
#include "game/core/Messenger.h"
#include "game/gameplay/CalmMoment.h"
#include "game/screens/shop/FlashSaleButton.h"

struct AddHeroFragmentMessage;
struct ChangeRestStateMessage;
struct DataUpdatedMessage;
struct EndFlashSaleMessage;
struct FetchRemoteConfigSuccess;
struct FlashSale;
struct GameActionNotifiedMessage;
struct GameStateChangedMessage;
struct NextPackPriorityRemind;

// The buttons of the running offers, at the edge of the valley's screen. An offer opens by itself when it begins, when
// the player comes to the valley, and now and then when the team rests. It waits for a calm moment.
class WorldMapOffers : public Component
{
public:
    // Returns whether any offer runs.
    bool Begin();

    FIELDS_OF(Component, _flashSaleHolder, _battlePassButton, _battlePassDayText, _battlePassTimeRemain,
              _growPackButton, _growPackDayText, _growPackTimeRemain)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    template<class Message> void On(void (WorldMapOffers::*handler)(const Message&))
    {
        _registries.push_back(Messenger::Subscribe(*this, handler));
    }
    void OnGameStateChanged(const GameStateChangedMessage& message);
    void OnGameActionNotified(const GameActionNotifiedMessage& message);
    void OnAddHeroFragment(const AddHeroFragmentMessage&) { ShowFlashSales(); }
    void OnChangeRestState(const ChangeRestStateMessage& message);
    void OnDataUpdated(const DataUpdatedMessage& message);
    void OnFetchRemoteConfig(const FetchRemoteConfigSuccess&);
    void OnEndFlashSale(const EndFlashSaleMessage& message);
    void OnNextPackPriorityRemind(const NextPackPriorityRemind&) { nextPopupPack++; }

    // Functions called Show... update the buttons. Functions called RemindOf... let an offer open soon, and return
    // whether any runs.

    void ShowBattlePassButton();
    Task<> AskForNextSeason();
    void ShowTimeLeft(int64_t seconds, int64_t countsDownBelow, Label& days, TimeRemainElement& time,
                      std::function<void()> onFinish);

    void ShowFlashSales();
    bool RemindOfFlashSales();
    void RemindOfFlashSale(const FlashSale& sale);
    void CreateFlashSaleButton(int32_t packId);
    void CheckShowFlashSaleButton();

    void ShowGrowPackButton();
    bool RemindOfGrowPack();
    void OnClickGrowPackButton();

    void RemindOfOneKind();

    Ref<SceneObject> _flashSaleHolder;
    Ref<Button> _battlePassButton, _growPackButton;
    Ref<Label> _battlePassDayText, _growPackDayText;
    Ref<TimeRemainElement> _battlePassTimeRemain, _growPackTimeRemain;

    std::map<int32_t, Ref<FlashSaleButton>> _flashSaleButtons;
    CalmMoment _calm;
    std::function<void()> _reminder;  // opens an offer at the next calm moment; may be empty
    int32_t nextPopupPack = 0;        // counts the opened offers, so that two kinds take turns
    double _timeLastCheckPack = 0;    // real time when a rest, or the beginning, last brought an offer
    std::vector<MessageRegistry> _registries;
};
