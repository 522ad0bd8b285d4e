#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _TABLE_SEASONPASS;

/// Widget that shows one reward of a season pass step, free or premium, and lets the player claim it.
class SeasonRewardItemSub : public Component
{
public:
    Ref<IconSlot> slotIcon;
    Ref<Sprite> objCheck;  // claimed
    Ref<Sprite> objLock;   // the player does not own the pass
    Ref<Button> btnReward; // covers the whole widget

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

/// List item of a season pass step.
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

/// Panel with the steps of the current season pass and their rewards.
class UISeasonReward : public UIInternalBase
{
public:
    Ref<Label> labelStep; // current step
    Ref<ProgressBar> sliderPoint;
    Ref<Label> labelCurPoint, labelMaxPoint, labelTime; // last one: end of the season
    Ref<Table> uiTable;
    Template<SeasonRewardItem> item;
    std::vector<Ref<SeasonRewardItem>> ItemList;
    Ref<Label> labelNotice; // advantages of the pass
    Ref<Button> btnOrder, btnRoyalOrder;

    /// Recreates the list items of the season pass steps.
    void SetData();
    void UpdateData();

    void OnOrder();
    void OnRoyalOrder() { OnOrder(); }

    LAYOUT_FIELDS(labelStep, sliderPoint, labelCurPoint, labelMaxPoint, labelTime, uiTable, item, labelNotice, btnOrder,
                  btnRoyalOrder)
    LAYOUT_HANDLERS(On(btnOrder, OnOrder), On(btnRoyalOrder, OnRoyalOrder))
};
