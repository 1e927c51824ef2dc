#include "game/ui/ToastManager.h"

#include "engine/content/Templates.h"
#include "game/config/ResourceConstant.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SceneManager.h"
#include "game/core/StringExtensions.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/InventoryData.h"
#include "game/presentation/SpriteAssetsLoader.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/PopupNotificationModal.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/ResourceVisualDisplayer.h"
#include "game/ui/Toast.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr const char *GREEN = "#ADC015", *RED = "#FB2929";

std::string Coloured(const std::string& text, const std::string& colour)
{
    return "<color=" + colour + ">" + text + "</color>";
}

std::string TemplateOf(ToastVisualType type)
{
    return "toast_" + StringExtensions::ToSnakeCase(ToText(type));
}

// The name of a resource. All rarities of a dungeon's scroll share one name.
std::string NameOf(const ResourceData& resource)
{
    if (!Constant::IsResourceTypeByDungeonScroll(resource.resourceType))
        return LocalizationUtils::GetResourceLocalized(resource.resourceType, resource.resourceId);
    std::string name = ToText(resource.resourceType);
    for (RarityType rarity : AllOf<RarityType>())
        if (name.ends_with(ToText(rarity)))
            name.resize(name.size() - ToText(rarity).size());
    return LocalizationUtils::GetResourceLocalized(StringExtensions::ToSnakeCase(name));
}

bool IsWindowOpen()
{
    auto* navigator = WindowNavigator::Existing();
    return navigator && navigator->IsOpenAWindowAbove();
}

bool IsWindowChanging()
{
    auto* navigator = WindowNavigator::Existing();
    return navigator && navigator->IsChanging();
}
}

void ToastManager::Show(std::string text, ToastVisualType type)
{
    Run(type, std::move(text)).Forget();
}

void ToastManager::Show(const ResourceData& resource)
{
    Run(ToastVisualType::Reward, NameOf(resource), LocalizationUtils::GetArrivedLocalized(resource.resourceNumber),
        ResourceIcons::Of(resource))
        .Forget();
}

void ToastManager::Show(const EquipmentData& equipment)
{
    std::string visualId = std::to_string(equipment.EquipmentVisualId());
    Run(ToastVisualType::Equipment, LocalizationUtils::GetGeneralLocalized(LocalizeKeys::ITEM),
        Coloured(LocalizationUtils::GetEquipmentLocalized(visualId),
                 Constant::GetHexRarityColor(equipment.EquipmentRarity)),
        ResourceIcons::Of(equipment))
        .Forget();
}

void ToastManager::ShowPower(int64_t before, int64_t now)
{
    Run(ToastVisualType::Power, std::to_string(before), Coloured(std::to_string(now), now > before ? GREEN : RED))
        .Forget();
}

void ToastManager::ShowToastWithVisualResource(ResourceData resourceData, Vec2 screenPoint, float spreadValue)
{
    Show(resourceData);
    if (resourceData.resourceType != ResourceType::HeroFragment)
        ResourceVisualDisplayer::Instance().ShowVisualResources(resourceData, screenPoint, spreadValue);
}

void ToastManager::ShowToastWithVisualResource(std::span<const ResourceData> resourcesData, Vec2 screenPoint,
                                               float spreadValue)
{
    for (auto& resource : resourcesData)
        ShowToastWithVisualResource(resource, screenPoint, spreadValue);
}

// Takes the oldest free toast of the kind, or makes a new one. The first toast of a kind in a scene takes a moment to
// load.
Task<Ref<Toast>> ToastManager::Take(ToastVisualType type)
{
    if (!_freeToasts.contains(type))
    {
        co_await NextLoadStep(Life());
        _freeToasts.try_emplace(type);
    }
    auto& free = _freeToasts[type];
    while (!free.empty())
    {
        Ref<Toast> toast = free.front();
        free.erase(free.begin());
        if (toast)
            co_return toast;
    }
    auto* toast = Templates::Instantiate(TemplateOf(type), &Object(), false).Get<Toast>();
    if (!toast)
        throw std::runtime_error(TemplateOf(type) + " has no Toast");
    co_return toast;
}

void ToastManager::ReturnPool(Toast& toast)
{
    if (auto free = _freeToasts.find(toast.VisualType()); free != _freeToasts.end())
        free->second.push_back(toast);
}

// Toasts stand where there is nothing else to look at: the team, and a window's title and buttons, stay free. A
// lesson's dark covers the places of the world, too.
Transform& ToastManager::PositionOf(ToastVisualType type) const
{
    if (type == ToastVisualType::Map)
        return *_mapPosition;
    if (IsWindowOpen() || HardTutorialPanel::IsTeaching())
        return *_windowPosition;
    bool isThing = type == ToastVisualType::Reward || type == ToastVisualType::Equipment;
    return isThing ? *_rewardPosition : *_textPosition;
}

// Where toasts stand above a window is the menu, once the window has closed.
void ToastManager::OnUpdate()
{
    if (!_windowPosition || IsWindowOpen() || IsWindowChanging())
        return;
    for (auto* toast : _windowPosition->GetAllInChildren<Toast>())
        if (auto& place = PositionOf(toast->VisualType()); &place != _windowPosition.Get())
            toast->StandBelow(place);
}

// Above a window the names of rewards are left out. The window has told what it gives, and below it is room for many
// icons, but not for their names.
Task<> ToastManager::Run(ToastVisualType type, std::string text, std::string number, SpriteRef picture)
{
    while (SceneManager::IsSceneCovered())
        co_await NextFrame(Life());
    if (picture)
        picture = co_await SpriteAssetsLoader::LoadAsset(picture.Key(), Life());
    auto toast = co_await Take(type);
    if (IsWindowOpen())  // whoever has paid may close it now
    {
        co_await NextFrame(Life());
        co_await Until([] { return !IsWindowChanging(); }, Life());
    }
    if (type == ToastVisualType::Reward && IsWindowOpen())
        text.clear();
    toast->Show(text, number, std::move(picture), PositionOf(type));
}

Task<> ToastManager::ShowPopupNotification(std::string contentPopup, OptionPopupNotification firstOption,
                                           OptionPopupNotification secondOption)
{
    return WindowNavigator::Instance().LoadModal(
        {ModalId::NOTIFICATION, false},
        std::make_shared<PopupNotificationModalData>(contentPopup, firstOption, secondOption));
}
