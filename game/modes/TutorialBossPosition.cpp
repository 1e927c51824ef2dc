/*
 * When the dialog TUTORIAL_ID_8 is to be shown, brings the boss into the open, sends the camera to
 * him and then shows his notice. The object itself is the camera's target: FindBoss moves it to
 * where the boss will end up, so it must run before the position is read. Without a boss the
 * object stays, and the camera goes to its old place.
 */
#include "game/modes/TutorialBossPosition.h"

#include "engine/drawing/Tween.h"
#include "game/core/Listen.h"
#include "game/entities/CharacterModel.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/CameraSequences.h"
#include "game/modes/ModeConstant.h"
#include "game/modes/TutorialMessages.h"

namespace
{
constexpr float FLOATS = 1.2f;  // seconds in which the boss moves into the open
}

void TutorialBossPosition::OnCreated()
{
    Listen<TutorialDialogTriggeredMessage>(*this,
                                           [this](auto& message)
                                           {
                                               if (message.Id != Constant::TUTORIAL_ID_8 ||
                                                   message.TutorialDialogTriggerType != TutorialTriggerType::ShowDialog)
                                                   return;
                                               FindBoss();
                                               CameraSequences::Instance()
                                                   .GoToPosition(Object().Position(),
                                                                 [this] { _toastBoss->SetActive(true); })
                                                   .Forget();
                                           });
}

// The boss may have followed the team anywhere, behind trees or into the fog. He floats to the nearest open place and
// stays there, with his name over him.
void TutorialBossPosition::FindBoss()
{
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        if (enemy->GetEntityType() == EntityType::Boss)
        {
            enemy->UpdateState(CharacterState::StandStill);
            // The area is centred on this object, and clamping gives its point nearest to the
            // boss. With the object at (10, 10) and _open (4, 2) it spans (8, 9) to (12, 11); a
            // boss at (15, 10) gets the way (-3, 0), and one already inside gets (0, 0).
            Vec2 from = enemy->position, least = Object().Position() - _open / 2, most = least + _open;
            Vec2 way = Vec2{std::clamp(from.x, least.x, most.x), std::clamp(from.y, least.y, most.y)} - from;
            Object().SetPosition(enemy->CenterPosition() + way);
            // Captures copies, because the tween runs on after this method has returned.
            Tweens::Value(Object(), 0, 1, FLOATS, [=](float share) { enemy->position = from + way * share; })
                .SetEase(Ease::InOutSine)
                .SetUnscaled();
        }
}
