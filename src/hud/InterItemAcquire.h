#pragma once

#include "engine/Math.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/NGUIBehaviour.h"

class Sprite;

/// What the player has just got.
class InterItemAcquire : public NGUIBehaviour
{
public:
    static void AddTextAcquire(const _ITEM_DATA& itemData, int32_t count) { UNBUILT(); }
    static void AddTextAcquire(int32_t nItemID, int32_t count) { UNBUILT(); }
    /// It flies from there to the player.
    static void AddFxAcquire(int32_t npcID) { UNBUILT(); }
    /// Copies of the sprite fly from there to where it is.
    static void AddIconAcquire(Vec3 worldStart, const Ref<Sprite>& target, int32_t amount) { UNBUILT(); }
};
