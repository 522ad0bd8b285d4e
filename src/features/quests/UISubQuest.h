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

/// A scroll that the player has.
class UISubQuestItem : public Component
{
public:
    Held<_ITEM_DATA> itemData;
    /// The player has chosen it, or no more.
    Callback<void(const Ref<UISubQuestItem>&, bool)> funcselect;

    void SetQuestItemIcon(const Held<_ITEM_DATA>& item);
    /// It fades where it cannot be chosen: together with scrolls of another kind, in the wrong zone, or too early.
    void SetBlockItem(int32_t chosenKind);
    int32_t Kind() const;
    /// Which one it will be; 0: it is not chosen.
    void SetSelectLabel(int32_t number);
    void OnClickSelect();

    Ref<Button> goSubQuestItem; // takes the touches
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

/// The quest that the last scroll has brought.
class UISubQuestInfo : public Component
{
public:
    void SetData();

    Ref<GameObject> goContent, goNoMessage; // one or the other
    Ref<Label> labelContent, labelContentValue, labelLevel;
    std::array<Ref<IconSlot>, 2> slotReward;
    std::array<Ref<Label>, 2> labelRewardValue;
    Ref<IconSlot> slotAddReward;

    LAYOUT_FIELDS(goContent, goNoMessage, labelContent, labelContentValue, labelLevel, slotReward, labelRewardValue,
                  slotAddReward)
};

/// The quests that scrolls bring: one at a time, or several scrolls one after the other.
class UISubQuest : public UIInternalBase
{
public:
    /// Begins that of a scroll; it asks first when another one runs.
    void InvenSubQuestRun(const Held<_ITEM_DATA>& item, Action actionStarted);
    /// The player has a reward: the next scroll that he has chosen begins.
    void CheckSequence();
    void ResetButtonEnableCheck();
    /// How many scrolls can still be used today.
    void ShowTodayCount();

    Ref<Table> uiTable;
    Template<UISubQuestItem> questItem;
    Ref<GameObject> goNoMessage; // there is none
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

    std::vector<Ref<UISubQuestItem>> _selectItem; // in their order
    std::vector<int32_t> _SequenceItem;           // the serials of those to come, one for each quest
    inline static AwaitedReply beginning_;
};
LAYOUT_COMPILED_ONCE(UISubQuest)
