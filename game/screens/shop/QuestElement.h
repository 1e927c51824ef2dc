#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/PlayerTables.h"
#include "game/player/QuestsData.h"
#include "game/ui/PerfectButton.h"

// A quest of the day or the week: its progress, and a button that claims its reward or leads to it.
class QuestElement : public Component
{
public:
    // Receives the quest's id, and the place on the canvas from which the reward flies off.
    using OnClaim = std::function<void(int32_t questId, Vec2 position)>;

    // May be called again to show another quest. A press that has already begun still means the one before.
    void Init(const QuestConfigItem& quest, const UserQuestData& userQuestData, OnClaim action);

    FIELDS_OF(Component, _button, _buttonImage, _progressBar, _icon, _progressText, _descriptionText, _stateText,
              _pointsText, _completedMark, _notificationDot, _normalSprite, _claimSprite, _completedSprite)

private:
    static void Goto(const QuestConfigItem& quest);

    Ref<PerfectButton> _button;
    Ref<Image> _buttonImage, _progressBar, _icon;
    Ref<Label> _progressText, _descriptionText, _stateText, _pointsText;
    Ref<SceneObject> _completedMark, _notificationDot;
    SpriteRef _normalSprite, _claimSprite, _completedSprite;
};
