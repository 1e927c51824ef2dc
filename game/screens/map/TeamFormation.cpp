/*
 * Lays out a ring of footholds and keeps the list of heroes on them. InitHeroFootholdPosition must
 * run before Place, which looks up footholds and starting points by index. A hero joins _members
 * before his figure has come from the pool, and one who walks off stays there until he has
 * arrived, so the list also covers heroes in transit. Remove is the one way out of it and gives
 * the figure back to the pool.
 */
#include "game/screens/map/TeamFormation.h"

#include "engine/app/Time.h"
#include "engine/content/Templates.h"
#include "game/core/PoolManager.h"
#include "game/entities/TeamConstant.h"
#include "game/presentation/VisualConstant.h"

namespace
{
constexpr float RADIUS_SHARE_OF_A_SLOT = 0.25f;
// 1.9 squared: the ellipse is 1.9 times as wide as high.
constexpr float SQR_WIDTH_OF_ELLIPSE = 3.61f;
constexpr double AUTO_ASSIGN_BLOCK = 1.1;  // seconds
constexpr float SMALLEST_FOOTHOLD = 0.75f, LARGEST_FOOTHOLD = 1.05f;
}

std::vector<Vec2> TeamFormation::DrawCirclePoints(int32_t points, double radius, Vec2 center)
{
    std::vector<Vec2> places;
    for (int32_t i = 1; i <= points; i++)
    {
        double angle = 2 * std::numbers::pi / points * i;
        double dy = std::sin(angle) * radius;
        // Solves the ellipse for x from the height. The root loses the sign, so the cosine tells
        // left from right. With 4 points and radius 100 around the origin, the first lies at about
        // (0, 100) and the last at about (190, 0).
        double sqrDx = std::trunc((radius * radius - dy * dy) * double(SQR_WIDTH_OF_ELLIPSE));
        double dx = std::sqrt(std::max(sqrDx, 0.0)) * (std::cos(angle) > 0 ? 1 : -1);
        places.push_back({float(dx + center.x), float(dy + center.y)});
    }
    return places;
}

float TeamFormation::DistanceTo(SceneObject& marker) const
{
    // Both places are converted to the container's space, the one in which the footholds are
    // positioned.
    return Distance(_footholdsContainer->ToLocal(_centerMarker->Position()),
                    _footholdsContainer->ToLocal(marker.Position()));
}

void TeamFormation::InitHeroFootholdPosition(int32_t heroSlots)
{
    if (_footholds.size() == size_t(heroSlots))
        return;
    // The figures are children of the footholds, so they go back to the pool before their parents
    // are destroyed.
    Clear();
    for (auto& foothold : _footholds)
        foothold->Object().Destroy();
    _footholds.clear();

    Vec2 center = _footholdsContainer->ToLocal(_centerMarker->Position());
    float nearest = DistanceTo(*_minRadiusMarker), farthest = DistanceTo(*_maxRadiusMarker);
    // Up to 4 slots the ring has the smallest radius; 6 slots give 1.5 times as much, if the
    // farthest marker allows it. The inner max keeps the bounds in order, which std::clamp
    // requires.
    float radius =
        std::clamp(float(heroSlots) * RADIUS_SHARE_OF_A_SLOT * nearest, nearest, std::max(nearest, farthest));
    float scale = std::clamp(farthest / Constant::HERO_SELECT_RADIUS_MAX, SMALLEST_FOOTHOLD, LARGEST_FOOTHOLD);
    auto ends = DrawCirclePoints(heroSlots, radius, center);
    _startStandings = DrawCirclePoints(heroSlots, DistanceTo(*_startMarker), center);
    for (size_t i = 0; i < ends.size(); i++)
    {
        auto& object = Templates::Instantiate(_foothold, _footholdsContainer.Get());
        object.Get<RectTransform>()->LayOutNow();
        object.SetLocalPosition(ends[i]);
        object.SetLocalScale({scale, scale});
        _footholds.emplace_back(object.Get<HeroFoothold>());
        // The figure is a child of the scaled foothold, so the offset is divided by the scale: at
        // 0.75 an offset of 150 is stored as 200 and appears as 150 again.
        _startStandings[i] = (_startStandings[i] - ends[i]) * (1 / scale);
    }
    // Lower footholds are drawn in front.
    auto inOrder = _footholds;
    // Sorts a copy, because members refer to _footholds by index. The highest comes first, and the
    // lowest ends up as the last sibling.
    std::ranges::stable_sort(inOrder, std::greater(), [](auto& f) { return f->Object().LocalPosition().y; });
    for (auto& foothold : inOrder)
        foothold->Object().SetAsLastSibling();
}

