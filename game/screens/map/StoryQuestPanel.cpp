/*
 * Leads the player through the story quests one at a time. Begin starts when the data is loaded
 * and tracks the current quest in _useQuestData; an empty pointer means there is none. Progress
 * messages end in ShowQuestView, which resets the whole panel and draws it anew from the data. For
 * a finished quest it also starts a timed chain, TurnGold, a shake, then OfferReward, after which
 * a tap reaches Claim. Claim pays, tracks the next quest and draws again.
 */
#include "game/screens/map/StoryQuestPanel.h"

#include "engine/app/Time.h"
#include "engine/interface/Tweens.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/QuestKind.h"
#include "game/core/ResourceSource.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/QuestPointer.h"
#include "game/player/FirebaseManager.h"
#include "game/player/MapConstant.h"
#include "game/player/QuestsData.h"
#include "game/player/WalletData.h"
#include "game/presentation/VisualConstant.h"
#include "game/quests/QuestManager.h"
#include "game/quests/QuestMessages.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/ToastManager.h"

namespace
{
constexpr float SHAKE_TIME = 1, SHAKE_STRENGTH = 0.2f;
constexpr double LOOK_DELAY = 0.5;  // seconds between two looks for the quest's target

SpriteRef MissionIcon(const QuestConfigItem& quest)
{
    using namespace SpriteAtlasKey;
    auto& kind = QuestKind::Of(quest.questType);
    // A target counts only if the kind of quest leads to it; otherwise the icon comes from the
    // quest's type, at the end.
    switch (kind.LeadsToTarget() ? kind.target : QuestTarget::Nothing)
    {
    case QuestTarget::Enemy:
        return {SPRITE_ENEMY_ATLAS, quest.targetId};
    case QuestTarget::Resource:
        return {SPRITE_ICON_ATLAS, quest.targetId};
    case QuestTarget::Captive:
        return {SPRITE_HERO_ATLAS, quest.targetId};
    case QuestTarget::Building:
        // This atlas is asked for snake-case names, while enemies, resources and captives use the
        // id as it stands.
        return {SPRITE_BUILDING_ATLAS, StringExtensions::ToSnakeCase(quest.targetId)};
    case QuestTarget::Fog:
        return {SPRITE_BUILDING_ATLAS, Constant::FOG_GATE_ACTIVE};
    case QuestTarget::Portal:
        return {SPRITE_BUILDING_ATLAS, Constant::TELEPORTATION_PORTAL};
    case QuestTarget::Nothing:
        break;
    }
    return {SPRITE_QUEST_ATLAS, ToText(quest.questType)};
}
}

void StoryQuestPanel::OnCreated()
{
    _button->tapped.Add([this] { OnClickClaim(); });
    _pointingHand->SetActive(false);
    Listen<GameStateChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        if (message.GameStateEventType == GameStateEventType::DataLoaded)
                                            Begin();
                                    });
    Listen<QuestViewChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        // _useQuestData is tested first because Quest() is empty
                                        // without it. Once the quest is shown as completed, more
                                        // progress is ignored, or each message would start the
                                        // gold and the shake again and take back the offered
                                        // reward.
                                        if (_useQuestData && !_hasCompleted &&
                                            Quest()->questType == message.QuestType &&
                                            Quest()->targetId == message.TargetId)
                                            OnProgress().Forget();
                                    });
}

void StoryQuestPanel::Begin()
{
    auto table = DataManager::Config().GetData<StoryQuestConfig>();
    // Without story quests _useQuestData stays empty, and both OnUpdate and the taps do nothing.
    if (!table || table->items.empty())
        return;
    for (auto& row : table->items)
        DataManager::Local<QuestsData>().AddStoryQuest(row.id, row.required);
    _useQuestData = Singleton::Of<QuestManager>().TrackStoryQuest();
    ShowQuestView();
    // A change of language draws everything anew. If the quest is done, its closing animation
    // plays again, and claiming waits for its end.
    Localization::Changed().Add(*this, [this] { ShowQuestView(); });
}

const RowRef<QuestConfigItem>& StoryQuestPanel::Quest()
{
    return Singleton::Of<QuestManager>().StoryQuest();
}

Task<> StoryQuestPanel::OnProgress()
{
    // Several messages may wait here together. Each then draws the data as it is at that time, so
    // the repeated calls show the same state.
    while (ScreenInteractionBlocker::Instance().IsBlocking())  // the player looks elsewhere
        co_await NextFrame(Life());
    ShowQuestView();
}

// How it looks

