#include "game/presentation/Solo.h"

#include "engine/app/Time.h"
#include "engine/tasks/Wait.h"

namespace
{
constexpr float CHANGE = 3;  // opacity that is gained or lost in a second
}

Task<> Solo::Over(CancelToken token)
{
    if (IsPlaying())
        co_await Until([] { return !IsPlaying(); }, token);
}

void LeavesForSolo::OnUpdate()
{
    interactable = !Solo::IsPlaying();
    float step = CHANGE * Time::UnscaledDelta();
    alpha = std::clamp(float(interactable), alpha - step, alpha + step);
}
