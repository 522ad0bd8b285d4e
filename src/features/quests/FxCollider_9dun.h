#pragma once

#include "engine/Layout.h"

class UIDungeonEndlessNode;

/// Light effect for a sweep of the endless tower, which instantly completes the cleared floors. The light drops onto the list
/// of floors, and lights up the swept floors that scroll past it.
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
