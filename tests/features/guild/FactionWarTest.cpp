/*
 * Plays the faction war from its announcement to the result, with the player on a real client and
 * Mei as the enemy. Nearly everything depends on the time: the war can be entered from 20:50 and
 * the battle starts at 21:00, so tests move the clock with setClock instead of waiting. enter
 * brings both players into the same zone. Kills and boss deaths are then caused on the server, and
 * the tests check what the client shows.
 */
#include "../../world/InZone.h"
#include "engine/Theme.h"
#include "features/guild/FactionAlarm.h"
#include "features/guild/InterFactionStatusBoard.h"
#include "features/guild/InterInfluence.h"
#include "features/guild/InterMessageFactionKill.h"
#include "features/quests/DungeonAlarm.h"
#include "features/quests/InterStageClear.h"
#include "features/social/PartyManager.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMiniMap.h"
#include "net/protocol/packets/Arena.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "world/NavMove.h"
#include "world/overhead/UIEntityInfo.h"
#include "world/overhead/UIEntityText.h"
#include "world/ZoneManager.h"

namespace
{
/// The faction war. The player belongs to the faction of order, and Mei to that of chaos. Mei has her own client.
class FactionWarTest : public WithMei
{
protected:
    const Ref<FactionAlarm> alarm = FactionAlarm::Get();

    FactionWarTest()
    {
        MessageBox::Inst(); // as the lobby and the first zone do
        ZoneManager::Inst();
        mei.record.eFaction = eFACTION::FACTION_CHAOS;
        mei.point(ePOINT::LEVEL) = 30;
        while (player.point(ePOINT::LEVEL) < 20) player.addExperience(100'000);
        setClock(20, 55);
    }
    // Counts from midnight of the service's current date, so hours above 23 reach the next day.
    // setClock(24 + 12, 0) adds 2160 minutes: the date moves on by one and nTime becomes 120000.
    // Later calls start from that new date.
    void setClock(int hour, int minute)
    {
        const DateTime now = service.now().date() + TimeSpan::minutes(hour * 60 + minute);
        service.setNow(now);
        GameData::Inst()->SetServerTime(
            {.nDate = now.year() * 10000 + now.month() * 100 + now.day(), .nTime = hour % 24 * 10000 + minute * 100});
        run(2);
    }
    bool isAnnounced() const { return alarm->btnEvent->object()->isActive(); }
    static bool isAt(int32_t zone) { return GameData::Inst()->curZoneID == zone; }
    // The player accepts the invitation and arrives first; then Mei's client asks for the same
    // zone and joins it. Comparing the addresses proves that both are in the same instance.
    void enter()
    {
        tap(alarm->btnEvent);
        Pilot::press("MessagePopup.buttonDatas1.button");
        const auto boardButton = window<InterMiniMap>(NGType::MiniMap)->bossList[InterMiniMap::FactionStatus];
        ASSERT_TRUE(waitFor([&] { return boardButton->object()->isActive() && hasArrived(); }));
        client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = FactionAlarm::zone});
        client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = FactionAlarm::zone});
        ASSERT_TRUE(waitFor([this] { return &mei.zone() == &player.zone(); }));
    }
    // Throws when no boss matches, since a reference cannot stand for nothing.
    server::Creature& bossOf(int32_t side)
    {
        for (auto& [sequence, creature] : player.zone().creatures)
            if (creature.row->dwGrade == +eNPC_GRADE::eNPC_GRADE_BOSS && creature.row->dwClassifyForce == side)
                return creature;
        throw std::runtime_error("There is no boss");
    }
};
} // namespace

TEST_F(FactionWarTest, AnnouncesEachWarUntilDeclined)
{
    struct Moment
    {
        int hour, minute;
        bool shows, isOpen;
    };
    // Shown but not open means that the war is announced and cannot be entered yet.
    for (const Moment& moment :
         {Moment{20, 20, false, false}, {20, 40, true, false}, {20, 55, true, true}, {21, 10, false, false}})
    {
        setClock(moment.hour, moment.minute);
        EXPECT_EQ(isAnnounced(), moment.shows) << moment.hour << ":" << moment.minute;
        EXPECT_EQ(alarm->fxObj->isOn(), moment.isOpen) << moment.hour << ":" << moment.minute;
    }
    // setClock lets two seconds pass, so a range is checked instead of an exact value.
    EXPECT_GT(alarm->totalSeconds(), 590);
    EXPECT_LE(alarm->totalSeconds(), 600);

    setClock(20, 55);
    tap(alarm->btnEvent);
    Pilot::press("MessagePopup.buttonDatas2.button"); // declined for this war
    run(2);
    EXPECT_FALSE(isAnnounced());
    // Same form as nTime in setClock: 205000 is 20:50, when this war opened.
    EXPECT_EQ(alarm->nOpenTime, 205000);
    // The refusal holds for one war. Noon of the next day moves the date, so the following call
    // means the next evening.
    setClock(24 + 12, 0);
    setClock(20, 55);
    EXPECT_TRUE(isAnnounced());
}

