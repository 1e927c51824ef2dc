/*
 * Carries a recruitment from the tap on a button to the saved result. Recruit checks the price and
 * has HeroGacha pick the hero before anything moves, so the light in RollAsync only leads up to a
 * decided outcome. The pending result sits in _recruit, from where Recruit itself, CompleteRecruit
 * or OnApplicationQuit stores it, whichever comes first. Buttons stay blocked until the guests
 * have been shown again.
 */
#include "engine/app/Time.h"
#include "engine/interface/Interface.h"
#include "engine/objects/Hooks.h"
#include "engine/objects/WhileHere.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/FirebaseManager.h"
#include "game/player/HeroesData.h"
#include "game/player/PlayerService.h"
#include "game/player/WalletData.h"
#include "game/presentation/AudioController.h"
#include "game/screens/heroes/GachaModal.h"
#include "game/screens/shop/InsufficientResource.h"

namespace
{
constexpr float MAKE_ROOM_TIME = 0.3f;                 // seconds
constexpr float SPIN_TIME = 4;                         // also seconds
constexpr float SLOWEST = 0.01f;                       // cards a frame
constexpr float FRAMES_IN_SECOND = 60;                 // the frames that SLOWEST and the curve count in
constexpr int64_t LAST_CARD_TIME = 1000;               // milliseconds, when only one guest is left
constexpr int64_t SHOW_TIME = 1500, LOOK_TIME = 1000;  // for the recruited hero, then for all three guests
}

void GachaModal::OnClickRecruit()
{
    if (IsBlocked())
        return;
    if (HeroGacha::IsReroll())
        return ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::FEATURE_INVALID));
    Recruit(Way().requiredResourceData, false).Forget();
}

void GachaModal::OnClickReroll()
{
    if (!IsBlocked())
        Recruit(HeroGacha::GetRerollPrice(Way()).price, true).Forget();
}

Task<> GachaModal::Recruit(ResourceData price, bool isRerolling)
{
    // The callback goes through the click handlers, not straight back here, so that the block is
    // checked again and the reroll price is worked out afresh.
    if (!DataManager::Local<WalletData>().EnoughResource(price))
        co_return ShowInsufficientResource(
            price, WhileHere(*this, [this, isRerolling] { isRerolling ? OnClickReroll() : OnClickRecruit(); }));
    auto hero = HeroGacha::ProcessGachaHeroToRecruit();
    auto card = std::ranges::find_if(_cards, [&](auto& c) { return hero && c->heroId == hero->fragmentId; });
    // A null hero matches no card, so an offer with nobody left ends here too, before a price is
    // paid or the buttons are blocked.
    if (card == _cards.end())
        throw std::runtime_error("nobody in the pub can be recruited");

    // Set before the first wait of the animation, because OnApplicationQuit can store only what it
    // finds here.
    _recruit = HeroRecruit{price, isRerolling, RewardScale(), hero};
    {
        auto blocked = Block();
        AudioController::Instance().PlaySoundEffectAsync(AudioConstants::GACHA_START, Life()).Forget();
        co_await VisualRecruit(size_t(card - _cards.begin()));
        _recruit->Write();
        UpdateLevelGacha();
        (*card)->SetIsReceivedCard();
        co_await DelayUnscaled(SHOW_TIME, Show());

        auto& guests = DataManager::Local<HeroesData>().UserGachaHeros();
        for (size_t i = 0; i < std::min(guests.size(), _cards.size()); i++)
        {
            auto& each = *_cards[i];
            each.ReInit(*guests[i], RewardScale());
            each.ShowLight(false, false);
            each.ComebackInitPos();
            if (!each.isPreviouslyReceived)
                each.HighLightNumberFragmentText();
        }
        co_await DelayUnscaled(LOOK_TIME, Show());
    }
    ShowButtonRecruitReroll(HeroGacha::IsReroll());
    ObjectAnimateOnRecruit(false, COME_BACK_TIME);
    // CompleteRecruit reports the ids of the stored offer, so it belongs before Refresh, which
    // brings new guests.
    RunHook("Recruit", *this, [this] { CompleteRecruit(); });
    EndTutorial();
    if (HeroGacha::IsRefreshGacha())
        Refresh();
}