void TeamFormation::SetStateFoothold(bool isBright)
{
    for (auto& foothold : _footholds)
        foothold->SetStateFoothold(isBright);
}

int32_t TeamFormation::GetNextSpawnPositionIndex() const
{
    for (int32_t i = 0; i < int32_t(_footholds.size()); i++)
        if (std::ranges::none_of(_members, [i](auto& member) { return member.foothold == i && !member.isLeaving; }))
            return i;
    return 0;
}

// The heroes

TeamFormation::Member* TeamFormation::Find(const Hero& hero)
{
    // The pointer leads into the vector and is void after the next insertion or removal.
    auto member = std::ranges::find(_members, hero, &Member::hero);
    return member == _members.end() ? nullptr : &*member;
}

Task<> TeamFormation::Place(Hero hero, int32_t foothold)
{
    Remove(hero);  // the hero may still be walking off
    _members.push_back({hero, foothold});
    auto* object = co_await PoolManager::Get(UIObjectKey::HERO_TEAM_PICK, Life(), false);
    // Searched anew, since the list may have changed during the wait. If the hero was removed and
    // placed again meanwhile, two figures are loading: the first to arrive is used, on the
    // foothold of the newer entry, and the other goes back.
    auto* member = Find(hero);
    if (!member || member->figure)  // the hero was removed while his figure was loading
    {
        PoolManager::Remove(*object);
        co_return;
    }
    object->SetParent(&_footholds.at(size_t(member->foothold))->Object(), false);
    object->SetLocalScale({1, 1});
    object->SetActive(true);
    member->figure = object->Get<HeroTeamPick>();
    member->figure->Init(hero, _startStandings.at(size_t(member->foothold)), OnSelectLeader, OnUnEquip);
    ShowHerosLeader();
}

void TeamFormation::HandleRemoveHeroEquipped(const Hero& hero)
{
    auto* member = Find(hero);
    // A figure that is still loading can't walk, so the hero goes at once, and Place returns the
    // figure when it arrives.
    if (!member || !member->figure)
        return Remove(hero);
    member->isLeaving = true;
    member->figure->SetMoveBack([this, hero] { Remove(hero); });
}

void TeamFormation::Remove(const Hero& hero)
{
    auto* member = Find(hero);
    if (!member)
        return;
    // Copied out first, because erasing voids the member pointer.
    auto figure = member->figure;
    _members.erase(_members.begin() + (member - _members.data()));
    if (figure)
        PoolManager::Remove(figure->Object());
}

void TeamFormation::Clear()
{
    // Remove takes a reference, so it gets a copy rather than one into the element it erases.
    while (!_members.empty())
        Remove(Hero(_members.back().hero));
}

bool TeamFormation::IsBlockEquip() const
{
    // A figure that is still loading blocks as well.
    return std::ranges::any_of(_members, [](auto& member) { return !member.figure || member.figure->IsWalking(); });
}

bool TeamFormation::MayAutoAssign()
{
    if (IsBlockEquip() || Time::UnscaledNow() < _autoAssignBlockedUntil)
        return false;
    // A granted request starts the pause, so ask only when about to assign: granted at 10.0, the
    // next is refused until 11.1.
    _autoAssignBlockedUntil = Time::UnscaledNow() + AUTO_ASSIGN_BLOCK;
    return true;
}

void TeamFormation::ShowHerosLeader(bool isChosenNow)
{
    for (auto& member : _members)
        if (member.figure)
            member.figure->ShowIconLeader(OnSelectLeader && member.hero->isLeader && !member.isLeaving && !isChosenNow);
}
