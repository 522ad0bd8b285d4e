#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The result of a guild dungeon.
class InterStageClearGuild : public NGUIBehaviour
{
public:
    void ShowStageClear(int32_t dungeonID, int32_t clearTime) { UNBUILT(); }
};
