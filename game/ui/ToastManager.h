#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/core/ResourceData.h"
#include "game/core/Singleton.h"

#include <span>

class Toast;
struct EquipmentData;

// An answer to a question. Without a text it is left out.
struct OptionPopupNotification
{
    std::string content;
    std::function<void()> callback;
};

// The look of a toast: its template is "toast_" and the kind's name in small letters.
ENUM(ToastVisualType, Reward = 0, Text, Map, Power, Equipment, Hint)

// Shows short messages that go by themselves: each at once, the newest on top. All calls return at once.
class ToastManager : public SceneSingleton<ToastManager>
{
public:
    using Callback = std::function<void()>;  // when the toast has gone; a Power toast calls nobody

    // Kinds Text, Map, Hint and Power; Power shows the old value and, in `endContent`, the new one.
    void Show(std::string toastContent, ToastVisualType visualToastType = ToastVisualType::Text,
              Callback onEndToastCallback = {});
    void Show(std::string toastContent, std::string endContent, ToastVisualType visualToastType,
              Callback onEndToastCallback = {});
    // Kind Reward.
    void Show(ResourceData resourceData, ToastVisualType visualToastType, Callback onEndToastCallback = {});
    void Show(std::span<const ResourceData> resourcesData, ToastVisualType visualToastType,
              Callback onEndToastCallback = {});
    // Kind Equipment.
    void Show(const EquipmentData& equipmentData, ToastVisualType visualToastType, Callback onEndToastCallback = {});

    // A toast, and icons that fly from a canvas point to the counter of that resource. From (0, 0) they start in the
    // middle.
    void ShowToastWithVisualResource(ResourceData resourceData, Vec2 screenPoint, float spreadValue);
    void ShowToastWithVisualResource(std::span<const ResourceData> resourcesData, Vec2 screenPoint, float spreadValue);

    // Says or asks something in a window of its own; ends when that is open. Without an answer it offers "got it".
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
    Ref<Transform> _windowPosition;  // of hints, and of all but maps while a window is open
    std::map<ToastVisualType, std::vector<Ref<Toast>>> _freeToasts;
};
