#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/quests/FxCollider_9dun.h"
#include "features/quests/UIDungeonEndlessNode.h"
#include "ui/UIInternalBase.h"

/// List of the floors of the endless tower.
class UIDungeonEndlessList : public UIInternalBase
{
public:
    Template<UIDungeonEndlessNode> dungeonBaseLeft, dungeonBaseRight;
    Ref<Table> uiTable;
    Ref<GameObject> preventTouch; // blocks touches during a sweep
    Ref<FxCollider_9dun> fxCollider;
    std::vector<Ref<UIDungeonEndlessNode>> nodeList;

    void UpdateData();
    void SelectZone(int32_t zoneid);
    /// Plays the animation for a sweep (instant completion) of the floors from `enableID` on, and then shows the rewards. If
    /// the list is hidden, skips the animation.
    void MovePositionEnableNode(int32_t enableID);
    void ShowReward();
    /// Delays in the sweep animation, in seconds: `first` before the light effect drops onto the list, then `reward` plus a
    /// fixed time before the rewards appear.
    struct SweepTime
    {
        float first, reward;
    };
    static SweepTime TimeFor(int32_t floors);

    LAYOUT_FIELDS(dungeonBaseLeft, dungeonBaseRight, uiTable, preventTouch, fxCollider)

protected:
    /// Ends a running sweep animation early, and activates the panel with the rewards of the sweep.
    void disabled() override;

private:
    Task MovePositionWithFx(int32_t enableID, int32_t currentDungeon);
    Task Position(Ref<UIDungeonEndlessNode> node);
    void ScrollTo(const Ref<UIDungeonEndlessNode>& node);
    Ref<UIDungeonEndlessNode> NodeOrLast() const;

    Ref<UIDungeonEndlessNode> currentNode; // item of the next floor
    float springStrength = 8;
    bool isSweeping = false;
};
LAYOUT_COMPILED_ONCE(UIDungeonEndlessList)
