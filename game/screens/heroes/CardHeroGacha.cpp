/*
 * Shows one recruited hero on a card, with picture, fragments gained and progress to the next
 * level. Init sets up the hero and hands over to ReInit for the numbers, then ShowCard slides and
 * fades the card in. The place noted in OnCreated is the base of every movement, so OnCreated must
 * come first. isPreviouslyReceived steers both the numbers and the light and is therefore set
 * before either is drawn. Running tweens are kept in fields, so that a new one can end the old one
 * first.
 */
#include "game/screens/heroes/CardHeroGacha.h"

#include "game/config/PlayerTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroesData.h"
#include "game/presentation/AudioController.h"
#include "game/screens/heroes/HeroInfoModalData.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr float COMEBACK_TIME = 0.1f, BACKGROUND_TIME = 0.3f;  // seconds
constexpr float WELCOME_SWELL = 0.12f, WELCOME_TIME = 0.45f;

// An unknown hero counts as one of level 1 without fragments.
std::shared_ptr<UserHeroFragmentData> HeroOf(const std::string& heroId)
{
    if (auto owned = DataManager::Local<HeroesData>().FindHero(heroId))
        return owned;
    // This record is not added to the team; it only lets the card and the info window treat an
    // unowned hero like an owned one.
    auto stranger = std::make_shared<UserHeroFragmentData>(heroId);
    stranger->fragmentsCount = 0;
    return stranger;
}

// A hero without an idle animation is logged and shown with the default hero's. If that one is
// missing too, the exception reaches the caller.
Asset<SpriteAnimation> IdleOf(const std::string& heroId)
{
    try
    {
        return Assets::Get<SpriteAnimation>("Idle_" + heroId);
    }
    catch (const AssetError& error)
    {
        Log::Error("{}", error.what());
        return Assets::Get<SpriteAnimation>(std::string("Idle_") + Constant::DEFAULT_HERO_ID);
    }
}

const char* SoundOf(RarityType rarity)
{
    return rarity == RarityType::Legend ? AudioConstants::GACHA_PREMIUM_X10
           : rarity == RarityType::Epic ? AudioConstants::GACHA_PREMIUM_X1
                                        : AudioConstants::GACHA_BASIC_X1;
}
}

void CardHeroGacha::OnCreated()
{
    // Must be read before the first movement, or the card would later come to rest in the wrong
    // place.
    _initAnchorPos = _canvasGroup->Rect().Place();
    _infoButton->tapped.Add([this] { OnClickInfoHero(); });
}

void CardHeroGacha::Init(const UserGachaHeroData& guest, int32_t multiplier, bool isAnimationShow)
{
    heroId = guest.fragmentId;
    // An empty id means a card without a hero: it is hidden, and the rest of Init, which needs an
    // id, is skipped.
    isPreviouslyReceived = heroId.empty();
    if (isPreviouslyReceived)
        return HideCanvasGroup();
    _cardRarity = guest.rarityType;
    // The rarity's number is the index into the sprites, so they must stand in the order of the
    // enum.
    for (auto& background : _rarityBackgrounds)
        background->SetSprite(_raritySprites.at(size_t(_cardRarity)));
    _spriteAnimator->Stop();
    _spriteAnimator->animations = {IdleOf(heroId)};
    _spriteAnimator->Play(1);
    _nameText->SetText(LocalizationUtils::GetHeroLocalized(heroId));
    _heroIdText->SetText(heroId);
    ReInit(guest, multiplier);
    ShowCard(isAnimationShow ? 1 : 0);
}

void CardHeroGacha::ReInit(const UserGachaHeroData& guest, int32_t multiplier)
{
    isPreviouslyReceived = guest.previouslyReceived;
    _baseNumberFragmentReturn = guest.numberFragment;
    // Needs both fields set above: 5 fragments with multiplier 10 show as x50, but as x0 on a card
    // already received.
    ScaleRecruitUI(multiplier);
    LowLight(isPreviouslyReceived);
    ShowTick(isPreviouslyReceived);
    UpdateUIHeroFragmentCount();
}

void CardHeroGacha::SetIsReceivedCard()
{
    isPreviouslyReceived = true;
    // The factor doesn't matter here, because a received card shows 0 with any factor.
    ScaleRecruitUI(0);
    UpdateUIHeroFragmentCount();
}

void CardHeroGacha::ShowCard(float duration)
{
    _epicEffect->SetActive(false);
    _legendEffect->SetActive(false);
    HideCanvasGroup();
    // A movement still running would pull the card away from the starting place set next.
    _moving.Kill();
    // With a resting height of 20 and an offset of 300 the card starts at -280 and slides to 20.
    _canvasGroup->Rect().SetPlace({_initAnchorPos.x, _initAnchorPos.y - _downAnchorPosYCard});
    MoveTo(_initAnchorPos.y, duration);
    _fading = Tweens::Fade(Object(), 1, duration)
                  .OnComplete(
                      [this]
                      {
                          // The effects wait for the end of the fade, and rarities other than
                          // these two get none.
                          _epicEffect->SetActive(_cardRarity == RarityType::Epic);
                          _legendEffect->SetActive(_cardRarity == RarityType::Legend);
                      });
}

