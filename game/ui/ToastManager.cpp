#include "game/ui/ToastManager.h"

#include "engine/content/Templates.h"
#include "game/config/ResourceConstant.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/StringExtensions.h"
#include "game/player/InventoryData.h"
#include "game/presentation/SpriteAssetsLoader.h"
#include "game/ui/PopupNotificationModal.h"
#include "game/ui/ResourceVisualDisplayer.h"
#include "game/ui/Toast.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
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

std::string IconOf(const ResourceData& resource)
{
    if (resource.resourceType == ResourceType::HeroFragment)
        return fmt::format("{}[{}]", SpriteAtlasKey::SPRITE_HERO_ATLAS, resource.resourceId);
    return fmt::format("{}[{}]", SpriteAtlasKey::SPRITE_ICON_ATLAS, ToText(resource.resourceType));
}

bool IsWindowOpen()
{
    auto* navigator = WindowNavigator::Existing();
    return navigator && navigator->IsOpenAWindowAbove();
}
}

void ToastManager::Show(std::string toastContent, ToastVisualType visualToastType, Callback onEndToastCallback)
{
    Show(std::move(toastContent), "", visualToastType, std::move(onEndToastCallback));
}

void ToastManager::Show(std::string toastContent, std::string endContent, ToastVisualType visualToastType,
                        Callback onEndToastCallback)
{
    RunText(std::move(toastContent), std::move(endContent), visualToastType, std::move(onEndToastCallback)).Forget();
}

void ToastManager::Show(ResourceData resourceData, ToastVisualType visualToastType, Callback onEndToastCallback)
{
    RunResource(resourceData, visualToastType, std::move(onEndToastCallback)).Forget();
}

void ToastManager::Show(std::span<const ResourceData> resourcesData, ToastVisualType visualToastType,
                        Callback onEndToastCallback)
{
    for (auto& resource : resourcesData)
        Show(resource, visualToastType, onEndToastCallback);
}

void ToastManager::Show(const EquipmentData& equipmentData, ToastVisualType visualToastType,
                        Callback onEndToastCallback)
{
    RunEquipment(std::make_shared<EquipmentData>(equipmentData), visualToastType, std::move(onEndToastCallback))
        .Forget();
}

void ToastManager::ShowToastWithVisualResource(ResourceData resourceData, Vec2 screenPoint, float spreadValue)
{
    Show(resourceData, ToastVisualType::Reward);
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

std::function<void(Toast&)> ToastManager::Returning(Callback onEnd)
{
    return [self = Ref(this), onEnd = std::move(onEnd)](Toast& toast)
    {
        if (onEnd)
            onEnd();
        if (self)
            self->ReturnPool(toast);
    };
}

// Toasts stand where there is nothing else to look at: the team, and a window's title and buttons, stay free.
Transform& ToastManager::PositionOf(ToastVisualType type) const
{
    if (type == ToastVisualType::Map)
        return *_mapPosition;
    if (type == ToastVisualType::Hint || IsWindowOpen())
        return *_windowPosition;
    bool isThing = type == ToastVisualType::Reward || type == ToastVisualType::Equipment;
    return isThing ? *_rewardPosition : *_textPosition;
}

Task<> ToastManager::RunText(std::string content, std::string endContent, ToastVisualType type, Callback onEnd)
{
    if (type == ToastVisualType::Reward || type == ToastVisualType::Equipment)
        co_return;
    auto toast = co_await Take(type);
    bool isPower = type == ToastVisualType::Power;
    toast->Init(content, PositionOf(type), Returning(isPower ? nullptr : std::move(onEnd)), isPower ? endContent : "");
}

Task<> ToastManager::RunResource(ResourceData resource, ToastVisualType type, Callback onEnd)
{
    if (type != ToastVisualType::Reward)
        co_return;
    auto icon = co_await SpriteAssetsLoader::LoadAsset(IconOf(resource), Life());
    auto toast = co_await Take(type);
    // Above a window the name is left out. The window has told what it gives, and below it is room for many icons, but
    // not for their names.
    toast->Init(SpriteRef(icon), IsWindowOpen() ? "" : NameOf(resource), resource.resourceNumber, PositionOf(type),
                Returning(std::move(onEnd)));
}

Task<> ToastManager::RunEquipment(std::shared_ptr<EquipmentData> equipment, ToastVisualType type, Callback onEnd)
{
    if (type != ToastVisualType::Equipment)
        co_return;
    std::string visualId = std::to_string(equipment->EquipmentVisualId());
    auto icon = co_await SpriteAssetsLoader::LoadAsset(
        fmt::format("{}[{}]", SpriteAtlasKey::SPRITE_EQUIPMENT_ICON_ATLAS, visualId), Life());
    auto toast = co_await Take(type);
    toast->InitEquipmentToast(SpriteRef(icon), LocalizationUtils::GetEquipmentLocalized(visualId),
                              equipment->EquipmentRarity, PositionOf(type), Returning(std::move(onEnd)));
}

Task<> ToastManager::ShowPopupNotification(std::string contentPopup, OptionPopupNotification firstOption,
                                           OptionPopupNotification secondOption)
{
    return WindowNavigator::Instance().LoadModal(
        {ModalId::NOTIFICATION, false},
        std::make_shared<PopupNotificationModalData>(contentPopup, firstOption, secondOption));
}
