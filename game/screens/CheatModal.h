#pragma once

#include "game/core/Listen.h"
#include "game/player/ServiceMessages.h"
#include "game/ui/Sheet.h"

// The testers' menu, which changes the player's progress at once. The way to it appears after a tester's gift code,
// until the game ends.
class CheatModal : public SheetContainerModal<>
{
    std::vector<std::string> SheetDictionary() const override
    {
        return {"prefab_sheet_cheat_resource", "prefab_sheet_cheat_hero_fragment", "prefab_sheet_cheat_reset_data",
                "prefab_sheet_cheat_hero_slot", "prefab_sheet_cheat_quest"};
    }
};

// Shows an object only to testers.
class CheatObject : public Component
{
public:
    FIELDS_OF(Component, _cheatObject)

protected:
    void OnCreated() override
    {
        _cheatObject->SetActive(s_isTester);
        Listen<EnableCheatCodeMessage>(*this,
                                       [this](auto& message)
                                       {
                                           s_isTester = message.IsEnable;
                                           _cheatObject->SetActive(message.IsEnable);
                                       });
    }

private:
    static inline bool s_isTester = false;  // static, so that it also holds in the next scenes

    Ref<SceneObject> _cheatObject;
};
