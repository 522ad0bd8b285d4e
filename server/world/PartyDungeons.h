#pragma once

#include "server/world/Dungeon.h"

struct _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA;

namespace server
{
/// Dungeon instance for a party. Before the first wave, waits up to ten seconds for all online members to arrive.
class PartyDungeon : public Dungeon
{
public:
    PartyDungeon(GameService& service, const _TABLE_ZONE& row) : Dungeon(service, row, true) {}

    void enter(Player& player) override;
    void update() override;

protected:
    void countSecond() override;

private:
    bool areAllHere() const;
};

/// Dungeon in which monsters attack a gate. Players draw aggro by attacking the monsters.
class GateDungeon : public PartyDungeon
{
public:
    using PartyDungeon::PartyDungeon;
    void update() override;

private:
    void fell(const Creature& creature) override;
    void aggroNearby() override;

    bool isOpen_ = false;
};

/// Dungeon with a countdown before each wave and a counter for its bosses.
class FortDungeon : public PartyDungeon
{
public:
    using PartyDungeon::PartyDungeon;
    /// Fills in `reply` with the wave, the number of living bosses and the time left.
    void describe(_PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA& reply) const;

private:
    void startNextWave() override;
    void countSecond() override;
    void fell(const Creature& creature) override;
    void tellBosses();
    std::pair<eDUNGEON_TIME, int32_t> time() const;
};
} // namespace server
