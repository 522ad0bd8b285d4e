/*
 * Plays visits to dungeons through the client's own windows, while the service runs in the same
 * process. A test enters by the menu, lets the character fight or gather, and compares the windows
 * with the player's record in the service. Each change of zone is awaited with `arrivesIn` before
 * the next tap. Back in the village, the tests read the remaining entries from the entrance panel,
 * and `enterAgain` starts another visit from there.
 */
#include "../SampleIds.h"
#include "engine/Scene.h"
#include "features/quests/DungeonAlarm.h"
#include "features/quests/InterDungeonNormal.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/InterStageClear.h"
#include "hud/InterMainMenu.h"
#include "hud/InterRevive.h"
#include "InZone.h"
#include "net/protocol/packets/World.h"
#include "player/UserItems.h"
#include "server/world/Zone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/ComesLater.h"
#include "ui/MessageBox.h"
#include "world/CollectButton.h"
#include "world/NavMove.h"

namespace
{
constexpr int32_t training = 301;

/// Fixture for visits to dungeons, with functions to enter and leave them.
class DungeonVisitsTest : public InZone
{
protected:
    const Ref<EntityMyself> own = entities->_MyChar;

    DungeonVisitsTest()
    {
        MessageBox::Inst();
        const auto& button = window<InterMainMenu>(NGType::MainMenu)->uiButtons[InterMainMenu::Dungeon];
        button->object()->getAbove<ComesLater>()->Come();
    }

    void hasExperience(int32_t experience)
    {
        player.addExperience(experience);
        run(1);
    }
    bool arrivesIn(int32_t zone)
    {
        // Looks at both sides. The zone in the service's record alone does not tell that the
        // client has arrived, too.
        return waitFor([&] { return player.record.Pos.nZone == zone && hasArrived(); });
    }
    void enter(int32_t zone)
    {
        // Maps a zone to the number of its entry in the dungeon list. A test for another dungeon
        // has to add it here, as `at` throws for an unknown zone.
        const std::map<int32_t, std::string> places{{training, "2"}, {mine, "3"}, {valley, "5"}};
        tap(window<InterMainMenu>(NGType::MainMenu)->uiButtons[InterMainMenu::Dungeon]);
        Pilot::press("InterDungeonList.dungeonInfos" + places.at(zone) + ".OnClick");
        enterAgain(zone);
    }
    /// Enters the dungeon from its open window.
    void enterAgain(int32_t zone)
    {
        Pilot::press(panelOf(zone) + ".buttonStart");
        ASSERT_TRUE(arrivesIn(zone));
    }
    /// Returns the path of the entrance panel in the dungeon's window.
    static std::string panelOf(int32_t zone)
    {
        return (zone == valley ? "InterDungeon_collection" : "InterDungeon_normal") +
               std::string(".uiDungeonEnteranceInfo");
    }
    void leave()
    {
        tap(window<InterMainMenu>(NGType::MainMenu)->uiButtons[InterMainMenu::ExitDungeon]);
        Pilot::press("MessagePopup.buttonDatas1.button");
        ASSERT_TRUE(arrivesIn(village));
    }
    /// Sets the time limit of a dungeon, for client and service.
    void lasts(int32_t zone, int32_t seconds)
    {
        // Client and service hold separate tables, and both need the new limit to agree about the
        // end of the dungeon. The rows are constant for other code, hence the cast. `zone` must
        // exist in both tables.
        for (TableManager* tables : {&service.tables, &*TableManager::instance()})
            const_cast<_TABLE_ZONE*>(tables->mTableZone.Find(zone))->dwPlayTime = seconds;
    }
    static Ref<InterStageClear> result() { return window<InterStageClear>(NGType::StageClear); }
    // The order matters, as each check guards the next one: the window may not be loaded yet, or
    // be active before its result is shown.
    static bool hasResult() { return result() && result()->IsActive() && result()->clearWindow->isActive(); }
};
} // namespace

