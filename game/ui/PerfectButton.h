#pragma once

#include "engine/interface/Button.h"

// Where a button stands, for the analytics; presses of Other are not counted.
ENUM(ButtonSourceType, Other = 0, MainMenu, Shop, DailyQuest, Setting)

// What a button is for. This chooses its sound, and the name under which presses are counted. Some share a number.
ENUM(ButtonType, Other = -1, MainMenu = 0, Quest, Shop, Storage, Setting, Map, NewChar, CharPackage, DailyQuest,
     AddMoreGold, AddMoreGem, Challenge, Achievement, Gift, HeroManagerment, SelectHero, Camping, Packgage, Diamond,
     Resource, Back, Daily, Weekly, View, Language, Youtube, Facebook, Instagram, Sound, Music, BattlePass, Teleport,
     BetaBuff, Gacha = 30, Hero, Headquarter, Build, Battle, Mail, RePosition, Profile, PlayGameSplashArt = 39,
     PlayStage, ReplayInStage, NextStage, Ok, Yes, Confirm, Continue, Cancel, Close, No, Upgrade, GachaBasicX1,
     GachaBasicX10, GachaPremiumX1, GachaPremiumX10, Pause, StarterPack, FirstPurchase, Stamina, Gem, Gold, HomeInStage,
     Quit, Replay, Home, PiggyBank, MenuBar, Settings, Accounts, MainQuest, DailyFortune, ChangeGameControl,
     ResourceShop, CampaignPass, ResourceBundles, CustomizeBundles, Recruit, GiveUpGacha, OpenPopupRefreshGacha, Reroll,
     FlashSale, GrowPack, RateUsGreat, RateUsLater, Save = 87, Load, Unidentified = 2147483647)

// The game's button. It acts a moment after the tap, with a click, and a quick second tap does not count.
//
//     use ui_button buy
//         PerfectButton buttonType=Confirm
class PerfectButton : public Button
{
public:
    ButtonSourceType buttonSourceType = ButtonSourceType::Other;
    ButtonType buttonType = ButtonType::Other;

    // For buttons that spend, give away or lead away. A press on the same spot within so many seconds after one that
    // was not meant for this button does not count: the button only shakes. Further hasty presses don't count either.
    void SetCaution(float seconds);
    void ChangeMeaning();  // the button does something else from now on

    // Sets the button's only listener: for buttons that are used again for other things, as in a list. A press that has
    // already begun still does what the button showed then.
    void SetAction(std::function<void()> action);

    void OnPress(PointerEvent& event) override;
    void OnTap(PointerEvent&) override;

    // Begins a click if the button is active. Classes that refuse some presses override this.
    virtual bool Press();

    // Calls the listeners, the analytics and the sound at once, even while the button takes no presses.
    void Click() override;
    void Trigger() { Click(); }

    FIELDS_OF(Button, buttonSourceType, buttonType, _caution, _pays)

protected:
    void OnEnabled() override;

private:
    Task<> ClickSoon();
    float Caution() const;

    float _caution = 0;
    // For buttons with a price. They are always cautious, and a double click pays once: after an answer there may be a
    // new price to read. Who goes on pressing means it.
    bool _pays = false;
    // The button's action: now, at the last press, and of the click under way.
    std::function<void()> _action, _pressed, _answered;
    bool _isStray = false;                                       // whether the last press does not count
    bool _goesOn = false;                                        // the one before was here, too, and a moment ago
    bool _isBlind = false;                                       // the last press began before `_readAt`
    double _pressedAt = PointerEvent::NEVER, _blockedUntil = 0;  // in unscaled time
    double _readAt = 0;  // when the answer to the press before has been read; infinite until there is one
};
