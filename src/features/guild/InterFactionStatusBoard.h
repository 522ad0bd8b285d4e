#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

struct _PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD;

/// How the players fare in the war of the factions.
class InterFactionStatusBoard : public NGUIBehaviour
{
public:
    void SetData(const Held<_PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD>& reply, bool byFaction) { UNBUILT(); }
};
