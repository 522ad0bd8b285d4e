/*
 * Checks how the game client shows a second player, Mei, and when the two may fight. `mei` is her
 * side on the test service and `client` sends her packets, while `figure` is the entity that the
 * tested client shows for her. A typical test sends a packet as Mei or edits a record, lets time
 * pass with run or waitFor, and then compares the figure's place, animation or health with the
 * service. Levels and rules exist on both sides, so several tests write both copies. The last test
 * goes through a table of attack rules.
 */
#include "../server/Beside.h"
#include "core/UserSetting.h"
#include "engine/Animator.h"
#include "hud/InterMainStatus.h"
#include "InZone.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"
#include "world/AnimationMgr.h"
#include "world/EntityPet.h"

namespace
{
class PlayersTest : public WithMei
{
protected:
    // Turns null when the client removes the entity. A test that lets Mei return has to look her
    // up again before using this.
    Ref<EntityPlayer> figure;

    PlayersTest()
    {
        entities->_playerVisibleDist = 10'000; // Mei stays visible at any distance
        EXPECT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));
        // The entity can exist before it is dressed. It is stored between the two waits because
        // the second one reads through it.
        figure = figureOf(mei);
        EXPECT_TRUE(waitFor([&] { return figure->isDressed(); }));
    }

    Vec3 place() const { return figure->entityGO->worldPosition(); }
    // Ignores the height, so uneven ground does not count as distance.
    float distanceTo(Vec3 point) const { return std::hypot(place().x - point.x, place().z - point.z); }
    std::string movement() const { return figure->_animationMgr->_animator->state(); }
    // Compares just the start of the name, so any state whose name begins with "Attack" counts.
    bool strikes() const { return movement().starts_with("Attack"); }

    server::Creature& creature(int32_t id) { return service.zone(mei.record.Pos.nZone).creatures.at(id); }
    /// Returns the id of a boar that is alive, and known to the client.
    int32_t boar()
    {
        // Zero stands for "none yet". The search does not stop at the first match, so of several
        // boars the last one wins. After a timeout the expectation fails without ending the test,
        // and zero is returned.
        int32_t found = 0;
        EXPECT_TRUE(waitFor([&] {
            for (const auto& [id, creature] : service.zone(mei.record.Pos.nZone).creatures)
                if (creature.row->dwID == 3001 && creature.isAlive() && entities->FindID(id)) found = id;
            return found != 0;
        }));
        return found;
    }
    // The client must know this id, because the entity is used without a check. Ids from boar()
    // meet this when they are returned.
    Vec3 placeOf(int32_t id) const { return entities->FindID(id)->entityGO->worldPosition(); }

    // ---- Packets of Mei's client
    void walk(Vec3 to, int32_t target = 0)
    {
        client.send(_PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = mei.record.Pos.nZone,
                                                         .eMoveType = eMOVETYPE::MOVETYPE_RUN,
                                                         .vFrom = mei.record.Pos.vPos,
                                                         .vTo = {to.x, to.y, to.z},
                                                         .nMoveTargetID = target}});
        // The record jumps to the destination at once, while the figure still has to run there.
        // The next walk starts from this position.
        mei.record.Pos.vPos = {to.x, to.y, to.z};
    }
    // An attack takes two packets: strike begins it, and hit lands the blow. A test that just
    // needs Mei to count as the attacker can leave out the second.
    void strike(int32_t target) { client.attack(target, {.nAnimation = 126}); }
    void hit() { client.hit(); }

    /// Allows the two players to attack each other, and moves Mei beside the other player.
    void meetAsEnemies()
    {
        openField();
        player.addExperience(static_cast<int32_t>(service.tables.mTableExp.Find(39)->dwExp_max));
        run(5);
        // Both players need to be beyond the beginners' levels: in the rule table below, a fight
        // is refused when either one has level 39. Mei's level is written to her record and to the
        // client's entity.
        mei.point(ePOINT::LEVEL) = figure->info->nLevel = 40;
        for (auto* const points : {&player.record.nPoint, &user().nPoint, &mei.record.nPoint})
            (*points)[+ePOINT::PVPMODE] = +ePVPMODE::PVPMODE_BUTCHER;
        // One unit away is close enough to strike without another walk.
        walk(own->entityGO->worldPosition() + Vec3(1, 0, 0));
    }
    /// Allows fights between players in this zone, for the service and for the client.
    void openField()
    {
        constexpr int32_t open = 1;
        // Writes one value to two places: the zone's row in the service's tables, and the rule
        // that the client holds. Setting just one would leave the two sides with different
        // answers. The cast is needed because Find returns a row that is constant.
        const_cast<_TABLE_ZONE*>(service.tables.mTableZone.Find(mei.record.Pos.nZone))->dwBattleModeType =
            GameData::Inst()->ZoneBattleType = open;
    }
};
} // namespace

