#pragma once

#include "engine/Layout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIScrollView.h"
#include "ui/UIReposition.h"

class UIItemInfoNew;
struct _ITEM_DATA;
struct _TABLE_ITEM;

/// Body of the item panel (UIItemInfoNew) for items that ItemInfoEquip does not show, such as potions and books. Also used
/// without that panel.
class ItemInfoUse : public Component
{
public:
    /// Sets the item panel that contains this body, and takes over the panel's current item.
    void SetItemInfo(const Ref<UIItemInfoNew>& panel);
    /// Sets the item to show, for use without an item panel.
    void SetTable(const _TABLE_ITEM* row) { tbl = row; }
    /// Shows the item. Does nothing if none is set.
    void SetData();
    void Clear();
    void UpdateButtonLock();
    void OnItemLockOn();
    void OnItemLockOff();

    Opt<UIScrollView> panel; // contains the texts
    Opt<Label> labelType, labelClass;
    Opt<GameObject> goNeedLevel, goNeedGrade, goDayCount;
    Opt<Label> labelNeedLevel, labelNeedGrade, labelDayCount;
    Opt<Label> labelDescription, labelTime;
    Opt<GameObject> goLeftButton; // for the player's own items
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
