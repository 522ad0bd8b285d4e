/*
 * Plays the guild war through the player's real windows while a second, plain client acts for the
 * other guild's master. The fixture puts both masters into guilds at 12:30, and the tests then
 * move the service's clock forward: registration at 12:30, opponents and entry at 19:31, open
 * gates at 19:40, the end at 20:00. Nearly every step changes the service first, then lets the
 * game run so that packets reach the client, and then compares labels, buttons or records. A guild
 * has to be registered before the clock passes to 19:31, and the fight has to start before it can
 * end.
 */
#include "core/TagManager.h"
#include "features/guild/InterGuild.h"
#include "features/guild/InterGuildWarPopup.h"
#include "features/guild/MunpaArenaAlarm.h"
#include "features/guild/UIGuildInfo.h"
#include "features/guild/UIGuildWar.h"
#include "features/quests/DungeonAlarm.h"
#include "features/quests/InterStageClear.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "player/User.h"
#include "server/features/guild/Guilds.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "WithGuild.h"

using enum eMUNPAGRADE;

/// The guild war. The player is master of the Cranes. Mei is master of the Otters, and has her own client.
class GuildWarTest : public WithMei
{
protected:
    static constexpr int32_t battle = 1705;

    // The client's copy of the guild is taken after both guilds exist. Copied earlier, it would
    // still show a player without a guild. The clock is set last, so that its run delivers the
    // war's state to a finished setup.
    GuildWarTest()
    {
        MessageBox::Inst();
        for (const auto& [name, master] : {std::pair("Cranes", &player), std::pair("Otters", &mei)})
            addGuild(service, {.name = name, .mark = "Icon_GM_05"}, *master);
        user().MunpaData = player.record.MunpaData;
        user().MunpaMemberData = player.record.MunpaMemberData;
        player.addExperience(20000);
        setClock(12, 30);
    }
    /// Sets the service's time of day, and runs the game long enough for the client to receive the new state of the guild war.
    void setClock(int hour, int minute)
    {
        // The time counts from midnight of the current day, so a call is absolute and not added to
        // the last one: 19:31 is 19 * 60 + 31 = 1171 minutes. Later calls in a test need later
        // times, or the service's clock would go back.
        service.setNow(service.now().date() + TimeSpan::minutes(hour * 60 + minute));
        run(7);
    }
    // Looks the page up anew at each call, and needs an open guild window, so openPage comes
    // first.
    static Ref<UIGuildWar> page() { return window<InterGuild>(NGType::Guild)->uiGuild->war; }
    static void openPage()
    {
        Pilot::openWindow("Guild");
        run(1);
        tap(window<InterGuild>(NGType::Guild)->uiGuild->toggle[6]);
        run(1);
    }
    // Joins the names of the visible buttons, each followed by a space. One visible button gives
    // "buttonCancel ", so comparing the whole text also proves that the other four are hidden.
    static std::string buttons()
    {
        std::string shown;
        for (const auto& button : {page()->buttonReceipt, page()->buttonCancel, page()->buttonWaiting,
                                   page()->buttonEnter, page()->buttonProgress})
            if (button->object()->isActive()) shown += button->object()->name + " ";
        return shown;
    }
    // Returns the names in the order of the rows, so a comparison with a whole vector checks order
    // and duplicates too.
    static std::vector<std::string> list()
    {
        std::vector<std::string> names;
        for (const auto& row : page()->uiTable->object()->getAllBelow<UIGuildWarListData>())
            names.push_back(row->labelName->text());
        return names;
    }
    /// Registers both guilds, and takes both players into the battle zone. The gates are still closed.
    void goToWar()
    {
        openPage();
        // Repeated taps must still leave the guild registered, which the cancel button shows
        // below.
        tapThrice(page()->buttonReceipt);
        // Mei's client registers the Otters. Without a second registered guild the opponent would
        // be the NPC guild, as in SingleGuildFightsNpcGuild.
        client.ask<_PACKET_RESPONSE_RECEIPT_MUNPA_ARENA>(_PACKET_REQUEST_RECEIPT_MUNPA_ARENA{});
        EXPECT_EQ(buttons(), "buttonCancel ");
        setClock(19, 31);
        EXPECT_EQ(buttons(), "buttonEnter ");
        EXPECT_EQ(page()->uiMunpaArenaData[1].labelName->text(), "Otters");
        tap(page()->buttonEnter);
        // Both sides are awaited: the service's record names the battle zone, and the client has
        // finished loading it.
        ASSERT_TRUE(waitFor([this] { return player.record.Pos.nZone == battle && hasArrived(); }));
        // Mei has no game window that would load a zone, so her client sends the two steps of a
        // zone change itself, in this order.
        ASSERT_EQ(client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = battle})->nReturnCode,
                  1);
        client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = battle});
        run(2);
    }
    static bool gatesAreShut()
    {
        // The result is also false if the scene has no such object. A test that expects open gates
        // is therefore stronger if it has seen them shut before.
        for (const auto& object : TagManager::Find(TagManager::EventObject))
            if (object->name == "Collider_1") return object->isActive();
        return false;
    }
    server::Creature& enemyBoss()
    {
        // A boss of the player's own side is skipped by comparing its force with the player's. The
        // reference points into the zone's creatures, so use it at once and don't keep it.
        for (auto& [sequence, creature] : player.zone().creatures)
            if (creature.row->dwGrade == +eNPC_GRADE::eNPC_GRADE_BOSS &&
                creature.row->dwClassifyForce != player.record.nClassify)
                return creature;
        throw std::runtime_error("There is no boss");
    }
    static Ref<InterStageClear> result() { return window<InterStageClear>(NGType::StageClear); }
    // The window can exist before its content is shown, so all three conditions are needed, and
    // their order guards against an empty reference.
    static bool resultShows() { return result() && result()->IsActive() && result()->clearWindow->isActive(); }
};

