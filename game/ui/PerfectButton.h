#pragma once

#include "engine/interface/Button.h"
#include "game/ui/Intent.h"

#include <set>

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

    // Whether a press spends, gives away or starts something; `what` tells one price from another. Such a button only
    // shakes at a press that can't have been meant for this. Content says `costs=true` where it is always the same.
    void SetCosts(bool costs, int64_t what = 0);

    // For buttons that are used again for other things, as in a list. A press that has already begun still does what
    // the button showed then.
    void SetAction(std::function<void()> action) { _action = std::move(action); }

    void OnPress(PointerEvent& event) override;
    void OnTap(PointerEvent&) override;

    // Begins a click if the button is active. Classes that refuse some presses override this.
    virtual bool Press();

    // Calls the listeners, the analytics and the sound at once, even while the button takes no presses.
    void Click() override;

    FIELDS_OF(Button, buttonSourceType, buttonType, _costs)

protected:
    void OnEnabled() override;

private:
    Task<> ClickSoon();
    void Do(std::function<void()> action);

    std::optional<bool> _costs;  // absent until somebody says it: it was not free before
    int64_t _price = 0;
    std::set<int64_t> _paid;  // prices that the player has paid here since the button was last free
    Intent _intent;
    double _blockedUntil = 0, _freeUntil = PointerEvent::NEVER;  // in unscaled time
    std::function<void()> _action, _pressed;                     // now, and when the last press began
};