TEST_F(DungeonVisitsTest, AutoPlayCompletesTheMine)
{
    constexpr int32_t copper = 4004;
    const auto barriers = [] {
        // Counts the barriers left in the scene, as each bool adds 0 or 1. The test reads the
        // progress from it: 2 at the entrance, then 1, then 0.
        return bool(Scenes::findObject("Collider_1")) + bool(Scenes::findObject("Collider_2"));
    };
    hasExperience(200'000); // level 20 defeats the monsters quickly
    enter(mine);
    EXPECT_EQ(barriers(), 2);
    ASSERT_TRUE(waitFor([&] { return barriers() == 1; }));
    const auto beacon = Scenes::findObject("Beacon");
    ASSERT_TRUE(beacon);
    EXPECT_LT(beacon->worldPosition().y, 1) << "the character could not reach the beacon";
    run(3);
    service.dropConnections();
    // The loss has to be seen first. Otherwise the next wait could succeed at once with the state
    // from before the disconnect.
    ASSERT_TRUE(waitFor([&] { return !player.isInZone; }));
    ASSERT_TRUE(waitFor([&] { return player.isInZone; }));
    EXPECT_EQ(barriers(), 1) << "the dungeon continues after the reconnect";
    ASSERT_TRUE(waitFor([&] { return barriers() == 0; }));

    ASSERT_TRUE(waitFor([&] { return player.dungeon(mine).nClearCount == 1; }));
    ASSERT_TRUE(waitFor(hasResult));
    run(1);
    const auto& goods = result()->uiRewardList->uiTable->items();
    ASSERT_EQ(goods.size(), 3u);
    EXPECT_EQ(goods[0]->get<UIDungeonIcon>()->labelCount->text(), "2,500");
    EXPECT_EQ(goods[1]->get<UIDungeonIcon>()->labelCount->text(), "15") << "diamonds for the first victory of the day";
    EXPECT_EQ(goods[2]->get<UIDungeonIcon>()->labelCount->text(), "5");
    const _USER_DATA& user = *GameData::Inst()->_UserData;
    // The bag may hold more copper than the reward, so the 5 pieces are only a lower bound.
    EXPECT_GE(GetItemData_ItemCount(user, copper), 5);
    EXPECT_EQ(user.nPoint[+ePOINT::GOLD], player.point(ePOINT::GOLD));
    tap(result()->btnConfirm2);
    ASSERT_TRUE(arrivesIn(village));
    EXPECT_FALSE(player.isInDungeon());
    EXPECT_EQ(Pilot::text(panelOf(mine) + ".labelCountEnter"), "1/2");
}

// The last wave falls in the service right before the connection breaks. The client has to show
// the result after the reconnect, although it was not there for the victory.
TEST_F(DungeonVisitsTest, ShowsAResultThatWasMissedByADisconnect)
{
    hasExperience(200'000);
    enter(mine);
    server::Zone& dungeon = player.zone();
    const auto defeatAll = [&] {
        // The ids are collected first, so that the loop does not run over the map while `hurt`
        // works on its creatures.
        std::vector<int32_t> all;
        for (const auto& [id, creature] : dungeon.creatures)
            if (creature.isAlive()) all.push_back(id);
        for (const int32_t id : all) dungeon.hurt(dungeon.creatures.at(id), 1'000'000, player);
    };
    for (int wave = 1; wave <= 3; ++wave) {
        // Gives the next wave time to appear. Without it, `defeatAll` would find nobody alive and
        // the wave would be skipped.
        run(3);
        defeatAll();
    }
    player.send(_PACKET_BROADCAST_DUNGEON_WAVE{.nDungeonID = mine, .nWaveCount = 2'000'000'000}); // resets the timer
    run(0.1); // the boss is dead, and the result is not sent yet
    service.dropConnections();
    ASSERT_TRUE(waitFor([&] { return !player.isInZone; }));
    ASSERT_TRUE(waitFor([&] { return player.isInZone; }));
    EXPECT_EQ(player.dungeon(mine).nClearCount, 1);
    ASSERT_TRUE(waitFor(hasResult, 20));
    run(1);
    tap(result()->btnConfirm2);
    ASSERT_TRUE(arrivesIn(village));
}

TEST_F(DungeonVisitsTest, TrainingShowsItsGrade)
{
    hasExperience(1'000'000);
    enter(training);
    std::vector<std::string> grades;
    // The condition also keeps the record: at each poll it notes the grade on the badge if it
    // differs from the last one. A hidden badge gives an empty text, which is left out.
    const auto isOver = [&] {
        const auto badge = DungeonAlarm::Get()->uiDungeonGrade;
        const std::string grade = badge->object()->isActive() ? badge->spriteGrade->spriteName() : "";
        if (!grade.empty() && (grades.empty() || grades.back() != grade)) grades.push_back(grade);
        return hasResult();
    };
    ASSERT_TRUE(waitFor(isOver, 250));
    EXPECT_EQ(grades.size(), 6u) << "all grades from D to SR";
    EXPECT_EQ(grades.back(), result()->uiDungeonGrade->spriteGrade->spriteName());
    EXPECT_TRUE(result()->uiDungeonGrade->object()->isActive());
    tap(result()->btnConfirm2);
    ASSERT_TRUE(arrivesIn(village));
}

// The player fails twice, first by the time limit and then by death. Both times the character is
// back in the village and the label still says 2/2, so a failure costs no entry.
TEST_F(DungeonVisitsTest, FailedPlayerLeavesTheDungeonAlive)
{
    hasExperience(200'000);
    lasts(mine, 4);
    enter(mine);
    const auto revive = [] { return window<InterRevive>(NGType::Revive); };
    ASSERT_TRUE(waitFor([&] { return revive() && revive()->IsOpened(); }, 10));
    EXPECT_EQ(revive()->_labelTitle->text(), "Time is up");
    tap(revive()->_btnExit);
    ASSERT_TRUE(arrivesIn(village));

    // A long limit again, so that the second visit ends by death and not by the clock.
    lasts(mine, 600);
    EXPECT_EQ(Pilot::text(panelOf(mine) + ".labelCountEnter"), "2/2");
    tap(window<InterDungeonNormal>(NGType::DungeonNormal)->uiDifficultTab[0]);
    enterAgain(mine);
    const auto falls = [&] {
        // With one point left, the next hit is deadly. Only a living player is changed, as a dead
        // one would get a point back.
        if (player.isAlive()) player.point(ePOINT::HP) = 1; // potions may have restored health
        return revive() && revive()->IsOpened();
    };
    ASSERT_TRUE(waitFor(falls, 60));
    EXPECT_FALSE(player.isAlive());
    tap(revive()->_btnRevive);
    ASSERT_TRUE(arrivesIn(village));
    run(1);
    EXPECT_TRUE(player.isAlive());
    EXPECT_FALSE(own->_bIsDead);
    EXPECT_EQ(Pilot::text(panelOf(mine) + ".labelCountEnter"), "2/2");
}

TEST_F(DungeonVisitsTest, QuestTappedInADungeonContinuesOutside)
{
    enter(valley);
    Pilot::press("InterQuickQuest.uiQuickQuest.mainQuestItem.OnClick");
    Pilot::press("MessagePopup.buttonDatas1.button"); // confirms leaving the dungeon
    ASSERT_TRUE(arrivesIn(village));
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::DungeonCollection));
    // Either sign is enough: the character is still busy with the quest, or has already got as far
    // as a message box.
    EXPECT_TRUE(waitFor(
        [&] { return own->_currentBehaviour() == EntityMyself::CurrentBehaviour::MainQuest || MessageBox::top(); }, 3));
}

TEST_F(DungeonVisitsTest, GatheringEndsAtTheDailyLimit)
{
    // In this dungeon nClearTime holds the number of gathered herbs. After 9 of them, the normal
    // limit of 10 leaves one.
    player.dungeon(valley) = {.nDungeonID = valley, .nClearTime = 9};
    enter(valley);
    const auto& herbs = player.zone().creatures;
    const auto& [herb, plant] = *herbs.begin();
    // Half a metre beside the plant is near enough for the collect button to appear.
    own->_navmove->Warp({plant.position.x + 0.5f, plant.position.y, plant.position.z});
    const auto button = CollectButton::Get();
    ASSERT_TRUE(waitFor([&] { return entities->FindID(herb) && button->object()->isActive(); }, 5));
    const auto shown = [] { return DungeonAlarm::Get()->uiDungeonCollectCount.labelCount->text(); };
    EXPECT_EQ(shown(), "1 to gather");
    tap(button->object()->find("button")->get<Component>());
    ASSERT_TRUE(waitFor([&] { return shown() == "0 to gather"; }, 10));
    leave();
    // The panel shows the old count until the answer has come.
    run(1); // the window requests the remaining count
    EXPECT_EQ(Pilot::text(panelOf(valley) + ".labelRemain"), "0 to gather");
    EXPECT_FALSE(Pilot::find(panelOf(valley) + ".buttonStart")->get<Button>()->isEnabled());
}
