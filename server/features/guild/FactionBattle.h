#pragma once

#include "server/world/BattleZone.h"

namespace server
{
/// Battle between the factions. Announces kills between players with their names, and ranks players by kills.
class FactionBattle : public BattleZone
{
public:
    using BattleZone::BattleZone;

    void describe(_PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD& board, const Player& player) const;

protected:
    void tellDeath(const Player& victim, const Player& killer) override;
    void ended(int32_t winner) override;

private:
    std::vector<Fighter> ranking() const;
};
} // namespace server
