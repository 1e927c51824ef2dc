/*
 * Shows a pack seller at the wayside and opens the pack's window when the player uses the panel.
 * CanShow is asked once, in Init.
 */
#include "game/gameplay/gates/NPCPackGate.h"

#include "game/player/HeroesData.h"
#include "game/ui/SaleByNPCModalData.h"
#include "game/ui/WindowIds.h"

void NPCPackGate::Init(const std::string&)
{
    InitUnlockPanel();
    Object().SetActive(CanShow());
}

bool OwnHeroNPCPackGate::CanShow() const
{
    return !DataManager::Local<HeroesData>().HasHeroFragment(heroId);
}

void OwnHeroNPCPackGate::OnClickUnlockButtonActionCallback()
{
    auto pack = DataManager::Config().Find<NpcPackConfig>(packId);
    // An id without a row in the table opens nothing. The callback given to the window hides the
    // seller.
    if (pack)
        OpenWindow(ModalId::NPC_PACK,
                   std::make_shared<SaleByNPCModalData>(*pack, [this] { Object().SetActive(false); }))
            .Forget();
}
