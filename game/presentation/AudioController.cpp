#include "game/presentation/AudioController.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "engine/content/Templates.h"
#include "game/player/SettingsData.h"
#include "game/presentation/MusicPlace.h"

void BaseAudioController::Init()
{
    auto listeners = World::FindAll<AudioListener>();
    auto enabled = std::ranges::find_if(listeners, [](auto* listener) { return listener->IsEnabled(); });
    if (enabled != listeners.end())
        audioListener = *enabled;
    else if (!listeners.empty())
        audioListener = listeners.front();
    else
        Log::Error("No active audio listener has not been given!");
}

void BaseAudioController::SetSoundStatus(bool isOn)
{
    isSoundOn = isOn;
    isOn ? Continue() : Pause();
}

// Music

void MusicController::Init()
{
    BaseAudioController::Init();
    musicContainer.Init(*this);
    _isReady = true;
    if (auto play = std::exchange(_waiting, nullptr))
        play();
    else if (startAtEnable)
        musicContainer.Play();
}

void MusicController::Start(std::function<void()> play)
{
    if (_isReady)
        play();
    else
        _waiting = std::move(play);
}

void MusicController::Play()
{
    Start([this] { musicContainer.Play(); });
}

void MusicController::Play(const std::string& name)
{
    Start([this, name] { musicContainer.Play(name); });
}

void MusicController::PlayDynamic(const std::string& name)
{
    Start([this, name] { musicContainer.PlayDynamic(name, mixerGroupForDynamic); });
}

void MusicController::Stop()
{
    _waiting = nullptr;
    musicContainer.Stop();
}

void MusicController::OnUpdate()
{
    auto* place = _isReady ? MusicPlace::Around(Listener().Position()) : nullptr;
    if (place && std::exchange(_placeMusic, place->music) != place->music)
        musicContainer.Play(place->music, place->beginsAnew);
}

void MusicController::Describe(Fields& f)
{
    f.AddAll(NAMED(mixerGroupForDynamic, startAtEnable));
    f.Add("musicEntries", musicContainer.musicEntries);
    f.Add("dynamicMusicEntries", musicContainer.dynamicMusicEntries);
    musicContainer.audioContainerGlobalSettingsData.Describe(f);
}

// Sound effects

void SoundEffectController::Pause()
{
    for (auto& [name, soundEffect] : _soundEffectsDictionary)
        if (soundEffect)
            soundEffect->Pause();
}

void SoundEffectController::Continue()
{
    for (auto& [name, soundEffect] : _soundEffectsDictionary)
        if (soundEffect)
            soundEffect->Continue();
}

void SoundEffectController::Stop()
{
    for (auto& [name, soundEffect] : _soundEffectsDictionary)
        if (soundEffect)
            soundEffect->Stop();
}

Task<> SoundEffectController::PlayAsync(std::string name, CancelToken cancellationToken)
{
    co_await NextFrame(cancellationToken);
    if (!isSoundOn)
        co_return;
    if (!Find(name))
        co_await NextLoadStep(cancellationToken);
    if (IsGone())
        co_return;
    if (!Find(name))  // another call may have loaded the sound in the same frame
    {
        auto& object = Templates::Instantiate(name, &Object());
        auto& soundEffect = object.GetOrAdd<SoundEffect>();
        soundEffect.Init(*this);
        _soundEffectsDictionary[name] = soundEffect;
    }
    if (auto* soundEffect = Find(name); !soundEffect->HasJustBegun())
        soundEffect->Play();
}

SoundEffect* SoundEffectController::Find(std::string_view name) const
{
    auto found = _soundEffectsDictionary.find(name);
    return found == _soundEffectsDictionary.end() ? nullptr : found->second.Get();
}

void SoundEffectController::Play(const std::string& name, const SoundPlace& place)
{
    if (!isSoundOn)
        return;
    auto* soundEffect = Find(name);
    if (soundEffect && !soundEffect->HasJustBegun())
        soundEffect->Play(place);
    else if (!soundEffect)
        Log::Error("The audio entry does not exists for the key {}", name);
}

