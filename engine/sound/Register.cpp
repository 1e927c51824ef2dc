/*
 * Makes the sound part known to the engine: first the clips, then the source, listener and filter
 * components, each registered under the same text as its C++ type name.
 */
#include "engine/Register.h"

#include "engine/objects/Registry.h"
#include "engine/sound/Sound.h"

void RegisterSound()
{
    Sound::ProvideClips();
    Components::Register<AudioSource>("AudioSource");
    Components::Register<AudioListener>("AudioListener");
    Components::Register<LowPassFilter>("LowPassFilter");
    Components::Register<HighPassFilter>("HighPassFilter");
    Components::Register<ReverbFilter>("ReverbFilter");
    Components::Register<EchoFilter>("EchoFilter");
    Components::Register<ChorusFilter>("ChorusFilter");
    Components::Register<DistortionFilter>("DistortionFilter");
}
