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
    audio->SetPaused(!s_all.empty() && s_all.back()->filter.empty());
    audio->FilterMusic(s_all.empty() ? "" : s_all.back()->filter);
}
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
