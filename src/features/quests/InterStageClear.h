#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/NGUIBehaviour.h"

class Entity;

/// The result of a dungeon.
class InterStageClear : public NGUIBehaviour
{
public:
    /// Its death ends the dungeon: it stays for that.
    static bool CheckEndBoss(const Ref<Entity>& en) { UNBUILT(); }
    void ShowStageClear(int32_t dungeonID, int32_t clearTime, int32_t grade, const _REWARD_DATA& reward) { UNBUILT(); }
};
