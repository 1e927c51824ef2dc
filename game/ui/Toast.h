#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/ui/ToastManager.h"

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
    // Kinds without a number or a picture leave those out.
    void Show(const std::string& text, const std::string& number, SpriteRef picture, Transform& position);
    void Finishing();

    void StandBelow(Transform& position);
    void StandAt(Vec2 place, bool atOnce);
    ToastVisualType VisualType() const { return _toastVisualType; }

    void Describe(Fields& f) override;

private:
    Ref<Label> _displayText, _displayNumberText;
    Ref<Image> _displayImage;
    ToastVisualType _toastVisualType = ToastVisualType::Text;
    Tween _moving;
};
