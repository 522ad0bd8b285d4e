/*
 * Plays team arena matches through the game client's own windows, against an opponent who is
 * driven by packets. The player's side presses buttons and waits for the client to catch up, while
 * Mei sends her requests directly to the same service. Tests set health, records and the playing
 * time on the server, then check what the client displays. Whoever searches second completes the
 * match, so the order of the two searches decides the teams, and the battle starts after both
 * sides have entered. Further fixtures add an open single arena lobby and a restart of the client.
 */
#include "server/features/arena/TeamArena.h"
#include "../../frontend/WholeGame.h"
#include "../../world/InZone.h"
#include "engine/Physics.h"
#include "features/arena/InterArenaSingle.h"
#include "features/arena/InterArenaTeamResult.h"
#include "features/arena/InterArenaTeamUI.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/World.h"
#include "server/features/arena/TeamMatch.h"
#include "server/features/quests/Quests.h"
#include "server/SharedState.h"
#include "tables/rows/ZoneRows.h"

namespace
{
constexpr int32_t arena = 902;

Ref<InterArenaTeamUI> shown() { return NGUIManager::instance()->GetUI<InterArenaTeamUI>(NGType::ArenaTeamUI, false); }
Ref<UIArenaStatusTeam> board() { return shown()->uiArenaStatusTeam; }
// The opponent's points come first when the player has searched first: Mei's first kill gives
// "1:0", and the player's answer to it "1:1".
std::string scores()
{
    const auto& teams = board()->arenaStatusTeamDatas;
    return teams[0].labelPoint->text() + ":" + teams[1].labelPoint->text();
}
bool isInArena()
{
    // The zone ID alone is not enough, because the scene may still be loading or the loading
    // window may still cover it.
    return GameData::Inst()->curZoneID == arena && SceneChanger::Inst()->loadingDone &&
           !NGUIManager::instance()->IsLoadedActive(NGType::Loading);
}

/// Starts matchmaking for the team arena.
void search()
{
    Pilot::openWindow("ArenaTeam");
    Pilot::press("InterArenaTeam.buttonStart");
    Pilot::press("InterArenaTeam.uiArenaPopupMember.buttonLiaise");
    // The condition is never met, so this simply lets the game run for half a second.
    Pilot::until([] { return false; }, 0.5);
}

/// Mei, an opponent with her own client.
class Mei
{
public:
    explicit Mei(server::GameService& service) : service_(service) { comeBack(); }

    // emplace() destroys the previous client, if there is one, before it builds the next. The same
    // call therefore serves for the first login and for the return after a lost connection.
    void comeBack() { client_.emplace(service_).enter("Mei"); }
    void search(bool finds = true)
    {
        const auto party = client_->ask<_PACKET_RESPONSE_ARENA_PARTY_CREATE>(_PACKET_REQUEST_ARENA_PARTY_CREATE{});
        client_->ask<_PACKET_RESPONSE_ARENA_PARTY_LIAISE>(
            _PACKET_REQUEST_ARENA_PARTY_LIAISE{.nPartyID = party->PartyInfo.nPartyID});
        // `finds` is compared as a number: true requires exactly one match broadcast, false
        // requires none. It has to be false when Mei searches before the player, or while the
        // player is not free.
        EXPECT_EQ(client_->all<_PACKET_BROADCAST_ARENA_PARTY_MATCHINFO>().size(), finds);
    }
    void enterArena()
    {
        client_->ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = arena});
        client_->ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = arena});
        client_->ask<_PACKET_RESPONSE_ARENA_TEAM_READY>(_PACKET_REQUEST_ARENA_TEAM_READY{});
    }
    /// Defeats `player` with a single hit.
    void fell(server::Player& player)
    {
        // With 1 HP left on the server, one ordinary strike is enough. The half second afterwards
        // lets the client receive the result before a test reads the score.
        player.point(ePOINT::HP) = 1;
        client_->strike(player.sequence);
        Pilot::until([] { return false; }, 0.5);
    }

private:
    server::GameService& service_;
    std::optional<server::PlainClient> client_;
};

void letFightsLast(server::GameService& service, int32_t seconds)
{
    // Changes the zone row that the service itself uses, so the new playing time holds for every
    // later fight of the test. The value is in seconds, and tests shorten it to reach the result
    // screens soon.
    const_cast<_TABLE_ZONE*>(service.tables.mTableZone.Find(arena))->dwPlayTime = seconds;
}
} // namespace