TEST_F(PlayersTest, FollowMovesOfTheServer)
{
    // The goal is 12 units away, so that after one second the figure has covered more than 3 units
    // and is still running.
    const Vec3 start = place(), goal = start + Vec3(12, 0, 0);
    walk(goal);
    run(1);
    EXPECT_EQ(movement(), "Run");
    EXPECT_GT((place() - start).length(), 3);
    ASSERT_TRUE(waitFor([&] { return movement() != "Run"; }, 10));
    EXPECT_LT(distanceTo(goal), 0.5f);
    // Looks again a second later, to catch a figure that slides on or jumps back once its run has
    // ended.
    run(1);
    EXPECT_LT(distanceTo(goal), 0.5f);
}

TEST_F(PlayersTest, OtherPlayerWalksToTheTargetAndAttacks)
{
    // Mei attacks on the service, while her character still walks there on the client.
    const Vec3 start = place();
    const int32_t victim = boar();
    server::goBeside(mei, victim);
    strike(victim);
    run(0.5);
    EXPECT_EQ(movement(), "Run");
    ASSERT_TRUE(waitFor([&] { return strikes(); }, 30));
    EXPECT_LT(distanceTo(placeOf(victim)), 2.7f);
    EXPECT_TRUE(figure->processAttack());

    // Moves are shown after the attacks before them.
    const Vec3 before = place();
    // These two attacks wait ahead of the walk. Half a second later the figure must still stand
    // within 0.1 units of its place, although walk() has already put Mei's record at the start.
    strike(victim);
    strike(victim);
    walk(start);
    run(0.5);
    EXPECT_LT((place() - before).length(), 0.1f);

    hit();
    run(0.3);
    // The first check shows that the blow did damage, the second that the client has the service's
    // number. The second alone would also pass if the blow had missed.
    EXPECT_LT(entities->FindID(victim)->curHp, creature(victim).abilities[+eABILITY::HEALTH_POINT]);
    EXPECT_EQ(entities->FindID(victim)->curHp, creature(victim).points[0]);
    // With the attacks done, the waiting walk is played at last.
    EXPECT_TRUE(waitFor([&] { return distanceTo(start) < 0.5f; }, 30));
}

TEST_F(PlayersTest, HiddenPlayersCannotBeTapped)
{
    const auto own = entities->_MyChar;
    const auto camera = Camera::main()->object();
    const Vec3 right = camera->worldRotation() * Vec3(1, 0, 0);
    // Moves just the client's entity, 3 units to the right as the camera sees it. The two
    // characters then stand side by side on the screen, and a tap on one does not meet the other.
    figure->SetPos(own->entityGO->worldPosition() + right * 3, {}, true);
    // Lists the active parts in a fixed order, each followed by a space, so that one string
    // comparison covers both the selection mark and the shadow.
    const auto parts = [&] {
        std::string names;
        for (const char* part : {"Fx_monster_Select", "blob"})
            if (const auto object = figure->entityGO->find(part); object && object->isActive())
                names += part + std::string(" ");
        return names;
    };
    constexpr int32_t all = 0, nobody = 1, onlyNames = 6;
    const struct
    {
        int32_t filter;
        bool isChosen;
        // The hidden case comes first, before a tap of this test has chosen the figure. An earlier
        // choice therefore cannot be mistaken for a new one.
        const char* shows;
    } cases[] = {{nobody, false, ""}, {onlyNames, true, ""}, {all, true, "Fx_monster_Select blob "}};
    GameData::userSetting.shadow = 1; // other players have simple shadows
    for (const auto& [filter, isChosen, shows] : cases) {
        SCOPED_TRACE(filter);
        GameData::userSetting.playerFilter = filter;
        GameData::userSetting.UpdatePlayerFilter();
        GameData::userSetting.UpdateShadow();
        run(0.1);
        // Aims half a unit above the figure's origin, at the body and not at the ground.
        touch(place() + Vec3(0, 0.5f, 0));
        EXPECT_EQ(own->curaction.target == figure, isChosen);
        EXPECT_EQ(parts(), shows);
        // A chosen target can draw the own character towards it. Each round therefore ends with
        // the own character standing 3 units to the left of the figure again.
        own->Warp(place() - right * 3);
        own->MoveStop();
        run(0.3);
    }
}