TEST_F(GuildWarTest, GuildsFightAndSeeResult)
{
    goToWar();
    EXPECT_TRUE(gatesAreShut());
    EXPECT_NE(player.record.nClassify, mei.record.nClassify);
    setClock(19, 40);
    EXPECT_FALSE(gatesAreShut());
    EXPECT_TRUE(MunpaArenaAlarm::Get()->IsInBattle());

    // Kills give points for support items.
    player.zone().murdered(mei, player);
    // The victim is the first argument of murdered and the killer the second. The kill earns 10
    // personal war points, seen in the popup below, and leaves BUTCHERPOINT at 0.
    EXPECT_EQ(player.point(ePOINT::BUTCHERPOINT), 0);
    Pilot::openWindow("GuildWarPopup");
    run(1);
    const auto popup = window<InterGuildWarPopup>(NGType::GuildWarPopup);
    // A function and not a stored list, because a purchase replaces the rows.
    const auto goods = [&] { return popup->tableItemPersonal->object()->getAllBelow<UIGuildWarPopupItem>(true); };
    EXPECT_EQ(popup->guildInfo[1].labelName->text(), "Otters");
    EXPECT_EQ(popup->labelPersonalPoint->text(), "10");
    tap(popup->toggleTab[1]);
    ASSERT_EQ(goods().size(), 1);
    EXPECT_EQ(goods()[0]->labelTitle->text(), "War Drums");
    tap(goods()[0]->buttonClick);
    EXPECT_TRUE(Pilot::text("MessagePopup.labelMessage").starts_with("War Drums\n"));
    // The purchase needs this confirmation. It costs all 10 points, so the next level is listed
    // but can't be paid for.
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(1);
    EXPECT_EQ(popup->labelPersonalPoint->text(), "0");
    ASSERT_EQ(goods().size(), 1);
    EXPECT_EQ(goods()[0]->labelTitle->text(), "Thunder Drums") << "next level";
    tap(goods()[0]->buttonClick);
    EXPECT_EQ(shownWindow<InterMessage>(NGType::Message)->labelMessage->text(), "You do not have enough points.");

    // The damage is far more than the boss can survive, which ends the war at once. The short run
    // after it ends before the result window may appear.
    player.zone().hurt(enemyBoss(), 1'000'000, player);
    run(0.3);
    EXPECT_FALSE(resultShows()) << "death of the boss is shown first";
    EXPECT_FALSE(popup->IsActive());
    EXPECT_FALSE(DungeonAlarm::Get()->uiDungeonTimer->object()->isActive()) << "no countdown after the end";
    ASSERT_TRUE(waitFor(resultShows));
    EXPECT_EQ(result()->labelReward->text(), "Rewards for the victors");
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], player.point(ePOINT::GOLD)) << "rewards arrive at once";

    // The back key closes the result and takes the player out of the battle zone.
    Finger::key(Key::Back);
    ASSERT_TRUE(waitFor([this] { return player.record.Pos.nZone != battle && hasArrived(); }));
    openPage();
    EXPECT_EQ(list(), (std::vector<std::string>{"Cranes", "Otters"}));
    // The first tab lists both guilds, the second just the opponent of the player's own guild.
    tap(page()->toggle[1]);
    EXPECT_EQ(list(), (std::vector<std::string>{"Otters"}));
}

