/*
 * Plays through the map window: the list and picture of one zone, the world map above it, and the
 * journeys that both can start. The fixture opens the map in the character's zone, and tests
 * switch to other zones by tapping or with UpdateData, which moves the picture but not the
 * character. Journeys are checked by the character's position and by the zone in the player's
 * record. Tests about bosses, party, guild and story set the clock or the data behind the list
 * first, then compare the rows or marks on show.
 */
#include "hud/InterMap.h"
#include "../features/growth/Typing.h"
#include "../SampleIds.h"
#include "../world/InZone.h"
#include "features/social/PartyManager.h"
#include "hud/ZoneMap.h"
#include "player/Dates.h"
#include "tables/rows/QuestRows.h"
#include "tables/Story.h"
#include "ui/MessageBox.h"

/// Fixture with the map window open. It shows the zone of the player's character.
class InterMapTest : public InZone
{
protected:
    // Taken when the fixture is built; place() and the arrival checks read the position from it.
    const Ref<EntityMyself> own = entities->_MyChar;
    Ref<InterMap> map;
    Ref<UIMapLocal> zone;

    InterMapTest()
    {
        MessageBox::Inst();
        open();
    }
    // Fetches both references again on each call, because a test may have removed all windows in
    // between. The wait lets the list and the picture load.
    void open()
    {
        NGUIManager::instance()->GetUI(NGType::Map, true)->OnOpen();
        map = window<InterMap>(NGType::Map);
        zone = map->uiMapLocal;
        run(1);
    }
    static void tap(const Ref<Component>& control) { Playing::tap(control); }
    // The tabs are 0 for ways to other zones, 1 for NPCs and 2 for monsters.
    void showMonsters() const { tap(zone->toggleTab[2]); }
    /// Returns the names in all rows of `table`, from top to bottom, each followed by "; ".
    static std::string names(const Ref<Table>& table)
    {
        std::string all;
        for (const auto& row : table->items()) all += row->get<MonsterArea>()->labelAreaName->text() + "; ";
        return all;
    }
    // Compares only the end of the name, so "Forest" finds "The Misty Bamboo Forest". The first
    // match wins. If none matches, the failure lists the names on show and the result is null.
    static Ref<MonsterArea> row(const Ref<Table>& table, std::string_view name)
    {
        for (const auto& item : table->items())
            if (const auto row = item->get<MonsterArea>(); row->zoneName.ends_with(name)) return row;
        ADD_FAILURE() << "There is no " << name << " in " << names(table);
        return nullptr;
    }
    static std::string button(const Ref<MonsterArea>& row) { return row->subButton->label->text(); }
    Vec3 place() const { return own->entityGO->worldPosition(); }
    /// Returns the point of the map that stands for the world position `there`, in UI coordinates.
    Vec2 onScreen(Vec3 there) const
    {
        // Uses the zone on the map, which can differ from the zone of the character. The ratio
        // depends on both the zone's row and the size of the picture.
        const auto* row = TableManager::instance()->mTableZone.Find(zone->ZoneId());
        return Vec2(
            zone->textureMap->object()->toWorld(ZoneMap::fromWorld(there, ZoneMap::ratio(*row, *zone->textureMap))));
    }
    void touchMap(Vec3 there) const
    {
        Finger finger;
        finger.pressAt(onScreen(there));
        finger.release();
        run(0.5);
    }
    bool goalShows() const { return zone->spriteGoal->object()->isActive(); }
};

