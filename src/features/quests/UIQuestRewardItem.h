#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _TABLE_Quest;

/// Widget with the reward for completing a number of daily quests, weekly quests, or zones of a chapter.
class UIQuestRewardItem : public UIInternalBase
{
public:
    int32_t _clearCount = 0; // required number
    int32_t QuestID() const { return _quiestid; }

    /// Shows a reward. `callback` receives how many quests or zones are completed, at most the required number.
    void SetData(const _TABLE_Quest& row, const Callback<void(int32_t)>& callback);
    /// Moves the item horizontally to the required number (`_clearCount`) on `bar`, a progress bar with the maximum `all`.
    void PlaceOn(const Ref<Widget>& bar, int32_t all);
    /// Returns the id of the item that the reward `rewardID` gives to the player's character. If the reward table has no such
    /// row, `rewardID` is itself an item id.
    static int32_t ItemOf(int32_t rewardID);
    /// Takes the reward if it is available. Otherwise, shows the tooltip of the reward.
    void OnbtnRecive();

    Ref<IconSlot> _icon;
    Ref<Label> _textCount;
    Ref<Button> _btnRecive;
    Ref<GameObject> _complete; // reward taken

    LAYOUT_FIELDS(_icon, _textCount, _btnRecive, _complete)
    LAYOUT_HANDLERS(On(_btnRecive, OnbtnRecive))

private:
    static int32_t GetMainCont(const _TABLE_Quest& row);
    void ShowState();
    static void Taken(int32_t questID);

    int32_t _quiestid = 0;
    bool bReward = false; // reward available
};
LAYOUT_COMPILED_ONCE(UIQuestRewardItem)
