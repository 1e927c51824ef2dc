/*
 * Decides by chance which weathers are active, then shows or stops them as the controller's object
 * passes from chunk to chunk. WeatherController passes a change of chunk to its weathers; a
 * WeatherByMap reacts while its time lasts, then hides itself.
 */
#include "game/gameplay/WeatherController.h"

#include "engine/app/Time.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/drawing/Particles.h"
#include "game/gameplay/WorldMapManager.h"

namespace
{
constexpr float OVERLAY_FADE = 1.5f, LAST_DROPS = 3;  // seconds
}

void WeatherByMap::Activate()
{
    _isActive = true;
    _timeCountActive = 0;
}

void WeatherByMap::OnUpdate()
{
    // The time also runs while the weather is active but stopped in an unsuitable chunk.
    if (_isActive && (_timeCountActive += Time::Delta()) > _timeActive)
        Hide(LAST_DROPS).Forget();
}

Task<> WeatherByMap::Hide(float secondToDeActive)
{
    Stop();
    // Keeps OnUpdate from calling Hide again and ChangeChunk from starting the weather during the
    // wait. The wait of 3 seconds outlasts the overlay's fade of 1.5.
    _isActive = false;
    co_await Delay(int64_t(secondToDeActive * 1000), Life());
    Object().SetActive(false);
}

void WeatherByMap::ChangeChunk(const std::string& currentChunk)
{
    if (_isActive)
        std::ranges::find(_listChunkCanActive, currentChunk) != _listChunkCanActive.end() ? Play() : Stop();
}

void WeatherByMap::Play()
{
    // Going from one suitable chunk to another changes nothing, so the particles don't start over.
    if (std::exchange(_isPlaying, true))
        return;
    for (auto* particles : Object().GetAllInChildren<Particles>())
        particles->Play();
    FadeOverlay(1);
}

void WeatherByMap::Stop()
{
    if (!std::exchange(_isPlaying, false))
        return;
    for (auto* particles : Object().GetAllInChildren<Particles>())
        particles->Stop();
    FadeOverlay(0);
}

void WeatherByMap::FadeOverlay(float to)
{
    if (!_overlayGroup)
        return;
    // Ends the running fade first, so that two don't pull at the overlay at once.
    _overlayFade.Kill();
    _overlayGroup->SetActive(true);
    _overlayFade = Tweens::Fade(*_overlayGroup, to, OVERLAY_FADE);
    if (to <= 0)
        _overlayFade.OnComplete([this] { _overlayGroup->SetActive(false); });
}

void WeatherController::OnCreated()
{
    for (auto* weather : Object().GetAllInChildren<WeatherByMap>())
    {
        _weathersByMap.emplace_back(*weather);
        // Each weather has its own draw, so several may be active together, or none.
        if (Random::Range(0, 100) < percentagePerWeather)
            weather->Activate();
    }
}

void WeatherController::OnUpdate()
{
    auto* chunk = WorldMapManager::Instance().ChunkAt(Object().Position());
    if (!chunk || chunk->Id() == _currentChunk)
        return;
    _currentChunk = chunk->Id();
    Log::Info("Current Chunk {}", _currentChunk);
    for (auto& weather : _weathersByMap)
        weather->ChangeChunk(_currentChunk);
}
