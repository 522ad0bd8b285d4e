#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Toggle.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _TABLE_ATTEND;

/// Rest reward that the player can choose. Rest rewards are for time away from the game.
class UIAttendRestItem : public UIInternalBase
{
public:
    const _TABLE_ATTEND* tblAttend = nullptr;
    int32_t costCount = 0;   // number of portions that the player's rest points pay for
    int32_t rewardCount = 0; // quantity in all portions, at least in one

    void SetData(const _TABLE_ATTEND& tblAttend, Callback<void(const Ref<UIAttendRestItem>&)> ret);
    void OnClick();
    void Click();

    Ref<IconSlot> iconSlot;
    Ref<Toggle> toggleClick;

    LAYOUT_FIELDS(iconSlot, toggleClick)
    LAYOUT_HANDLERS(On(toggleClick, OnClick))

private:
    Callback<void(const Ref<UIAttendRestItem>&)> ret;
};
LAYOUT_COMPILED_ONCE(UIAttendRestItem)

/// Panel of the rest rewards, which grow with the time away from the game.
class UIAttendRestReward : public UIInternalBase
{
public:
    void Opening() override;
    void SetData();
    void OnClickReward() { SendReqReward(selectItem, 0); }
    /// Handles a tap on the button that claims a multiple of the selected reward for rubies.
    void OnClickRewardMultiple() { SendReqReward(selectItem, 1); }
    void SendReqReward(const Ref<UIAttendRestItem>& item, int32_t multiple);

    Ref<ProgressBar> sliderPoint;
    Ref<Label> labelPoint;
    std::array<Ref<UIAttendRestItem>, 3> uiAttendRestItem;
    Ref<Button> buttonReward;
    Ref<Label> labelCost;
    Ref<Button> buttonRewardMultiple;
    Ref<Label> labelMultiple, labelCostMultiple, labelCostRuby;

    LAYOUT_FIELDS(sliderPoint, labelPoint, uiAttendRestItem, buttonReward, labelCost, buttonRewardMultiple,
                  labelMultiple, labelCostMultiple, labelCostRuby)
    LAYOUT_HANDLERS(On(buttonReward, OnClickReward), On(buttonRewardMultiple, OnClickRewardMultiple))

private:
    void Select(const Ref<UIAttendRestItem>& item);
    void Request(int32_t id, int32_t multiple);

    Ref<UIAttendRestItem> selectItem;
    bool waitResponse = false;
};
LAYOUT_COMPILED_ONCE(UIAttendRestReward)