TEST_F(FactionWarTest, WindowCountsDownAndOpensTheWar)
{
    setClock(20, 45);
    Pilot::openWindow("ArenaInfluence");
    run(1);
    auto entry = window<InterInfluence>(NGType::ArenaInfluence);
    EXPECT_FALSE(entry->startButton->isEnabled());
    // About three seconds have passed since 20:45, which leaves 4:5x until 20:50.
    EXPECT_TRUE(entry->remainTime->text().starts_with("4:5")) << entry->remainTime->text();
    EXPECT_TRUE(entry->labelNoResult->object()->isActive());
    setClock(20, 52);
    tap(entry->startButton);
    ASSERT_TRUE(waitFor([this] { return isAt(FactionAlarm::zone) && hasArrived(); }));
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::ArenaInfluence));
    EXPECT_FALSE(isAnnounced()) << "the player is already there";

    // Reads the question and then declines it, so the player stays in the zone and can be asked
    // again.
    const auto question = [this] {
        tap(window<InterMainMenu>(NGType::MainMenu)->uiButtons[InterMainMenu::ExitDungeon]);
        const std::string text = Pilot::text("MessagePopup.labelMessage");
        Pilot::press("MessagePopup.buttonDatas2.button");
        return text;
    };
    EXPECT_EQ(question(), "Leave the dungeon?") << "return is possible until the battle starts";
    setClock(21, 0);
    EXPECT_EQ(question(), "Leave the war? There is no way back, and you get no reward.");
    setClock(24 + 12, 0);
    EXPECT_TRUE(waitFor([this] { return !isAt(FactionAlarm::zone) && hasArrived(); })) << "the war has ended";
}

