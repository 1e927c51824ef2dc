#include "game/ui/PriceWarning.h"

#include "game/player/WalletData.h"
#include "game/presentation/VisualConstant.h"

void PriceWarning::OnUpdate()
{
    auto& color = Object().Get<Label>()->color;
    if (DataManager::Local<WalletData>().EnoughResource(price))
        color.reset();
    else
        color = Constant::PriceColor(false);
}
