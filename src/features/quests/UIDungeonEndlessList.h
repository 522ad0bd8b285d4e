#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/quests/FxCollider_9dun.h"
#include "features/quests/UIDungeonEndlessNode.h"
#include "ui/UIInternalBase.h"

/// The floors of the tower.
class UIDungeonEndlessList : public UIInternalBase
{
public:
    Template<UIDungeonEndlessNode> dungeonBaseLeft, dungeonBaseRight;
    Ref<Table> uiTable;
    Ref<GameObject> preventTouch; // during a sweep
    Ref<FxCollider_9dun> fxCollider;
    std::vector<Ref<UIDungeonEndlessNode>> nodeList;

    void UpdateData();
    void SelectZone(int32_t zoneid);
    /// The light of a sweep runs over the floors, from this one on. Then the rewards show.
    void MovePositionEnableNode(int32_t enableID);
    void ShowReward();
    /// Seconds of the sweep: before the light falls, and from its way back to the rewards.
    struct SweepTime
    {
        float first, reward;
    };
    static SweepTime TimeFor(int32_t floors);

    LAYOUT_FIELDS(dungeonBaseLeft, dungeonBaseRight, uiTable, preventTouch, fxCollider)

protected:
    /// Who closes the window during a sweep finds the rewards when he opens it again.
    void disabled() override;

private:
    Task MovePositionWithFx(int32_t enableID, int32_t currentDungeon);
    Task Position(Ref<UIDungeonEndlessNode> node);
    void ScrollTo(const Ref<UIDungeonEndlessNode>& node);
    Ref<UIDungeonEndlessNode> NodeOrLast() const;

    Ref<UIDungeonEndlessNode> currentNode; // that of the next floor
    float springStrength = 8;
    bool isSweeping = false;
};
LAYOUT_COMPILED_ONCE(UIDungeonEndlessList)
