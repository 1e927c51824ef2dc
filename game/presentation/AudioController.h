#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/core/Singleton.h"
#include "game/presentation/AudioConstants.h"
#include "game/presentation/SoundEffect.h"

// Base of both channels.
class BaseAudioController : public Component
{
public:
    virtual void Init();
    virtual void SetSoundStatus(bool isOn) { isSoundOn = isOn; }
    bool IsSoundOn() const { return isSoundOn; }
    virtual void Pause() {}
    virtual void Continue() {}

    // Where sounds are played that have no place; the channel's own object in a scene without a listener.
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
    void SetSoundStatus(bool isOn) override;
    void Pause() override { Mute(); }
    void Continue() override { Unmute(); }
    void Mute() { musicContainer.Mute(); }
    void Unmute() { musicContainer.Unmute(); }

    // Sounds asked for before Init begin with it.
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
    std::string _placeMusic;  // what the last MusicPlace asked for
};

// Sound effects by key, each at most once in a moment. Switched off it starts none.
class SoundEffectController : public BaseAudioController
{
public:
    void SetSoundStatus(bool isOn) override;
    void Pause() override;
    void Continue() override;
    void Mute() { Pause(); }
    void Unmute() { Continue(); }
    void Stop();

    // Loads the sound when it is first asked for.
    Task<> PlayAsync(std::string name, CancelToken cancellationToken);

    // Only what was loaded or registered before; an error for any other key.
    void Play(const std::string& name, const SoundPlace& place = {});
    bool PlayKnown(std::string_view name);  // false when it has to be loaded

    // Under the name of its object.
    void Register(SoundEffect& soundEffect);
    void Unregister(SoundEffect& soundEffect);

    // Keeps a playing sound where its object is.
    void RegisterAttachedSound(const AudioResultRef& soundResult);
    void UnregisterAttachedSound(const AudioResultRef& soundResult);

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

    // The form for all game code; usually nobody waits for it.
    Task<> PlaySoundEffectAsync(std::string name, CancelToken cancellationToken);

    // At once; only sounds that were played before.
    void PlaySoundEffect(const std::string& name, const SoundPlace& place = {});
    // For blows, which are heard when they are seen: at once, but for the first of its kind, which loads.
    void PlaySoundEffectAtOnce(std::string_view name);

    void PlayMusic();
    void PlayMusic(const std::string& name);
    void PlayDynamicMusic(const std::string& name);

    void Stop();
    void FilterMusic(const std::string& filter);  // a filter group; empty: no longer
    void SetMusicStatus(bool isMusicOn);
    void SetSoundEffectStatus(bool isSoundEffectOn);
    void SetPaused(bool isPaused) { isPaused ? Pause() : Continue(); }
    void Pause();
    void Continue();

    FIELDS_OF(SceneSingleton, _waitForInitializer, _musicController, _soundEffectController)

protected:
    void OnStarted() override;

private:
    bool _waitForInitializer = false;
    Ref<MusicController> _musicController;
    Ref<SoundEffectController> _soundEffectController;
    bool _isMusicOn = false, _isSoundEffectOn = false;
};
