#pragma once

#include "engine/ui/Label.h"
#include "features/quests/QuestInfo.h"

/// Item of the quest tracker: a quest, a condition of the event quest, or a dungeon or arena match that the player can join.
class QuickQuestItem : public Component
{
public:
    Ref<Label> labelTitle, labelBrief, labelCount;
    Ref<GameObject> objComplete;
    Ref<GameObject> selectFx; // mark for automatic play
    Held<QuestInfo> questdata;
    Action _CallbackOnClick; // updates all tracker items after a tap

    void SetData(const Held<QuestInfo>& data);
    void CountTextUpdate(eQUESTSTATE state);
    /// Updates the mark for automatic play, and the text.
    void setQuickItem();
    void selectFxActive(bool _active);

    void SetEventTitle();
    void SetEventData(size_t n);

    void OnClick();
    void OnClickDone() { OnClick(); } // on the completion mark
    /// Starts automatic play of a quest from a scroll, in the zone for such quests.
    void subQuestStart();

    LAYOUT_FIELDS(labelTitle, labelBrief, labelCount, objComplete)
    LAYOUT_HANDLERS(OnClick, OnClickDone)

private:
    void Play();
    void LevelCheck(int32_t level);
    void CountEventTextUpdate(size_t n);
    void ShowCount(bool counts, bool isDone);

    size_t part_ = 0;         // condition of the event quest
    bool bLimitQuest = false; // the character's level is too low, or the story is complete
};
LAYOUT_COMPILED_ONCE(QuickQuestItem)