TEST_F(PlayersTest, HigherMaximumHealthRefillsOnlyOnALevelUp)
{
    const auto own = entities->_MyChar;
    auto abilities = player.record.fAbility;
    // Refers into the copied abilities, so each change below is part of the next packet. The
    // service's own record stays as it is.
    float& most = abilities[+eABILITY::HEALTH_POINT];
    // Keeps automatic potions from raising the health during the test.
    GameData::userSetting.autoPotionHPValue = 0;
    own->curHp = 100;
    most += 50;
    service.push(_PACKET_SEND_ABILITY_UPDATE{.fAbility = abilities});
    run(0.3);
    EXPECT_EQ(own->curHp, 100);
    // Health above the new maximum is cut: 100 of a larger maximum becomes 80 of 80.
    most = 80;
    service.push(_PACKET_SEND_ABILITY_UPDATE{.fAbility = abilities});
    run(0.3);
    EXPECT_EQ(own->curHp, 80);

    // Lowers just the client's value, so that a refill by the level-up can be seen.
    figure->curHp = 10;
    mei.addExperience(1'000);
    run(0.3);
    EXPECT_EQ(figure->info->nLevel, 4);
    EXPECT_EQ(figure->curHp, static_cast<int32_t>(mei.record.fAbility[+eABILITY::HEALTH_POINT]));

    // Both sides start at 50. A higher and equal value afterwards shows that the effect of the
    // potion reached the client.
    mei.point(ePOINT::HP) = figure->curHp = 50;
    // The request names the potion by its serial number, which has to be looked up in Mei's items
    // first.
    client.send(_PACKET_REQUEST_DRINK_POTION{.nPotionSerial = GetItemData_ItemID(mei.record, 10001, 1)->nSerial});
    run(0.3);
    EXPECT_GT(figure->curHp, 50);
    EXPECT_EQ(figure->curHp, mei.point(ePOINT::HP));
}

TEST_F(PlayersTest, ShowsAnotherPlayersFightDeathReturnAndRide)
{
    // Mei walks to a boar and kills it.
    const int32_t first = boar();
    run(20); // until the service accepts the distance
    walk(placeOf(first), first);
    // Waits for the run to begin before waiting for its end. Otherwise the second wait could
    // succeed at once, with the figure not yet on its way.
    ASSERT_TRUE(waitFor([&] { return movement() == "Run"; }, 5));
    ASSERT_TRUE(waitFor([&] { return movement() != "Run"; }, 30));
    EXPECT_LT(distanceTo(placeOf(first)), 2.7f);
    // The service decides whether the boar is alive. The limit of 20 blows ends the loop even if
    // none of them does damage.
    for (int blows = 0; blows < 20 && creature(first).isAlive(); ++blows) {
        strike(first);
        EXPECT_TRUE(waitFor([&] { return strikes(); }, 3)) << movement(); // the boar may have moved
        hit();
        run(0.9);
    }
    ASSERT_TRUE(waitFor([&] { return !entities->FindID(first); }, 10));

    // The next boar kills Mei.
    mei.point(ePOINT::HP) = 1;
    // The first boar is dead, so another one is needed. Mei has one point of health left, and any
    // damage kills her.
    const int32_t winner = boar();
    server::goBeside(mei, winner);
    strike(winner);
    hit();
    ASSERT_TRUE(waitFor([&] { return figure->_bIsDead; }, 30));
    run(0.3);
    EXPECT_EQ(movement(), "Die");
    ASSERT_TRUE(waitFor([&] { return !figureOf(mei); }, 10));

    // Mei revives at the start, and summons a pet and a mount.
    client.send(_PACKET_REQUEST_PLAYER_RESPAWN());
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = mei.record.Pos.nZone});
    // Stores the entity anew on each try, since the old one was removed with the body. The order
    // of the conditions keeps isDressed() from being called on null.
    ASSERT_TRUE(waitFor([&] { return (figure = figureOf(mei)) && figure->isDressed(); }));
    EXPECT_FALSE(figure->_bIsDead);
    EXPECT_GT(figure->curHp, 1);
    for (const int32_t companion : {5010, 5020}) client.send(_PACKET_REQUEST_PET_SUMMON{.nPetID = companion});
    // The pet and the mount have to be there at the same time; the second must not replace the
    // first.
    ASSERT_TRUE(waitFor([&] { return figure->_pet && figure->_ride; }));

    // Mei rides away, and leaves the game.
    const Vec3 start = place();
    walk(start + Vec3(-12, 0, 0));
    run(5);
    EXPECT_LT(distanceTo(start + Vec3(-12, 0, 0)), 0.6f);
    // Keeps references to the three objects, because they cannot be reached through the entity
    // once it is gone. A reference to a destroyed object tests as false, which shows below that no
    // model is left behind.
    const std::vector<Ref<GameObject>> models{figure->entityGO, figure->_pet->entityGO, figure->_ride->entityGO};
    client.send(_PACKET_REQUEST_LOGOUT());
    ASSERT_TRUE(waitFor([&] { return !figureOf(mei); }));
    run(0.1);
    for (const auto& model : models) EXPECT_FALSE(model);
}

