#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _TABLE_Quest;

/// A gift for so many quests of the day or of the week, or for so many zones of a chapter.
class UIQuestRewardItem : public UIInternalBase
{
public:
    int32_t _clearCount = 0; // so many are needed
    int32_t QuestID() const { return _quiestid; }

    /// The callback hears how many of them there are, for the bar that it stands at.
    void SetData(const _TABLE_Quest& row, const Callback<void(int32_t)>& callback);
    /// Over the place of a bar where so many of all are done. It keeps its height.
    void PlaceOn(const Ref<Widget>& bar, int32_t all);
    /// What the own character gets of a row of rewards, or the item of that number itself.
    static int32_t ItemOf(int32_t rewardID);
    /// The player takes it.
    void OnbtnRecive();

    Ref<IconSlot> _icon;
    Ref<Label> _textCount;
    Ref<Button> _btnRecive;
    Ref<GameObject> _complete; // he has it

    LAYOUT_FIELDS(_icon, _textCount, _btnRecive, _complete)
    LAYOUT_HANDLERS(On(_btnRecive, OnbtnRecive))

private:
    static int32_t GetMainCont(const _TABLE_Quest& row);
    void ShowState();
    static void Taken(int32_t questID);

    int32_t _quiestid = 0;
    bool bReward = false; // he can take it
};
LAYOUT_COMPILED_ONCE(UIQuestRewardItem)
