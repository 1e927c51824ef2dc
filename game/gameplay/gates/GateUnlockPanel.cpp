#include "game/gameplay/gates/GateUnlockPanel.h"

#include "engine/app/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Tween.h"
#include "engine/physics/Physics2D.h"
#include "game/core/InputUtility.h"
#include "game/core/Layer.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/entities/CharacterModel.h"
#include "game/entities/EntitiesManager.h"
#include "game/player/WalletData.h"
#include "game/presentation/VisualConstant.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/ToastManager.h"

namespace
{
constexpr float SLOT_WIDTH = 0.95f;
constexpr Box ROOM{{-0.9f, -0.45f}, {1.8f, 2.25f}};  // the space of a panel, in units around its place
constexpr float COUNTERS = 0.65f;                    // units at the picture's upper edge, where the counters are
constexpr float MOST_MOVED = 3.5f;  // units that a panel may move; gates farther away are hardly visible themselves
constexpr float STEP = 0.25f;       // units between the places that a panel tries
constexpr float LOOK = 0.1f;        // seconds between checks for what covers the panel, which take long
constexpr float PACE = 9;           // the higher, the faster panels move
constexpr Color NOT_YET{0.6f, 0.55f, 0.7f, 1};         // tint while the player can't pay
constexpr float HALF_WIDTH = 0.4f, BELOW_FEET = 0.1f;  // units: of a hero, and between him and a name

// Whoever only walks past moves no name.
bool StandsOn(const Box& name, const HeroModel& hero)
{
    return !hero.HasMoveInput() && name.Overlaps({hero.position - Vec2{HALF_WIDTH, 0}, {2 * HALF_WIDTH, hero.height}});
}
}

// One part of a price

void RequireResourcePanel::Show(const ResourceData& required)
{
    Tweens::KillOf(Object());
    _required = required;
    _owned = -1;
    _requiredResourceValueText->SetText(_sign + std::to_string(required.resourceNumber));
    _requiredResourceIconSpriteRenderer->sprite = ResourceIcons::Of(required.resourceType, required.resourceId);
    Object().SetActive(true);
}

void RequireResourcePanel::ShowOwned(int64_t owned)
{
    if (owned == std::exchange(_owned, owned))
        return;
    bool isEnough = owned >= _required.resourceNumber;
    _requiredResourceValueText->color = Constant::PriceColor(isEnough);
    if (_light)
        _light->SetLocalScale({1, isEnough ? 1 : Clamp01(float(double(owned) / double(_required.resourceNumber)))});
}

void RequireResourcePanel::CountDown(float seconds)
{
    Tweens::Value(Object(), float(_required.resourceNumber), 0, seconds,
                  [this](float left) { _requiredResourceValueText->SetText(std::to_string(int64_t(left))); })
        .SetEase(Ease::Linear)
        .SetUnscaled();
}

// The panel

void GateUnlockPanel::Describe(Fields& f)
{
    f.AddAll(NAMED(_enableUnlockButton, _disableUnlockButton, _adsUnlockButton, _requireResourcePanels, _flourish));
}

void GateUnlockPanel::Init(Action unlock, Action lock, Action ads)
{
    auto listen = [](const Ref<SpriteRendererButton>& button, Action action)
    {
        if (!button)
            return;
        button->RemoveAllListeners();
        if (action)
            button->AddListener(std::move(action));
    };
    auto sayWhy = []
    { ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::KILL_ENEMY_NEARBY)); };
    listen(_enableUnlockButton, std::move(unlock));
    listen(_disableUnlockButton, lock ? std::move(lock) : sayWhy);
    listen(_adsUnlockButton, std::move(ads));
    SetVisibility(false);
}

void GateUnlockPanel::Init(std::span<const ResourceData> price, Action unlock, Action ads)
{
    Init(std::move(unlock), {}, std::move(ads));
    if (_flourish)
        _flourish->SetActive(false);
    size_t shown = std::min(price.size(), _requireResourcePanels.size());
    for (size_t i = 0; i < _requireResourcePanels.size(); i++)
    {
        auto& slot = *_requireResourcePanels[i];
        slot.Object().SetActive(false);
        if (i >= shown)
            continue;
        slot.Object().SetLocalPosition({(float(i) - float(shown - 1) / 2) * SLOT_WIDTH, 0});
        slot.Show(price[i]);
    }
}

void GateUnlockPanel::Show(const Ref<SpriteRendererButton>& button, bool isShown)
{
    if (button)
        button->Object().SetActive(isShown);
}

void GateUnlockPanel::UpdatePanel(TypeShowButton type)
{
    if (type == TypeShowButton::UNLOCKED)
        return;
    Show(_enableUnlockButton, type == TypeShowButton::UNLOCK);
    Show(_disableUnlockButton, type == TypeShowButton::LOCK);
    Show(_adsUnlockButton, type == TypeShowButton::ADS);
}