TEST_F(PlayersTest, Level40PlayerFightsBackByDefault)
{
    openField();
    player.addExperience(static_cast<int32_t>(service.tables.mTableExp.Find(39)->dwExp_max));
    run(1);
    // The test never chooses an attack mode for the own player. The sprite shows the mode in force
    // after the rise in level.
    EXPECT_EQ(window<InterMainStatus>(NGType::MainStatus)->spriteAttackMode->spriteName(), "UI_mode05");
    mei.point(ePOINT::LEVEL) = figure->info->nLevel = 40;
    mei.point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_BUTCHER;
    const int32_t health = mei.point(ePOINT::HP);
    walk(entities->_MyChar->entityGO->worldPosition() + Vec3(1, 0, 0));
    strike(player.sequence);
    hit();
    // No button was pressed, so a loss of Mei's health comes from the own character's
    // self-defence.
    EXPECT_TRUE(waitFor([&] { return mei.point(ePOINT::HP) < health; }, 10));
}

/// Given: the player who attacked first has been killed, and has returned to the zone.
TEST_F(PlayersTest, DefeatedAttackerIsNotPursued)
{
    meetAsEnemies();
    strike(player.sequence);
    hit();
    ASSERT_TRUE(waitFor([&] { return !mei.isAlive() && !figureOf(mei); })) << "no self-defence";
    client.send(_PACKET_REQUEST_PLAYER_RESPAWN());
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = mei.record.Pos.nZone});
    ASSERT_TRUE(waitFor([&] { return (figure = figureOf(mei)) && figure->isDressed(); }));
    // Blows from the self-defence are already in this number. Just a new attack during the next 20
    // seconds would change it.
    const int blows = service.count<_PACKET_REQUEST_PLAYER_ATTACK>();
    Pilot::press("InterQuickQuest.uiQuickQuest.mainQuestItem.OnClick");
    run(20);
    EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_ATTACK>(), blows);
}

