#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/core/ResourceData.h"
#include "game/core/Singleton.h"

#include <span>

class Toast;
struct EquipmentData;

// One of the answers that the player can choose. An option without a text is left out.
struct OptionPopupNotification
{
    std::string content;
    std::function<void()> callback;
};

// The look of a toast: its template is "toast_" and the kind's name in small letters.
ENUM(ToastVisualType, Reward = 0, Text, Map, Power, Equipment, Hint)

// Shows short messages that go by themselves. Each appears at once, the newest on top. All calls return at once.
class ToastManager : public SceneSingleton<ToastManager>
{
public:
    using Callback = std::function<void()>;  // called when the toast has gone; never called for Power toasts

    // For the kinds Text, Map, Hint and Power. Power shows the old value and, in `endContent`, the new one.
    void Show(std::string toastContent, ToastVisualType visualToastType = ToastVisualType::Text,
              Callback onEndToastCallback = {});
    void Show(std::string toastContent, std::string endContent, ToastVisualType visualToastType,
              Callback onEndToastCallback = {});
    // For the kind Reward.
    void Show(ResourceData resourceData, ToastVisualType visualToastType, Callback onEndToastCallback = {});
    void Show(std::span<const ResourceData> resourcesData, ToastVisualType visualToastType,
              Callback onEndToastCallback = {});
    // For the kind Equipment.
    void Show(const EquipmentData& equipmentData, ToastVisualType visualToastType, Callback onEndToastCallback = {});

    // Shows a toast, and icons that fly from a canvas point to the counter of the resource. (0, 0) is the middle of the
    // screen.
    void ShowToastWithVisualResource(ResourceData resourceData, Vec2 screenPoint, float spreadValue);
    void ShowToastWithVisualResource(std::span<const ResourceData> resourcesData, Vec2 screenPoint, float spreadValue);

    // Says or asks something in a window of its own. The task ends when the window is open. Without options the window
    // offers "got it".
    Task<> ShowPopupNotification(std::string contentPopup, OptionPopupNotification firstOption = {},
                                 OptionPopupNotification secondOption = {});

    void ReturnPool(Toast& toast);

    FIELDS_OF(SceneSingleton, _rewardPosition, _textPosition, _windowPosition, _mapPosition)

private:
    Transform& PositionOf(ToastVisualType type) const;
    Task<Ref<Toast>> Take(ToastVisualType type);
    Task<> RunText(std::string content, std::string endContent, ToastVisualType type, Callback onEnd);
    Task<> RunResource(ResourceData resource, ToastVisualType type, Callback onEnd);
    Task<> RunEquipment(std::shared_ptr<EquipmentData> equipment, ToastVisualType type, Callback onEnd);
    std::function<void(Toast&)> Returning(Callback onEnd);

    Ref<Transform> _rewardPosition, _textPosition, _mapPosition;
    Ref<Transform> _windowPosition;  // for hints, and for all kinds but Map while a window is open
    std::map<ToastVisualType, std::vector<Ref<Toast>>> _freeToasts;
};
