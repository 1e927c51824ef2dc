#include "game/gameplay/gates/NPCPackGate.h"

#include "game/config/WorldTables.h"
#include "game/player/HeroesData.h"
#include "game/screens/shop/SaleByNPCModal.h"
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
    if (pack)
        OpenWindow(ModalId::NPC_PACK,
                   std::make_shared<SaleByNPCModalData>(*pack, [this] { Object().SetActive(false); }))
            .Forget();
}