TEST_F(GuildWarTest, PromotedElderCanRegisterAtOnce)
{
    server::Guild& guild = *server::Guilds::of(service).byName("Cranes");
    // Changes the grade in the service, sends the guild to its members, and gives the client time
    // to receive it.
    const auto become = [&](eMUNPAGRADE grade) {
        guild.members[0].grade = grade;
        server::showGuild(service, guild);
        run(1);
    };
    // Another member becomes master first, because the player, at index 0, is about to lose that
    // grade.
    guild.members.push_back(
        {.player = service.addPlayer(77, "Sparrow").record.dwPlayerID, .grade = eMUNPAGRADE_MASTER});
    become(eMUNPAGRADE_NORMAL);
    openPage();
    EXPECT_FALSE(page()->buttonReceipt->isEnabled());
    // The page stays open during the promotion, so the button must react to the packet alone.
    become(eMUNPAGRADE_SENIOR);
    tap(page()->buttonReceipt);
    EXPECT_EQ(buttons(), "buttonCancel ");
}

TEST_F(GuildWarTest, ReconnectReturnsToWarOrResult)
{
    goToWar();
    setClock(19, 40);
    const int32_t side = player.record.nClassify;
    service.dropConnections();
    // The loss must be seen before the return is awaited. Otherwise hasArrived could still be true
    // from the old connection.
    ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    run(3);
    EXPECT_EQ(player.record.Pos.nZone, battle);
    EXPECT_EQ(own->info->nClassify, side);
    EXPECT_FALSE(gatesAreShut());
    EXPECT_TRUE(player.zone().mayAttack(player, mei));

    service.dropConnections();
    ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
    // The boss dies while the player is disconnected, so the result can reach the client only
    // after it has returned.
    player.zone().hurt(enemyBoss(), 1'000'000, player);
    ASSERT_TRUE(waitFor(resultShows));
    EXPECT_EQ(result()->labelReward->text(), "Rewards for the victors");
    EXPECT_FALSE(DungeonAlarm::Get()->uiDungeonTimer->object()->isActive());
}

TEST_F(GuildWarTest, NotifiesReturningPlayerAndEndsInDraw)
{
    openPage();
    tap(page()->buttonReceipt);
    window<InterGuild>(NGType::Guild)->OnClose(false);
    run(1);
    service.dropConnections();
    ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
    // With the guild marked as told, the alarm can come only from the player's own return.
    server::Guilds::of(service).byName("Cranes")->war.told =
        eMUNPA_ARENA::eMUNPA_ARENA_MATCH; // all other members were notified
    // Sets the time without setClock, because the wait below already runs the game until the
    // client is back.
    service.setNow(service.now().date() + TimeSpan::minutes(19 * 60 + 31));
    const auto& alarm = MunpaArenaAlarm::Get()->btnEvent;
    EXPECT_TRUE(waitFor([&] { return hasArrived() && alarm->object()->isActive(); }));
    tap(alarm);
    Pilot::press("MessagePopup.buttonDatas1.button");
    ASSERT_TRUE(waitFor([this] { return player.record.Pos.nZone == battle && hasArrived(); }));
    setClock(19, 40);
    // Nobody has killed a boss by 20:00, so the war ends in a draw. The step to 19:40 before it
    // starts the fight.
    setClock(20, 0);
    ASSERT_TRUE(waitFor(resultShows));
    EXPECT_FALSE(result()->fx->isActive()) << "no final blow in a draw";
}

