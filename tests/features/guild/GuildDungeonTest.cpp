/*
 * Plays the guild dungeon with a full client for the player and bare packets for Mei, and compares
 * the windows with the guild's state on the server. The fixture starts at 14:30, while the dungeon
 * is open. isTime() moves the clocks of server and client together, arrives() waits for a change
 * of zones, and hurt() wounds the boss on the server without a fight. Tests often jump to one
 * second past a full hour, where the dungeon opens or closes.
 */
#include "server/features/guild/GuildDungeon.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Model.h"
#include "engine/render/Mesh.h"
#include "engine/Scene.h"
#include "features/guild/BossAlarm.h"
#include "features/guild/InterGuild.h"
#include "features/guild/UIGuildDungeon.h"
#include "features/quests/InterStageClearGuild.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/Presets.h"
#include "player/User.h"
#include "WithGuild.h"
#include "world/CameraTweenManager.h"

using enum eMUNPAGRADE;

/// The guild dungeon, open for one hour from 10, 14, 18, 20 and 22 o'clock. Mei is a member, and has her own client.
class GuildDungeonTest : public WithGuild
{
protected:
    static constexpr int32_t vault = 2101;

    GuildDungeonTest()
    {
        found({});
        know();
        player.addExperience(20000);
        // Switching the alarm off and on makes it start again, now that the player has a guild.
        BossAlarm::Get()->object()->setActive(false);
        BossAlarm::Get()->object()->setActive(true);
        isTime(14, 30);
    }
    // Sets a time on the current date, so a new day has to be set separately. The client keeps its
    // own server time for countdowns, and it must get the same value. Example: (18, 0, 1) is 64801
    // seconds after midnight. Two more seconds pass before it returns.
    void isTime(int hour, int minute, int second = 0)
    {
        const DateTime time = service.now().date() + TimeSpan::seconds(hour * 3600 + minute * 60 + second);
        service.setNow(time);
        _DATETIME date;
        SetDateTime(date, time);
        GameData::Inst()->SetServerTime(date);
        run(2);
    }

    static bool showsResult() { return NGUIManager::instance()->IsLoadedActive(NGType::StageClearGuild); }
    // The guild window must have been opened before, as the page is taken from it.
    static Ref<UIGuildDungeon> page() { return window<InterGuild>(NGType::Guild)->uiGuild->dungeon; }
    static void openPage()
    {
        Pilot::openWindow("Guild");
        run(1);
        tap(window<InterGuild>(NGType::Guild)->uiGuild->toggle[3]);
        run(1);
    }
    // Joins the visible level labels, with a space after each, so that levels 1 and 2 give "1 2 ".
    static std::string levels()
    {
        std::string levels;
        for (const auto& label : page()->labelStage)
            if (label->isActive()) levels += label->text() + " ";
        return levels;
    }
    // Checks the question before pressing, so that a different popup is not answered by mistake.
    // Button 1 agrees, and 0 dismisses a message.
    static void answer(const std::string& question, int button = 1)
    {
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), question);
        Pilot::press("MessagePopup.buttonDatas" + std::to_string(button) + ".button");
        run(0.5);
    }
    // Waits for the server's record and for the client to finish loading. With false, any zone but
    // the vault will do.
    bool arrives(bool inVault)
    {
        return waitFor([&] { return (player.record.Pos.nZone == vault) == inVault && hasArrived(); });
    }
    // Entering takes two packets: a request, and a second one to join after permission. Mei has no
    // client that would send the second, so it is sent here. Refusals are below 1.
    int32_t meiEnters()
    {
        const auto reply = client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = vault});
        if (reply->nReturnCode == 1) client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = vault});
        return reply->nReturnCode;
    }
    // Strikes the first creature in the zone of the given player, which is the boss. The player
    // has to be inside already, since an empty zone has no first creature.
    static void hurt(server::Player& by, int32_t damage)
    {
        by.zone().hurt(by.zone().creatures.begin()->second, damage, by);
    }
};

