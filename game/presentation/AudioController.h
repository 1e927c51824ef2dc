#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/core/Singleton.h"
#include "game/presentation/AudioConstants.h"
#include "game/presentation/SoundEffect.h"

// Base of the music and the sound effect controller.
class BaseAudioController : public Component
{
public:
    virtual void Init();
    void SetSoundStatus(bool isOn);
    bool IsSoundOn() const { return isSoundOn; }
    virtual void Pause() = 0;  // without a sound until Continue
    virtual void Continue() = 0;

    // Sounds without a place are played here: at the listener, or on this object in a scene without one.
    SceneObject& Listener() { return audioListener ? audioListener->Object() : Object(); }

protected:
    Ref<AudioListener> audioListener;
    bool isSoundOn = false;
};

// Background music. Switched off it plays on without a sound.
class MusicController : public BaseAudioController
{
public:
    void Init() override;
    void Pause() override { musicContainer.Mute(); }
    void Continue() override { musicContainer.Unmute(); }

    // Music that is asked for before Init begins with Init. Only the latest request counts.
    void Play();
    void Play(const std::string& name);
    void PlayDynamic(const std::string& name);
    void Stop();
    void ComeThrough(std::string filter) { musicContainer.ComeThrough(std::move(filter)); }

    void Describe(Fields& f) override;

protected:
    void OnUpdate() override;

private:
    void Start(std::function<void()> play);

    std::string mixerGroupForDynamic;
    bool startAtEnable = true;
    MusicContainer musicContainer;
    bool _isReady = false;
    std::function<void()> _waiting;
    std::string _placeMusic;  // the music of the last MusicPlace
};

// Sound effects by key. Plays that follow each other too quickly are dropped. While switched off, no sound starts.
class SoundEffectController : public BaseAudioController
{
public:
    void Pause() override;
    void Continue() override;
    void Stop();

    // Loads the sound when it is first asked for.
    Task<> PlayAsync(std::string name, CancelToken cancellationToken);

    // Plays only sounds that are loaded or registered; any other key is an error.
    void Play(const std::string& name, const SoundPlace& place = {});
    bool PlayKnown(std::string_view name);  // false when it has to be loaded

    // Makes the sound known under the name of its object.
    void Register(SoundEffect& soundEffect);

    // Moves a playing sound along with its object.
    void RegisterAttachedSound(const AudioResultRef& soundResult);

    FIELDS_OF(BaseAudioController, disableFollowUpdate, minObjectFollowUpdate, maxObjectFollowUpdate)

protected:
    void OnUpdate() override;

private:
    SoundEffect* Find(std::string_view name) const;

    bool disableFollowUpdate = false;
    float minObjectFollowUpdate = 0.2f, maxObjectFollowUpdate = 0.3f;  // seconds
    double _nextFollowUpdate = 0;
    std::vector<AudioResultRef> attachedSoundResults;
    std::map<std::string, Ref<SoundEffect>, std::less<>> _soundEffectsDictionary;
};

// Plays everything the game wants heard.
class AudioController : public SceneSingleton<AudioController>
{
public:
    // Done on the first frame, unless the start-up sequence of the first scene does it.
    Task<> InitAsync();

    // The usual way to play a sound; callers need not wait for the task.
    Task<> PlaySoundEffectAsync(std::string name, CancelToken cancellationToken);

    // Plays at once, but only sounds that are already loaded.
    void PlaySoundEffect(const std::string& name, const SoundPlace& place = {});
    // For blows, which must be heard when they are seen. Only the first sound of each kind comes late, since it must be
    // loaded.
    void PlaySoundEffectAtOnce(std::string_view name);

    void PlayMusic();
    void PlayMusic(const std::string& name);
    void PlayDynamicMusic(const std::string& name);

    void Stop();
    void FilterMusic(const std::string& filter);  // a filter group; empty: no longer
    void SetMusicStatus(bool isMusicOn);
    void SetSoundEffectStatus(bool isSoundEffectOn);
    void SetPaused(bool isPaused);

    FIELDS_OF(SceneSingleton, _waitForInitializer, _musicController, _soundEffectController)

protected:
    void OnStarted() override;

private:
    bool _waitForInitializer = false;
    Ref<MusicController> _musicController;
    Ref<SoundEffectController> _soundEffectController;
};
