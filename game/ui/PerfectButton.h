#pragma once

#include "engine/interface/Button.h"

// Where a button stands, for the analytics; presses of Other are not counted.
ENUM(ButtonSourceType, Other = 0, MainMenu, Shop, DailyQuest, Setting)

// The use of a button: it chooses the sound, and the name under which presses are counted. Some share a number.
ENUM(ButtonType, Other = -1, MainMenu = 0, Quest, Shop, Storage, Setting, Map, NewChar, CharPackage, DailyQuest,
     AddMoreGold, AddMoreGem, Challenge, Achievement, Gift, HeroManagerment, SelectHero, Camping, Packgage, Diamond,
     Resource, Back, Daily, Weekly, View, Language, Youtube, Facebook, Instagram, Sound, Music, BattlePass, Teleport,
     BetaBuff, Gacha = 30, Hero, Headquarter, Build, Battle, Mail, RePosition, Profile, PlayGameSplashArt = 39,
     PlayStage, ReplayInStage, NextStage, Ok, Yes, Confirm, Continue, Cancel, Close, No, Upgrade, GachaBasicX1,
     GachaBasicX10, GachaPremiumX1, GachaPremiumX10, Pause, StarterPack, FirstPurchase, Stamina, Gem, Gold, HomeInStage,
     Quit, Replay, Home, PiggyBank, MenuBar, Settings, Accounts, MainQuest, DailyFortune, ChangeGameControl,
     ResourceShop, CampaignPass, ResourceBundles, CustomizeBundles, Recruit, GiveUpGacha, OpenPopupRefreshGacha, Reroll,
     FlashSale, GrowPack, RateUsGreat, RateUsLater, Save = 87, Load, Unidentified = 2147483647)

// The game's button: a nervous finger presses it once, it answers a moment after the press, and it clicks.
//
//     use ui_button buy
//         PerfectButton buttonType=Confirm
class PerfectButton : public Button
{
public:
    ButtonSourceType buttonSourceType = ButtonSourceType::Other;
    ButtonType buttonType = ButtonType::Other;

    // What pays, gives away or leads away is cautious. So many seconds after a press on the same spot that was not for
    // this button as it is now, the next one is not either: the button only shakes its head, and goes on so in haste.
    void SetCaution(float seconds);
    void ChangeMeaning();  // it does something else from now on

    // For one that is used again for other things, as in a list: its only listener from now on. A press that has begun
    // still does what the button showed then.
    void SetAction(std::function<void()> action);

    void OnPress(PointerEvent& event) override;
    void OnTap(PointerEvent&) override;

    // Begins a click if it can; who wants to let only some presses through extends it.
    virtual bool Press();

    // Listeners, analytics and sound at once, whether presses are taken or not.
    void Click() override;
    void Trigger() { Click(); }

    FIELDS_OF(Button, buttonSourceType, buttonType, _caution)

protected:
    void OnEnabled() override;

private:
    Task<> ClickSoon();

    float _caution = 0;
    std::function<void()> _action, _pressed, _answered;  // what it does, did at the last press, and does right now
    bool _isStray = false;                               // the last press
    double _pressedAt = PointerEvent::NEVER, _blockedUntil = 0;  // unscaled
};
