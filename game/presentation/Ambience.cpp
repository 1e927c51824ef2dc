#include "game/presentation/Ambience.h"

#include "engine/sound/Sound.h"
#include "game/player/LocalDataManager.h"

void Ambience::OnUpdate()
{
    auto* source = Object().Get<AudioSource>();
    bool isOn = DataManager::Local().HasEnableSound();
    if (source && isOn != std::exchange(_isHeard, isOn))
        isOn ? source->Play(1) : source->Stop();
}
