#pragma once

#include "game/gameplay/gates/FogGate.h"
#include "game/gameplay/gates/SaveHeroGate.h"

// The gates of the first night. They have their own prices, and no quest counts them.

class TutorialFogGate : public FogGate
{
protected:
    RowRef<FogItem> GetFogItemInfo() const override;
    void UnlockMapFog() override;
};

// A captive who says thanks twice, and joins the team for that night only.
class TutorialSaveHeroGate : public SaveHeroGate
{
public:
    FIELDS_OF(SaveHeroGate, _dialogOnHeadFirst, _dialogOnHeadSecond, _delayDuration)

protected:
    RowRef<SaveHeroConfigItem> GetSaveHeroItemInfo() const override;
    Task<> CompleteUnlockedAnimationAsync() override;
    void SaveData() override {}

private:
    Ref<SceneObject> _dialogOnHeadFirst, _dialogOnHeadSecond;
    int32_t _delayDuration = 1000;  // milliseconds
};
