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
    /// Plays the sweep animation from the floor `enableID` upwards, and then shows the rewards.
    void MovePositionEnableNode(int32_t enableID);
    void ShowReward();
    /// Durations of the sweep animation in seconds: before the light drops, and from then to the rewards.
    struct SweepTime
    {
        float first, reward;
    };
    static SweepTime TimeFor(int32_t floors);

    LAYOUT_FIELDS(dungeonBaseLeft, dungeonBaseRight, uiTable, preventTouch, fxCollider)

protected:
    /// Ends a running sweep animation, and shows its rewards.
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