// Whether a panel at that place is in the picture, under nothing that lies on the screen, and clear of the panels of
// nearer gates.
bool GateUnlockPanel::CanBeTappedAt(Vec2 place) const
{
    auto& camera = *Camera::Main();
    Box view = camera.VisibleArea(), room{place + ROOM.min, ROOM.size};
    view.size.y -= COUNTERS;
    for (float x : {0.0f, 0.5f, 1.0f})
        for (float y : {0.0f, 0.5f, 1.0f})
            if (Vec2 at = room.min + room.size * Vec2{x, y};
                !view.Contains(at) || InputUtility::IsUIObjectAt(camera.WorldToCanvas(at)))
                return false;
    return std::ranges::none_of(
        Physics2D::OverlapBox(room.Centre(), room.size, 0, Layer::SPRITE_RENDERER_BUTTON_LAYER_MASK),
        [this](auto* button)
        {
            auto* other = button->Object().template GetInParents<GateUnlockPanel>();
            return other && other->_distance < _distance;
        });
}

// The way from the panel's place to the nearest place in the goal's direction where it can be tapped.
std::optional<Vec2> GateUnlockPanel::WayTowards(Vec2 goal, Vec2 place) const
{
    Vec2 way = goal - place, step = way.Normalized() * STEP;
    int32_t steps = int32_t(std::min(way.Length(), MOST_MOVED) / STEP);
    for (int32_t i = 0; i <= steps; i++)
        if (Vec2 moved = step * float(i); CanBeTappedAt(place + moved))
            return moved;
    return {};
}

// The panel may be off the screen, or covered, although the team is near. It then moves as far towards the middle of
// the picture as it must, straight up or down if that is enough. It does not move while the game is paused, because the
// camera may be elsewhere.
void GateUnlockPanel::OnLateUpdate()
{
    auto* camera = Camera::Main();
    if (!camera || Time::Delta() == 0)
        return;
    Vec2 place = Object().Parent()->ToWorld(_place), middle = camera->VisibleArea().Centre();
    _distance = Distance(place, middle);
    if (Time::ScaledNow() >= _nextLook)
    {
        _nextLook = Time::ScaledNow() + LOOK;
        auto way = WayTowards({place.x, middle.y}, place);
        if (!way)
            way = WayTowards(middle, place);
        _way = way.value_or(_moved);  // something covers every place, so the panel stays where it is
    }
    _moved += (_way - _moved) * (1 - std::exp(-PACE * Time::Delta()));
    Object().SetPosition(place + _moved);
}

void GateUnlockPanel::ClearListener()
{
    _enableUnlockButton->RemoveAllListeners();
}

void GateUnlockPanel::ShowOwnedResources()
{
    bool isEnough = true;
    for (auto& slot : _requireResourcePanels)
        if (auto& required = slot->Required(); slot->Object().IsActive())
        {
            int64_t owned = DataManager::Local<WalletData>().GetResource(required.resourceType, required.resourceId);
            slot->ShowOwned(owned);
            isEnough = isEnough && owned >= required.resourceNumber;
        }
    for (auto* part : _enableUnlockButton->Object().GetAllInChildren<SpriteRenderer>(true))
        part->SetColor(isEnough ? Color{1, 1, 1, 1} : NOT_YET);
}

void GateUnlockPanel::CountDown(float seconds)
{
    for (auto& slot : _requireResourcePanels)
        if (slot->Object().IsActive())
            slot->CountDown(seconds);
    if (_flourish)
        _flourish->SetActive(true);
}

// The name

void GateName::OnLateUpdate()
{
    Box room = Object().Get<Collider2D>()->Bounds();
    room.min.y += _lowered;
    float goal = 0;
    for (auto* sign : Physics2D::OverlapBox(room.Centre(), room.size, 0, Layer::SPRITE_RENDERER_BUTTON_LAYER_MASK))
        if (sign->Object().GetInParents<GateUnlockPanel>())
            goal = std::max(goal, room.Max().y - sign->Bounds().min.y);
    auto* entities = EntitiesManager::Existing();
    if (auto leader = entities ? entities->MainHeroModel() : nullptr; leader && StandsOn(room, *leader))
        goal = std::max(goal, room.Max().y - leader->position.y + BELOW_FEET);
    _lowered += (goal - _lowered) * (1 - std::exp(-PACE * Time::Delta()));
    Object().SetLocalPosition(_place - Vec2{0, _lowered});
}

// The level

void LevelLockPanel::Init(int32_t level)
{
    auto show = [this, level]
    { _tmpTextRequired->SetText(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::REQUIRED_LEVEL_FORMAT, level)); };
    _onLanguageChanged = Localization::Changed().Add(*this, show);
    show();
}
