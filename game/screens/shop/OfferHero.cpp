/*
 * Plays a hero's idle animation on a figure that is made on first use and then kept. Show notes
 * the wanted hero and hides the figure at once, and PlayIdle brings it back when the animation has
 * loaded, unless another hero was asked for meanwhile.
 */
#include "game/screens/shop/OfferHero.h"

#include "engine/content/Templates.h"
#include "game/player/HeroConstant.h"
#include "game/presentation/VisualConstant.h"

Task<Asset<SpriteAnimation>> OfferHero::LoadHeroIdleAnimationsAsync(std::string heroId, CancelToken token)
{
    auto key = [](std::string_view id) { return fmt::format(AssetKeyFormat::HERO_IDLE_ANIMATION, id); };
    try
    {
        co_return co_await Assets::Load<SpriteAnimation>(key(heroId), token);
    }
    catch (const AssetError&)
    {
        Log::Warning("hero {} has no idle animation", heroId);
    }
    // C++ allows no co_await inside a catch block, so the handler only logs and the default is
    // loaded after it.
    co_return co_await Assets::Load<SpriteAnimation>(key(Constant::DEFAULT_HERO_ID), token);
}

void OfferHero::Show(const std::string& heroId)
{
    _heroId = heroId;
    if (_heroUI)
        _heroUI->SetActive(false);
    if (!heroId.empty())
        PlayIdle(heroId).Forget();
}

Task<> OfferHero::PlayIdle(std::string heroId)
{
    auto idle = co_await LoadHeroIdleAnimationsAsync(heroId, Life());
    if (heroId != _heroId)  // meanwhile the window shows another offer
        co_return;
    if (!_heroUI)
        _heroUI = Templates::Instantiate(UIObjectKey::HERO_UI, &Object());
    _heroUI->SetActive(true);
    SpriteAnimator& animator = *_heroUI->GetInChildren<ImageSpriteAnimator>(true);
    animator.Play(idle);
}