void CardHeroGacha::HideCanvasGroup()
{
    // A fade still running would raise the alpha again after it is set to 0.
    _fading.Kill();
    _canvasGroup->alpha = 0;
}

// Numbers

void CardHeroGacha::ScaleRecruitUI(int32_t ratioScale)
{
    // One factor is widened before the multiplication, so the product is worked out in 64 bits.
    int64_t value = isPreviouslyReceived ? 0 : int64_t(ratioScale) * _baseNumberFragmentReturn;
    _numberFragmentText->UpdateText(_lastValueFragment, value, "x", "", !isPreviouslyReceived, !isPreviouslyReceived);
    // Stored only after the call above, which needs the old value beside the new one.
    _lastValueFragment = value;
}

void CardHeroGacha::UpdateUIHeroFragmentCount()
{
    auto hero = HeroOf(heroId);
    // Upgrade rows are found by the level they lead to: a hero at level 4 needs row 5. Without
    // such a row the constant serves as the goal.
    auto next = DataManager::Config().Find<ResourceUpgradeHeroConfig>(hero->level + 1);
    int32_t required = next ? next->numberFragment : Constant::MAX_LEVEL_HERO_FRAGMENT_COUNT;
    int64_t have = hero->fragmentsCount;
    _levelText->SetText(std::to_string(hero->level));
    _newHero->SetActive(have == 0 && hero->level == 1);
    std::string goal = "/" + std::to_string(required);
    // The exchange stores the new text and compares the old one. If both are the same, the bar is
    // left alone and doesn't fill again from zero; the level and the mark for a new hero are
    // already up to date by then.
    if (std::string text = std::to_string(have) + goal; std::exchange(_shownFragments, text) == text)
        return;
    _fragmentText->UpdateText(std::exchange(_lastValueFragmentHave, have), have, "", goal);
    _filling.Kill();
    _fragmentBar->fill = 0;
    // 3 of 10 fills the bar to 0.3. 15 of 10 is cut to a full bar, though the text still says
    // 15/10.
    _filling = Tweens::Fill(*_fragmentBar, Clamp01(float(have) / float(required)), _timeFillAmountFragment);
}

void CardHeroGacha::HighLightNumberFragmentText()
{
    _numberFragmentText->ResetHighLight();
    _numberFragmentText->HighLightScale();
    _numberFragmentText->HighLightColor();
}

// Lights all backgrounds up to and including numberIndex: of three, index 1 lights the first two,
// and -1 lights none. The casts to int32_t matter for -1, which would turn into a huge number in
// an unsigned comparison.
void CardHeroGacha::SetNumberCard(int32_t numberIndex)
{
    for (size_t i = 0; i < _rarityBackgrounds.size(); i++)
    {
        auto& background = _rarityBackgrounds[i]->Object();
        Tweens::KillOf(background);
        Tweens::Fade(background, numberIndex < int32_t(i) ? 0 : 1, BACKGROUND_TIME);
    }
    for (size_t i = 0; i < _receivedBackgrounds.size(); i++)
        _receivedBackgrounds[i]->Object().SetActive(numberIndex >= int32_t(i));
}

// Light

void CardHeroGacha::ShowLight(bool isShow, bool isShowWithUnLowLight)
{
    for (auto& light : _lights)
        light->SetActive(isShow);
    // With the second flag the dimming follows as the opposite of the light; without it the card
    // keeps its present shade.
    if (isShowWithUnLowLight)
        LowLight(!isShow);
}

void CardHeroGacha::LowLight(bool isLow)
{
    for (auto& background : _receivedBackgrounds)
        background->color = isLow ? _lowLightColor : _normalColor;
    _lowLightPanel->SetActive(isLow);
}

// Motion

void CardHeroGacha::MoveTo(float y, float duration)
{
    _moving.Kill();
    _moving = Tweens::Place(_canvasGroup->Rect(), {_initAnchorPos.x, y}, duration);
}

// Only the height changes, to 0; MoveTo keeps the card's own x.
void CardHeroGacha::GoToCenter(float duration)
{
    MoveTo(0, duration);
}

void CardHeroGacha::ComebackInitPos()
{
    MoveTo(_initAnchorPos.y, COMEBACK_TIME);
}

void CardHeroGacha::ShowVFXSuccessRecruit()
{
    _successEffect->Play();
    Tweens::Punch(Object(), WELCOME_SWELL, WELCOME_TIME);
    AudioController::Instance().PlaySoundEffectAsync(SoundOf(_cardRarity), Life()).Forget();
}

void CardHeroGacha::OnClickInfoHero()
{
    // HeroOf never returns null, so the window also opens for a hero the player doesn't own.
    WindowNavigator::Instance()
        .LoadModal({ModalId::HERO_INFO}, std::make_shared<HeroInfoModalData>(HeroOf(heroId), false))
        .Forget();
}
