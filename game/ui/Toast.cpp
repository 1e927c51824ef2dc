#include "game/ui/Toast.h"

#include "engine/interface/Tweens.h"
#include "game/core/Constant.h"
#include "game/core/LocalizationUtils.h"

#include <charconv>

namespace
{
constexpr float MOVE_TIME = 0.2f;  // seconds
const Color GREEN = *ParseColor("#ADC015"), RED = *ParseColor("#FB2929");

std::optional<int32_t> Number(const std::string& text)
{
    int32_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}
}

void Toast::Describe(Fields& f)
{
    f.AddAll("displayText, displayNumberText, displayImage, toastVisualType, step", _displayText, _displayNumberText,
             _displayImage, _toastVisualType, _step);
    f.Action("Finishing", [this] { Finishing(); });
}

void Toast::ShowAt(Transform& position, std::function<void(Toast&)> endToastAction)
{
    for (auto* earlier : position.GetAllInChildren<Toast>())
        earlier->MakeRoom();
    Object().SetParent(&position, false);
    _moving.Kill();
    _place = 0;
    Object().Get<RectTransform>()->SetPlace({});
    Object().SetActive(true);
    Object().SetAsLastSibling();
    EndToast = std::move(endToastAction);
}

void Toast::MakeRoom()
{
    _place += _step;
    _moving.Kill();
    _moving = Tweens::Place(*Object().Get<RectTransform>(), {0, _place}, MOVE_TIME);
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
        auto before = Number(toastText), after = Number(endText);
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
    _displayImage->SetSprite(std::move(spriteResource));
    _displayNumberText->SetText("+" + std::to_string(numberResource));
    ShowAt(position, std::move(endToastAction));
}

void Toast::InitEquipmentToast(SpriteRef spriteEquipment, const std::string& equipmentName, RarityType rarityType,
                               Transform& position, std::function<void(Toast&)> endToastAction)
{
    _displayText->SetText(LocalizationUtils::GetGeneralLocalized("item"));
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
