#include "game/ui/RateUsModal.h"

#include "game/player/OfferConstant.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/PlayerService.h"
#include "game/ui/StorePage.h"

namespace
{
int32_t& State()
{
    return Singleton::Of<PlayerService>().Player.BasicInfo->RatUsState;
}

void Save()
{
    Singleton::Of<PlayerService>().Save(false, false).Forget();
}
}

Task<> RateUsModal::Initialize(std::shared_ptr<ModalData>)
{
    for (auto& animator : _imageSpriteAnimators)
        animator->Play(1);
    _buttonLater->tapped.Add([this] { OnLater(); });
    _buttonRateNow->tapped.Add([this] { OnRateNow(); });
    State() = Constant::RATE_US_SKIP;
    Save();
    return {};
}

void RateUsModal::OnRateNow()
{
    if (std::exchange(_isAnswered, true))
        return;
    StorePage::RequestReview().Forget();
    State() = Constant::RATE_US_DONE;
    Save();
    Close(true);
}

void RateUsModal::OnLater()
{
    if (std::exchange(_isAnswered, true))
        return;
    State()++;
    Save();
    Close(true);
}
