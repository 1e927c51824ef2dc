/*
 * Plays the entries of a component whose moment has come. Each lifecycle callback passes its
 * moment to Play, and every matching entry goes to the audio controller as an effect or as music.
 */
#include "game/presentation/EventBasedAudioTriggerer.h"

#include "game/presentation/AudioController.h"

void EventEntry::PlayAudio(Transform& transform) const
{
    // While a scene ends, no new controller must be created.
    if (World::IsGoingDown() && !AudioController::Existing())
        return;
    auto& audio = AudioController::Instance();
    if (audioType == AudioType::SFX)
    {
        // The first choice that applies wins: with attackOnThisTransform set, attackToTransform
        // and playPosition are ignored.
        if (attackOnThisTransform)
            audio.PlaySoundEffect(audioName, transform);
        else if (attackToTransform)
            audio.PlaySoundEffect(audioName, *attackToTransform);
        else if (playOnPosition)
            audio.PlaySoundEffect(audioName, playPosition);
        else
            audio.PlaySoundEffect(audioName);
    }
    else if (isDynamic)
        audio.PlayDynamicMusic(audioName);
    else if (audioName.empty())
        audio.PlayMusic();
    else
        audio.PlayMusic(audioName);
}

void EventBasedAudioTriggerer::Play(AudioTriggerType moment)
{
    for (auto& entry : _eventEntries)
        if (entry.triggerType == moment)
            entry.PlayAudio(Object());
}
