#pragma once

#include "server/world/Dungeon.h"

namespace server
{
/// Private dungeon for hunting a monster that the player has selected in the monster book. Players have to leave when their
/// permit ends.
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
