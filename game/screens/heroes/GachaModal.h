#pragma once

#include "engine/app/Input.h"
#include "engine/drawing/AutoTween.h"
#include "game/core/Messenger.h"
#include "game/screens/heroes/CardHeroGacha.h"
#include "game/screens/heroes/HeroGacha.h"
#include "game/ui/CustomToggle.h"
#include "game/ui/Modal.h"
#include "game/ui/TimeRemainElement.h"

struct GameStateChangedMessage;

// A way to recruit: once, or several times at once.
struct ToggleGacha
{
    std::string idToggle;  // id of the way's row in the table
    Ref<CustomToggle> toggle;
    FIELDS(idToggle, toggle)
};

// The pub's look at one of its levels.
struct LevelGachaUI
{
    int32_t idLevelGacha = 0;
    Color colorSlider, colorBGSlider;
    SpriteRef iconLevelGacha;
    FIELDS(idLevelGacha, colorSlider, colorBGSlider, iconLevelGacha)
};

// The pub: three guests, one of whom joins the player for a price. While an animation runs, no button works. A tap ends
// the draw.
class GachaModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    Task<> Cleanup() override;

    // Brings new guests. While an animation runs they have to wait for the end of a recruitment, or until the window
    // opens again.
    void Refresh();

    FIELDS_OF(Modal, _recruitButton, _recruitPriceIcon, _recruitPriceText, _rerollButton, _rerollPriceIcon,
              _rerollPriceText, _discountText, _closeRerollButton, _refreshButton, _refreshGreyEffect, _descriptionText,
              _cards, _toggleContainer, _toggles, _levelIconButton, _levelIcon, _levelText, _levelSlider,
              _levelSliderBackground, _levelCountText, _levelDescription, _levelDescriptionText, _timeRemain,
              _blockObject, _figureParent, _figure, _guests, _guestColors, _cheatShowIdHero,
              _listObjectAnimateOnRecruit, _animationCurve, _levelGachas)

protected:
    void OnClose() override;
    void OnApplicationQuit() override;

private:
    void InitButtons();
    void InitToggles();
    void LoadToggleByIndex(size_t index);
    void ShowButtonRecruitReroll(bool isReroll);
    void InitUIPriceReroll();
    void UpdateLevelGacha();
    void DisplayTimeRefresh();
    void OnClickRefreshButton();
    void OnClickCheatShowIdHero();
    void OnGameStateChanged(const GameStateChangedMessage& message);
    void TellOfFirstRecruit();
    const ResourceGachaHeroItem& Way() const { return *_ways[_way]; }
    int32_t RewardScale() const { return int32_t(Way().rewardRatioScale); }

    // Explains the player's very first recruitment.
    void RunTutorial();
    void EndTutorial();

    // Animations

    Task<> WelcomeGuests();
    bool IsBlocked() const { return _blockObject->IsActive(); }
    auto Block()  // until the returned object goes out of scope
    {
        _blockObject->SetActive(true);
        return AtEnd{[block = _blockObject]
                     {
                         if (block)
                             block->SetActive(false);
                     }};
    }
    CancelToken Show() const { return CancelToken::Either(Life(), _show.Token()); }

    // Recruiting

    static constexpr float COME_BACK_TIME = 0.2f;  // seconds
    void OnClickRecruit();
    void OnClickReroll();
    Task<> Recruit(ResourceData price, bool isRerolling);
    Task<> VisualRecruit(size_t target);
    Task<> RollAsync(size_t target);
    void Highlight(size_t index);
    void ObjectAnimateOnRecruit(bool isOnRecruit, float duration);
    void CompleteRecruit();

    Ref<Button> _recruitButton, _rerollButton, _closeRerollButton, _refreshButton, _levelIconButton, _cheatShowIdHero;
    Ref<Image> _recruitPriceIcon, _rerollPriceIcon, _levelIcon, _levelSlider, _levelSliderBackground;
    Ref<NumberCounter> _recruitPriceText;
    Ref<Label> _rerollPriceText, _discountText, _descriptionText, _levelText, _levelCountText, _levelDescriptionText;
    Ref<GreyOut> _refreshGreyEffect;
    std::vector<Ref<CardHeroGacha>> _cards;
    Ref<SceneObject> _toggleContainer, _levelDescription, _blockObject;
    std::vector<ToggleGacha> _toggles;
    std::vector<LevelGachaUI> _levelGachas;  // by level
    Ref<TimeRemainElement> _timeRemain;
    Ref<SceneObject> _figureParent;  // shows how new guests come in, for as long as the tween of _figure takes
    Ref<AutoTween> _figure;
    std::vector<Ref<SceneObject>> _guests;
    std::vector<Color> _guestColors;                              // by rarity
    std::vector<Ref<RectTransform>> _listObjectAnimateOnRecruit;  // elements that move aside during a recruitment
    std::vector<Vec2> _placesOfObjects;
    Curve _animationCurve;  // how fast the light moves during a draw, in cards a frame

    std::vector<RowRef<ResourceGachaHeroItem>> _ways;  // in the order of the toggles
    size_t _way = 0;                                   // index of the chosen one
    int64_t _lastValueRecruitResourceRequiredText = 0;
    RowRef<GachaRarityConfigItem> _currentGachaRarityConfigItem;
    Tween _levelFilling;
    int32_t _lastRecruit = 0;  // recruitments that TellOfFirstRecruit has seen

    std::optional<HeroRecruit> _recruit;  // the recruitment that is running
    bool _isShowingTut = false;           // the first recruitment is being explained
    bool _isGoodMoment = false;           // to ask the player for a review when the window closes
    CancelSource _show;                   // ends the running animations
    MessageRegistry _gameStateChangedMessageRegistry;
};