void StoryQuestPanel::ShowQuestView()
{
    // Old tweens must stop first: a late TurnGold or OfferReward would otherwise change the view
    // of the next quest.
    _filling.Kill();
    _completing.Kill();
    Object().SetLocalScale({1, 1});
    _background->SetSprite(_normalSprite);
    _iconBackground->SetActive(false);
    ShowDoneMark(false);
    _pointingHand->SetActive(false);
    _progressGroup->SetActive(true);
    _descriptionText->Object().SetActive(true);
    _claimText->Object().SetActive(false);
    _rewardAmountText->SetText("");
    _hasCompleted = _useQuestData && _useQuestData->hasCompleted;
    // Below this line Quest() is dereferenced, which needs a tracked quest.
    if (!_useQuestData)
        return ShowStoryCompleted();

    auto& quest = *Quest();
    _progressText->SetText(fmt::format("{}/{}", _useQuestData->value, quest.required));
    _descriptionText->SetText(LocalizationUtils::GetQuestDescription(quest.questType, quest.targetId, quest.required));
    _missionIcon->SetSprite(MissionIcon(quest));
    // The divisor is at least 1, so a quest that requires 0 doesn't divide by zero. With 3 of 12
    // the bar runs to 0.25.
    _filling = Tweens::Fill(*_fillImage, float(_useQuestData->value) / float(std::max<int64_t>(quest.required, 1)),
                            _sliderDuration);
    // While the quest is open a tap shows the way. Once it is done, taps are refused until
    // OfferReward allows them again.
    _canClickClaim = !_useQuestData->hasCompleted;
    _button->SetCosts(!_useQuestData->hasCompleted);
    // The first step waits until the bar has filled. With the default _sliderDuration of 0.5 and a
    // shake of 1, the reward can be claimed after about 1.5 seconds.
    if (_useQuestData->hasCompleted)
        _completing = Tweens::Call(Object(), _sliderDuration, [this] { TurnGold(); })
                          .Then(
                              [this]
                              {
                                  return Tweens::Shake(Object(), SHAKE_STRENGTH, SHAKE_TIME)
                                      .OnComplete([this] { OfferReward(); });
                              });
    if (auto* map = MapManager::Existing(); map && !_useQuestData->hasCompleted)
        map->ProvideForStoryQuest(quest);
    PointAt(QuestPointer::GetQuestPosition(quest));
}

// The target may move, or respawn elsewhere: look again.
void StoryQuestPanel::OnUpdate()
{
    if (!_useQuestData || _useQuestData->hasCompleted || Time::Now() < _nextLook)
        return;
    _nextLook = Time::Now() + LOOK_DELAY;
    // Only a changed place is published, so a resting target causes no messages.
    if (Vec2 place = QuestPointer::GetQuestPosition(*Quest()); place != _questPlace)
        PointAt(place);
}

// Needs a tracked quest; both callers have checked _useQuestData before.
void StoryQuestPanel::PointAt(Vec2 place)
{
    _questPlace = place;
    Messenger::Publish(StoryQuestUpdateMessage{_useQuestData->hasCompleted, place});
}

void StoryQuestPanel::ShowStoryCompleted()
{
    // Taps must stay refused here, because OnClickClaim reads _useQuestData, which is now empty.
    _canClickClaim = false;
    _fillImage->fill = 0;
    _missionIcon->SetSprite(_storyCompletedSprite);
    _progressText->SetText(LocalizationUtils::GetQuestLocalized(LocalizeKeys::STORY_QUEST_COMPLETE));
    _descriptionText->SetText(LocalizationUtils::GetQuestLocalized(LocalizeKeys::STORY_QUEST_COMPLETE_CONTENT));
}

void StoryQuestPanel::TurnGold()
{
    _progressGroup->SetActive(false);
    _descriptionText->Object().SetActive(false);
    _background->SetSprite(_completedSprite);
    ShowDoneMark(true);
}

void StoryQuestPanel::ShowDoneMark(bool isShown)
{
    // The mark is optional: a panel without one works the same.
    if (_doneMark)
        _doneMark->SetActive(isShown);
}

void StoryQuestPanel::OfferReward()
{
    auto& rewards = Quest()->gainResourceData;
    // Only the first reward is shown, though Claim pays the whole list. Without rewards the
    // quest's icon and the empty amount remain, and the quest can still be claimed.
    if (!rewards.empty())
    {
        _missionIcon->SetSprite(ResourceIcons::Of(rewards.front()));
        _rewardAmountText->SetText(std::to_string(rewards.front().resourceNumber));
    }
    ShowDoneMark(false);
    _iconBackground->SetActive(true);
    _claimText->Object().SetActive(true);
    _claimText->SetColor(Constant::ORANGE_COLOR);
    _pointingHand->SetActive(true);
    _canClickClaim = true;
}

// Taps

void StoryQuestPanel::OnClickClaim()
{
    if (!_canClickClaim)
        return;
    // Asks the data, not _hasCompleted, which only tells what was last drawn.
    if (_useQuestData->hasCompleted)
        Claim();
    else
        QuestPointer::Instance().GoToQuest(*Quest());
}

void StoryQuestPanel::Claim()
{
    // A copy, since Quest() returns a reference to what the manager holds, and TrackStoryQuest
    // below moves on while done is still needed.
    auto done = Quest();
    auto& player = DataManager::Local<QuestsData, WalletData>();
    FirebaseManager::TrackMissionCompleted(done->id, FirebaseManager::HeroTeam());
    player.SetQuestHasClaimed(GroupQuestType::StoryQuest, done->id);
    auto arrived = player.AddResource(done->gainResourceData, ResourceEarnSourceType::StoryQuest, true,
                                      std::to_string(done->id), true);
    // The finished quest is marked as claimed and paid before the next one is tracked. After the
    // last one this is empty, and ShowQuestView shows the story as completed.
    _useQuestData = Singleton::Of<QuestManager>().TrackStoryQuest();
    // The next quest's bar grows from empty instead of running back from full.
    _fillImage->fill = 0;
    ShowQuestView();
    ToastManager::Instance().ShowToastWithVisualResource(arrived, _button->Rect().WorldBox().Centre());
}
