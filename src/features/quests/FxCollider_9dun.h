#pragma once

#include "engine/Layout.h"

class UIDungeonEndlessNode;

/// Light effect for a sweep of the endless tower, in which the player instantly completes the cleared floors again. The light
/// drops onto the list of floors, and lights up swept floors that scroll past it.
class FxCollider_9dun : public Component
{
public:
    /// Places the light above the list of floors, and sets which floors it lights up: from `enableID` up to, but not including,
    /// `currentDungeon`.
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