/// Automatic play does not dodge telegraphed attacks, so that the player has to move the character.
TEST_F(GuildDungeonTest, AutoPlayReturnsToBossAfterManualStep)
{
    tap(BossAlarm::Get()->btnEvent);
    answer("Go in and fight the boss?");
    ASSERT_TRUE(arrives(true));
    tap(window<InterMainJoystick>(NGType::MainJoystick)->toggleAuto);
    const server::Creature& boss = player.zone().creatures.begin()->second;
    const auto own = EntityMgr::instance()->_MyChar;
    const Vec3 start = own->entityGO->worldPosition();
    // Waits until automatic play has moved the character, so that the manual step really
    // interrupts it.
    ASSERT_TRUE(waitFor([&] { return !own->distanceCheck(start, 3); }));
    own->JoystickMove({0, -1});
    run(0.5);
    own->JoystickStop();
    // Read after the manual step, so that a loss from here on shows that automatic play has gone
    // back to the boss.
    const int32_t health = boss.points[0];
    EXPECT_TRUE(waitFor([&] { return boss.points[0] < health; }, 20));
}

TEST_F(GuildDungeonTest, HealingOnTheWayKeepsAttackTarget)
{
    constexpr int32_t heals = 5010701, keeper = 3001005, stunned = 1;
    player.learn(*service.tables.mTableSkillBook.Find(heals));
    tap(BossAlarm::Get()->btnEvent);
    answer("Go in and fight the boss?");
    ASSERT_TRUE(arrives(true));
    const auto entities = EntityMgr::instance();
    const auto own = entities->_MyChar;
    // Puts the healing skill into the first slot of the deck. The shortcuts have to be updated for
    // the button to use it.
    CurrentDeck(user()).nEquipSkill[0] = heals;
    window<InterMainQuickSlot>(NGType::MainQuickSlot)->UpdateShortcut();
    own->SetBattleMode(true); // shows the skills
    // Sets client and server alike. There is enough mana to heal, and the result must exceed 140,
    // so a little natural recovery would not pass.
    own->curMP = player.point(ePOINT::MP) = 100;
    own->curHp = player.point(ePOINT::HP) = 100;
    const server::Creature& boss = player.zone().creatures.begin()->second;
    const int32_t health = boss.points[0];
    player.zone().restartAura(boss.sequence, stunned,
                              60); // prevents that the boss attacks first, and the character fights back
    // The boss can be known before its figure is loaded, and the touch needs the figure's
    // position.
    ASSERT_TRUE(waitFor([&] { return entities->FindTblID(keeper) && entities->FindTblID(keeper)->entityGO; }));
    const auto figure = entities->FindTblID(keeper);
    const Vec3 start = own->entityGO->worldPosition();
    // Aims one unit above the feet, to hit the body and not the ground.
    touch(figure->entityGO->worldPosition() + Vec3(0, 1, 0), 0.1);
    // The character is on its way, but has not arrived. Using the skill now must not drop the
    // target: the boss has to lose health without another touch.
    ASSERT_TRUE(waitFor([&] { return !own->distanceCheck(start, 1); }, 5));
    Pilot::press("InterMainQuickSlot.skillItem0");
    EXPECT_TRUE(waitFor([&] { return player.point(ePOINT::HP) > 140; }, 5));
    EXPECT_TRUE(waitFor([&] { return boss.points[0] < health; }, 20));
}

