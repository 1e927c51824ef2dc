/*
 * Asks for a rating and stores the outcome in the wallet data, where one state number stands for
 * skipped, postponed or done.
 */
#include "game/ui/RateUsModal.h"

#include "game/player/OfferConstant.h"
#include "game/player/WalletData.h"
#include "game/ui/StorePage.h"

namespace
{
WalletData& Progress()
{
    return DataManager::Local<WalletData>();
}
}

Task<> RateUsModal::Initialize(std::shared_ptr<ModalData>)
{
    for (auto& animator : _imageSpriteAnimators)
        animator->Play(1);
    _buttonLater->tapped.Add([this] { OnLater(); });
    _buttonRateNow->tapped.Add([this] { OnRateNow(); });
    // Stored on opening, so closing without a button leaves the skip state behind.
    Progress().SetRateUsState(Constant::RATE_US_SKIP);
    return {};
}

void RateUsModal::OnRateNow()
{
    if (std::exchange(_isAnswered, true))
        return;
    StorePage::RequestReview().Forget();
    Progress().SetRateUsState(Constant::RATE_US_DONE);
    Close(true);
}

void RateUsModal::OnLater()
{
    if (std::exchange(_isAnswered, true))
        return;
    // Counts on from the state stored on opening, which gives RATE_US_SKIP + 1.
    Progress().SetRateUsState(Progress().RateUsState() + 1);
    Close(true);
}
