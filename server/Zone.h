#pragma once

#include "server/Player.h"

#include <map>

struct _TABLE_CREATURE;
struct _TABLE_POSITION;

namespace server
{
/// Someone in a zone who is no player.
struct Creature
{
    int32_t sequence = 0; // its id in the zone
    const _TABLE_CREATURE* row = nullptr;
    const _TABLE_POSITION* place = nullptr;
    _VECTOR3 home, position;
    std::array<int32_t, 2> points{}; // HP and MP
    std::array<float, +eABILITY::TOTAL_ABILITY> abilities{};
    double next = 0; // when it walks on, or comes back

    bool isAlive() const { return points[0] > 0; }
};

/// Everyone in a zone sees everyone else there.
class Zone
{
public:
    Zone(GameService& service, int32_t id);

    GameService& service;
    const int32_t id;
    std::map<int32_t, Creature> creatures; // by sequence id

    void enter(Player& player);
    void leave(Player& player);
    void update();

    std::vector<Player*> players() const;
    /// To all players in it, or to all but one.
    template <WithFields Packet> void send(const Packet& packet, const Player* except = nullptr)
    {
        for (Player* player : players())
            if (player != except) player->send(packet);
    }

    _CREATURE_NPC describe(const Creature& creature) const;
    _MOVE move(const Creature& creature, const _VECTOR3& from) const;
    /// It dies, and will come back.
    void kill(Creature& creature, Player& killer);

private:
    void appear(Creature& creature);
};
} // namespace server