/// The team arena with two teams of one member each: the player and Mei.
class TeamArenaTest : public InZone
{
protected:
    Mei mei{service};

    void enterArena()
    {
        // The player has to search first, since mei.search() expects to find an opponent at once.
        search();
        mei.search();
        ASSERT_TRUE(waitFor([&] { return isInArena() && hasArrived(); }));
        run(1);
    }
    void fight()
    {
        enterArena();
        // The battle does not begin until Mei has entered too. Tests that need the time before it
        // call enterArena() alone.
        mei.enterArena();
        ASSERT_TRUE(waitFor([] { return ArenaManager::isInBattle; }));
        run(2);
    }
    void loseLines()
    {
        service.dropConnections();
        // The server has to notice the loss first. Otherwise hasArrived() could still be true from
        // before the disconnect, and the wait would end too early. Mei's connection is dropped as
        // well, so she logs in again afterwards.
        ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
        ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
        mei.comeBack();
        run(2);
        EXPECT_TRUE(isInArena());
    }
};

TEST_F(TeamArenaTest, SecondTeamStartsFacingOpponents)
{
    // Mei searches first and finds nobody, which makes the player's team the second one.
    mei.search(false);
    search();
    ASSERT_TRUE(waitFor([&] { return isInArena() && hasArrived(); }));
    run(1);
    const auto& own = entities->_MyChar->entityGO;
    const Vec3 opponents(60, 0, 53);
    ASSERT_GT(own->worldPosition().z, 60);
    for (const auto& who : {own, Camera::main()->object()}) {
        // Both directions are flattened to the ground, so the tilt of the camera does not matter.
        // A dot product above 0.9 allows a deviation of about 25 degrees. The way is measured from
        // the character for the camera, too.
        const Vec3 view = who->worldRotation() * Vec3(0, 0, 1), way = opponents - own->worldPosition();
        EXPECT_GT(dot(Vec3(view.x, 0, view.z).normalized(), Vec3(way.x, 0, way.z).normalized()), 0.9f) << who->name;
    }
}

TEST_F(TeamArenaTest, ShowsOpponentsDespiteDistanceAndFilter)
{
    constexpr int32_t nobody = 1, onlyNames = 6;
    fight();
    const auto opponent = entities->FindID(service.server::GameService::player("Mei")->sequence);
    ASSERT_TRUE(opponent);
    // One unit of visible distance would hide the opponent, as would the player filters below.
    // Neither may apply to an opponent in the arena.
    entities->_playerVisibleDist = 1;
    for (const int32_t filter : {nobody, onlyNames}) {
        GameData::userSetting.playerFilter = filter;
        GameData::userSetting.UpdatePlayerFilter();
        run(1);
        EXPECT_TRUE(opponent->HasFigure()) << filter;
        EXPECT_TRUE(opponent->_collider->isEnabled()) << "can be attacked";
    }
}

