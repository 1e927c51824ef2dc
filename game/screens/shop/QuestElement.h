#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/PlayerTables.h"
#include "game/player/QuestsData.h"

// A quest of the day or the week: how far it is, and a button that claims its reward or leads to it.
class QuestElement : public Component
{
public:
    // Gets the quest's id and where on the canvas its reward is to fly off.
    using OnClaim = std::function<void(int32_t questId, Vec2 position)>;

    // Shows the player where a quest leads. False when there is nothing to look at; he was then told what to do. Who
    // has a map and a camera sets it.
    static inline std::function<bool(const QuestConfigItem&)> GoToQuest;

    // Shows something else each time.
    void Init(const QuestConfigItem& questConfigItem, const UserQuestData& userQuestData, OnClaim action);

    FIELDS_OF(Component, _button, _buttonImage, _progressBar, _icon, _progressText, _descriptionText, _stateText,
              _pointsText, _completedMark, _notificationDot, _normalSprite, _claimSprite, _completedSprite)

protected:
    void OnCreated() override;

private:
    void OnClickClaim();
    void Goto();

    Ref<Button> _button;
    Ref<Image> _buttonImage, _progressBar, _icon;
    Ref<Label> _progressText, _descriptionText, _stateText, _pointsText;
    Ref<SceneObject> _completedMark, _notificationDot;
    SpriteRef _normalSprite, _claimSprite, _completedSprite;

    QuestConfigItem _questConfigItem;
    bool _hasClaimed = false, _hasCompleted = false;
    OnClaim _action;
};