TEST_F(GuildDungeonTest, MembersDefeatBossAndUnlockNextOne)
{
    ASSERT_TRUE(BossAlarm::Get()->btnEvent->object()->isActive());
    tap(BossAlarm::Get()->btnEvent);
    answer("Go in and fight the boss?");
    ASSERT_TRUE(arrives(true));
    ASSERT_EQ(meiEnters(), 1);
    // Both are members of one guild, so they must share the same zone and not get a boss each.
    EXPECT_EQ(&mei.zone(), &player.zone());
    hurt(mei, 8'000);

    // The player's time in the dungeon is used up. The player buys more for guild coins, and returns.
    player.dungeon(vault).nClearTime = 1798;
    // 1798 of the 1800 seconds are used, so the time runs out almost at once.
    ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::Revive); }));
    player.point(ePOINT::MUNPAGOLD) = 100;
    player.tellCurrencies();
    tap(window<InterRevive>(NGType::Revive)->_btnExit);
    ASSERT_TRUE(arrives(false));
    ASSERT_TRUE(waitFor([] { return window<InterGuild>(NGType::Guild) && page()->isActive(); }))
        << "opens automatically";
    run(1);
    EXPECT_EQ(page()->labelRemainTime->text(), "0:00:00 left");
    // The boss has 24000 points. After Mei's 8000 there are 16000 left, which is 0.667 and shown
    // as 0.67.
    EXPECT_FLOAT_EQ(page()->sliderHP->value(), 0.67f);
    // Mei is still inside, and the player is not.
    EXPECT_EQ(page()->labelCount->text(), "Players: 1");
    EXPECT_FALSE(page()->btnEnter->isEnabled());
    tap(page()->btnReEnter);
    run(0.5);
    EXPECT_EQ(page()->uiPurchase->labelGold->text(), "40");
    tap(page()->uiPurchase->btnOK);
    run(0.5);
    // The extension costs 40 of the 100 coins, and adds half an hour.
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 60);
    EXPECT_EQ(page()->labelRemainTime->text(), "0:30:00 left");
    tap(page()->btnEnter);
    ASSERT_TRUE(arrives(true));

    // After this, 6000 of the 24000 points remain, so the player cannot have finished the boss,
    // and Mei's blow does. Mei comes first in the ranking with it, and the player, called Lin,
    // second.
    hurt(player, 10'000);
    hurt(mei, 100'000);
    ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::StageClearGuild); }));
    const auto result = window<InterStageClearGuild>(NGType::StageClearGuild);
    EXPECT_EQ(result->uiTable1->items().size(), 2u);
    EXPECT_EQ(result->uiTable2->items().size(), 3u);
    // Mei has no window, so her notification is counted among the packets.
    EXPECT_EQ(client.all<_PACKET_BROADCAST_DUNGEON_CLEAR>().size(), 1u);
    EXPECT_EQ(server::GuildStorage::of(service, guild()).items.size(), 2u);
    tap(result->btnConfirm);
    ASSERT_TRUE(arrives(false));
    run(2);

    // The page shows the ranking of the defeated boss until the dungeon closes, and then the next boss.
    EXPECT_EQ(levels(), "1 2 ");
    EXPECT_EQ(page()->sliderHP->value(), 0);
    EXPECT_FALSE(page()->btnEnter->isEnabled());
    // The boss is dead, so the server refuses entry until the next opening, in agreement with the
    // disabled button.
    EXPECT_LT(meiEnters(), 1);
    tap(page()->btnSituation);
    std::string members;
    for (const auto& row : page()->uiGuildMenu->uiTable->object()->getAllBelow<UIGuildMenu10Item>())
        members += row->labelRank->text() + " " + row->labelName->text() + " ";
    EXPECT_EQ(members, "1 Mei 2 Lin ");
    tap(page()->uiGuildMenu->btnClose);
    // The opening has ended. The page moves on to the next boss at full health, although the
    // dungeon stays closed until 18 o'clock.
    isTime(15, 0, 1);
    EXPECT_EQ(levels(), "1 2 3 ");
    EXPECT_EQ(page()->bossSlot->labelName->text(), "The Lamp Snuffer");
    EXPECT_EQ(page()->sliderHP->value(), 1);
    isTime(18, 0, 1);
    EXPECT_TRUE(page()->btnEnter->isEnabled());

    // The page updates when the next boss is defeated.
    mei.heal(); // the first boss has killed Mei
    // Mei is still in the vault of the first fight, and has to leave to enter the new one.
    mei.changeZone(101);
    ASSERT_EQ(meiEnters(), 1);
    hurt(mei, 1'000'000);
    run(2);
    // The list of levels stays as it is until the dungeon closes, as after the first boss.
    EXPECT_EQ(levels(), "1 2 3 ");
    EXPECT_EQ(page()->sliderHP->value(), 0);
    EXPECT_FALSE(page()->btnEnter->isEnabled());
}

TEST_F(GuildDungeonTest, ResultClosesWithDungeon)
{
    own->ChangeZone(vault, {});
    ASSERT_TRUE(arrives(true));
    hurt(player, 100'000);
    ASSERT_TRUE(waitFor(showsResult));
    // Jumps past the closing to the next opening, with the result still on screen. The player is
    // moved out, and the window must close along with it.
    isTime(18, 0, 1);
    ASSERT_TRUE(arrives(false));
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedOpened(NGType::StageClearGuild)) << "result would show again";
}