TEST_F(FactionWarTest, CountsKillsAndEndsWhenBossDies)
{
    enter();
    run(1);
    EXPECT_FALSE(isAnnounced());
    setClock(21, 0);

    // The server's value and both client values are set together, so that they agree.
    player.point(ePOINT::HP) = own->curHp = own->info->nPoint[+ePOINT::HP] = 100'000; // enough to survive the guards
    // A single hit of the player is enough to kill her.
    mei.point(ePOINT::HP) = 1;
    // Puts the player right beside Mei, so that her figure comes into view and within reach.
    own->_navmove->Warp(Vec3(mei.record.Pos.vPos.x, mei.record.Pos.vPos.y, mei.record.Pos.vPos.z) + Vec3(1, 0, 1));
    ASSERT_TRUE(waitFor([this] { return figureOf(mei) && figureOf(mei)->bVisible; }));
    EXPECT_TRUE(figureOf(mei)->IsAttackable());
    const auto lifeOf = [this] { return figureOf(mei)->entityText->entityInfo->sliderHP->foreground->color(); };
    const Color enemy = Theme::color("vermilion");
    EXPECT_EQ(lifeOf(), enemy);
    service.parties->join(service.parties->create(player, 0), mei);
    run(1);
    ASSERT_TRUE(PartyManager::instance()->IsMyParty(mei.record.dwPlayerID));
    EXPECT_EQ(lifeOf(), enemy) << "a party member can be an enemy";
    // Touches the body, 0.8 above the ground, to attack her.
    touch(figureOf(mei)->entityGO->worldPosition() + Vec3(0, 0.8f, 0));
    ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::MessageFactionKill); }));
    const auto notice = window<InterMessageFactionKill>(NGType::MessageFactionKill);
    const auto names = [&] { return notice->labelName[0]->text() + "|" + notice->labelName[1]->text(); };
    EXPECT_TRUE(notice->IsActive());
    const std::string name = player.record.szNickName.str();
    EXPECT_EQ(names(), name + "|Mei");
    // The blood marks the side of the victim: 1 is chaos on the right, 0 is order on the left.
    EXPECT_TRUE(notice->spriteBlood[1]->isOn());
    run(2);
    // The second kill comes 2 seconds after the first. After 1.5 more the notice is 3.5 seconds
    // old and still visible, but it is gone 3.5 seconds after the second kill, so the time was
    // counted anew.
    player.zone().murdered(mei, player);
    run(1.5);
    EXPECT_TRUE(notice->IsActive()) << "new kill restarts the notice";
    run(2);
    EXPECT_FALSE(notice->IsActive());

    tap(window<InterMiniMap>(NGType::MiniMap)->bossList[InterMiniMap::FactionStatus]);
    run(1);
    const auto board = window<InterFactionStatusBoard>(NGType::FactionStatusBoard);
    ASSERT_TRUE(board && board->IsActive());
    // One line per player: rank, name, kills, deaths.
    const auto rows = [&] {
        std::string all;
        for (const auto& row : board->UIPlayerList->object()->getAllBelow<UIFactionRankInfo>())
            all += row->mRank->text() + " " + row->mName->text() + " " + row->mKillNum->text() + " " +
                   row->mDeathNum->text() + "\n";
        return all;
    };
    EXPECT_EQ(rows(), "1 " + name + " 2 0\n2 Mei 0 2\n");
    EXPECT_EQ(board->mySelf->mRank->text(), "1");
    tap(board->toggle[2]);
    // The filter keeps the overall rank: Mei is alone in the list but still second.
    EXPECT_EQ(rows(), "2 Mei 0 2\n");
    EXPECT_EQ(board->orderKillNum->text() + ":" + board->chaosKillNum->text(), "2:0");

    // The player is dead when the war ends, so that the revival below can be checked.
    player.point(ePOINT::HP) = 0;
    player.zone().murdered(player, mei);
    run(1);
    EXPECT_EQ(names(), name + "|Mei") << "the player of order is always on the left";
    EXPECT_TRUE(notice->spriteBlood[0]->isOn());
    player.zone().hurt(bossOf(2), 1'000'000, player);
    ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::StageClear); }, 20));
    // The window may be gone by now, so the reference is tested before use.
    EXPECT_FALSE(board && board->IsActive()) << "board would hide the result";
    EXPECT_FALSE(own->_bIsDead) << "dead players are revived for the result";
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::Revive));
    // This is Mei's client, and the boss of her side has fallen, so she has lost.
    EXPECT_EQ(client.all<_PACKET_SEND_ARENA_GAME_RESULT>()[0]->nResult, +eGAME_RESULT::eGAME_LOSE);
    const Json log = client.as(player).web("factiondungeonlog", {{"playerid", player.record.dwPlayerID}})["data"];
    ASSERT_EQ(log.size(), 1);
    EXPECT_EQ(log[0]["nickName"].toText(), name);
}

TEST_F(FactionWarTest, AutoPlayAttacksEnemyAfterGateOpens)
{
    enter();
    const Vec3 camp = own->entityGO->worldPosition();
    tap(window<InterMainJoystick>(NGType::MainJoystick)->toggleAuto);
    run(3);
    // Auto play is on, yet before 21:00 the player has to stay within 1 of the camp.
    EXPECT_TRUE(own->distanceCheck(camp, 1)) << "gate is closed";
    setClock(21, 0);
    EXPECT_TRUE(waitFor([&] { return !own->distanceCheck(camp, 20); }, 20));
}

TEST_F(FactionWarTest, ReconnectReturnsToWarAndShowsResult)
{
    enter();
    setClock(21, 0);
    service.dropConnections();
    // Wait for the loss first. Otherwise hasArrived could still be true from before the drop, and
    // the test would go on too early.
    ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    EXPECT_TRUE(isAt(FactionAlarm::zone));
    // The sides must still be enemies after the player has joined again.
    EXPECT_TRUE(player.zone().mayAttack(player, mei));

    service.dropConnections();
    ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
    ZoneManager::Inst()->factionPlayStartTime = {}; // simulates a restarted client that missed the start
    // The war ends while the player is disconnected, so the result has to reach the client after
    // it returns. Mei kills the boss of order, hence only the reward for taking part.
    player.zone().hurt(bossOf(1), 1'000'000, mei);
    ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::StageClear); }));
    const auto result = window<InterStageClear>(NGType::StageClear);
    EXPECT_EQ(result->labelReward->text(), "Reward for taking part");
    // Without a known start the time shows as zero.
    EXPECT_EQ(result->labelClearTime->text().substr(0, 5), "00:00");
    EXPECT_FALSE(DungeonAlarm::Get()->uiDungeonTimer->object()->isActive()) << "no countdown after the end";
}
