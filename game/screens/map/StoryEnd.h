#pragma once

#include "game/presentation/ImageSpriteAnimator.h"
#include "game/screens/map/Conversation.h"
#include "game/screens/map/StoryQuestPanel.h"

// How the story ends: its last foe falls, the team comes home, and there is the valley in all its light. Both moments
// are solos.
class StoryEnd : public Component
{
public:
    FIELDS_OF(Component, _storyQuest, _conversation)

protected:
    void OnCreated() override;

private:
    Task<> EndTheLastFight();
    Task<> SlowDown();
    Task<> ComeHome();

    Ref<StoryQuestPanel> _storyQuest;
    Ref<Conversation> _conversation;
};

// The story's last picture: the team in its valley, where every lantern burns again.
class LastPicture : public Component
{
public:
    Task<> Show();  // until it has faded

    FIELDS_OF(Component, _heroes, _conversation)

protected:
    void OnCreated() override;

private:
    std::vector<Ref<ImageSpriteAnimator>> _heroes;  // the leader's first
    Ref<Conversation> _conversation;
};
