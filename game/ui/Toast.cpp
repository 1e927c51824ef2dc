#include "game/ui/Toast.h"

#include "engine/interface/Interface.h"
#include "engine/interface/Tweens.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/RarityType.h"
#include "game/player/EquipmentConstant.h"

namespace
{
constexpr float MOVE_TIME = 0.2f;  // seconds
constexpr float GAP = 8;
const Color GREEN = *ParseColor("#ADC015"), RED = *ParseColor("#FB2929");
}

void Toast::Describe(Fields& f)
{
    f.AddAll(NAMED(_displayText, _displayNumberText, _displayImage, _toastVisualType));
    f.Action("Finishing", [this] { Finishing(); });
}

// Moves the older toasts out of the way. The newest one gets its place at once, without moving there.
void ToastPlace::MakeRoomFor(Toast& newest)
{
    auto toasts = Object().GetAllInChildren<Toast>();
    std::ranges::reverse(toasts);
    auto sizeOf = [](Toast* toast) { return toast->Object().Get<RectTransform>()->Size(); };
    float width = -GAP;
    for (auto* toast : toasts)
        width += GAP + sizeOf(toast).x;
    // Across, the oldest toasts go when the screen has no room for all.
    for (; order == ToastOrder::Across && width > Interface::Size().x && toasts.size() > 1; toasts.pop_back())
    {
        width -= GAP + sizeOf(toasts.back()).x;
        toasts.back()->Finishing();
    }

    float at = order == ToastOrder::Across ? width / 2 : 0;  // the near edge of the next toast
    for (auto* toast : toasts)
    {
        Vec2 size = sizeOf(toast);
        Vec2 place = order == ToastOrder::Across ? Vec2{at - size.x / 2, 0}
                     : order == ToastOrder::Down ? Vec2{0, -at}
                                                 : Vec2{0, at};
        toast->StandAt(place, toast == &newest);
        at += order == ToastOrder::Across ? -size.x - GAP : size.y + GAP;
    }
}

void Toast::ShowAt(Transform& position, std::function<void(Toast&)> endToastAction)
{
    Object().SetParent(&position, false);
    Object().Get<RectTransform>()->SetPivot(position.Get<RectTransform>()->Pivot());
    Object().SetActive(true);
    Object().SetAsLastSibling();
    EndToast = std::move(endToastAction);
    position.Get<ToastPlace>()->MakeRoomFor(*this);
}

void Toast::StandAt(Vec2 place, bool atOnce)
{
    auto& rect = *Object().Get<RectTransform>();
    _moving.Kill();
    if (atOnce)
        rect.SetPlace(place);
    else
        _moving = Tweens::Place(rect, place, MOVE_TIME);
}

void Toast::Init(const std::string& toastText, Transform& position, std::function<void(Toast&)> endToastAction,
                 const std::string& endText)
{
    if (_toastVisualType == ToastVisualType::Reward)
        return;
    _displayText->SetText(toastText);
    if (_displayNumberText)
    {
        _displayNumberText->SetText(endText);
        auto before = ParseNumber<int32_t>(toastText), after = ParseNumber<int32_t>(endText);
        if (_toastVisualType == ToastVisualType::Power && before && after)
            _displayNumberText->SetColor(*before < *after ? GREEN : RED);
    }
    ShowAt(position, std::move(endToastAction));
}

void Toast::Init(SpriteRef spriteResource, const std::string& nameResource, int64_t numberResource, Transform& position,
                 std::function<void(Toast&)> endToastAction)
{
    if (_toastVisualType != ToastVisualType::Reward)
        return;
    _displayText->SetText(nameResource);
    _displayText->Object().SetActive(!nameResource.empty());
    _displayImage->SetSprite(std::move(spriteResource));
    _displayNumberText->SetText("+" + std::to_string(numberResource));
    ShowAt(position, std::move(endToastAction));
}

void Toast::InitEquipmentToast(SpriteRef spriteEquipment, const std::string& equipmentName, RarityType rarityType,
                               Transform& position, std::function<void(Toast&)> endToastAction)
{
    _displayText->SetText(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::ITEM));
    _displayImage->SetSprite(std::move(spriteEquipment));
    _displayNumberText->SetText("<color=" + Constant::GetHexRarityColor(rarityType) + ">" + equipmentName + "</color>");
    ShowAt(position, std::move(endToastAction));
}

void Toast::Finishing()
{
    if (auto end = std::exchange(EndToast, nullptr))
        end(*this);
    Object().SetActive(false);
}
