/*
 * Paints the heroes behind a giant once more, faded to 70 percent within his sprite's bounds.
 * Paint picks those whose feet are higher than his and whose pictures overlap his.
 */
#include "game/entities/TeamShowsThrough.h"

#include "engine/drawing/Painter.h"
#include "game/entities/CharacterAnimator.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"

namespace
{
constexpr float OPACITY = 0.7f;
}

void TeamShowsThrough::Paint(Painter& painter) const
{
    if (!EntitiesManager::Existing())
        return;
    Box giant = Bounds();
    float feet = Object().Position().y;
    std::vector<const SpriteRenderer*> hidden;
    for (auto* hero : EntitiesManager::Instance().Heroes())
        if (auto& look = hero->Animator().Picture(); hero->Position().y > feet && giant.Overlaps(look.Bounds()))
            hidden.push_back(&look);
    if (hidden.empty())
        return;
    // Higher feet are farther away, so those heroes are painted first and nearer ones cover them.
    std::ranges::sort(hidden, std::greater(), [](auto* look) { return look->Object().Position().y; });
    painter.BeginFaded(OPACITY, giant);
    for (auto* look : hidden)
        look->Paint(painter);
    painter.EndFaded();
}

Box TeamShowsThrough::Bounds() const
{
    return Object().Get<SpriteRenderer>()->Bounds();
}
