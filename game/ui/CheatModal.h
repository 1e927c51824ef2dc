#pragma once

#include "game/core/Messenger.h"
#include "game/player/ServiceMessages.h"
#include "game/ui/Sheet.h"

// What testers find under the mat: it changes the player's progress at once. Only a tester's gift code shows the way
// in, until the scene ends.
class CheatModal : public SheetContainerModal<>
{
    std::vector<std::string> SheetDictionary() const override
    {
        return {"prefab_sheet_cheat_resource", "prefab_sheet_cheat_hero_fragment", "prefab_sheet_cheat_reset_data",
                "prefab_sheet_cheat_hero_slot", "prefab_sheet_cheat_quest"};
    }
};

class CheatObject : public Component
{
public:
    FIELDS_OF(Component, _cheatObject)

protected:
    void OnCreated() override
    {
        _cheatObject->SetActive(false);
        _changeByGiftCodeRegistry = Messenger::Subscribe<EnableCheatCodeMessage>(
            *this, [this](auto& message) { _cheatObject->SetActive(message.IsEnable); });
    }

private:
    Ref<SceneObject> _cheatObject;
    MessageRegistry _changeByGiftCodeRegistry;
};