TEST_F(GuildDungeonTest, ResultShowsRewardsAfterReconnect)
{
    own->ChangeZone(vault, {});
    ASSERT_TRUE(arrives(true));
    hurt(player, 100'000);
    ASSERT_TRUE(waitFor(showsResult));
    window<InterStageClearGuild>(NGType::StageClearGuild)->object()->destroy(); // as in a restarted client
    // With the window destroyed and the level forgotten, the client knows nothing about the
    // victory. What shows after the connection is restored comes from the server.
    GameData::Inst()->nMunpaDungeonLevel = 0;
    run(0.2);
    service.dropConnections();
    ASSERT_TRUE(waitFor(showsResult));
    const auto result = window<InterStageClearGuild>(NGType::StageClearGuild);
    EXPECT_EQ(result->uiTable1->items().size(), 2u);
    EXPECT_EQ(result->uiTable2->items().size(), 3u);
}

TEST_F(GuildDungeonTest, PageCountsDownToOpeningAndClosing)
{
    openPage();
    EXPECT_EQ(levels(), "1 2 ");
    // One label counts down to the closing and the other to the opening, so the visible one is
    // read.
    const auto times = [] {
        return (page()->labelOpenTime->isActive() ? page()->labelOpenTime : page()->labelNextTime)->text();
    };
    // The seconds are left out, as some pass before the check. From 14:59:59 the clock crosses the
    // closing, and three hours remain until 18:00. From 23:59:59 it crosses midnight, and ten
    // hours remain until 10:00.
    for (const auto& [hour, minute, second, text] : {std::tuple(14, 30, 0, "Closes in 00:29:"),
                                                     {14, 59, 59, "Opens in 02:59:"},
                                                     {17, 59, 59, "Closes in 00:59:"},
                                                     {23, 30, 0, "Opens in 10:29:"},
                                                     {23, 59, 59, "Opens in 09:59:"}})
    {
        isTime(hour, minute, second);
        run(2);
        EXPECT_TRUE(times().starts_with(text)) << times();
        EXPECT_EQ(page()->btnEnter->isEnabled(), times().starts_with("Closes"));
    }
}

/// Checks that the level drops at most once a day when wounded bosses survive, and that the last boss returns after its defeat.
TEST_F(GuildDungeonTest, LevelFallsAfterFailureAndEndsAtLast)
{
    constexpr int32_t last = 10;
    // Moves to the opening at 18 o'clock of the next day, checks that the log announces the boss
    // of the current level, and lets Mei strike it. The returned level was valid at that opening,
    // so the effect of the wounds shows in the next call. With 0 Mei enters, but does not fight.
    const auto opens = [&](int32_t wounds) {
        service.setNow(service.now() + TimeSpan::days(1));
        isTime(18, 0, 1);
        // Taken before Mei enters, as later events would add entries behind it.
        const server::Guild::Event& news = guild().log.back();
        EXPECT_EQ(news.type, +eMUNPA_LOG::MUNPA_LOG_DUNGEON_BOSS_SPAWN_NPC);
        EXPECT_EQ(news.values.at(0), std::to_string(guild().vault.level));
        const int32_t level = guild().vault.level;
        EXPECT_EQ(meiEnters(), 1) << level;
        if (wounds) hurt(mei, wounds);
        mei.changeZone(101);
        return level;
    };
    constexpr int32_t all = 100'000'000;
    for (int32_t level = 1; level <= last; ++level) EXPECT_EQ(opens(all), level);
    openPage();
    EXPECT_TRUE(page()->labelFinish->isActive()) << "until the dungeon closes";
    EXPECT_FALSE(page()->btnEnter->isActive());
    // The last boss has been defeated, and there is no next level, so it returns.
    EXPECT_EQ(opens(0), last);
    EXPECT_EQ(opens(1), last) << "level stays if nobody has fought the boss";
    openPage();
    isTime(23, 0, 1);
    // The dungeon is closed, and the boss was wounded but survived, so the level has dropped from
    // 10 to 9. The page shows it between its neighbours.
    EXPECT_EQ(levels(), "8 9 10 ");
    EXPECT_EQ(opens(1), last - 1);

    // Small hits at each opening lower the level only once a day.
    for (const int32_t hour : {20, 22}) {
        isTime(hour, 0, 1);
        EXPECT_EQ(meiEnters(), 1);
        hurt(mei, 1);
        mei.changeZone(101);
        // The level fell once already on this day. The failures at 18 and 20 o'clock leave it at
        // 9, and the next day starts with 8.
        EXPECT_EQ(guild().vault.level, last - 1) << hour;
    }
    EXPECT_EQ(opens(1), last - 2);
    // Level 1 is the lowest: the wounded boss of the opening before does not lower it further.
    guild().vault.level = 1;
    EXPECT_EQ(opens(1), 1);
}

TEST_F(GuildDungeonTest, HandlesRepliesAfterPageClosed)
{
    // Replies now arrive after a second, when the page that asked for them has been closed. They
    // must neither fail nor open it again.
    service.lag = 1;
    openPage();
    tap(window<InterGuild>(NGType::Guild)->uiGuild->toggle[0]);
    window<InterGuild>(NGType::Guild)->OnClose(false);
    run(3);
    EXPECT_FALSE(page()->isActive()) << "page stays closed";

    // A paid extension counts, even if the page is closed.
    service.lag = 0;
    mei.changeZone(vault);
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = vault});
    // The whole half hour is used. Without guild coins the extension costs 30 rubies, which leaves
    // 20 of 50.
    player.dungeon(vault).nClearTime = 1800;
    player.point(ePOINT::RUBY) = 50;
    player.tellCurrencies();
    openPage();
    tap(page()->btnReEnter);
    EXPECT_EQ(page()->uiPurchase->labelGold->text(), "30") << "price in rubies, without guild coins";
    service.lag = 1;
    tap(page()->uiPurchase->btnOK);
    window<InterGuild>(NGType::Guild)->OnClose(false);
    run(3);
    EXPECT_EQ(user().nPoint[+ePOINT::RUBY], 20);
    service.lag = 0;

    // The boss is defeated just before the player enters, and the client has not been notified.
    openPage();
    ASSERT_TRUE(page()->btnEnter->isEnabled());
    // Marks the news as told already, so that the client does not hear of the defeat and its
    // button stays enabled. Set it before the blow, or the notification would go out.
    guild().vault.told = 2;
    hurt(mei, 100'000);
    tap(page()->btnEnter);
    answer("The boss has been defeated already.", 0);
    run(1);
    // The refusal also brings the page up to date, without it being opened again.
    EXPECT_EQ(page()->sliderHP->value(), 0);
    EXPECT_EQ(levels(), "1 2 ");
    EXPECT_FALSE(page()->btnEnter->isEnabled());
    EXPECT_NE(player.record.Pos.nZone, vault);
}

