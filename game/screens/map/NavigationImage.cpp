#include "game/screens/map/NavigationImage.h"

#include "engine/drawing/Graphics.h"
#include "game/core/Listen.h"
#include "game/core/ScreenUtility.h"
#include "game/entities/EntityModel.h"
#include "game/entities/WarningMessages.h"
#include "game/quests/QuestMessages.h"

#include <numbers>

void NavigationImage::SetVisibility(bool isVisible)
{
    if (_holder->Object().IsActive() != isVisible)
        _holder->Object().SetActive(isVisible);
}

void NavigationImage::OnLateUpdate()
{
    auto target = Target();
    auto* camera = Camera::Main();
    bool isVisible = target && camera && ScreenUtility::IsPositionOffScreen(*target);
    SetVisibility(isVisible);
    if (!isVisible)
        return;
    Vec2 way = camera->WorldToCanvas(*target) - Graphics::CanvasSize() * 0.5f;
    Vec2 axes = Object().Get<RectTransform>()->Size() * 0.5f;
    float angle = std::atan2(way.y, way.x), x = std::cos(angle), y = std::sin(angle);
    float distance = axes.x * axes.y / std::hypot(axes.y * x, axes.x * y);
    _holder->SetPlace({distance * x, distance * y});
    _arrow->SetLocalRotation(angle * 180 / std::numbers::pi_v<float>);
}

void ChestNavigationImage::OnCreated()
{
    Listen<ObjectWarningUpdatedMessage>(*this,
                                        [this](auto& message)
                                        {
                                            if (message.ObjectWarningType == ObjectWarningType::Chest)
                                                _target = message.IsShown ? message.ObjectTransform : nullptr;
                                        });
}

std::optional<Vec2> ChestNavigationImage::Target() const
{
    return _target ? std::optional(_target->Position()) : std::nullopt;
}

void StoryQuestNavigation::OnCreated()
{
    Listen<StoryQuestUpdateMessage>(*this,
                                    [this](auto& message)
                                    {
                                        if (message.IsComplete || message.Position == Vec2{})
                                            Hide();
                                        else
                                            Show(message.Position);
                                    });
}

// It stays with one until that one has fallen.
void EnemyWarningNavigationImage::OnCreated()
{
    Listen<ObjectWarningUpdatedMessage>(*this,
                                        [this](auto& message)
                                        {
                                            if (message.ObjectWarningType == ObjectWarningType::EnemyTarget &&
                                                (!message.IsShown || !_enemy || _enemy->IsDead()))
                                                _enemy = message.IsShown ? message.ObjectEntityModel : nullptr;
                                        });
}

std::optional<Vec2> EnemyWarningNavigationImage::Target() const
{
    return _enemy && !_enemy->IsDead() ? std::optional(_enemy->position) : std::nullopt;
}