TEST_F(TeamArenaTest, CountsKillsAndAppliesBlessing)
{
    letFightsLast(service, 40);
    // The reduced health makes the refill at the start of the fight visible: more than 100 HP are
    // expected afterwards.
    player.point(ePOINT::HP) = 100;
    fight();
    EXPECT_EQ(scores(), "0:0");
    EXPECT_EQ(entities->_MyChar->curHp, player.point(ePOINT::HP)); // full health
    EXPECT_GT(player.point(ePOINT::HP), 100);
    Pilot::press("InterMainQuickSlot.attack"); // the attack button is not covered
    mei.fell(player);
    EXPECT_FALSE(player.isAlive());
    EXPECT_EQ(scores(), "1:0");
    EXPECT_EQ(board()->uiArenaMessageKill->labelName[0]->text(), "Mei");
    ASSERT_TRUE(waitFor([&] { return player.isAlive(); }, 8));
    run(1);

    const auto power = [&] { return player.record.fAbility[+eABILITY::BATTLE_POWER]; };
    const float before = power();
    // Battle power serves as the sign of the blessing: it has to rise above the value from before
    // the walk to this place.
    entities->_MyChar->MoveToPos({54, 2, 60});
    ASSERT_TRUE(waitFor([&] { return power() > before; }));
    run(1);
    EXPECT_EQ(board()->labelMessage[0]->text(), "The red team has the Tiger's Blessing.");
    EXPECT_TRUE(board()->labelRemainTime->object()->isActive());

    server::Player& opponent = *service.server::GameService::player("Mei");
    opponent.point(ePOINT::HP) = 1;
    player.point(ePOINT::HP) = 100;
    // The character fights on its own from here. One hit fells the opponent, and the player's 100
    // HP set above must be full again after the kill.
    Pilot::press("InterMainJoystick.toggleAuto");
    ASSERT_TRUE(waitFor([&] { return !opponent.isAlive(); }));
    run(0.2);
    EXPECT_EQ(scores(), "1:1");
    EXPECT_EQ(entities->_MyChar->curHp, static_cast<int32_t>(player.record.fAbility[+eABILITY::HEALTH_POINT]))
        << "opponent respawns with full health, too";

    // The time runs out at 1:1, so a draw is expected, and the points stay at 1,000.
    ASSERT_TRUE(waitFor([] { return shown()->IsOver(); }));
    Pilot::press("InterArenaTeamUI.uiArenaArrangementResult.OnClick");
    run(1);
    const auto result = shown()->uiArenaGameResult;
    EXPECT_TRUE(result->goSpriteDraw->isActive());
    EXPECT_EQ(result->labelPoint->text(), "1,000");
    EXPECT_EQ(result->labelPvpPoint->text(), std::to_string(player.point(ePOINT::ARENAPOINT)));
    Pilot::press("InterArenaTeamUI.uiArenaGameResult.OnClickDetail");
    run(1);
    EXPECT_EQ(Pilot::text("InterArenaTeamResult.baseResultItem1.labelName"), "Mei");
    EXPECT_EQ(Pilot::text("InterArenaTeamResult.baseResultItem1.labelKill"), "1");
    Pilot::press("InterArenaTeamResult.OnClickClose");
    Pilot::press("InterArenaTeamUI.uiArenaGameResult.OnClickConfirm");
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != arena && hasArrived(); }));
    EXPECT_EQ(ArenaManager::arenaType, ArenaManager::ARENATYPE::NONE);
}

TEST_F(TeamArenaTest, CardsAndMapAreLockedDuringMatch)
{
    enterArena();
    const auto& card = shown()->uiArenaGameIntro->uiTeamRed[0];
    EXPECT_EQ(card->labelName->text(), "Lin");
    for (const auto& score : shown()->uiArenaGameIntro->labelScore) EXPECT_TRUE(score->text().starts_with("1,000"));
    EXPECT_FALSE(card->object()->getBelow<Button>()) << "a profile window would cover the fight";
    mei.enterArena();
    ASSERT_TRUE(waitFor([] { return ArenaManager::isInBattle; }));
    run(2);
    const auto windows = NGUIManager::instance();
    Finger().tap(windows->GetUI(NGType::MiniMap, false)->object()->find("corner/above/touch"));
    run(1);
    EXPECT_FALSE(windows->IsLoadedActive(NGType::Map));
    EXPECT_TRUE(windows->IsLoadedActive(NGType::MainJoystick));
}

TEST_F(TeamArenaTest, MatchContinuesAfterReconnect)
{
    letFightsLast(service, 40);
    enterArena();
    // Lines are lost in four phases: before the battle, during it, right after its end, and once
    // the team has been left. Each time the client has to restore the matching display from what
    // the server sends.
    loseLines();
    EXPECT_TRUE(shown()->uiArenaGameIntro->object()->isActive());
    mei.enterArena();
    ASSERT_TRUE(waitFor([] { return ArenaManager::isInBattle; }));
    run(1);
    mei.fell(player);

    loseLines();
    EXPECT_TRUE(board()->object()->isActive());
    EXPECT_EQ(scores(), "1:0");
    mei.fell(player);
    EXPECT_EQ(scores(), "2:0");

    ASSERT_TRUE(waitFor([] { return shown()->IsOver(); }));
    loseLines(); // before the party is left automatically
    run(6);
    EXPECT_FALSE(ArenaManager::instance()->myArenaParty);
    loseLines();
    EXPECT_TRUE(shown()->uiArenaArrangementResult->object()->isActive());
    // The reconnects must not add the same result a second time.
    EXPECT_EQ(ArenaManager::instance()->arenaArrangementResult.size(), 1);
}

/// The revive countdown from before the reconnect must not continue: its request could interfere with the reconnect, and leave
/// the character dead.
TEST_F(TeamArenaTest, RestartsReviveTimerAfterReconnect)
{
    fight();
    mei.fell(player);
    run(3);
    // Three seconds of the countdown have passed by now. The player must still be dead after the
    // reconnect and then revive within 10 seconds, on the server as well as in the client.
    loseLines();
    EXPECT_FALSE(player.isAlive());
    ASSERT_TRUE(waitFor([&] { return player.isAlive(); }, 10));
    run(1);
    EXPECT_FALSE(entities->_MyChar->_bIsDead);
    EXPECT_FALSE(MessageBox::top());
}

