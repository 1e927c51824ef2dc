#pragma once

#include "game/presentation/ImageSpriteAnimator.h"
#include "game/screens/map/Conversation.h"
#include "game/screens/map/StoryQuestPanel.h"

// The end of the story: the last boss falls, the team comes home, and the valley shines again. During both moments
// nothing else is shown.
class StoryEnd : public Component
{
public:
    FIELDS_OF(Component, _storyQuest, _conversation, _farewell)

protected:
    void OnCreated() override;

private:
    Task<> EndTheLastFight();
    Task<> SlowDown();
    Task<> ComeHome();

    Ref<StoryQuestPanel> _storyQuest;
    Ref<Conversation> _conversation, _farewell;
};

// The story's last picture: the team in its valley, where every lantern burns again.
class LastPicture : public Component
{
public:
    Task<> Show();  // ends when the picture has faded

    FIELDS_OF(Component, _heroes, _conversation)

protected:
    void OnCreated() override;

private:
    std::vector<Ref<ImageSpriteAnimator>> _heroes;  // the leader comes first
    Ref<Conversation> _conversation;
};
