#pragma once

#include "engine/Layout.h"

class UIDungeonEndlessNode;

/// Light effect of a sweep (instant completion of cleared floors) in the endless tower. Drops onto the list of floors, and
/// lights up each swept floor that scrolls past below it.
class FxCollider_9dun : public Component
{
public:
    /// Places the light above the list. Swept floors: from `enableID` up to, but not including, `currentDungeon`.
    void InitPosition(int32_t enableID, int32_t currentDungeon);
    void StartMoveDown();
    void HideCollider();

protected:
    void updated() override;

private:
    void Light(const Ref<UIDungeonEndlessNode>& node);

    Ref<UIDungeonEndlessNode> prevNode; // floor that is lit now
    int32_t enableID = 0, currentDungeon = 0;
};