TEST_F(TeamArenaTest, QuestListLeadsBackToMatch)
{
    fight();
    mei.fell(player);
    MessageBox::Inst();
    // Leaves while the match is still running, so that the quest list can offer the way back. The
    // score of 1:0 proves that it is the same match.
    entities->_MyChar->ExitDungeon({});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != arena && hasArrived(); }));
    run(2);
    EXPECT_FALSE(ArenaManager::isInBattle);
    Pilot::press("InterQuickQuest.uiQuickQuest.dungeonItem0.OnClick");
    Pilot::press("MessagePopup.buttonDatas1.button");
    ASSERT_TRUE(waitFor([&] { return isInArena() && ArenaManager::isInBattle; }));
    run(1);
    EXPECT_EQ(scores(), "1:0");
}

TEST_F(TeamArenaTest, StartsMatchWhenAllMembersAreFree)
{
    search();
    // Pretends on the server that the searching player is in the single arena, which is why Mei
    // finds no opponent. Once the old zone is restored, the match must come about without another
    // search by either side.
    const int32_t field = std::exchange(player.record.Pos.nZone, ArenaManager::SINGLEZONEID);
    mei.search(false);
    player.record.Pos.nZone = field;
    EXPECT_TRUE(waitFor(isInArena));
}

/// Given: matchmaking for the team arena runs, and the lobby of the single arena is open.
class CalledToHisTeamTest : public TeamArenaTest
{
protected:
    CalledToHisTeamTest()
    {
        MessageBox::Inst();
        player.addExperience(100'000);
        search();
        Pilot::openWindow("ArenaSingle");
        run(1);
    }
    static void pressFight()
    {
        const auto& list = window<InterArenaSingle>(NGType::ArenaSingle)->uiArenaTabList->uiTable;
        Finger().tap(list->object()->getAllBelow<UIArenaTabListItem>().at(0)->buttonBattle->object());
    }
};

TEST_F(CalledToHisTeamTest, TeamMatchReplacesSingleMatch)
{
    // The delay keeps the news of the team match from the client for a while. The player can
    // therefore still ask for a single fight, which the team match then has to replace.
    service.lag = 1;
    mei.search();
    pressFight();
    ASSERT_TRUE(waitFor([] { return ArenaManager::arenaType == ArenaManager::ARENATYPE::SINGLE; }));
    service.lag = 0;
    ASSERT_TRUE(waitFor([&] { return isInArena() && hasArrived(); }));
    run(1);
    mei.enterArena();
    ASSERT_TRUE(waitFor([] { return ArenaManager::isInBattle; }));
    EXPECT_EQ(ArenaManager::arenaType, ArenaManager::ARENATYPE::TEAM);
    EXPECT_TRUE(entities->_MyChar->bVisible);
    EXPECT_GT(entities->_MyChar->entityGO->worldPosition().y, -5);
}

/// After the refusal, the player can leave the team match, and search for another one once that match has ended.
TEST_F(CalledToHisTeamTest, RefusesSingleMatchDuringTeamMatch)
{
    mei.search();
    // Unlike in the test above, the client learns of the team match before the button is pressed.
    // It refuses by itself, so no request for the single arena reaches the service.
    run(1);
    pressFight();
    run(0.5);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "You cannot ask for this now.");
    Pilot::press("MessagePopup.buttonDatas0.button");
    EXPECT_EQ(service.count<_PACKET_REQUEST_ENTER_ARENA>(), 0);
    ASSERT_TRUE(waitFor([&] { return isInArena() && hasArrived(); }));
    run(1);

    entities->_MyChar->ExitDungeon({});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != arena && hasArrived(); }));
    // Leaving does not end the match on the server. A new search has to wait until the player is
    // no longer assigned to it.
    ASSERT_TRUE(waitFor([&] { return !server::TeamArena::of(service).matchOf(player); }, 200));
    search();
    const auto* const party = server::TeamArena::of(service).of(player);
    EXPECT_TRUE(party && party->state == eMATCHINGSTATE::eMATCHINGSTATE_ING);
}

