#include "game/modes/TutorialBossPosition.h"

#include "game/core/Listen.h"
#include "game/entities/CharacterModel.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/CameraSequences.h"
#include "game/modes/ModeConstant.h"
#include "game/modes/TutorialMessages.h"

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

// He may have followed the team to anywhere. There he stays, under his name.
void TutorialBossPosition::FindBoss()
{
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        if (enemy->GetEntityType() == EntityType::Boss)
        {
            enemy->UpdateState(CharacterState::StandStill);
            Object().SetPosition(enemy->CenterPosition());
        }
}