Task<> GachaModal::VisualRecruit(size_t target)
{
    ObjectAnimateOnRecruit(true, MAKE_ROOM_TIME);
    // Both waits of 300 milliseconds equal MAKE_ROOM_TIME, so the objects are aside before the
    // cards gather, and the cards have gathered before the light starts. Change them together.
    co_await DelayUnscaled(300, Show());
    for (auto& card : _cards)
        card->GoToCenter(MAKE_ROOM_TIME);
    co_await DelayUnscaled(300, Show());
    co_await RollAsync(target);
    // A tap can end the roll on another card, so the light is put on the drawn one here.
    Highlight(target);
    _cards[target]->ShowVFXSuccessRecruit();
}

// The light moves from guest to guest, slower and slower, and stops at the one who was drawn before it began. A tap
// ends it, but not the player's very first time.
Task<> GachaModal::RollAsync(size_t target)
{
    auto isWaiting = [this](size_t i) { return !_cards[i]->isPreviouslyReceived; };
    size_t count = _cards.size();
    size_t waiting = 0, lit = count;
    for (size_t i = 0; i < count; i++)
        waiting += isWaiting(i);
    if (waiting < 2)
    {
        Highlight(target);
        co_return co_await DelayUnscaled(LAST_CARD_TIME, Show());
    }
    bool isFirst = DataManager::Local<HeroesData>().TotalRecruit() == 0;
    float place = 0;
    for (float elapsed = 0; (elapsed < SPIN_TIME || lit != target) && (isFirst || !Input::PointerWentDown());
         elapsed += Time::UnscaledDelta())
    {
        // The lower bound keeps the light moving after SPIN_TIME, when the loop goes on until the
        // target is lit. Multiplying by 60 and the frame's time makes the pace independent of the
        // frame rate: 0.01 cards a frame is 0.6 cards a second.
        float speed = std::max(_animationCurve.At(elapsed / SPIN_TIME), SLOWEST);
        place = std::fmod(place + speed * FRAMES_IN_SECOND * Time::UnscaledDelta(), float(count));
        // Skips recruited guests: with card 1 gone, a place of 1.4 becomes 2. At least two cards
        // are waiting here, so the loop ends.
        while (!isWaiting(size_t(place)))
            place = float((size_t(place) + 1) % count);
        if (std::exchange(lit, size_t(place)) != size_t(place))
        {
            Highlight(lit);
            AudioController::Instance().PlaySoundEffectAsync(AudioConstants::GACHA_TICK, Life()).Forget();
        }
        co_await NextFrame(Show());
    }
}

void GachaModal::Highlight(size_t index)
{
    for (size_t i = 0; i < _cards.size(); i++)
        _cards[i]->ShowLight(i == index, true);
}

void GachaModal::ObjectAnimateOnRecruit(bool isOnRecruit, float duration)
{
    for (size_t i = 0; i < _listObjectAnimateOnRecruit.size(); i++)
    {
        auto& object = *_listObjectAnimateOnRecruit[i];
        Tweens::KillOf(object.Object());
        // Counts from the stored place, not the current one, so repeated recruitments add no
        // drift: on an interface 1080 wide, an x of 100 goes to 1180 and back to 100.
        Tweens::Place(object, _placesOfObjects[i] + Vec2(isOnRecruit ? Interface::Size().x : 0, 0), duration);
    }
}

// A player who quits during the animation keeps his new hero.
void GachaModal::OnApplicationQuit()
{
    if (_recruit)
        _recruit->Write();
}

void GachaModal::CompleteRecruit()
{
    // Emptying _recruit first makes a second call return without saving or tracking twice.
    auto recruit = std::exchange(_recruit, std::nullopt);
    if (!recruit)
        return;
    recruit->Write();
    auto& hero = *recruit->hero;
    if (DataManager::Local<WalletData>().RateUsState() == 0 && hero.rarityType > RarityType::Rare)
        _isGoodMoment = true;
    Singleton::Of<PlayerService>().Save(true, false).Forget();

    auto& guests = DataManager::Local<HeroesData>().UserGachaHeros();
    auto idOf = [&](size_t i) { return i < guests.size() ? guests[i]->fragmentId : ""; };
    FirebaseManager::TrackGachaEvent(recruit->price.resourceNumber, idOf(0), idOf(1), idOf(2),
                                     _currentGachaRarityConfigItem->id, DataManager::Local<HeroesData>().TotalRecruit(),
                                     hero.fragmentId);
}
