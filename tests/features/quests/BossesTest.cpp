/*
 * Follows the list of boss dungeons as bosses are defeated and the level rises. The second boss is
 * refused at first, then the first one is beaten in its zone, and after the return the list must
 * have changed. A victory over the second boss is recorded directly on the server, which leaves
 * the level as the remaining obstacle for the third.
 */
#include "../../world/InZone.h"
#include "features/quests/InterDungeonBoss.h"
#include "features/quests/InterDungeonBossInfo.h"
#include "features/quests/InterDungeonList.h"
#include "hud/InterMainMenu.h"
#include "player/Progress.h"
#include "player/User.h"
#include "server/world/Dungeons.h"
#include "server/world/Zone.h"
#include "tables/rows/ZoneRows.h"
#include "ui/MessageBox.h"

class BossesTest : public InZone
{
};

TEST_F(BossesTest, DefeatingBossUnlocksNextOne)
{
    using enum eZONETYPE;
    constexpr int32_t tusker = 2401, ferryman = 2402;
    MessageBox::Inst();
    player.addExperience(2'000'000);
    run(1);
    ASSERT_GE(player.point(ePOINT::LEVEL), 24);
    const auto bosses = [] { return window<InterDungeonBoss>(NGType::DungeonBoss); };
    const auto states = [&] {
        std::string states;
        // Reduces each slot to one word, so that the whole list is compared as one text. A sprite
        // name ending in 2 means open, but a defeated boss counts as dead whatever its sprite.
        for (const auto& boss : bosses()->dungeonBossSlot)
            states += boss.die                                                      ? "dead "
                      : boss.slot->spriteName(Control::State::Normal).back() == '2' ? "open "
                                                                                    : "closed ";
        return states;
    };
    EXPECT_TRUE(InterDungeonList::EnableDungeonEnter(ZONETYPE_BOSS_DUNGEON_NOTIME));
    InterDungeonList::OpenDungeonUI(ZONETYPE_BOSS_DUNGEON_NOTIME);
    run(0.5);
    EXPECT_EQ(states(), "open closed closed closed closed ");

    const auto panel = [] { return window<InterDungeonBossInfo>(NGType::DungeonBossInfo)->uiDungeonEnteranceInfo; };
    tap(bosses()->dungeonBossSlot[1].slot);
    EXPECT_EQ(panel()->zoneid, ferryman);
    EXPECT_FALSE(panel()->buttonStart->isEnabled());
    EXPECT_EQ(panel()->labelBlock->text(), "Old Tusker comes first");
    // The button is disabled, yet a tap on it must still explain what is missing.
    tap(panel()->buttonStart);
    EXPECT_EQ(Pilot::text("InterMessage.labelMessage"), "Old Tusker comes first");
    Pilot::press("InterDungeon_Boss_In.uiTitlebar.buttonBack");
    run(0.5);
    tap(bosses()->dungeonBossSlot[0].slot);
    tap(panel()->buttonStart);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == tusker && hasArrived(); }));
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::DungeonBossInfo));

    ASSERT_EQ(player.zone().creatures.size(), 1u);
    player.zone().hurt(player.zone().creatures.begin()->second, 1'000'000, player);
    const auto isBeaten = [] {
        const auto record = GetDungeonData(*GameData::Inst()->_UserData, tusker);
        return record && record->nClearCount == 1;
    };
    ASSERT_TRUE(waitFor(isBeaten));
    entities->_MyChar->ExitDungeon({});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != tusker && hasArrived(); }));
    // The list has to come back by itself after the return, so the test does not open it here.
    ASSERT_TRUE(waitFor([&] { return NGUIManager::instance()->IsLoadedActive(NGType::DungeonBoss); }, 5));
    run(1);
    EXPECT_EQ(states(), "dead open closed closed closed ");
    tap(bosses()->dungeonBossSlot[0].slot);
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::DungeonBossInfo)) << "boss is already defeated";
    tap(bosses()->dungeonBossSlot[1].slot);
    EXPECT_TRUE(panel()->buttonStart->isEnabled());

    // Counts a victory over the second boss without a fight and tells the client.
    server::Dungeons dungeons(player);
    dungeons.enter(*service.tables.mTableZone.Find(ferryman));
    dungeons.countClear(*service.tables.mTableZone.Find(ferryman));
    dungeons.tell();
    // Level 26 is one short of the 27 needed for the third boss. The list is closed and opened
    // again, so that its slots reflect the new values.
    user().nPoint[+ePOINT::LEVEL] = 26;
    Pilot::press("InterDungeon_Boss_In.uiTitlebar.buttonBack");
    InterDungeonList::OpenDungeonUI(ZONETYPE_BOSS_DUNGEON_NOTIME);
    run(0.5);
    EXPECT_EQ(states(), "dead dead closed closed open ");
    tap(bosses()->dungeonBossSlot[2].slot);
    EXPECT_EQ(panel()->labelBlock->text(), "Level 27 needed");
}
