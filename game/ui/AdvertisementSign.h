#pragma once

#include "engine/interface/Label.h"

// The picture on all that an advertisement pays for: a film, or a present for players who have bought themselves free
// of them.
//
//     Image sprite=Interface[ad]
//     AdvertisementSign
class AdvertisementSign : public Component
{
public:
    FIELDS_OF(Component, _word)

protected:
    void OnCreated() override;
    void OnEnabled() override { Show(); }

private:
    void Show();

    Ref<Label> _word;  // that asks him to watch; may be absent
};
