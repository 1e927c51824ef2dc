#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/presentation/AudioContainer.h"

ENUM(AudioType, Music = 0, SFX)

// The four contacts are those of solid bodies; there are none in this game, so they never come.
ENUM(AudioTriggerType, Created = 0, Started, Enabled, Disabled, Destroyed, TriggerEntered, TriggerExited,
     CollisionEntered, CollisionExited, ApplicationQuitting)

// A sound, and its moment.
struct EventEntry
{
    using TriggerType = AudioTriggerType;

    TriggerType triggerType = TriggerType::Destroyed;
    AudioType audioType = AudioType::SFX;
    std::string audioName;               // a piece of music, none for any; or a sound's key
    bool isDynamic = false;              // music
    bool attackOnThisTransform = false;  // the sound follows the object, or another one, or comes from a place
    Ref<Transform> attackToTransform;
    bool playOnPosition = false;
    Vec2 playPosition;

    void PlayAudio(Transform& transform) const;

    void Describe(Fields& f)
    {
        f.AddAll(NAMED(triggerType, audioType, audioName, isDynamic, attackOnThisTransform, attackToTransform,
                       playOnPosition, playPosition));
        Sound::CheckName(audioName, f);
    }
};

// Lets content play music and sounds when something happens to an object.
class EventBasedAudioTriggerer : public Component
{
public:
    FIELDS_OF(Component, _eventEntries)

protected:
    void OnCreated() override { Play(AudioTriggerType::Created); }
    void OnStarted() override { Play(AudioTriggerType::Started); }
    void OnEnabled() override { Play(AudioTriggerType::Enabled); }
    void OnDisabled() override { Play(AudioTriggerType::Disabled); }
    void OnDestroyed() override { Play(AudioTriggerType::Destroyed); }
    void OnApplicationQuit() override { Play(AudioTriggerType::ApplicationQuitting); }

private:
    void Play(AudioTriggerType moment);

    std::vector<EventEntry> _eventEntries;
};