bool SoundEffectController::PlayKnown(std::string_view name)
{
    auto* soundEffect = Find(name);
    if (soundEffect && isSoundOn && !soundEffect->HasJustBegun())
        soundEffect->Play();
    return soundEffect || !isSoundOn;
}

void SoundEffectController::Register(SoundEffect& soundEffect)
{
    const std::string& name = soundEffect.Object().Name();
    if (Find(name))
        return Log::Error("A second sound effect \"{}\"", name);
    _soundEffectsDictionary[name] = soundEffect;
    soundEffect.Init(*this);
}

void SoundEffectController::RegisterAttachedSound(const AudioResultRef& soundResult)
{
    if (std::ranges::find(attachedSoundResults, soundResult) == attachedSoundResults.end())
        attachedSoundResults.push_back(soundResult);
}

void SoundEffectController::OnUpdate()
{
    if (disableFollowUpdate || Time::ScaledNow() < _nextFollowUpdate)
        return;
    _nextFollowUpdate = Time::ScaledNow() + Random::Range(minObjectFollowUpdate, maxObjectFollowUpdate);
    // A sound whose object is gone plays to its end where it stands.
    std::erase_if(attachedSoundResults,
                  [](auto& result) { return !result->audioSource || !result->attachedOnTransform; });
    for (auto& result : attachedSoundResults)
        result->audioSource->Object().SetPosition(result->attachedOnTransform->Position());
}

// The whole game's audio

Task<> AudioController::InitAsync()
{
    SetMusicStatus(DataManager::Local<SettingsData>().HasEnableMusic());
    SetSoundEffectStatus(DataManager::Local<SettingsData>().HasEnableSound());
    co_await NextFrame(Life());
    if (_musicController)
        _musicController->Init();
    if (_soundEffectController)
        _soundEffectController->Init();
}

void AudioController::OnStarted()
{
    if (!_waitForInitializer)
        InitAsync().Forget();
}

Task<> AudioController::PlaySoundEffectAsync(std::string name, CancelToken cancellationToken)
{
    if (_soundEffectController)
        co_await _soundEffectController->PlayAsync(std::move(name), cancellationToken);
    co_await NextFrame(cancellationToken);
}

void AudioController::PlaySoundEffect(const std::string& name, const SoundPlace& place)
{
    if (_soundEffectController)
        _soundEffectController->Play(name, place);
}

void AudioController::PlaySoundEffectAtOnce(std::string_view name)
{
    if (_soundEffectController && !_soundEffectController->PlayKnown(name))
        PlaySoundEffectAsync(std::string(name), {}).Forget();
}

void AudioController::PlayMusic()
{
    if (_musicController)
        _musicController->Play();
}

void AudioController::PlayMusic(const std::string& name)
{
    if (_musicController)
        _musicController->Play(name);
}

void AudioController::PlayDynamicMusic(const std::string& name)
{
    if (_musicController)
        _musicController->PlayDynamic(name);
}

void AudioController::Stop()
{
    if (_musicController)
        _musicController->Stop();
    if (_soundEffectController)
        _soundEffectController->Stop();
}

void AudioController::FilterMusic(const std::string& filter)
{
    if (_musicController)
        _musicController->ComeThrough(filter);
}

void AudioController::SetMusicStatus(bool isMusicOn)
{
    if (_musicController)
        _musicController->SetSoundStatus(isMusicOn);
}

void AudioController::SetSoundEffectStatus(bool isSoundEffectOn)
{
    if (_soundEffectController)
        _soundEffectController->SetSoundStatus(isSoundEffectOn);
}

void AudioController::SetPaused(bool isPaused)
{
    const Ref<BaseAudioController> controllers[] = {_musicController, _soundEffectController};
    for (auto& controller : controllers)
        if (controller && controller->IsSoundOn())
            isPaused ? controller->Pause() : controller->Continue();
}
