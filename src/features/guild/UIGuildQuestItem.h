#pragma once

#include "engine/ui/Sprite.h"
#include "features/quests/UIQuestDetails.h"

/// One of the guild's quests. Each change builds the rows anew: what a reply changes has to outlast them.
class UIGuildQuestItem : public UIQuestDetails
{
public:
    Ref<Sprite> spriteGrade;
    Ref<Label> labelreqLevel;

    /// `isFree`: another one may be started.
    void SetData(const Held<QuestInfo>& quest, bool isFree);

    LAYOUT_FIELDS(spriteGrade, labelreqLevel)
    LAYOUT_HANDLERS(On(btnStart, OnStart), On(btnComplete, OnComplete), On(btnReward, OnReward))

private:
    void OnStart();
    void OnComplete();
    void OnReward();
};
