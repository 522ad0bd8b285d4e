#pragma once

#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "net/protocol/records/Items.h"
#include "packets/Covered.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

#include <array>
#include <vector>

/// List item for a quest scroll. A quest scroll is an inventory item that starts a quest.
class UISubQuestItem : public Component
{
public:
    Held<_ITEM_DATA> itemData;
    /// Receives the item after a tap on it, and whether the tap selects the item (true) or deselects it. Dimmed items ignore
    /// taps.
    Callback<void(const Ref<UISubQuestItem>&, bool)> funcselect;

    void SetQuestItemIcon(const Held<_ITEM_DATA>& item);
    /// Dims the scroll, and ignores taps on it, if it cannot be selected now. `chosenKind`: kind of the scrolls that are
    /// already selected, or 0.
    void SetBlockItem(int32_t chosenKind);
    int32_t Kind() const;
    /// Shows the position in the selected sequence; 0: not selected.
    void SetSelectLabel(int32_t number);
    void OnClickSelect();

    Ref<Button> goSubQuestItem; // touch area
    Ref<Sprite> spriteIcon;
    Ref<Label> labelName, labelLevel, labelCount;
    Ref<Sprite> spriteGrade;
    Ref<GameObject> goCheck;
    Ref<Label> labelSelectSeq;

    LAYOUT_FIELDS(goSubQuestItem, spriteIcon, labelName, labelLevel, labelCount, spriteGrade, goCheck, labelSelectSeq)
    LAYOUT_HANDLERS(On(goSubQuestItem, OnClickSelect))

private:
    const struct _TABLE_ITEM* tblItem = nullptr;
    bool isBlock = false;
};

/// Panel with the details of the current quest from a quest scroll.
class UISubQuestInfo : public Component
{
public:
    void SetData();

    Ref<GameObject> goContent, goNoMessage; // only one of them is visible
    Ref<Label> labelContent, labelContentValue, labelLevel;
    std::array<Ref<IconSlot>, 2> slotReward;
    std::array<Ref<Label>, 2> labelRewardValue;
    Ref<IconSlot> slotAddReward;

    LAYOUT_FIELDS(goContent, goNoMessage, labelContent, labelContentValue, labelLevel, slotReward, labelRewardValue,
                  slotAddReward)
};

/// Tab of the quest scrolls. Starts one scroll, or several in sequence.
class UISubQuest : public UIInternalBase
{
public:
    /// Starts the quest of a scroll. If another quest from a scroll is active, the player must first agree to replace it.
    void InvenSubQuestRun(const Held<_ITEM_DATA>& item, Action actionStarted);
    /// Starts the next scroll of the sequence. If none is left and the player is in the quest dungeon, asks whether to leave
    /// it.
    void CheckSequence();
    void ResetButtonEnableCheck();
    /// Shows how much of the daily limit for scrolls is left.
    void ShowTodayCount();

    Ref<Table> uiTable;
    Template<UISubQuestItem> questItem;
    Ref<GameObject> goNoMessage; // visible without scrolls
    Ref<UISubQuestInfo> questInfo;
    Ref<Label> labelTip;
    Ref<Label> labelTodayCount;
    Ref<Button> btnQuestStart, btnSequenceStart, btnResetCount;

    void OnQuestStart();
    void OnSequenceStart();
    void OnResetCount();

    LAYOUT_FIELDS(uiTable, questItem, goNoMessage, questInfo, labelTip, labelTodayCount, btnQuestStart,
                  btnSequenceStart, btnResetCount)
    LAYOUT_HANDLERS(On(btnQuestStart, OnQuestStart), On(btnSequenceStart, OnSequenceStart),
                    On(btnResetCount, OnResetCount))

protected:
    void Opening() override;

private:
    void SetData();
    void Select(const Ref<UISubQuestItem>& row, bool isSelected);
    void ShowSelection();

    void QuestStart();
    void QuestRun();
    void AskToReplace(Action action);
    static void Send_ReqQuestItem(const Held<_ITEM_DATA>& item, Action action);

    std::vector<Ref<UISubQuestItem>> _selectItem; // in the order of selection
    std::vector<int32_t> _SequenceItem;           // serials of the remaining scrolls in the sequence
    inline static AwaitedReply beginning_;
};
LAYOUT_COMPILED_ONCE(UISubQuest)
