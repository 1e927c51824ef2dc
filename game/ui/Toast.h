#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/ui/ToastManager.h"

enum class RarityType : int32_t;

// The direction in which older toasts make room for a new one.
ENUM(ToastOrder, Up = 0, Down, Across)

// The place where toasts stand: at the pivot of its rectangle.
class ToastPlace : public Component
{
public:
    ToastOrder order = ToastOrder::Up;

    void MakeRoomFor(class Toast& newest);

    FIELDS_OF(Component, order)
};

// One short message. Its template says how it looks and how long it stays, and calls Finishing at the end.
class Toast : public Component
{
public:
    std::function<void(Toast&)> EndToast;

    void Init(const std::string& toastText, Transform& position, std::function<void(Toast&)> endToastAction,
              const std::string& endText);
    void Init(SpriteRef spriteResource, const std::string& nameResource, int64_t numberResource, Transform& position,
              std::function<void(Toast&)> endToastAction);
    void InitEquipmentToast(SpriteRef spriteEquipment, const std::string& equipmentName, RarityType rarityType,
                            Transform& position, std::function<void(Toast&)> endToastAction);
    void Finishing();

    void StandAt(Vec2 place, bool atOnce);
    ToastVisualType VisualType() const { return _toastVisualType; }

    void Describe(Fields& f) override;

private:
    void ShowAt(Transform& position, std::function<void(Toast&)> endToastAction);

    Ref<Label> _displayText, _displayNumberText;  // _displayNumberText may be absent
    Ref<Image> _displayImage;
    ToastVisualType _toastVisualType = ToastVisualType::Text;
    Tween _moving;
};
