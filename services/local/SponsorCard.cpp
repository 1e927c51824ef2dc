/*
 * Shows a card with a countdown in place of a rewarded advertisement. Show creates the card from a
 * template and puts a callback into Ended; the card calls it with true when its time is up, or
 * with false when it is closed or destroyed early. The callback then raises Rewarded, if the card
 * was watched, and Hidden.
 */
#include "services/local/SponsorCard.h"

#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "engine/content/Templates.h"
#include "services/local/LocalServices.h"

void SponsorCard::OnCreated()
{
    if (_close)
        _close->tapped.Add([this] { End(false); });
}

// The countdown uses real time, since the game may be paused behind the card.
void SponsorCard::OnUpdate()
{
    // Escape closes the card one frame late: other components that see the key must still find the card open.
    if (std::exchange(_isBackKeyPressed, Input::WentDown(Key::Escape)))
        return End(false);
    _passed += Time::UnscaledDelta();
    if (_bar)
        _bar->fill = std::clamp(float(_passed / _seconds), 0.0f, 1.0f);
    // Rounds up: with 5 seconds and 0.2 passed it shows 5, and 0 appears only when the time is up.
    if (_countdown)
        _countdown->SetText(Localization::Text("Sponsor", "countdown",
                                               {std::to_string(int(std::ceil(std::max(_seconds - _passed, 0.0))))}));
    if (_passed >= _seconds)
        End(true);
}

// The card's scene may end before the card does.
void SponsorCard::OnDestroyed()
{
    Tell(false);
}

void SponsorCard::End(bool wasWatched)
{
    Object().SetActive(false);
    Object().Destroy();
    Tell(wasWatched);
}

void SponsorCard::Tell(bool wasWatched)
{
    // Takes the callback out before calling it. So when End has told the result, the later call
    // from OnDestroyed finds nothing and can't report the card a second time.
    if (auto ended = std::exchange(Ended, nullptr))
        ended(wasWatched);
}

namespace
{
class LocalRewardedAds : public RewardedAds
{
public:
    ~LocalRewardedAds() override
    {
        // The callback holds a pointer to this object, and the card may outlive it.
        if (_card)
            _card->Ended = nullptr;
    }

    void SetPrivacy(Privacy) override {}
    void Initialize(const std::string&) override { Initialized.Raise(); }
    void SetUserId(const std::string&) override {}
    void Load(const std::string&) override
    {
        _isReady = true;
        // Raised inside the call, as Initialized is, so listeners must be added before Load is
        // called.
        Loaded.Raise();
    }
    bool IsReady(const std::string&) override { return _isReady; }

    void Show(const std::string&, const std::string& placement) override
    {
        // One Load serves one Show, even if the card then fails to appear.
        _isReady = false;
        try
        {
            _card = Templates::Instantiate("sponsor_card").Get<SponsorCard>();
        }
        catch (const AssetError& error)
        {
            Log::Error("{}", error.what());
        }
        if (!_card)
            return DisplayFailed.Raise();
        _card->Ended = [this, placement](bool wasWatched)
        {
            // The reward comes before Hidden, so whoever waits for Hidden already knows of it.
            if (wasWatched)
                Rewarded.Raise({"local", placement, 0});
            Hidden.Raise();
        };
        Displayed.Raise();
    }

private:
    bool _isReady = false;
    Ref<SponsorCard> _card;
};
}

std::unique_ptr<RewardedAds> LocalServices::MakeRewardedAds()
{
    return std::make_unique<LocalRewardedAds>();
}
