#pragma once

#include "server/Dungeon.h"

namespace server
{
/// Full of the monsters that the player has chosen in his book; a boss stands there alone. He hunts there until his permit
/// ends.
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
