/*
 * Makes the components of the presentation known to the engine by name, from sprite animators to
 * audio and filters. It first sets up the sprite animations and hands over their content check,
 * then ties each type to a string.
 */
#include "engine/content/ContentCheck.h"
#include "engine/objects/Registry.h"
#include "game/presentation/Ambience.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/AudioPoolManager.h"
#include "game/presentation/EventBasedAudioTriggerer.h"
#include "game/presentation/FilterManager.h"
#include "game/presentation/Hush.h"
#include "game/presentation/ImageSpriteAnimator.h"
#include "game/presentation/MusicPlace.h"
#include "game/presentation/ObjectSpriteAnimator.h"
#include "game/presentation/Scatter.h"
#include "game/presentation/ShyLabel.h"
#include "game/presentation/SpriteAnimationPlayers.h"
#include "game/presentation/SpriteAssetsLoader.h"
#include "game/presentation/Stroll.h"

void RegisterPresentation()
{
    SpriteAnimation::Provide();
    // The check is only handed over here, not run.
    ContentCheck::Add(SpriteAnimation::Check);
    // The names are written apart from the types, so renaming a class does not change the name it
    // is registered under.
    Components::Register<ObjectSpriteAnimator>("ObjectSpriteAnimator");
    Components::Register<ImageSpriteAnimator>("ImageSpriteAnimator");
    Components::Register<SingleSpriteAnimationPlayer>("SingleSpriteAnimationPlayer");
    Components::Register<SingleSpriteAnimationPlayerNotPool>("SingleSpriteAnimationPlayerNotPool");
    Components::Register<SingleFullSpriteAnimationPlayer>("SingleFullSpriteAnimationPlayer");
    Components::Register<SingleFullSpriteAnimationPlayersController>("SingleFullSpriteAnimationPlayersController");
    Components::Register<SpriteAssetsLoader>("SpriteAssetsLoader");
    Components::Register<AudioController>("AudioController");
    // Only the concrete controllers are listed. Their shared base has pure virtual methods, so no
    // object of it can be made.
    Components::Register<MusicController>("MusicController");
    Components::Register<SoundEffectController>("SoundEffectController");
    Components::Register<SoundEffect>("SoundEffect");
    Components::Register<MusicPlace>("MusicPlace");
    Components::Register<AudioPoolManager>("AudioPoolManager");
    // Creators and filter groups need entries of their own, because their managers look for them
    // as components among their children.
    Components::Register<AudioPoolObjectCreator>("AudioPoolObjectCreator");
    Components::Register<FilterManager>("FilterManager");
    Components::Register<FilterGroup>("FilterGroup");
    Components::Register<Ambience>("Ambience");
    Components::Register<Hush>("Hush");
    Components::Register<Scatter>("Scatter");
    Components::Register<ShyLabel>("ShyLabel");
    Components::Register<Stroll>("Stroll");
    // Its event entries are plain structs held in a vector, so they need no registration.
    Components::Register<EventBasedAudioTriggerer>("EventBasedAudioTriggerer");
}
