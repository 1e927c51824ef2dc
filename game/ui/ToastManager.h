#pragma once

#include "engine/drawing/Sprite.h"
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
ENUM(ToastVisualType, Reward = 0, Text, Map, Power, Equipment)

// Shows short messages that go by themselves. Each appears at once, the newest on top. All calls return at once.
class ToastManager : public SceneSingleton<ToastManager>
{
public:
    void Show(std::string text, ToastVisualType type = ToastVisualType::Text);  // or Map
    void Show(const ResourceData& resource);
    void Show(const EquipmentData& equipment);
    void ShowPower(int64_t before, int64_t now);

    // Shows a toast, and icons that fly from a canvas point to the counter of the resource. (0, 0) is the middle of the
    // screen. They begin up to `spreadValue` of its size apart from there.
    void ShowToastWithVisualResource(ResourceData resourceData, Vec2 screenPoint = {}, float spreadValue = 0.2f);
    void ShowToastWithVisualResource(std::span<const ResourceData> resourcesData, Vec2 screenPoint = {},
                                     float spreadValue = 0.2f);

    // Says or asks something in a window of its own. The task ends when the window is open. Without options the window
    // offers "got it".
    Task<> ShowPopupNotification(std::string contentPopup, OptionPopupNotification firstOption = {},
                                 OptionPopupNotification secondOption = {});

    void ReturnPool(Toast& toast);

    FIELDS_OF(SceneSingleton, _rewardPosition, _textPosition, _windowPosition, _mapPosition)

protected:
    void OnUpdate() override;

private:
    Transform& PositionOf(ToastVisualType type) const;
    Task<Ref<Toast>> Take(ToastVisualType type);
    Task<> Run(ToastVisualType type, std::string text, std::string number = "", SpriteRef picture = {});

    Ref<Transform> _rewardPosition, _textPosition, _mapPosition;
    Ref<Transform> _windowPosition;  // for all kinds but Map while a window is open or a lesson is taught
    std::map<ToastVisualType, std::vector<Ref<Toast>>> _freeToasts;
};