TEST_F(InterMapTest, SendsCharacterToChosenPlace)
{
    EXPECT_EQ(zone->labelPath->text(), "Willow Ford");
    EXPECT_EQ(names(zone->uiTableType), "The Misty Bamboo Forest; ");
    showMonsters();
    EXPECT_EQ(names(zone->uiTableType), "Wild Boar; Old Sow; Bamboo Bandit; ");
    const auto boars = row(zone->uiTableType, "Wild Boar");
    EXPECT_EQ(boars->labelLevel->text(), "Lv. 2");

    // The button of a list item starts the walk. A second press stops the character.
    const Vec3 start = place();
    tap(boars->subButton);
    EXPECT_EQ(button(boars), "On the way");
    EXPECT_TRUE(boars->toggle->value());
    run(1);
    const Vec3 later = place();
    // The character must have covered more than 2 m of the way before the arrow is checked, so
    // that an arrow stuck at the start is noticed.
    EXPECT_GT((later - start).length(), 2);
    const Vec3 arrow = zone->tranPlayer->object()->worldPosition();
    // No time passes between reading the position and the arrow, so they may differ by rounding
    // only.
    EXPECT_NEAR(arrow.x, onScreen(later).x, 1);
    EXPECT_NEAR(arrow.y, onScreen(later).y, 1);
    tap(boars->subButton);
    EXPECT_EQ(button(boars), "Go there");
    // Measured after the second press; whatever the character still moves from here on counts
    // against the limit.
    const Vec3 stopped = place();
    run(1);
    EXPECT_LT((place() - stopped).length(), 0.1f);

    // A touch on the map starts the walk, with a flag until the character arrives.
    const Vec3 goal(108, 0, 122);
    touchMap(goal);
    EXPECT_TRUE(goalShows());
    // The flag disappears on arrival, which makes it the signal to wait for. Only x and z are
    // compared afterwards, as a touch on a flat map says nothing about height.
    ASSERT_TRUE(waitFor([&] { return !goalShows(); }, 30));
    EXPECT_NEAR(place().x, goal.x, 0.5f);
    EXPECT_NEAR(place().z, goal.z, 0.5f);

    // Touching a map mark also selects its list item.
    const Vec3 gate(100, 0, 191);
    touchMap(gate);
    EXPECT_EQ(zone->labelTarget->text(), "The Misty Bamboo Forest");
    EXPECT_TRUE(zone->toggleTab[0]->value());
    EXPECT_TRUE(row(zone->uiTableType, "Forest")->toggle->value());
    EXPECT_TRUE(goalShows());
}

TEST_F(InterMapTest, ClosingOnArrivalDoesNotOpenMenuBelow)
{
    // The position is read while the map is open, because it is needed after the map has closed.
    const auto close = map->object()->getBelow<UITitlebar>()->buttonClose;
    const Vec2 place(close->object()->worldPosition());
    const auto menu = [] { return NGUIManager::instance()->IsLoadedActive(NGType::MainSubMenu); };
    // Touches a fixed point instead of a control, so that whatever lies there at that moment
    // receives it.
    const auto touchIt = [&] {
        Finger finger;
        finger.pressAt(place);
        finger.release();
        run(0.2);
    };
    tap(zone->toggleTab[1]);
    tap(row(zone->uiTableType, "Smith Gao")->subButton);
    // Nobody closes the map here; it closes by itself when the character reaches the smith.
    ASSERT_TRUE(waitFor([&] { return !map->IsActive(); }, 30));
    const Vec3 gao(98, 0, 112), beside = own->entityGO->worldPosition() - gao;
    EXPECT_GT(std::hypot(beside.x, beside.z), 0.8f) << "keeps a distance from the NPC";
    touchIt();
    EXPECT_FALSE(menu());
    // The same touch works after a second. This proves that the point really is on the menu button
    // and that the first touch was held back on purpose.
    run(1);
    touchIt();
    EXPECT_TRUE(menu()) << "menu button is at the same position";
}

