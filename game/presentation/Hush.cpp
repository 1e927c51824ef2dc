/*
 * Keeps a list of the active components and tells the audio controller after each change. One
 * without a filter silences all; otherwise the filter enabled last counts.
 */
#include "game/presentation/Hush.h"

#include "game/presentation/AudioController.h"

namespace
{
std::vector<const Hush*> s_all;

void Tell()
{
    auto* audio = AudioController::Existing();
    if (!audio)
        return;
    audio->SetPaused(Hush::IsSilent());
    audio->FilterMusic(s_all.empty() ? "" : s_all.back()->filter);
}
}

bool Hush::IsSilent()
{
    return std::ranges::any_of(s_all, [](auto* hush) { return hush->filter.empty(); });
}

void Hush::OnEnabled()
{
    s_all.push_back(this);
    Tell();
}

void Hush::OnDisabled()
{
    std::erase(s_all, this);
    Tell();
}
