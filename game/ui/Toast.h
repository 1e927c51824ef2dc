#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/GameTypes.h"
#include "game/ui/ToastManager.h"

// One short message. How long it stays and how it looks is its template's own; that ends by calling Finishing. Those
// that still stand in its place make room for it.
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

    ToastVisualType VisualType() const { return _toastVisualType; }

    void Describe(Fields& f) override;

private:
    void ShowAt(Transform& position, std::function<void(Toast&)> endToastAction);
    void MakeRoom();

    Ref<Label> _displayText, _displayNumberText;  // the second one may be absent
    Ref<Image> _displayImage;
    ToastVisualType _toastVisualType = ToastVisualType::Text;
    float _step = 0;  // upwards, for each one that comes after it
    float _place = 0;
    Tween _moving;
};
