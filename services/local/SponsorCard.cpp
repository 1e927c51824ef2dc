#include "services/local/SponsorCard.h"

#include "engine/app/Time.h"
#include "engine/content/Templates.h"
#include "services/local/LocalServices.h"

void SponsorCard::OnCreated()
{
    if (_close)
        _close->tapped.Add([this] { End(false); });
}

// The game may stand still behind it.
void SponsorCard::OnUpdate()
{
    _passed += Time::UnscaledDelta();
    if (_bar)
        _bar->fill = std::clamp(float(_passed / _seconds), 0.0f, 1.0f);
    if (_countdown)
        _countdown->SetText(Localization::Text("Sponsor", "countdown",
                                               {std::to_string(int(std::ceil(std::max(_seconds - _passed, 0.0))))}));
    if (_passed >= _seconds)
        End(true);
}

void SponsorCard::End(bool wasWatched)
{
    if (std::exchange(_hasEnded, true))
        return;
    Object().SetActive(false);
    Object().Destroy();
    if (Ended)
        Ended(wasWatched);
}

namespace
{
class LocalRewardedAds : public RewardedAds
{
public:
    void SetPrivacy(Privacy) override {}
    void Initialize(const std::string&) override { Initialized.Raise(); }
    void SetUserId(const std::string&) override {}
    void Load(const std::string&) override
    {
        _isReady = true;
        Loaded.Raise();
    }
    bool IsReady(const std::string&) override { return _isReady; }

    void Show(const std::string&, const std::string& placement) override
    {
        _isReady = false;
        SponsorCard* card = nullptr;
        try
        {
            card = Templates::Instantiate("sponsor_card").Get<SponsorCard>();
        }
        catch (const AssetError& error)
        {
            Log::Error("{}", error.what());
        }
        if (!card)
            return DisplayFailed.Raise();
        card->Ended = [this, placement](bool wasWatched)
        {
            if (wasWatched)
                Rewarded.Raise({"local", placement, 0});
            Hidden.Raise();
        };
        Displayed.Raise();
    }

private:
    bool _isReady = false;
};
}

std::unique_ptr<RewardedAds> LocalServices::MakeRewardedAds()
{
    return std::make_unique<LocalRewardedAds>();
}