TEST_F(InterMapTest, BackButtonOpensWorldMapWithOtherZones)
{
    const auto world = map->uiMapWorld;
    tap(map->uiTitlebar->buttonBack);
    ASSERT_TRUE(world->isActive());
    EXPECT_FALSE(zone->isActive());
    EXPECT_EQ(names(world->uiTableArea), "Willow Ford; The Misty Bamboo Forest; ");
    const auto here = row(world->uiTableArea, "Willow Ford"), next = row(world->uiTableArea, "Forest");
    EXPECT_TRUE(here->toggle->value());
    // The marks on the world map are named after the number of their zone.
    const auto mark = [&](const char* id) { return world->textureMap->object()->find(id)->get<UIMapMark>(); };
    EXPECT_TRUE(mark("101")->buttonHere->isActive());
    EXPECT_FALSE(mark("102")->buttonHere->isActive());
    // Selecting a mark selects the matching row, and the mark of the other zone loses its
    // selection.
    tap(mark("102"));
    EXPECT_TRUE(next->toggle->value());
    EXPECT_FALSE(mark("101")->value());

    tap(next->subButton);
    EXPECT_EQ(zone->labelPath->text(), "The Misty Bamboo Forest");
    // The character is still in Willow Ford, so its arrow must not appear on the map of the
    // forest.
    EXPECT_FALSE(zone->tranPlayer->object()->isActive());
    // With two zones in the ring, right leads from the forest back to the start, and left leads
    // from there to the forest again.
    tap(zone->buttonRight);
    EXPECT_EQ(zone->labelPath->text(), "Willow Ford") << "wraps around after the last zone";
    tap(zone->buttonLeft);
    EXPECT_EQ(zone->labelPath->text(), "The Misty Bamboo Forest");

    // For monsters that live in both zones, the character goes to the zone on the map.
    showMonsters();
    // The bandits are in the lists of both zones, so the character could find some without
    // leaving. It has to go to the zone on the map nevertheless.
    tap(row(zone->uiTableType, "Bamboo Bandit")->subButton);
    Pilot::press("MessagePopup.buttonDatas1.button"); // on foot
    run(1);
    EXPECT_EQ(button(row(zone->uiTableType, "Bamboo Bandit")), "On the way");
    // Looks at both sides: the record has the new zone, and the character has finished arriving
    // there.
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }, 90));
    run(1);
    EXPECT_TRUE(zone->tranPlayer->object()->isActive());
    ASSERT_TRUE(waitFor([&] { return !map->IsOpened(); }, 60)) << "closes when the monsters are in sight";
    EXPECT_LT(std::hypot(place().x - 70, place().z - 60), 2);

    open();
    // With true, closing goes back one step: first from the zone to the world map, then out of the
    // window. Elsewhere in these tests, false closes the window at once.
    map->OnClose(true);
    ASSERT_TRUE(world->isActive());
    map->OnClose(true);
    EXPECT_FALSE(map->IsOpened());
}

TEST_F(InterMapTest, TravelFromDungeonAsksToLeaveFirst)
{
    constexpr int32_t grotto = 201;
    map->OnClose(false);
    type({"/warp 201"});
    // Waits for the client's zone as well as the arrival, so that the map opens with the dungeon
    // as the current zone.
    ASSERT_TRUE(waitFor([&] { return GameData::Inst()->curZoneID == grotto && hasArrived(); }));
    run(1);
    open();
    tap(map->uiTitlebar->buttonBack);
    tap(row(map->uiMapWorld->uiTableArea, "Forest")->subButton);
    showMonsters();
    tap(row(zone->uiTableType, "Bamboo Bandit")->subButton);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Leave the dungeon?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    // One confirmation is enough: the character leaves the dungeon and goes on to the forest
    // without another press.
    EXPECT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }, 90));
}

TEST_F(InterMapTest, TeleportScrollLeadsToOtherZone)
{
    service.options.usesNavmesh = true;
    tap(row(zone->uiTableType, "Forest")->subButton);
    Pilot::press("MessagePopup.buttonDatas2.button");
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
    // The character arrives next to the gate that leads back. The extra time would reveal it being
    // sent home again at once.
    run(2);
    EXPECT_EQ(player.record.Pos.nZone, forest) << "character arrives at the gate back";
    EXPECT_LT(std::hypot(place().x - 100, place().z - 16), 1);
}

TEST_F(InterMapTest, TripleTapStartsTravelOnce)
{
    service.options.usesNavmesh = true;
    tap(row(zone->uiTableType, "Forest")->subButton);
    // The button is looked up once and pressed three times in quick succession, although the first
    // press already answers the question. The journey must still end in the forest.
    Finger().hammer(Pilot::find("MessagePopup.buttonDatas1.button"), 3);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest; }, 60));
}

