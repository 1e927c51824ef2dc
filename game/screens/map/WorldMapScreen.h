#pragma once

#include "game/core/Messenger.h"
#include "game/player/FeatureUnlockedType.h"
#include "game/screens/map/Conversation.h"
#include "game/screens/map/CooldownButton.h"
#include "game/screens/map/WorldMapOffers.h"
#include "game/ui/Modal.h"

struct ChangeRestStateMessage;
struct CloseFeatureByTutorialMessage;
struct FeatureUnlockedMessage;
struct GameStateChangedMessage;
struct HeroDiedMessage;
struct RestDelayedMessage;

// The valley's screen beside the player's counters: the menu, which grows with each unlocked feature, and the lessons
// for newcomers. The story's panel, the arrows and the portal work on their own.
class WorldMapScreen : public Screen<>
{
public:
    Task<> Initialize(std::shared_ptr<ScreenData> screenData) override;
    Task<> Cleanup() override;

    FIELDS_OF(Screen, _heroTeamText, _features, _challengeButton, _offers, _manageHeroesButton, _comingSoonButtons,
              _portalButton, _cancelCampButton, _conversation, _focusToTeleport)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    // A button that appears when its feature is unlocked.
    struct Feature
    {
        Ref<Button> button;
        FeatureUnlockedType type = FeatureUnlockedType::Gacha;
        FIELDS(button, type)
    };

    template<class Message> void On(void (WorldMapScreen::*handler)(const Message&))
    {
        _registries.push_back(Messenger::Subscribe(*this, handler));
    }
    void OnGameStateChanged(const GameStateChangedMessage& message);
    void OnFeatureUnlocked(const FeatureUnlockedMessage& message);
    void OnChangeRestState(const ChangeRestStateMessage& message);
    void OnRestDelayed(const RestDelayedMessage&);
    void OnHeroDied(const HeroDiedMessage&) { UpdateHeroTeamText(); }
    void OnCloseFeatureByTutorial(const CloseFeatureByTutorialMessage&) { ShowUpgradeHeroHint(); }

    void ShowFeatures();
    Task<> PlayUnlockedEffect(Ref<Button> button, std::optional<FeatureUnlockedType> feature = {});
    void UpdateHeroTeamText();
    Task<> RunFirstConversation();
    Task<> ShowUpgradeHeroHintWhenBack();
    void ShowUpgradeHeroHint();

    Ref<Label> _heroTeamText;
    std::vector<Feature> _features;
    Ref<Button> _challengeButton;  // absent until there are trials
    Ref<WorldMapOffers> _offers;
    Ref<Button> _manageHeroesButton, _cancelCampButton;
    std::vector<Ref<Button>> _comingSoonButtons;
    Ref<PortalButton> _portalButton;
    Ref<Conversation> _conversation;
    Ref<SceneObject> _focusToTeleport;  // the hand that points home
    bool _isAnnouncing = false;
    double _nextWordOnRest = 0, _nextWelcome = 0;

    std::vector<MessageRegistry> _registries;
};
