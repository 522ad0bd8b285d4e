#pragma once

#include "server/Dungeon.h"

namespace server
{
/// Private dungeon full of the monsters chosen in the monster book, or with one boss. Open until the player's permit ends.
class HuntingGround : public Dungeon
{
public:
    using Dungeon::Dungeon;
    static bool hasPermit(const Player& player);

    void enter(Player& player) override;

private:
    void countSecond() override;
};
} // namespace server