TEST_F(InterMapTest, ShowsFieldBossScheduleAndRemainingTime)
{
    // Shows the forest while the character stays in the village.
    map->UpdateData(forest);
    run(0.5);
    showMonsters();
    // The bosses come first, and the colour code is part of their label text.
    EXPECT_EQ(names(zone->uiTableType),
              "[FCD03CFF]Old Frostfur; [FCD03CFF]Grandfather Boar; Bamboo Bandit; Nine-Finger Wu; Mist Wolf; ");
    const auto boss = row(zone->uiTableType, "Old Frostfur");
    EXPECT_NE(boss->labelLevel->text(), "He is here");
    // date() drops the time of day, so this is 16:00 on the service's current day. The open map
    // has to find out by itself that the boss has appeared.
    service.setNow(service.now().date() + TimeSpan::hours(16));
    run(10);
    EXPECT_EQ(boss->labelLevel->text(), "He is here") << "updates while the map is open";
    constexpr int32_t wolf = 1, boar = 2; // daily, and at weekends
    // Sets the client's clock directly and asks for the text at once, without waiting. The same
    // row serves both bosses, as the number passed in decides whose schedule counts.
    const auto timeLeft = [&](int32_t who, int day, int hour, int minute) {
        _DATETIME now;
        SetDateTime(now, DateTime(2026, 3, day, hour, minute));
        GameData::Inst()->SetServerTime(now);
        boss->UpdateRemainTime(who);
        return boss->labelLevel->text();
    };
    constexpr int sunday = 1, friday = 6;
    // 17:30 plus 2 h 30 min is 20:00. At 20:00 itself, that appearance no longer counts, so the
    // next line gives the 12 hours until 8:00.
    EXPECT_EQ(timeLeft(wolf, sunday, 17, 30), "2\u00a0h 30\u00a0min");
    EXPECT_EQ(timeLeft(wolf, sunday, 20, 0), "12\u00a0h") << "tomorrow at 8";
    EXPECT_EQ(timeLeft(boar, sunday, 17, 30), "2\u00a0h 30\u00a0min");
    // From Sunday at 20:00, the next weekend appearance is on Saturday at 20:00, exactly 6 days
    // later.
    EXPECT_EQ(timeLeft(boar, sunday, 20, 0), "6\u00a0d");
    // Friday at 21:15 plus 22 h 45 min is Saturday at 20:00.
    EXPECT_EQ(timeLeft(boar, friday, 21, 15), "22\u00a0h 45\u00a0min");
}

TEST_F(InterMapTest, SelectedFieldBossCountsDownAfterItsRowWasHidden)
{
    map->UpdateData(forest);
    run(0.5);
    showMonsters();
    const auto boss = row(zone->uiTableType, "Old Frostfur");
    // The row is selected while it is hidden. Once it is shown again, it must still start its
    // countdown.
    boss->object()->setActive(false);
    boss->toggle->setValue(true);
    run(0.1);
    boss->object()->setActive(true);
    run(11); // the reply about the boss
    _DATETIME time;
    // This is 17:29:30, so 2 h 30 min 30 s remain until 20:00, and the seconds are left out of the
    // text. Unlike in the test above, the row has to update itself.
    SetDateTime(time, service.now().date() + TimeSpan::seconds(17 * 3600 + 29 * 60 + 30));
    GameData::Inst()->SetServerTime(time);
    run(0.5);
    EXPECT_EQ(boss->labelLevel->text(), "2\u00a0h 30\u00a0min");
}

TEST_F(InterMapTest, ClosedZoneShowsOnlyItsPicture)
{
    map->OnClose(false);
    // Removing the windows makes open() build the map anew under the changed service step.
    NGUIManager::instance()->RemoveNGUI();
    GameData::Inst()->dwServiceStep = -1;
    open();
    EXPECT_TRUE(zone->textureMap->picture());
    EXPECT_EQ(names(zone->uiTableType), "");
    EXPECT_TRUE(zone->labelNoHave->isActive());
    const Vec3 goal(100, 0, 106);
    touchMap(goal);
    // No flag appears, but the touch still starts the walk, as the wait below shows.
    EXPECT_FALSE(goalShows());
    ASSERT_TRUE(waitFor([&] { return std::hypot(place().x - goal.x, place().z - goal.z) < 0.5f; }, 10));
}

