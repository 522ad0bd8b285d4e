#pragma once

#include "server/Dungeon.h"

struct _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA;

namespace server
{
/// A party shares it. It begins when all of them who are playing have arrived, or after ten seconds.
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

/// Monsters try to break a gate. Whoever strikes them draws them away from it.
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

/// The next wave is counted down, and the bosses of this one are counted.
class FortDungeon : public PartyDungeon
{
public:
    using PartyDungeon::PartyDungeon;
    /// For who comes back into it.
    void describe(_PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA& reply) const;

private:
    void startNextWave() override;
    void countSecond() override;
    void fell(const Creature& creature) override;
    void tellBosses();
    std::pair<eDUNGEON_TIME, int32_t> time() const;
};
} // namespace server