/// Given: the player has won four matches.
TEST_F(TeamArenaTest, WinsWithoutOpponentAndGetsLeagueAfterFive)
{
    auto& record = server::teamRecord(player);
    record.nWinCount = 4;
    record.nAccumHonorPoint = 1085;
    fight();
    // Drops both connections, but mei.comeBack() is not called. The player's client reconnects by
    // itself, and the match ends as a victory over an absent opponent.
    service.dropConnections();
    ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
    ASSERT_TRUE(waitFor([] { return shown()->IsOver(); }, 100));
    run(2);
    EXPECT_TRUE(shown()->goArenaGameWin->isActive());
    run(4);
    Finger::key(Key::Back);
    run(1);
    EXPECT_EQ(shown()->uiArenaLeagueUp->labelTitle->text(), "Your league");
    Finger::key(Key::Back);
    run(1);
    EXPECT_TRUE(shown()->uiArenaGameResult->goSpriteWin->isActive());
    // The fifth victory assigns the league. It is worth 50 points here, which together with the 20
    // for the victory give the 70 on the result screen.
    EXPECT_EQ(record.nLeague, 6);
    EXPECT_EQ(player.point(ePOINT::ARENAPOINT), 20 + 50) << "for the victory, and for the league";
    EXPECT_EQ(shown()->uiArenaGameResult->labelPvpPoint->text(), "70");
    EXPECT_EQ(player.record.HonorData.nArenawin, 1);

    Finger::key(Key::Back);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != arena && hasArrived(); }));

    // Mei is penalized for leaving. Only the second time leads to a waiting time.
    server::Player& left = *service.server::GameService::player("Mei");
    EXPECT_EQ(left.point(ePOINT::PENALTY), 1);
    PlainClient client(service);
    client.enter("Mei");
    const auto reply =
        client.ask<_PACKET_RESPONSE_RE_JOIN_ARENA_PARTY>(_PACKET_REQUEST_RE_JOIN_ARENA_PARTY{.nZoneID = arena});
    EXPECT_EQ(reply->nReturnCode, 0);
}

/// Given: the match log no longer contains the placement matches.
TEST_F(TeamArenaTest, HidesPlacementResultsOnceInLeague)
{
    letFightsLast(service, 20);
    auto& record = server::teamRecord(player);
    record.nWinCount = 150;
    record.nAccumHonorPoint = 1105;
    record.nLeague = record.nCheckReward = 6;
    server::Quests(player).tellDay();
    fight();
    ASSERT_TRUE(waitFor([] { return shown()->IsOver(); }));
    run(6);
    // A player with a league goes straight to the game result, without the panel for placement
    // fights in between.
    EXPECT_FALSE(shown()->uiArenaArrangementResult->object()->isActive());
    EXPECT_TRUE(shown()->uiArenaGameResult->object()->isActive());
}

/// Test fixture that can restart the client, for example during a match of the team arena.
class TeamArenaRestartTest : public WholeGame
{
protected:
    void restart()
    {
        SceneChanger::Reboot("Intro", false);
        // Small steps: background threads load in real time, and the arena waits only for a minute of simulated time.
        Time::setFrameStep(0.0005);
        ASSERT_TRUE(play("join"));
        Time::setFrameStep(0.1);
        after(3);
    }
};

TEST_F(TeamArenaRestartTest, ReturnsToMatchOrFieldAfterRestart)
{
    ASSERT_TRUE(play("character"));
    server::Player& player = *service.player(service.everybody().back()->id);
    player.record.nTutorial.fill(1);
    Pilot::press("InterCharacterSelect.viewselectchar.btnStart");
    ASSERT_TRUE(Pilot::until([&] { return player.isInZone && SceneChanger::Inst()->loadingDone; }, 1000));
    after(1);
    Mei mei(service);
    search();
    mei.search();
    ASSERT_TRUE(Pilot::until(isInArena, 100));
    after(1);
    mei.enterArena();
    ASSERT_TRUE(Pilot::until([] { return ArenaManager::isInBattle; }));
    mei.fell(player);

    // The new client knows nothing of the fight, so the running battle and the score of 1:0 must
    // come from the server.
    restart();
    EXPECT_TRUE(ArenaManager::isInBattle);
    EXPECT_EQ(scores(), "1:0");

    letFightsLast(service, 1);
    ASSERT_TRUE(Pilot::until([] { return shown()->IsOver(); }));
    // This time the match is over before the restart. The player must end up outside the arena,
    // and the client must not keep the arena type.
    restart();
    ASSERT_TRUE(Pilot::until([&] { return player.record.Pos.nZone != arena; }));
    EXPECT_EQ(ArenaManager::arenaType, ArenaManager::ARENATYPE::NONE);
}