TEST_F(InterMapTest, ShowsOnlyMarksOfSelectedZone)
{
    // The picture of the first zone arrives after the second zone was selected.
    map->UpdateData(forest);
    // Follows the first call with no time in between, so the forest's picture is still on its way
    // and must not replace that of the mine.
    map->UpdateData(mine);
    run(1);
    EXPECT_EQ(zone->textureMap->picture()->name, "coppermine");
    // The mine is twice as long as wide, and its picture has to keep that shape.
    EXPECT_EQ(2 * zone->textureMap->width(), zone->textureMap->height());
    EXPECT_FALSE(zone->buttonLeft->isActive());
    showMonsters();
    EXPECT_EQ(names(zone->uiTableType), "Mine Thief; Cave Wolf; Irontooth; ");

    // Guild and party members are marked in their own zone only.
    const auto marks = [&] {
        // Collects only visible sprites whose name starts with "ui_map0", which leaves out the
        // other marks in the same group.
        std::string all;
        for (const auto& child : zone->tranGroup->children())
            if (const auto mark = child->get<Sprite>(); child->isActive() && mark->spriteName().starts_with("ui_map0"))
                all += mark->spriteName() + "; ";
        return all;
    };
    // One guild member is in the forest and one in the village, so the village may show just one
    // of them.
    entities->_guildMemberPos[5] = {forest, {20, 0, 20}};
    entities->_guildMemberPos[6] = {village, {30, 0, 20}};
    const auto party = std::make_shared<_PARTY>();
    party->nPartyID = 1;
    // All three members stand at the same point of the village. They differ in nSequenceID, where
    // only the first has the client's own, and in being online. Just one party mark is expected.
    for (int i = 0; i < 3; ++i) {
        party->PartyMember[i].eMemberState = eMEMBERSTATE::MEMBERSTATE_MEMBER;
        party->PartyMember[i].nOnline = i < 2; // the last member is offline
        party->PartyMember[i].PCInfo.dwPlayerID = 7 + i;
        party->PartyMember[i].PCInfo.nSequenceID = i == 0 ? GameData::Inst()->SequenceID : 999;
        party->PartyMember[i].PCInfo.Move = {.nZone = village, .vTo = {50, 0, 50}};
    }
    PartyManager::instance()->_selfParty = party;
    run(0.2);
    // The map shows the mine, where none of them is.
    EXPECT_EQ(marks(), "");
    map->UpdateData(village);
    run(1);
    EXPECT_EQ(marks(), "ui_map05; ui_map06; ");
    tap(zone->toggleParty);
    // Switching off the party removes ui_map05, so the remaining mark is that of the guild member.
    EXPECT_EQ(marks(), "ui_map06; ");
}

TEST_F(InterMapTest, ShowsNpcsOnlyAtTheirStoryStage)
{
    // Aunt Su has one number in the village and another in the forest.
    constexpr int32_t su = 2072, forest = 102, suInTheForest = 2004;
    const int32_t teaIsReady = Story(service.tables).quests().back()->dwID;
    map->OnClose(false);
    // The first round is before the last quest of the story has begun, the second when its reward
    // is waiting.
    for (const auto state : {eQUESTSTATE::QUESTSTATE_NONE, eQUESTSTATE::QUESTSTATE_REWARD}) {
        player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC] = {.nQuestID = teaIsReady, .eQuestState = state};
        // Entering the zone again lets the changed quest state decide which NPCs appear.
        enterAgain();
        const bool hasCome = state != eQUESTSTATE::QUESTSTATE_NONE;
        EXPECT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(su)) == hasCome; }, 10));
        open();
        tap(zone->toggleTab[1]);
        // The list on the map has to agree with the characters in the zone. Old Lin, checked next,
        // is there at both stages.
        EXPECT_EQ(names(zone->uiTableType).find("Aunt Su") != std::string::npos, hasCome);
        EXPECT_NE(names(zone->uiTableType).find("Old Lin"), std::string::npos);
        map->OnClose(false);

        Pilot::goTo(forest);
        ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
        run(1);
        // The opposite of the village: at each stage, she is in exactly one of the two places.
        EXPECT_EQ(static_cast<bool>(entities->GetEntityFromNPC_ID(suInTheForest)), !hasCome);
        // The next round expects to start in the village.
        Pilot::goTo(village);
        ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == village && hasArrived(); }));
    }
}