TEST_F(GuildDungeonTest, RemovesPlayersWhenDungeonCloses)
{
    own->ChangeZone(vault, {});
    ASSERT_TRUE(arrives(true));
    isTime(15, 0, 1);
    // At the closing the player is not moved at once, but gets a window for leaving.
    ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::Revive); }));
    EXPECT_EQ(window<InterRevive>(NGType::Revive)->_labelText1->text(),
              "That is all for now. Come again another time.");

    // Players who stay are removed at the next opening, and must enter again.
    isTime(18, 0, 1);
    ASSERT_TRUE(arrives(false));
    own->ChangeZone(vault, {});
    ASSERT_TRUE(arrives(true));
    // There is one boss after the return, so the old one has not been left beside the new.
    EXPECT_EQ(player.zone().creatures.size(), 1u);
}

TEST_F(GuildDungeonTest, CutsceneShowsCurrentBoss)
{
    // Level 2 has another figure than level 1, so a cutscene that kept its default boss would be
    // noticed.
    guild().vault.level = 2;
    tap(BossAlarm::Get()->btnEvent);
    answer("Go in and fight the boss?");
    ASSERT_TRUE(waitFor([] { return static_cast<bool>(Scenes::findObject("EventNPC")); }));
    const auto boss = Scenes::findObject("EventNPC");
    EXPECT_EQ(boss->getBelow<Model>()->mesh, loadMesh("Models/RatKing.glb#LampSnuffer"));

    // The animator may be missing, which counts as not roaring.
    const auto roars = [movements = boss->getBelow<Animator>()] { return movements && movements->state() == "Roar"; };
    ASSERT_TRUE(waitFor(roars, 10));
    const auto eye = Scenes::findComponent<CameraTweenManager>()->goTweenCamera->getBelow<Camera>();
    EXPECT_LT((eye->object()->worldPosition() - boss->worldPosition()).length(), 7) << "boss is in view";
    // The roar has to end before the next line can tell whether it starts a second time.
    EXPECT_TRUE(waitFor([&] { return !roars(); }, 2));
    EXPECT_FALSE(waitFor([&] { return roars(); }, 5)) << "roars only once";
    EXPECT_TRUE(arrives(true));
}

