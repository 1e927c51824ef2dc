#include "game/presentation/Ambience.h"

#include "engine/base/Random.h"
#include "engine/sound/Sound.h"
#include "game/player/SettingsData.h"
#include "game/presentation/Hush.h"

void Ambience::OnUpdate()
{
    auto* source = Object().Get<AudioSource>();
    bool isOn = DataManager::Local<SettingsData>().HasEnableSound() && !Hush::IsSilent();
    if (!source || isOn == std::exchange(_isHeard, isOn))
        return;
    if (source->isSpatial)
        source->pitch = Random::Range(0.92f, 1.08f);  // so that two fires never sound the same
    isOn ? source->Play(1) : source->Stop();
}
