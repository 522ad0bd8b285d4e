#pragma once

#include "engine/Layout.h"

class UIDungeonEndlessNode;

/// The light of a sweep. It falls onto the list of floors, and stays while they move past below it: those that were swept
/// flare up, one after the other.
class FxCollider_9dun : public Component
{
public:
    /// From the first floor that was swept up to the one that comes next, which was not.
    void InitPosition(int32_t enableID, int32_t currentDungeon);
    void StartMoveDown();
    void HideCollider();

protected:
    void updated() override;

private:
    void Light(const Ref<UIDungeonEndlessNode>& node);

    Ref<UIDungeonEndlessNode> prevNode; // the one that is lit
    int32_t enableID = 0, currentDungeon = 0;
};