/// Puts on armour that raises the maximum health. The current health rises, too.
TEST_F(PlayersTest, EquipmentUpdatesTheDisplayedHealth)
{
    constexpr int32_t armor = 2003;
    const auto place = eEQUIPSLOT::EQUIPSLOT_ARMOR;
    // Multiplies before it divides, because these are integers: 130 * 3 / 4 is 97, while 3 / 4
    // alone would be 0.
    const int32_t serial = player.give(armor).nSerial, hurt = player.point(ePOINT::HP) * 3 / 4;
    player.point(ePOINT::HP) = hurt;
    // Takes its points from the record, so the lower health has to be written there first.
    player.send(_PACKET_BROADCAST_CREATURE_HEAL{.nCreatureID = player.sequence, .nPoint = player.record.nPoint});
    run(0.5);
    EXPECT_EQ(own->curHp, hurt);
    packets().Send_ReqEquipItem({}, player.record.nDeckPreset, place, serial);
    run(1);
    EXPECT_GT(player.point(ePOINT::HP), hurt + 100);
    EXPECT_EQ(own->curHp, player.point(ePOINT::HP));
}

TEST_F(PlayersTest, HiddenPlayersAreNotAttackedUnlessTheyAttack)
{
    constexpr int32_t nobody = 1;
    meetAsEnemies();
    run(2);

    // Healing oneself does not select the own character as a target.
    _PACKET_BROADCAST_HIT heal{.nAttackerID = own->_ID};
    heal.Victim[0] = {
        .nTargetID = own->_ID, .eJudge = eJUDGE::JUDGE_SUCCESS, .eDamage = eDAMAGE::HEAL_HP, .nDamage = 50};
    heal.Victim[0].nPoint = player.record.nPoint;
    player.send(heal);
    run(0.3);
    EXPECT_FALSE(own->SelectedTarget());
    // The control for isSpared below: without a filter, this search does find the figure.
    EXPECT_EQ(entities->FindNearEnemyEntity(0, true), figure);

    GameData::userSetting.playerFilter = nobody;
    GameData::userSetting.UpdatePlayerFilter();
    const auto isSpared = [&] {
        return entities->FindNearEnemyEntity(0, true) != figure && entities->FindEnemy(20) != figure;
    };
    EXPECT_TRUE(isSpared());
    const int32_t health = mei.point(ePOINT::HP);
    for (int presses = 0; presses < 2; ++presses) Pilot::press("InterMainQuickSlot.attack");
    run(3);
    EXPECT_EQ(mei.point(ePOINT::HP), health);
    strike(player.sequence);
    hit();
    // The filter still hides Mei here. Her attack alone makes the difference to the presses above,
    // which left her health unchanged.
    EXPECT_TRUE(waitFor([&] { return mei.point(ePOINT::HP) < health; }, 10))
        << "no self-defence against a hidden attacker";
}

TEST_F(PlayersTest, SelfDefenceSurvivesAReconnect)
{
    openField();
    player.point(ePOINT::LEVEL) = mei.point(ePOINT::LEVEL) = 40;
    player.point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_DEFENCE;
    mei.point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_BUTCHER;
    const auto comesBack = [&] {
        // Lets the service cut the connection at the next request of this kind, which the
        // following line sends.
        service.script<_PACKET_REQUEST_PVP_MODE>(server::drop());
        packets().Send_ReqPvpMode({}, ePVPMODE::PVPMODE_DEFENCE);
        // The old figure has to vanish first. Without this wait, the next one could be satisfied
        // by the entity from before the break.
        EXPECT_TRUE(waitFor([&] { return !figure; }));
        EXPECT_TRUE(waitFor([&] { return hasArrived() && figureOf(mei) && figureOf(mei)->entityGO; }));
        figure = figureOf(mei);
        openField();
        return figure->IsAttackable();
    };
    EXPECT_FALSE(comesBack()) << "Mei has not attacked";
    strike(player.sequence);
    run(1);
    EXPECT_TRUE(comesBack());
    // Together with the time since the strike, this exceeds the 50 seconds for which an attacker
    // may be attacked.
    run(50);
    EXPECT_FALSE(comesBack()) << "the attack was too long ago";
}

