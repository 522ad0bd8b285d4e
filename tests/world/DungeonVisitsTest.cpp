#include "engine/Scene.h"
#include "features/quests/InterStageClear.h"
#include "InZone.h"
#include "player/Progress.h"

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

TEST_F(DungeonVisitsTest, FightsThroughTheMineByItself)
{
    const auto barriers = [] {
        return bool(Scenes::findObject("Collider_1")) + bool(Scenes::findObject("Collider_2"));
    };
    player.addExperience(200'000); // it is quick work for level 20
    run(1);
    own->ChangeZone(mine, {});
    ASSERT_TRUE(arrivesIn(mine));
    EXPECT_EQ(barriers(), 2);
    ASSERT_TRUE(waitFor([&] { return barriers() == 1; }));
    run(3);
    service.dropLines();
    ASSERT_TRUE(waitFor([&] { return !player.isInZone; }));
    ASSERT_TRUE(waitFor([&] { return player.isInZone; }));
    EXPECT_EQ(barriers(), 1) << "it goes on where it was";
    ASSERT_TRUE(waitFor([&] { return barriers() == 0; }));

    const auto clears = [] {
        const auto record = GetDungeonData(*GameData::Inst()->_UserData, mine);
        return record ? record->nClearCount : 0;
    };
    ASSERT_TRUE(waitFor([&] { return clears() == 1; }));
    const auto result = window<InterStageClear>(NGType::StageClear);
    ASSERT_TRUE(waitFor([&] { return result && result->clearWindow->isActive(); }));
    run(1);
    tap(result->btnConfirm2);
    ASSERT_TRUE(arrivesIn(village));
    EXPECT_FALSE(player.isInDungeon());
}
