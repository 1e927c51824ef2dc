#pragma once

#include "engine/drawing/Tween.h"
#include "game/core/Messenger.h"
#include "game/screens/map/Conversation.h"
#include "game/ui/Modal.h"

struct TutorialDialogTriggeredMessage;

// The screen of the first night: people talk while the player walks on. The last lines follow each other, and a tap
// skips to the next one. Afterwards the night may end.
class TutorialMapScreen : public Screen<>
{
public:
    Task<> Initialize(std::shared_ptr<ScreenData> screenData) override;
    Task<> Cleanup() override;

    FIELDS_OF(Screen, _nextMapButton, _nextTutorialButton, _conversation)

private:
    void OnTutorialDialogTriggered(const TutorialDialogTriggeredMessage& message);
    void Show(int32_t dialogId);
    Task<> RunLastWords();
    void HandleEndDialogs();
    void OnClickNextMap();

    Ref<Button> _nextMapButton, _nextTutorialButton;
    Ref<Conversation> _conversation;
    Tween _hiding;
    bool _isEnding = false;
    MessageRegistry _tutorialDialogTriggeredMessageRegistry;
};
