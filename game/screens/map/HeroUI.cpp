/*
 * Loads a hero's idle and walking animations by id, plays the one asked for and mirrors the figure
 * to face right.
 */
#include "game/screens/map/HeroUI.h"

#include "game/player/HeroConstant.h"

namespace
{
// Each animation falls back by itself, so a hero who lacks only the walking one still stands as
// himself. If the default is missing too, the exception leaves Load.
Asset<SpriteAnimation> Load(const char* format, const std::string& heroId)
{
    try
    {
        return Assets::Get<SpriteAnimation>(fmt::format(fmt::runtime(format), heroId));
    }
    catch (const UnknownAsset&)
    {
        Log::Warning("the hero {} has no figure", heroId);
        return Assets::Get<SpriteAnimation>(fmt::format(fmt::runtime(format), Constant::DEFAULT_HERO_ID));
    }
}
}

void HeroUI::Init(const std::string& heroId)
{
    _idle = Load(AssetKeyFormat::HERO_IDLE_ANIMATION, heroId);
    _move = Load(AssetKeyFormat::HERO_MOVE_ANIMATION, heroId);
    PlayCharacterAnimationState(CharacterAnimationState::Idle);
}

void HeroUI::PlayCharacterAnimationState(CharacterAnimationState state)
{
    _characterSpriteAnimation->Play(state == CharacterAnimationState::Idle ? _idle : _move);
}

void HeroUI::SetFaceRight(bool isRight)
{
    _characterSpriteAnimation->Object().SetLocalScale({isRight ? -1.0f : 1.0f, 1});
}
