#pragma once

#include "engine/ui/Label.h"
#include "features/quests/QuestInfo.h"

/// A quest in the tracker, or one of the conditions of the event quest. A touch starts it, stops it, or leads to the
/// window where it goes on.
class QuickQuestItem : public Component
{
public:
    Ref<Label> labelTitle, labelBrief, labelCount;
    Ref<GameObject> objComplete;
    Ref<GameObject> selectFx; // the character is doing it by itself
    Held<QuestInfo> questdata;
    Action _CallbackOnClick; // all rows change after a touch

    void SetData(const Held<QuestInfo>& data);
    void CountTextUpdate(eQUESTSTATE state);
    /// Whether the character does it now.
    void setQuickItem();
    void selectFxActive(bool _active);

    void SetEventTitle();
    void SetEventData(size_t n);

    void OnClick();
    /// In the zone where such quests are done.
    void subQuestStart();

    LAYOUT_FIELDS(labelTitle, labelBrief, labelCount, objComplete)
    LAYOUT_HANDLERS(OnClick)

private:
    void Play();
    void LevelCheck(int32_t level);
    void CountEventTextUpdate(size_t n);
    void ShowCount(bool counts, bool isDone);

    size_t part_ = 0;         // of what an event quest asks for
    bool bLimitQuest = false; // the character is too young, or there is no other one
};
LAYOUT_COMPILED_ONCE(QuickQuestItem)
