#pragma once

#include "engine/ui/Sprite.h"
#include "features/quests/UIQuestDetails.h"

/// List item of a guild quest. Each update of the page recreates the items, so handlers of replies must not use them.
class UIGuildQuestItem : public UIQuestDetails
{
public:
    Ref<Sprite> spriteGrade;
    Ref<Label> labelreqLevel;

    /// Shows a quest. `isFree`: whether to enable the start button.
    void SetData(const Held<QuestInfo>& quest, bool isFree);

    LAYOUT_FIELDS(spriteGrade, labelreqLevel)
    LAYOUT_HANDLERS(On(btnStart, OnStart), On(btnComplete, OnComplete), On(btnReward, OnReward))

private:
    void OnStart();
    void OnComplete();
    void OnReward();
};