TEST_F(PlayersTest, ReviveWindowNamesTheAttacker)
{
    openField();
    player.point(ePOINT::LEVEL) = mei.point(ePOINT::LEVEL) = 40;
    mei.point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_BUTCHER;
    run(1); // ends the protection after arrival
    for (const bool hasBegun : {true, false}) {
        // Marks the own player as the one who began, for the next 10 seconds. The second round
        // sets no such mark, so there Mei is named as the attacker.
        if (hasBegun) player.attacked[mei.record.dwPlayerID] = Time::real() + 10;
        player.point(ePOINT::HP) = 1;
        strike(player.sequence);
        hit();
        ASSERT_TRUE(waitFor([] { return static_cast<bool>(Pilot::find("InterRevive._btnRevive")); }, 10));
        EXPECT_EQ(Pilot::text("InterRevive._labelText1") == "You began this fight.", hasBegun);
        EXPECT_EQ(Pilot::text("InterRevive._labelText2").empty(), hasBegun);
        Pilot::press("InterRevive._btnRevive");
        // Both sides must have finished the revival before the next round sets the health to 1
        // again.
        ASSERT_TRUE(waitFor([&] { return player.isAlive() && !own->_bIsDead; }, 10));
    }
}

TEST_F(PlayersTest, FirstAttackAfterAZoneChangeHits)
{
    constexpr int32_t forest = 102;
    server::attacksAlwaysHit = true;
    player.point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_BUTCHER;
    player.addExperience(static_cast<int32_t>(service.tables.mTableExp.Find(39)->dwExp_max));
    mei.point(ePOINT::LEVEL) = 40;
    // Mei changes the zone first and is already there when the own player arrives.
    mei.changeZone(forest);
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = forest});
    const int32_t health = mei.point(ePOINT::HP);
    run(1);
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && player.isInZone; }));
    mei.record.Pos.vPos = player.record.Pos.vPos;
    mei.zone().jumped(mei); // notifies others of the position
    // Runs again on each try of waitFor. It asks for an attack once Mei is visible, may be
    // attacked and no attack is in progress, and it succeeds when the first hit has reached the
    // service.
    const auto hasStruck = [&] {
        const auto victim = figureOf(mei);
        if (victim && victim->IsAttackable() && !entities->_MyChar->processAttack())
            entities->_MyChar->UseMugong(0, mei.sequence);
        return service.count<_PACKET_REQUEST_PLAYER_HIT>() > 0;
    };
    ASSERT_TRUE(waitFor(hasStruck, 5));
    // The wait above allows 5 seconds, so an attack after 2 seconds gets past it and fails here,
    // with a message that tells why.
    EXPECT_LT(Time::real(), player.arrived + 1.5) << "the first attack is too late";
    EXPECT_LT(mei.point(ePOINT::HP), health);
}

// ---- Rules for attacks on players

namespace
{
// Describes one situation and whether an attack is allowed in it. The rows fill the fields by
// position and leave the rest at their defaults, so a new field belongs at the end.
struct AttackCase
{
    const char* what;
    int32_t zone; // the zone's rule for fights between players
    ePVPMODE mode = ePVPMODE::PVPMODE_PEACE;
    int32_t ownLevel = 60, level = 60;
    bool expected = false;
    bool hasAttacked = false, isButcher = false, isOfGuild = false, isOnOtherSide = false;
};

// The rows mark the limits from both sides. At level 60, level 80 may be attacked and 81 may not.
// In hostile mode, 45 is allowed from level 60 but not from 70. If he began, or is a butcher, even
// 99 is allowed.
const AttackCase attackCases[] = {
    {"a peaceful zone", 0, ePVPMODE::PVPMODE_BUTCHER},
    {"at peace, even if he began", 1, ePVPMODE::PVPMODE_PEACE, 60, 60, false, true},
    {"he began", 1, ePVPMODE::PVPMODE_DEFENCE, 60, 99, true, true},
    {"he did not begin", 1, ePVPMODE::PVPMODE_DEFENCE},
    {"a beginner", 1, ePVPMODE::PVPMODE_BUTCHER, 60, 39, false, true},
    {"of a beginner", 1, ePVPMODE::PVPMODE_BUTCHER, 39, 45},
    {"anybody", 1, ePVPMODE::PVPMODE_BUTCHER, 60, 80, true},
    {"somebody much stronger", 1, ePVPMODE::PVPMODE_BUTCHER, 60, 81},
    {"a butcher, as strong as he may be", 1, ePVPMODE::PVPMODE_JUSTICE, 60, 99, true, false, true},
    {"an honest man", 1, ePVPMODE::PVPMODE_JUSTICE},
    {"of another guild", 1, ePVPMODE::PVPMODE_HOSTILE, 60, 45, true},
    {"of another guild, but far too weak", 1, ePVPMODE::PVPMODE_HOSTILE, 70, 45},
    {"of the own guild", 1, ePVPMODE::PVPMODE_HOSTILE, 60, 60, false, false, false, true},
    {"of the own guild, but he began", 1, ePVPMODE::PVPMODE_HOSTILE, 60, 60, true, true, false, true},
    {"not wanted by the guild", 1, ePVPMODE::PVPMODE_KILLING},
    {"no fight in the arena yet", 2},
    {"on the same side", 4},
    {"on the other side", 4, ePVPMODE::PVPMODE_PEACE, 1, 1, true, false, false, false, true},
};
} // namespace

