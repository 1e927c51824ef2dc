#pragma once

#include "engine/interface/Label.h"

// The picture on everything that an advertisement pays for. It becomes a present for players who have bought themselves
// free of advertisements.
//
//     Image sprite=Interface[ad]
//     AdvertisementSign
class AdvertisementSign : public Component
{
public:
    static bool Costs();  // whether the player has to watch one

    FIELDS_OF(Component, _word)

protected:
    void OnCreated() override;
    void OnEnabled() override { Show(); }

private:
    void Show();

    Ref<Label> _word;  // asks the player to watch; may be absent
};
