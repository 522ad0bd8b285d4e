#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "net/protocol/records/User.h"
#include "ui/IconSlot.h"

struct _TABLE_Quest;

/// List item of a daily task, or a reward box for daily points.
class UIActivityItem : public Component
{
public:
    int32_t slotIndex = -1; // index of the quest in the player's record

    void SetData(int32_t slot);
    void UpdateData();
    const _QUEST_DATA& quest() const;
    /// Returns the table row of the player's quest in `slot`. Null for an empty slot, or if the quest requires a higher level.
    static const _TABLE_Quest* FindRow(int32_t slot);

    std::array<Opt<IconSlot>, 2> iconSlot;
    Opt<Label> labelTitle, labelComment;
    Opt<ProgressBar> sliderCount;
    Opt<Label> labelCount;
    Opt<Button> buttonReward, buttonAct;
    Opt<Sprite> spriteComplete, spriteReward;
    Opt<Label> labelPoint;

    void OnClickAct();
    void OnClickReward();
    void OnClick(); // handler of a reward box

    LAYOUT_FIELDS(iconSlot, labelTitle, labelComment, sliderCount, labelCount, buttonReward, buttonAct, spriteComplete,
                  spriteReward, labelPoint)
    LAYOUT_HANDLERS(On(buttonReward, OnClickReward), On(buttonAct, OnClickAct), OnClick)

protected:
    void enabled() override { UpdateData(); }
    void updated() override;

private:
    _QUEST_DATA shown;
};
