#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _TABLE_SEASONPASS;

/// A reward of a step: that for everybody, or that for those who have the pass.
class SeasonRewardItemSub : public Component
{
public:
    Ref<IconSlot> slotIcon;
    Ref<Sprite> objCheck;  // the player has taken it
    Ref<Sprite> objLock;   // he has no pass
    Ref<Button> btnReward; // over all of it

    void SetData(const _TABLE_SEASONPASS& step, bool premium);
    void UpdateState();
    void OnbtnReward();

    LAYOUT_FIELDS(slotIcon, objCheck, objLock, btnReward)
    LAYOUT_HANDLERS(On(btnReward, OnbtnReward))

private:
    bool IsLocked() const;

    const _TABLE_SEASONPASS* tbl_ = nullptr;
    bool nPremium = false;
};

/// A step.
class SeasonRewardItem : public Component
{
public:
    Ref<Label> labelText, labelPoint;
    Ref<SeasonRewardItemSub> NormalItem, PremiumItem;
    Ref<GameObject> reached;

    void SetData(const _TABLE_SEASONPASS& step);
    void UpdateState();

    LAYOUT_FIELDS(labelText, labelPoint, NormalItem, PremiumItem, reached)

private:
    const _TABLE_SEASONPASS* tbl_ = nullptr;
};

/// The way through the season, with the rewards of its steps.
class UISeasonReward : public UIInternalBase
{
public:
    Ref<Label> labelStep; // the one that he is at
    Ref<ProgressBar> sliderPoint;
    Ref<Label> labelCurPoint, labelMaxPoint, labelTime; // the last one: when the season ends
    Ref<Table> uiTable;
    Template<SeasonRewardItem> item;
    std::vector<Ref<SeasonRewardItem>> ItemList;
    Ref<Label> labelNotice; // what the pass is good for
    Ref<Button> btnOrder, btnRoyalOrder;

    /// All steps anew.
    void SetData();
    void UpdateData();

    void OnOrder();
    void OnRoyalOrder() { OnOrder(); }

    LAYOUT_FIELDS(labelStep, sliderPoint, labelCurPoint, labelMaxPoint, labelTime, uiTable, item, labelNotice, btnOrder,
                  btnRoyalOrder)
    LAYOUT_HANDLERS(On(btnOrder, OnOrder), On(btnRoyalOrder, OnRoyalOrder))
};
