#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/presentation/AudioContainer.h"

ENUM(AudioType, Music = 0, SFX)

// TriggerEntered to CollisionExited stand for contacts of solid bodies. The game has none, so these moments never come.
ENUM(AudioTriggerType, Created = 0, Started, Enabled, Disabled, Destroyed, TriggerEntered, TriggerExited,
     CollisionEntered, CollisionExited, ApplicationQuitting)

// A sound or a piece of music, and the moment at which it plays.
struct EventEntry
{
    using TriggerType = AudioTriggerType;

    TriggerType triggerType = TriggerType::Destroyed;
    AudioType audioType = AudioType::SFX;
    std::string audioName;               // the key of a sound or a piece of music; empty: any music
    bool isDynamic = false;              // plays a dynamic piece of music
    bool attackOnThisTransform = false;  // the sound follows this object; else the fields below say where it plays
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
