#pragma once

#include "engine/Layout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIScrollView.h"
#include "ui/UIReposition.h"

class UIItemInfoNew;
struct _ITEM_DATA;
struct _TABLE_ITEM;

/// What there is to know of an item that is not worn: a part of UIItemInfoNew, or by itself.
class ItemInfoUse : public Component
{
public:
    /// Of the panel that it belongs to.
    void SetItemInfo(const Ref<UIItemInfoNew>& panel);
    /// Without a panel.
    void SetTable(const _TABLE_ITEM* row) { tbl = row; }
    /// Shows itself, unless there is no row.
    void SetData();
    void Clear();
    void UpdateButtonLock();
    void OnItemLockOn();
    void OnItemLockOff();

    Opt<UIScrollView> panel; // around its texts
    Opt<Label> labelType, labelClass;
    Opt<GameObject> goNeedLevel, goNeedGrade, goDayCount;
    Opt<Label> labelNeedLevel, labelNeedGrade, labelDayCount;
    Opt<Label> labelDescription, labelTime;
    Opt<GameObject> goLeftButton; // only for the player's own items
    Opt<Button> buttonLockOn, buttonLockOff;
    Opt<UIReposition> uiReposition;

    LAYOUT_FIELDS(panel, labelType, labelClass, goNeedLevel, goNeedGrade, goDayCount, labelNeedLevel, labelNeedGrade,
                  labelDayCount, labelDescription, labelTime, goLeftButton, buttonLockOn, buttonLockOff, uiReposition)
    LAYOUT_HANDLERS(On(buttonLockOn, OnItemLockOn), On(buttonLockOff, OnItemLockOff))

protected:
    void disabled() override;

private:
    void ShowSkill();
    void ShowNeedLevel(int32_t level);
    void ShowItem();
    void Invoke_ExpireTime();
    void LockChange(bool lock);

    Ref<UIItemInfoNew> itemInfo;
    const _TABLE_ITEM* tbl = nullptr;
};