TEST_F(GuildWarTest, NotifiesNewMemberOfCurrentWar)
{
    server::Guilds& guilds = server::Guilds::of(service);
    client.send(_PACKET_REQUEST_RECEIPT_MUNPA_ARENA{});
    const uint32_t me = player.record.dwPlayerID;
    guilds.dissolve(service, *guilds.byName("Cranes"));
    // The player has applied to the Otters but isn't a member yet, so the match at 19:31 must not
    // raise the alarm.
    guilds.byName("Otters")->members.push_back({.player = me, .grade = eMUNPAGRADE_AWAITER});
    setClock(19, 31);
    const auto& alarm = MunpaArenaAlarm::Get()->btnEvent;
    ASSERT_FALSE(alarm->object()->isActive());
    client.send(_PACKET_CLIENT_SERVER_ALLOW_MUNPA{.nMemberID = me});
    run(1);
    EXPECT_TRUE(alarm->object()->isActive());
    const auto& history = guilds.byName("Otters")->log;
    // The match was logged once at 19:31. Accepting a member afterwards must notify that player
    // without logging the match again.
    EXPECT_EQ(std::ranges::count(history, +eMUNPA_LOG::MUNPA_LOG_MUNPAARENA_MATCH_SUCCESS, &server::Guild::Event::type),
              1);

    client.send(_PACKET_CLIENT_SERVER_KICKOUT_MUNPA{.nMemberID = static_cast<int32_t>(me), .nDroptype = 1});
    run(1);
    EXPECT_FALSE(alarm->object()->isActive()) << "removed members are not called to war";
}

TEST_F(GuildWarTest, SingleGuildFightsNpcGuild)
{
    // With an empty schedule, the page can show the time and the right button only if the client
    // gets the schedule again.
    MunpaArenaAlarm::Get()->arenaSchedule = {}; // not received yet
    openPage();
    EXPECT_EQ(window<InterGuild>(NGType::Guild)->uiGuild->info->labelTime2->text(), "10:00");
    EXPECT_EQ(buttons(), "buttonReceipt ");
    for (const size_t tab : {0, 1}) {
        tap(page()->toggle[tab]);
        EXPECT_TRUE(page()->labelEmptyMessage->object()->isActive()) << "no war has been fought";
    }
    tap(page()->toggle[0]);
    tap(page()->buttonReceipt);
    tap(page()->buttonCancel);
    EXPECT_EQ(buttons(), "buttonReceipt ") << "registration can be withdrawn";
    tap(page()->buttonReceipt);
    setClock(19, 31);
    EXPECT_EQ(page()->uiMunpaArenaData[1].labelName->text(), "Red Gate");

    // Two overlapping requests list each guild once.
    for (const auto& [name, result] :
         {std::pair("Herons", eGAME_RESULT::eGAME_DREW), {"Red Gate", eGAME_RESULT::eGAME_WIN}})
        server::Guilds::of(service).byName(name)->war.log.push_back({.result = result});
    // With a delayed service, the second opening of the page sends its request before the first
    // reply is in. Both replies then arrive during run(4).
    service.lag = 1;
    for (int i = 0; i < 2; ++i) {
        page()->object()->setActive(false);
        page()->object()->setActive(true);
    }
    run(4);
    // Red Gate has a win and Herons a draw, so Red Gate is first although Herons was recorded
    // first.
    EXPECT_EQ(list(), (std::vector<std::string>{"Red Gate", "Herons"}));

    service.lag = 0;
    setClock(19, 40);
    // The player registered but did not enter, so the page shows a war in progress.
    EXPECT_EQ(buttons(), "buttonProgress ");
    setClock(20, 0);
    EXPECT_EQ(page()->uiMunpaArenaData[0].labelRecord->text(), "0 won, 1 drawn, 0 lost");
    tap(page()->toggle[1]);
    EXPECT_EQ(list(), (std::vector<std::string>{"Red Gate"}));
}