TEST_F(GuildDungeonTest, EachGuildFightsItsOwnBoss)
{
    // Removes Mei from the list of members directly. showGuild() then brings her record into line
    // with it.
    std::erase_if(guild().members, [&](const auto& member) { return member.player == mei.record.dwPlayerID; });
    server::showGuild(mei);
    EXPECT_LT(meiEnters(), 1);
    server::Guild& herons = *server::Guilds::of(service).byName("Herons");
    herons.members.push_back({.player = mei.record.dwPlayerID, .grade = eMUNPAGRADE_NORMAL});
    server::showGuild(mei);
    ASSERT_EQ(meiEnters(), 1);
    hurt(mei, 12'000);
    const auto bossOf = [&](server::Player& member) { return server::GuildDungeon::describe(member).nBossHP; };
    // The health is given in percent: 12000 of 24000 points are left, hence 50. The other guild's
    // boss is untouched.
    EXPECT_EQ(bossOf(mei), 50);
    EXPECT_EQ(bossOf(player), 100);

    // The damage to the boss stays until the dungeon closes.
    mei.changeZone(101);
    run(1);
    ASSERT_EQ(meiEnters(), 1);
    // The vault was empty for a second, and the boss has neither recovered nor been replaced.
    EXPECT_EQ(mei.zone().creatures.begin()->second.points[0], 12'000);
    mei.changeZone(101);
    isTime(18, 0, 1);
    EXPECT_EQ(bossOf(mei), 100);

    // A player who leaves the guild is removed from the dungeon.
    ASSERT_EQ(meiEnters(), 1);
    server::leaveGuild(service, herons, mei.record.dwPlayerID);
    run(2);
    EXPECT_FALSE(client.all<_PACKET_BROADCAST_DUNGEON_EXIT>().empty());
}

TEST_F(GuildDungeonTest, SendsOutPlayersRemovedFromGuildOnArrival)
{
    const uint32_t id = player.record.dwPlayerID;
    for (const double seconds : {0.0, 0.5, 4.0}) { // while the zone loads, and during the boss's entrance
        SCOPED_TRACE(seconds);
        own->ChangeZone(vault, {});
        // Waits for the server alone and not for hasArrived(), since with a delay of 0 the client
        // has to be still loading when the membership ends.
        ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == vault; }));
        run(seconds);
        server::leaveGuild(service, guild(), id);
        ASSERT_TRUE(arrives(false));
        // Removes a message left from the expulsion, which would cover the next round. The player
        // then becomes master again, so that the next entry is allowed.
        MessageBox::Clear();
        guild().members.push_back({.player = id, .grade = eMUNPAGRADE_MASTER});
        server::showGuild(player);
        run(1);
    }
}

/// Mei joins another guild on her way into the dungeon of the player's guild. The player can still enter this dungeon.
TEST_F(GuildDungeonTest, SendsOutPlayersWhoChangeGuildOnTheWay)
{
    const uint32_t id = mei.record.dwPlayerID;
    // Sends the two packets of meiEnters() separately, so that the change of guild falls between
    // permission and arrival.
    ASSERT_EQ(client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = vault})->nReturnCode, 1);
    server::leaveGuild(service, guild(), id);
    server::Guilds::of(service).byName("Herons")->members.push_back({.player = id, .grade = eMUNPAGRADE_NORMAL});
    server::showGuild(mei);
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = vault});
    run(2);
    EXPECT_FALSE(client.all<_PACKET_BROADCAST_DUNGEON_EXIT>().empty());

    own->ChangeZone(vault, {});
    ASSERT_TRUE(arrives(true));
    // Five seconds give a late expulsion the chance to show. The player must stay, and the boss
    // must be there, although Mei was sent out of the same dungeon.
    run(5);
    EXPECT_EQ(player.record.Pos.nZone, vault);
    EXPECT_FALSE(player.zone().creatures.empty());
}
