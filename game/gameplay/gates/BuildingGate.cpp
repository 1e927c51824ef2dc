/*
 * Turns a ruin into a house. While the building isn't unlocked, OnUpdate decides whether the
 * player sees its name, a level lock or, through the base class, the price. Once it is paid for,
 * SaveData records the building, BeginToOpen swaps the graphics, and TellWhatIsNew informs the
 * rest of the game when the house has grown. MapData holds whether the building stands; the
 * graphics and panels follow from it.
 */
#include "game/gameplay/gates/BuildingGate.h"

#include "engine/drawing/Tween.h"
#include "game/config/WorldTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameExtensions.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/ResourceSource.h"
#include "game/entities/Effects.h"
#include "game/player/FeatureMessages.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/FirebaseManager.h"
#include "game/player/MapData.h"
#include "game/player/WalletData.h"
#include "game/presentation/AudioConstants.h"
#include "game/ui/WindowButton.h"

namespace
{
constexpr float FALL_TIME = 0.2f, RISE_TIME = 1;  // seconds in which the ruin shrinks and the house grows
}

void BuildingGate::Describe(Fields& f)
{
    MapResourceGate::Describe(f);
    f.AddAll(NAMED(_buildingType, _window, _feature, _nameBuilding, _activeGraphics, _unactiveGraphics, _openPanel,
                   _levelLock, isComingSoon, comingSoonText));
    if (!_window.empty())
        WindowButton::ExpectWindow(f, _window);
}

bool BuildingGate::IsBuildingUnlocked() const
{
    return DataManager::Local<MapData>().IsBuildingUnlocked(_buildingType);
}

void BuildingGate::Init(const std::string&)
{
    _nameBuilding->SetText(LocalizedText(LocalizeTable::ENTITY, StringExtensions::ToSnakeCase(_buildingType)));
    _nameBuilding->Object().SetActive(false);
    if (comingSoonText)
        comingSoonText->SetActive(isComingSoon);
    // _levelRequired is set only here, so a building without a lock panel keeps 0 and is not held
    // back by the player's level. A building without a row gets 0 too.
    if (_levelLock)
    {
        auto row = DataManager::Config().Find<WorldBuildingConfig>(_buildingType);
        _levelRequired = row ? row->levelRequired : 0;
        _levelLock->Init(_levelRequired);
        _levelLock->SetVisibility(false);
    }
    InitUnlockPanel();
    ShowOpenPanel();
    ShowBuilt(IsBuildingUnlocked());
}

void BuildingGate::ShowBuilt(bool isBuilt)
{
    _activeGraphics->SetActive(isBuilt);
    _unactiveGraphics->SetActive(!isBuilt);
}

void BuildingGate::ShowOpenPanel()
{
    // Also runs for a ruin, whose price panel thus starts hidden. The sign may get its action this
    // early because OpenBuilding checks for itself whether the house stands.
    _unlockPanel->SetVisibility(false);
    _openPanel->Init([this] { OpenBuilding(); });
}

void BuildingGate::OnUpdate()
{
    auto& player = DataManager::Local<MapData, WalletData>();
    // Until this is over nothing below runs, so neither name, lock nor price changes.
    bool waitsForStatue = _buildingType != BuildingType::GuardianStatue && !player.HasUnlockedBaseMainBuilding();
    if (!updateEnable || waitsForStatue)
        return;
    // With a required level of 5, a player of level 3 who is near sees the lock and no name; from
    // level 5 on it is the reverse. A building that is coming soon never counts as short of level,
    // so its name appears, but the base update is skipped and it can't be paid for.
    bool isNear = CanShowUnlockPanel(), isLevelShort = !isComingSoon && player.PlayerLevel() < _levelRequired;
    _nameBuilding->Object().SetActive(isNear && !isLevelShort);
    if (_levelLock)
        _levelLock->SetVisibility(isNear && isLevelShort);
    if (!isComingSoon && !isLevelShort)
        MapResourceGate::OnUpdate();
}

std::vector<ResourceData> BuildingGate::GetRequiredResourcesData() const
{
    auto row = DataManager::Config().Find<WorldBuildingConfig>(_buildingType);
    return row ? row->requiredResourceData : std::vector<ResourceData>();
}

MapResourceGate::Payment BuildingGate::PaidFor() const
{
    return {ResourceSpendSourceType::BuildingGate, GameExtensions::ToTrackingFormat(_buildingType)};
}

// What another house has opened before is no news.
void BuildingGate::SaveData()
{
    // Must come before the building is saved: afterwards the feature could be open because of this
    // very building. An empty _feature later keeps TellWhatIsNew from announcing it.
    if (_feature && FeatureUnlockChecker::IsUnlocked(*_feature))
        _feature.reset();
    SaveUnlockBuilding();
}

void BuildingGate::SaveUnlockBuilding()
{
    DataManager::Local<MapData>().UnlockBuilding(_buildingType);
    FirebaseManager::TrackBuildingEvent("build", ToText(_buildingType), GameExtensions::ToTrackingFormat(_buildingType),
                                        1);
}

Task<> BuildingGate::CompleteUnlockedAnimationAsync()
{
    // Nothing is awaited here; the house goes on growing in its tweens while the gate already
    // updates again.
    ShowOpenPanel();
    updateEnable = true;
    return {};
}

void BuildingGate::BeginToOpen()
{
    Effects::Show("building_rises_effect", Position());  // covers the moment between the ruin and the house
    Effects::PlaySound(AudioConstants::BUILD);
    // Both tweens ignore the game's time scale, so the building also rises while the game is
    // paused. They overlap: the ruin is gone after 0.2 seconds, the house is full-grown after 1.
    Tweens::Scale(*_unactiveGraphics, {}, FALL_TIME)
        .SetUnscaled()
        .OnComplete(
            [this]
            {
                _unactiveGraphics->SetActive(false);
                // The hidden ruin gets its full size back, or it would be invisible if ShowBuilt
                // showed it again.
                _unactiveGraphics->SetLocalScale({1, 1});
            });
    // An older tween would go on changing the scale that is set to zero here.
    Tweens::KillOf(*_activeGraphics);
    _activeGraphics->SetLocalScale({});
    _activeGraphics->SetActive(true);
    Tweens::Scale(*_activeGraphics, {1, 1}, RISE_TIME)
        .SetEase(Ease::InOutElastic)
        .SetUnscaled()
        .OnComplete([this] { TellWhatIsNew(); });
}

void BuildingGate::TellWhatIsNew() const
{
    // Asked again, because the feature may need more than this building. The message about the
    // building itself goes out in either case.
    if (_feature && FeatureUnlockChecker::IsUnlocked(*_feature))
        Messenger::Publish(FeatureUnlockedMessage{*_feature});
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::ConstructBuilding, ToText(_buildingType), 1});
}

void BuildingGate::OpenBuilding()
{
    // A tap on the sign of a ruin, or of a building without a window, does nothing.
    if (IsBuildingUnlocked() && !_window.empty())
        OpenWindow(_window).Forget();
}