TEST_F(PlayersTest, FollowsTheZonesAttackRules)
{
    const auto game = GameData::Inst();
    const auto own = entities->_MyChar;
    game->_UserData->MunpaData.dwMunpaID = 7;
    for (const AttackCase& each : attackCases) {
        game->ZoneBattleType = each.zone;
        game->_UserData->nPoint[+ePOINT::PVPMODE] = +each.mode;
        own->info->nLevel = each.ownLevel;
        figure->info->nLevel = each.level;
        figure->info->dwMunpaID = each.isOfGuild ? 7 : 8;
        // Adds a bool: zero keeps both players on the same side, one puts Mei on another.
        figure->info->nClassify = own->info->nClassify + each.isOnOtherSide;
        figure->info->nPoint[+ePOINT::BUTCHERPOINT] = each.isButcher ? entities->ButcherPoint : 0;
        // Forgets the attack from an earlier row, which would otherwise make Mei attackable in the
        // rows after it.
        figure->RemoveAttackPlayer();
        if (each.hasAttacked) {
            service.push(_PACKET_BROADCAST_CREATURE_ATTACK{
                .nAttackID = mei.sequence, .nTargetID = player.sequence, .nAnimation = 126});
            run(0.2);
        }
        EXPECT_EQ(figure->IsAttackable(), each.expected) << each.what;
    }

    // A message explains why the character does not fight back.
    const auto begin = [&](ePVPMODE mode) {
        // Longer than the 50 seconds of an attack, so the one before is forgotten.
        run(60);
        game->ZoneBattleType = 1;
        game->_UserData->nPoint[+ePOINT::PVPMODE] = +mode;
        service.push(_PACKET_BROADCAST_CREATURE_ATTACK{
            .nAttackID = mei.sequence, .nTargetID = player.sequence, .nAnimation = 126});
        run(0.5);
        return Pilot::find("InterMessage") &&
               Pilot::text("InterMessage.labelMessage").find("Peace") != std::string::npos;
    };
    EXPECT_TRUE(begin(ePVPMODE::PVPMODE_PEACE));
    EXPECT_FALSE(begin(ePVPMODE::PVPMODE_DEFENCE));
    figure->RemoveAttackPlayer();

    // Attackers can be attacked for 50 seconds. Until then, filters do not hide them.
    constexpr int32_t nobody = 1;
    GameData::userSetting.playerFilter = nobody;
    game->ZoneBattleType = 1;
    game->_UserData->nPoint[+ePOINT::PVPMODE] = +ePVPMODE::PVPMODE_DEFENCE;
    // The last row of the table left both at level 1, where the beginners' rule would forbid the
    // fight.
    own->info->nLevel = figure->info->nLevel = 60;
    service.push(
        _PACKET_BROADCAST_CREATURE_ATTACK{.nAttackID = mei.sequence, .nTargetID = player.sequence, .nAnimation = 126});
    // The checks lie on both sides of the limit: 49 seconds after the attack, then 54.
    run(49);
    EXPECT_TRUE(figure->IsAttackable());
    EXPECT_TRUE(figure->bVisible);
    run(5);
    EXPECT_FALSE(figure->IsAttackable());
    EXPECT_FALSE(figure->bVisible);
}
