#pragma once

#include "engine/interface/ScrollView.h"
#include "game/screens/shop/BattlePassRowElement.h"
#include "game/ui/Modal.h"
#include "game/ui/TimeRemainElement.h"

// The season's ladder of rewards. Experience leads up, and gems can buy a step.
class BattlePassModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnTopAgain() override { Refresh(); }  // the player may have got a pass in the window above

    FIELDS_OF(Modal, _rowElement, _levelText, _levelBar, _experienceText, _banner, _timeRemainElement, _scrollContent,
              _scrollViewport, _rowElementLast, _payLevelObject, _payLevelButton, _payLevelCell, _activePremium,
              _activePremiumOther)

protected:
    void OnCreated() override;

private:
    void Init(int32_t dataId);
    void InitTime();
    void Refresh();
    void ScrollTo(size_t row);

    void ClaimFree(const BattlePassRewardData& reward, BattlePassRowElement& row);
    void ClaimPremium(const BattlePassRewardData& reward, BattlePassRowElement& row);
    void Claim(const BattlePassRewardData& step, const ResourceData& reward, std::vector<int32_t>& received,
               const char* track, BattlePassRowElement& row, Vec2 position);
    void PayLevelOnClick();
    void BuyLevel();
    void ActivePremiumClick();

    int64_t Level() const;  // may be above the last step
    int32_t ShownLevel() const;
    static PlayerBattlePass& Pass();

    std::string _rowElement;  // a template
    Ref<Label> _levelText, _experienceText;
    Ref<Image> _levelBar, _banner;
    Ref<TimeRemainElement> _timeRemainElement;
    Ref<RectTransform> _scrollContent;
    Ref<SceneObject> _scrollViewport;  // the rows' parent
    Ref<BattlePassRowElement> _rowElementLast;
    Ref<SceneObject> _payLevelObject;
    Ref<ReturnResourcesObj> _payLevelCell;
    Ref<Button> _payLevelButton, _activePremium, _activePremiumOther;

    BattlePassSeasonData _data;
    std::vector<Ref<BattlePassRowElement>> _allRowElement;  // all rows but the last one, which is always in view
};
