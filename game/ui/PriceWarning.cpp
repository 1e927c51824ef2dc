/*
 * Fills an icon and a label with a price, then leaves a PriceWarning on the label's object that
 * compares the price with the wallet at every update.
 */
#include "game/ui/PriceWarning.h"

#include "game/player/WalletData.h"
#include "game/presentation/VisualConstant.h"
#include "game/ui/ResourceIcons.h"

void ShowPrice(const ResourceData& price, Image& icon, Label& amount)
{
    icon.SetSprite(ResourceIcons::Of(price));
    amount.SetText(std::to_string(price.resourceNumber));
    // Reuses the component on a second call, so a label shown with a new price is checked against
    // that one.
    amount.Object().GetOrAdd<PriceWarning>().price = price;
}

void PriceWarning::OnUpdate()
{
    auto& color = Object().Get<Label>()->color;
    if (DataManager::Local<WalletData>().EnoughResource(price))
        color.reset();
    else
        color = Constant::PriceColor(false);
}
