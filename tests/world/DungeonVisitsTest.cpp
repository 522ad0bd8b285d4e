#include "engine/Scene.h"
#include "InZone.h"
#include "net/protocol/packets/World.h"

namespace
{
constexpr int32_t village = 101, mine = 401;

/// The own character visits dungeons.
class DungeonVisitsTest : public InZone
{
protected:
    const Ref<EntityMyself> own = entities->_MyChar;

    bool arrivesIn(int32_t zone)
    {
        return waitFor([&] { return player.record.Pos.nZone == zone && hasArrived(); });
    }
};
} // namespace

TEST_F(DungeonVisitsTest, Balance)
{
    const int level = atoi(getenv("L")), zone = atoi(getenv("Z"));
    while (player.point(ePOINT::LEVEL) < level) player.addExperience(5000);
    run(1);
    player.dungeon(mine);
    player.dungeon(301);
    own->ChangeZone(zone, {});
    ASSERT_TRUE(arrivesIn(zone));
    for (int i = 0; i < 70 && player.dungeon(zone).nClearCount == 0; ++i) {
        run(5);
        int alive = 0;
        std::string far;
        for (auto& [s, c] : player.zone().creatures)
            if (c.isAlive()) ++alive, far = std::to_string((int)c.position.x) + "," + std::to_string((int)c.position.z) + " hp" + std::to_string(c.points[0]);
        printf("%d s hp %d/%d alive %d at %d,%d last %s beh %d\n", i * 5, player.point(ePOINT::HP), (int)player.record.fAbility[0], alive,
               (int)player.record.Pos.vPos.x, (int)player.record.Pos.vPos.z, far.c_str(), (int)own->_currentBehaviour());
        if (!player.isAlive()) break;
    }
}
