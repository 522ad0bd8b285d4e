/*
 * Lets the player's own character fight, heal, hunt, and travel while a game service runs beside
 * it, and checks what comes of it. Tests act through touches, button presses, or direct calls on
 * `own`, then let time pass with run() or waitFor(). Results come from the character's state, from
 * requests that the service counted, and from broadcasts to Mei's client. Health and mana exist on
 * both sides, in `own` and in the service's `player`, so tests that depend on them usually set
 * both.
 */
#include "core/UserSetting.h"
#include "engine/Animator.h"
#include "engine/Navigation.h"
#include "engine/ui/TweenScale.h"
#include "features/quests/QuestManager.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterRevive.h"
#include "InZone.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "player/Presets.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"
#include "world/AnimationMgr.h"
#include "world/GroundMark.h"
#include "world/NavMove.h"

#include <set>

namespace
{
using enum EntityMyself::CurrentBehaviour;

/// Fixture with the player's character near a wild boar. Mei's client receives notifications of the character's attacks.
class OwnFightsTest : public WithMei
{
protected:
    static constexpr int32_t wildBoar = 3001;

    OwnFightsTest()
    {
        // The service, the character, and its info each keep a health value; all three get the
        // same number.
        player.point(ePOINT::HP) = own->curHp = own->info->nPoint[+ePOINT::HP] = 100'000; // enough to survive the test
        EXPECT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindTblID(wildBoar)); }));
        own->_navmove->Warp(entities->FindTblID(wildBoar)->entityGO->worldPosition() + Vec3(-2, 0, -3));
        EXPECT_TRUE(waitFor([&] { return boar()->bVisible; }));
        // Without automatic skills the character uses plain attacks unless a test asks for more,
        // so nSkillID stays 0.
        deck().nAutoSkill = {};
        // Drops what arrived during the setup, so that counts of attacks and kills start at 0.
        client.received.clear();
    }

    static _DECK_DATA& deck() { return CurrentDeck(*GameData::Inst()->_UserData); }
    /// Returns a nearby boar, or null if there is none. May return a recent attacker instead.
    Ref<Entity> boar() const { return entities->FindNearEnemyEntity(wildBoar, false); }
    Vec3 place() const { return own->entityGO->worldPosition(); }
    // Copies the received packets whose attacker is the player's character, in their stored order;
    // attacks and kills by boars or by Mei are left out. The packet type needs an nAttackID.
    // Results add up over the whole test unless client.received is cleared, which is why many
    // tests compare with an earlier count.
    template <class Packet> std::vector<Packet> seenByMei() const
    {
        std::vector<Packet> seen;
        for (const auto& packet : client.all<Packet>())
            if (packet->nAttackID == player.sequence) seen.push_back(*packet);
        return seen;
    }
    auto attacks() const { return seenByMei<_PACKET_BROADCAST_CREATURE_ATTACK>(); }
    size_t seenSkills() const
    {
        // Plain attacks carry the skill ID 0.
        return std::ranges::count_if(attacks(), [](const auto& attack) { return attack.nSkillID != 0; });
    }
    size_t kills() const { return seenByMei<_PACKET_BROADCAST_CREATURE_DIE>().size(); }
};
} // namespace

TEST_F(OwnFightsTest, AttacksTheTappedMonster)
{
    run(5); // until a boar is near
    const auto prey = boar();
    const int32_t id = prey->_ID;
    for (int tries = 0; tries < 5 && own->SelectedTarget() != prey; ++tries) // the boar moves
        touch(prey->entityGO->worldPosition() + Vec3(0, 0.4f, 0), 0.1);
    ASSERT_EQ(own->SelectedTarget(), prey);
    ASSERT_TRUE(waitFor([&] { return kills() > 0; }));
    EXPECT_EQ(seenByMei<_PACKET_BROADCAST_CREATURE_DIE>()[0].nDeadID, id);
    const auto blows = attacks();
    ASSERT_GT(blows.size(), 1u);
    // Attack keys count up from 1, and the two plain animations alternate: 126, 127, 126.
    for (size_t i = 0; i < blows.size(); ++i) {
        EXPECT_EQ(blows[i].nAttackKey, i + 1);
        EXPECT_EQ(blows[i].nTargetID, id);
        EXPECT_EQ(blows[i].nSkillID, 0);
        EXPECT_EQ(blows[i].nAnimation, i % 2 ? 127 : 126);
    }
    // The kill must end the fight: in these 2 s the character may not go on to another boar by
    // itself.
    run(2);
    EXPECT_EQ(own->_currentBehaviour(), Normal);
    EXPECT_EQ(attacks().size(), blows.size());
}

TEST_F(OwnFightsTest, AttackButtonTargetsTheNearestEnemy)
{
    ASSERT_FALSE(own->SelectedTarget());
    Pilot::press("InterMainQuickSlot.attack"); // the first press draws the weapon
    Pilot::press("InterMainQuickSlot.attack");
    EXPECT_TRUE(waitFor([&] { return kills() > 0; }));
}

TEST_F(OwnFightsTest, FightEndsWhenTheTimeIsUp)
{
    // Keeps the boar alive to the end; otherwise its death could stop the attacks instead of the
    // window.
    for (auto& [id, creature] : player.zone().creatures) creature.points[0] = 1'000'000;
    own->UseMugong(0, boar()->_ID);
    ASSERT_TRUE(waitFor([&] { return attacks().size() == 1; }, 20));
    NGUIManager::instance()->GetUI<InterRevive>(NGType::Revive, true)->OnOpen(InterRevive::TimeOver, "", 0);
    // An attack already under way may still be reported in this second; after it, the number must
    // stay the same.
    run(1);
    const size_t blows = attacks().size();
    run(3);
    EXPECT_EQ(attacks().size(), blows);
}

TEST_F(OwnFightsTest, SkillFollowsTheRunningAttack)
{
    const _TABLE_SKILL& skill = *service.tables.mTableSkill.Find(2010101);
    player.learn(*service.tables.mTableSkillBook.Find(skill.dwID));
    own->UseMugong(0, boar()->_ID);
    ASSERT_TRUE(waitFor([&] { return attacks().size() == 1; }, 20));
    ASSERT_TRUE(own->processAttack());

    // One point below the cost, on both sides, so the request must come to nothing.
    own->curMP = player.point(ePOINT::MP) = skill.dwUseMp - 1;
    own->UseMugong(skill.dwID, 0);
    run(1);
    EXPECT_EQ(seenSkills(), 0u) << "not enough mana";
    own->curMP = player.point(ePOINT::MP) = skill.dwUseMp;
    // The skill is requested in the middle of a plain attack, when it has to wait its turn.
    ASSERT_TRUE(waitFor([&] { return own->processAttack(); }, 5));
    const size_t before = attacks().size();
    own->UseMugong(skill.dwID, 0);
    ASSERT_TRUE(waitFor([&] { return seenSkills() == 1; }, 5));
    // The skill itself adds one attack, so before + 2 allows for one plain attack ahead of it.
    EXPECT_LE(attacks().size(), before + 2) << "the skill was delayed by more than one attack";
    EXPECT_TRUE(waitFor([&] { return own->curMP < skill.dwUseMp; }, 5)) << "mana may have regenerated meanwhile";

    // A stunned character neither attacks nor moves.
    constexpr int32_t stunned = 1;
    // The stun lasts 3 s. After 1 s a running attack has been reported and the count is taken; the
    // orders below are watched until 2.5 s, still within the stun; the last 2.5 s lead past its
    // end.
    service.zone(player.record.Pos.nZone).restartAura(player.sequence, stunned, 3);
    run(1);
    const size_t blows = attacks().size();
    own->UseMugong(0, boar()->_ID);
    // Mana is raised so that a lack of it does not explain the missing skill.
    own->curMP = 100;
    own->UseMugong(skill.dwID, boar()->_ID);
    run(1.5);
    EXPECT_EQ(attacks().size(), blows);
    run(2.5);
    own->UseMugong(0, boar()->_ID);
    EXPECT_TRUE(waitFor([&] { return attacks().size() > blows; }, 20)) << "no attack after the stun";
}

TEST_F(OwnFightsTest, TurnsToTheTargetAndLeavesItOnATap)
{
    // `longReach`: a skill that hits all enemies in a line
    constexpr int32_t prey = 1'000'000, behindIt = prey + 1, longReach = 3010101;
    const Vec3 ahead(0, 0, 1);
    for (const int32_t id : {prey, behindIt}) {
        entities->InsertNPC(id, wildBoar);
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(id)); }));
        entities->FindID(id)->SetPos(place() + ahead * (id == prey ? 2.0f : 3.5f), {}, true);
    }
    // Facing away at first: the line reaches the second monster only if the character turns to the
    // prey before it strikes.
    own->SetRotation(-ahead);
    own->curMP = 100;
    own->UseMugong(longReach, prey);
    ASSERT_TRUE(waitFor([&] { return service.count<_PACKET_REQUEST_PLAYER_ATTACK>() > 0; }, 5));
    const auto victims = service.last<_PACKET_REQUEST_PLAYER_ATTACK>()->nVictimID;
    EXPECT_NE(std::ranges::find(victims, behindIt), victims.end());

    // With this setting the character does not fight back, which could otherwise draw it away from
    // the walk.
    GameData::userSetting.evadeMonster = true;
    const Vec3 there = Navigation::nearest(place() + Vec3(-3, 0, -2), 3).value();
    touch(there);
    // Normal shows that the fight is given up, not merely paused for the walk.
    EXPECT_TRUE(waitFor([&] { return own->_currentBehaviour() == Normal; }, 10));
    EXPECT_TRUE(own->distanceCheck(there, 1));
}

TEST_F(OwnFightsTest, SelfDefenceFollowsTheSetting)
{
    const auto prey = boar();
    // Tells the player's client of a hit by the boar that leaves the points as they are. The test
    // thus chooses the moment of the hit and need not wait for a real attack.
    const auto isHit = [&] {
        _PACKET_BROADCAST_HIT hit{.nAttackerID = prey->_ID};
        hit.Victim[0] = {.nTargetID = own->_ID, .eJudge = eJUDGE::JUDGE_SUCCESS, .eDamage = eDAMAGE::DAMAGE_HP};
        hit.Victim[0].nPoint = player.record.nPoint;
        player.send(hit);
    };
    GameData::userSetting.evadeMonster = true;
    own->MoveToPos(place() + Vec3(-6, 0, -6), false);
    isHit();
    run(0.3);
    EXPECT_FALSE(own->SelectedTarget()) << "with this setting, the character only moves away";
    GameData::userSetting.evadeMonster = false;
    isHit();
    run(0.3);
    EXPECT_EQ(own->SelectedTarget(), prey);
    EXPECT_TRUE(waitFor([&] { return kills() == 1; }));
}

TEST_F(OwnFightsTest, AutoPlayHuntsAndResumesAfterATap)
{
    // Kills all monsters up to the row `last`, except `left` of them, without a respawn.
    const auto leave = [&](int32_t last, int left) {
        for (auto& [sequence, creature] : player.zone().creatures) {
            creature.respawnAt = service.now() + TimeSpan::days(1);
            if (creature.row->dwID >= wildBoar && creature.row->dwID <= last && left-- <= 0)
                player.zone().hurt(creature, 1'000'000, player);
        }
    };
    run(5);             // until a boar is near
    leave(wildBoar, 2); // so that no other boar joins the fight
    client.received.clear();
    GameData::userSetting.autoAttackRange = 30;
    deck().nAutoSkill[0] = 1;
    const auto toggle = window<InterMainJoystick>(NGType::MainJoystick)->toggleAuto;
    tap(toggle);
    EXPECT_EQ(own->_currentBehaviour(), AutoPlay);
    ASSERT_TRUE(waitFor([&] { return kills() == 1; }));
    EXPECT_EQ(attacks()[0].nSkillID, deck().nEquipSkill[0]);
    EXPECT_EQ(attacks()[1].nSkillID, 0) << "the skill is on cooldown";
    const Vec3 there = Navigation::nearest(place() + Vec3(-3, 0, 3), 3).value();
    // The tap interrupts auto play as UserAction, and arriving at the place brings auto play back.
    touch(there);
    EXPECT_EQ(own->_currentBehaviour(), UserAction);
    ASSERT_TRUE(waitFor([&] { return own->_currentBehaviour() == AutoPlay; }, 20));
    EXPECT_TRUE(own->distanceCheck(there, 1));
    ASSERT_TRUE(waitFor([&] { return kills() == 2; }));

    // Without enemies, the character returns to its start.
    leave(INT32_MAX, 0);
    // Auto play is still on here and the tap starts a walk; switching off during it must lead to
    // Normal instead of back to AutoPlay.
    touch(Navigation::nearest(place() + Vec3(3, 0, 2), 3).value());
    tap(toggle);
    EXPECT_TRUE(waitFor([&] { return own->_currentBehaviour() == Normal; }, 10))
        << "auto play was switched off during the walk";
    const Vec3 home = place();
    GameData::userSetting.autoAttackRange = 0;
    // Auto play takes the place where it is switched on as its start. After the warp of about 6 m
    // the character must still be away after 25 s, and the return must begin within the next 10 s.
    tap(toggle);
    own->_navmove->Warp(Navigation::nearest(home + Vec3(6, 0, 0), 3).value());
    run(25);
    EXPECT_FALSE(own->distanceCheck(home, 3));
    ASSERT_TRUE(waitFor([&] { return own->_currentBehaviour() == AutoPlayReturn; }, 10));
    ASSERT_TRUE(waitFor([&] { return own->_currentBehaviour() == AutoPlay; }, 10));
    EXPECT_TRUE(own->distanceCheck(home, 1.3f));

    own->_navmove->Warp(Navigation::nearest(home + Vec3(6, 0, 0), 3).value());
    // Sets the return directly, to save the long wait above.
    own->SetCurrentBehaviour(AutoPlayReturn);
    run(0.2);
    tap(toggle);
    EXPECT_EQ(own->_currentBehaviour(), Normal) << "auto play can be switched off on the way back";
}

TEST_F(OwnFightsTest, DrinksPotionsBelowTheHealthLimit)
{
    const auto most = static_cast<int32_t>(own->info->fAbility[+eABILITY::HEALTH_POINT]);
    GameData::userSetting.autoPotionHPValue = 50;
    // Sets the health on both sides and returns how many potions were requested in the 0.3 s after
    // it.
    const auto drinks = [&](int32_t hp) {
        own->curHp = player.point(ePOINT::HP) = hp;
        const auto before = service.count<_PACKET_REQUEST_DRINK_POTION>();
        run(0.3);
        return service.count<_PACKET_REQUEST_DRINK_POTION>() - before;
    };
    // The limit of 50 percent is exclusive: with 1000 points, 500 asks for nothing and 499 for one
    // potion.
    EXPECT_EQ(drinks(most / 2), 0);
    EXPECT_EQ(drinks(most / 2 - 1), 1);
    EXPECT_GT(own->curHp, most / 2);
    EXPECT_EQ(drinks(1), 0) << "the potion is on cooldown";

    // Lets the cooldown of the first potion pass, or it would hold back the request expected
    // below.
    run(15);
    const auto before = service.count<_PACKET_REQUEST_DRINK_POTION>();
    // With this delay the answer is still on its way during the 3.5 s below. The health stays low
    // meanwhile, so the character keeps its reason to ask again.
    service.lag = 4;
    own->curHp = player.point(ePOINT::HP) = 1;
    run(3.5);
    EXPECT_EQ(service.count<_PACKET_REQUEST_DRINK_POTION>() - before, 1) << "one request at a time";
}

TEST_F(OwnFightsTest, AutoQuestHuntsItsMonsters)
{
    const auto quests = QuestManager::instance();
    quests->QuestClear();
    own->SetCurrentBehaviour(MainQuest);
    run(0.2);
    EXPECT_EQ(own->_currentBehaviour(), Normal) << "no quest";

    quests->_mainQeust = std::make_shared<QuestInfo>();
    quests->_mainQeust->eQuestState = eQUESTSTATE::QUESTSTATE_REGIST;
    own->SetCurrentBehaviour(MainQuest);
    run(0.2);
    EXPECT_EQ(own->questdata, quests->_mainQeust);
    own->MoveToTarget(boar(), EntityPlayer::eActType::_QuestHunt); // as the quest's navigation does
    EXPECT_TRUE(waitFor([&] { return kills() == 1; }));
    EXPECT_EQ(own->_currentBehaviour(), MainQuest);

    // Another player kills the target: the character attacks the next monster at once.
    const auto prey = boar();
    // From 6 m away, the character cannot have killed the boar itself by the time Mei's kill is
    // announced.
    own->_navmove->Warp(prey->entityGO->worldPosition() + Vec3(6, 0, 0));
    own->MoveToTarget(prey, EntityPlayer::eActType::_QuestHunt);
    run(0.3);
    // Goes straight to the player's client; the boar in the service is not hurt.
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = mei.sequence, .nDeadID = prey->_ID});
    // Accepts a walk to, or an attack on, a target other than the old one. Movement alone would
    // not do, as the character may still be on its way to the dead monster.
    const auto goesToAnother = [&] {
        const auto& now = own->curaction;
        const bool isBusy = now.action == EntityPlayer::eAction::_Move ||
                            own->processAttack(); // the next monster may be within reach already
        return isBusy && now.target && now.target != prey;
    };
    EXPECT_TRUE(waitFor(goesToAnother, 1));
}

/// Given: the character travels automatically, on a mount.
TEST_F(OwnFightsTest, HitDismountsTheRiderButDoesNotStopTravel)
{
    std::vector<EntityMyself::eAutoMove> reports;
    const auto report = [&](EntityMyself::eAutoMove how) { reports.push_back(how); };
    own->AutoMove(player.record.Pos.nZone, {100, 0, 104}, report, {}, "", 0, Normal);
    // The travel itself brings the mount; the test presses no button for it.
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }, 10));
    _PACKET_BROADCAST_HIT hit{.nAttackerID = boar()->_ID};
    hit.Victim[0] = {.nTargetID = own->_ID, .nDamage = 1, .nPoint = player.record.nPoint};
    for (int blows = 0; blows < 2; ++blows) {
        // The second hit follows as soon as the first has taken the mount away, and the travel
        // must survive both.
        player.send(hit);
        EXPECT_TRUE(waitFor([&] { return !own->_ride; }, 2));
    }
    ASSERT_TRUE(waitFor([&] { return !reports.empty(); }));
    // Looks at the first report, so an earlier report of a travel broken off would fail here.
    EXPECT_EQ(reports[0], EntityMyself::eAutoMove::_Done);
}

TEST_F(OwnFightsTest, HealingSkillWorksWithoutATargetAndDuringFights)
{
    const int32_t heals = 5010701;
    const int32_t coolTime = service.tables.mTableSkill.Find(heals)->dwCoolTime;
    player.learn(*service.tables.mTableSkillBook.Find(heals));
    for (auto& [id, creature] : player.zone().creatures) {
        // The monsters have too much health to die soon and deal no physical damage, so fights go
        // on and the measured health is not blurred by their blows.
        creature.points[0] = 1'000'000;
        creature.abilities[+eABILITY::PHYSICAL_OFFENCE_MIN] = creature.abilities[+eABILITY::PHYSICAL_OFFENCE_MAX] = 0;
    }
    const auto most = static_cast<int32_t>(player.record.fAbility[+eABILITY::HEALTH_POINT]);
    const auto setHealth = [&](int32_t health) {
        player.point(ePOINT::HP) = own->curHp = own->info->nPoint[+ePOINT::HP] = health;
    };
    // Asks for a gain of more than 5 percent of the maximum: with 1000 points, from 500 to above
    // 550. The character's value must also match the service's, so a change on one side is not
    // enough.
    const auto isHealed = [&] { return own->curHp > most / 2 + most / 20 && own->curHp == player.point(ePOINT::HP); };
    // True after at least three more attacks, which shows that the fight did not stop with the
    // heal.
    const auto fightsOn = [&] {
        const size_t blows = attacks().size();
        return waitFor([&] { return attacks().size() > blows + 2; }, 10);
    };
    deck().nEquipSkill[0] = heals;
    window<InterMainQuickSlot>(NGType::MainQuickSlot)->UpdateShortcut();
    // At a limit of 0 no potion is drunk, which would raise the health as well.
    GameData::userSetting.autoPotionHPValue = 0;
    own->curMP = player.point(ePOINT::MP) = 100;
    setHealth(most / 2);
    own->UseMugong(heals, 0);
    EXPECT_TRUE(waitFor(isHealed, 10)) << "no heal without a target";
    EXPECT_EQ(seenSkills(), 1u);
    run(coolTime);
    setHealth(most / 2);
    own->UseMugong(0, boar()->_ID);
    // The heal was the first attack that Mei saw, so the second is the first blow at the boar, and
    // the next heal falls into a running fight.
    ASSERT_TRUE(waitFor([&] { return attacks().size() == 2; }, 20));
    own->UseMugong(heals, 0);
    EXPECT_TRUE(waitFor(isHealed, 10));
    EXPECT_TRUE(fightsOn());
    EXPECT_EQ(seenSkills(), 2u);

    // Automatic play uses the skill only after a loss of health.
    run(coolTime);
    deck().nAutoSkill[0] = 1;
    setHealth(most);
    own->SetCurrentBehaviour(AutoPlay);
    // At full health the fight continues with plain attacks and the count of skills stays at 2;
    // the drop to half then brings the third.
    EXPECT_TRUE(fightsOn());
    EXPECT_EQ(seenSkills(), 2u);
    setHealth(most / 2);
    EXPECT_TRUE(waitFor(isHealed, 10));
    EXPECT_EQ(seenSkills(), 3u);
    setHealth(most);
    EXPECT_TRUE(fightsOn());
}

TEST_F(OwnFightsTest, HealingInPvpZonesDoesNotTargetOneself)
{
    constexpr int32_t heals = 5010701, leaf = 2010101;
    for (const int32_t skill : {heals, leaf}) player.learn(*service.tables.mTableSkillBook.Find(skill));
    for (auto& [id, creature] : player.zone().creatures) creature.points[0] = 1'000'000;
    // Both skills are on the deck, but just the first is released for automatic use; the second
    // waits for its button.
    deck().nEquipSkill = {heals, leaf};
    deck().nAutoSkill[0] = 1;
    window<InterMainQuickSlot>(NGType::MainQuickSlot)->UpdateShortcut();
    GameData::userSetting.autoPotionHPValue = 0;
    GameData::Inst()->ZoneBattleType = 1;
    GameData::Inst()->_UserData->nPoint[+ePOINT::PVPMODE] = +ePVPMODE::PVPMODE_BUTCHER;
    own->info->nLevel = 60;
    own->curMP = player.point(ePOINT::MP) = 100;
    // Low health gives auto play a reason to heal.
    own->curHp = player.point(ePOINT::HP) = 100;
    tap(window<InterMainJoystick>(NGType::MainJoystick)->toggleAuto);
    ASSERT_TRUE(waitFor([&] { return seenSkills() == 1; }, 10)) << "auto play heals the character";
    Pilot::press("InterMainQuickSlot.skillItem1");
    ASSERT_TRUE(waitFor([&] { return seenSkills() == 2; }, 10));
    // Compares two truth values: a heal must name the character itself as its target, and an
    // attack with the other skill or with none must not.
    for (const auto& attack : attacks()) EXPECT_EQ(attack.nTargetID == own->_ID, attack.nSkillID == heals);
}

TEST_F(OwnFightsTest, HealingDoesNotInterruptWalksAndTravel)
{
    const int32_t heals = 5010701;
    player.learn(*service.tables.mTableSkillBook.Find(heals));
    deck().nEquipSkill[0] = heals;
    const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    slots->UpdateShortcut();
    GameData::userSetting.autoPotionHPValue = 0;
    GameData::userSetting.evadeMonster = true;
    own->_navmove->Warp(Navigation::nearest({100, 0, 50}, 5).value());
    // Heals by the button and returns whether the service's health rose from 100 to above 140
    // within 5 s and Mei saw exactly one more skill. The cooldown must have passed before a call,
    // hence the waits between the uses.
    const auto healsHimself = [&] {
        own->SetBattleMode(true); // shows the skills
        run(0.5);
        own->curMP = player.point(ePOINT::MP) = 100;
        const int32_t hurt = player.point(ePOINT::HP) = own->curHp = 100;
        const size_t before = seenSkills();
        Pilot::press("InterMainQuickSlot.skillItem0");
        return waitFor([&] { return player.point(ePOINT::HP) > hurt + 40; }, 5) && seenSkills() == before + 1;
    };
    std::vector<EntityMyself::eAutoMove> reports;
    const auto report = [&](EntityMyself::eAutoMove how) { reports.push_back(how); };
    own->AutoMove(player.record.Pos.nZone, {100, 0, 104}, report, {}, "", 0, Normal);
    EXPECT_TRUE(healsHimself());
    ASSERT_TRUE(waitFor([&] { return !reports.empty(); }));
    EXPECT_EQ(reports[0], EntityMyself::eAutoMove::_Done);

    run(service.tables.mTableSkill.Find(heals)->dwCoolTime);
    const auto rides = [&] {
        if (!own->_ride) Pilot::press("InterMainQuickSlot.goPetSlot.mount");
        return waitFor([&] { return own->_ride != nullptr; }, 10);
    };
    run(10); // until the fight has ended
    ASSERT_TRUE(rides());
    // The way of 16 m keeps the walk going during the 0.5 s that healsHimself() lets pass before
    // it presses the button.
    const Vec3 there = Navigation::nearest(place() - Vec3(0, 0, 16), 3).value();
    own->MoveToPos(there, true);
    EXPECT_TRUE(healsHimself());
    EXPECT_TRUE(waitFor([&] { return own->distanceCheck(there, 1); }, 10)) << "the walk did not continue";

    // A rooted character can heal, and continues when the effect ends.
    constexpr int32_t held = 3;
    run(service.tables.mTableSkill.Find(heals)->dwCoolTime);
    own->MoveToPos(there + Vec3(0, 0, 8), true);
    run(0.3);
    // The walk is already running when the effect sets in, so there is something to continue after
    // the 8 s.
    player.zone().restartAura(player.sequence, held, 8);
    run(0.5);
    EXPECT_TRUE(healsHimself());
    run(3);
    // A held character must not run on the spot. The end of the name is compared because a state
    // can have a prefix.
    EXPECT_FALSE(own->_animationMgr->_animator->state().ends_with("Run"));
    EXPECT_TRUE(waitFor([&] { return own->distanceCheck(there + Vec3(0, 0, 8), 1); }, 10));

    run(service.tables.mTableSkill.Find(heals)->dwCoolTime);
    // The last case is travel for the quest: the heal must leave the behaviour as it is, and the
    // way must still end in the talk with the NPC.
    Pilot::press("InterQuickQuest.uiQuickQuest.mainQuestItem.OnClick");
    ASSERT_TRUE(waitFor([&] { return own->isTravelling(); }, 10));
    EXPECT_TRUE(healsHimself());
    EXPECT_TRUE(waitFor([&] { return QuestManager::instance()->_isNpcTalking; }));
    EXPECT_EQ(own->_currentBehaviour(), MainQuest);
}

TEST_F(OwnFightsTest, SteeringAMountOverridesSkills)
{
    const int32_t heals = 5010701;
    player.learn(*service.tables.mTableSkillBook.Find(heals));
    deck().nEquipSkill[0] = heals;
    GameData::userSetting.evadeMonster = true;
    Pilot::press("InterMainQuickSlot.goPetSlot.mount");
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }, 10));
    own->curMP = player.point(ePOINT::MP) = 100;
    own->JoystickMove({0, -1});
    own->UseMugong(heals, 0); // skills need a standing character
    // Steering goes on for 0.5 s after the request. If the request outlived it, the skill could
    // start in the second after JoystickStop and the mount would be gone.
    for (int steps = 0; steps < 5; ++steps) {
        own->JoystickMove({0, -1});
        run(0.1);
    }
    own->JoystickStop();
    run(1);
    EXPECT_TRUE(own->_ride);
}

TEST_F(OwnFightsTest, TapGoesThroughDeadMonsters)
{
    constexpr int32_t fallen = 1'000'000, behindHim = fallen + 1;
    // The direction of view, flattened to the ground below, puts the two monsters one behind the
    // other on the screen, so a tap on the first also lies over the second.
    const Vec3 away = Camera::main()->object()->worldRotation() * Vec3(0, 0, 1);
    for (const int32_t id : {fallen, behindHim}) {
        entities->InsertNPC(id, wildBoar); // not known to the service
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(id)); }));
        entities->FindID(id)->SetPos(place() + Vec3(away.x, 0, away.z).normalized() * (id == fallen ? 2.0f : 2.4f), {},
                                     true);
    }
    run(0.2);
    const Vec3 there = entities->FindID(fallen)->entityGO->worldPosition() + Vec3(0, 0.4f, 0);
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = mei.sequence, .nDeadID = fallen});
    run(0.2);
    // The body must still be there, or the tap would have nothing to go through.
    ASSERT_TRUE(entities->FindID(fallen));
    touch(there, 0.1);
    EXPECT_EQ(own->SelectedTarget(), entities->FindID(behindHim));
}

TEST_F(OwnFightsTest, TapWithoutAPathDoesNotEndAHunt)
{
    GameData::userSetting.evadeMonster = true;
    const Vec3 there = place() + Vec3(-3, 0, -2);
    // With touchMove off the tap gives no path and the hunt goes on; with it on, the walk ends the
    // hunt. The second case also shows that the tap does arrive.
    for (const bool leads : {false, true}) {
        GameData::userSetting.touchMove = leads;
        // The condition is never met, so it cannot be what ends the hunt.
        own->HuntUntil([] { return false; });
        run(0.3);
        own->Pause(true); // keeps the point on the screen
        touch(there, 0.1);
        own->Pause(false);
        run(0.3);
        EXPECT_EQ(own->GetAuto(), !leads);
    }
}

TEST_F(OwnFightsTest, AreaMarkShowsTheRangeOfTheSkill)
{
    // Collects the final sizes of the scale animations that belong to ground marks. `to` can be
    // empty and is then skipped, and the set merges equal sizes.
    const auto shownSizes = [&] {
        std::set<float> sizes;
        for (const auto& scale : own->entityGO->getAllBelow<TweenScale>())
            if (scale->object()->getAbove<GroundMark>() && scale->to) sizes.insert(scale->to->z);
        return sizes;
    };
    const _TABLE_SKILL wide{.dwID = 99, .dwTargetType = 2, .dwRangeType = 3, .dwRangeValue1_1 = 9};
    const _TABLE_SKILL single{.dwID = 98, .dwTargetType = 2};
    // AttackMarkRun gets just an ID, so the two rows made here must first be in the table.
    for (const auto& skill : {wide, single}) TableManager::instance()->mTableSkill.Add(skill.dwID, skill);
    own->AttackMarkRun(static_cast<int32_t>(wide.dwID), 0);
    EXPECT_EQ(shownSizes(), std::set{9.0f});
    own->AttackMarkRun(static_cast<int32_t>(single.dwID), 0);
    // The mark of the first skill is still there with its 9; the second skill names no range and
    // adds the 4.
    EXPECT_EQ(shownSizes(), (std::set{4.0f, 9.0f})) << "the mark of single targets keeps its size";
}

TEST_F(OwnFightsTest, QuestThatReplacesAHuntSurvivesATap)
{
    own->HuntUntil([] { return false; });
    run(0.3);
    // The quest takes over from a hunt whose condition is never met; after the tap, the character
    // must be on the quest and not on the hunt.
    own->SetCurrentBehaviour(MainQuest);
    run(0.3);
    ASSERT_EQ(own->_currentBehaviour(), MainQuest);
    touch(Navigation::nearest(place() + Vec3(-2, 0, 2), 3).value());
    EXPECT_TRUE(waitFor([&] { return own->_currentBehaviour() == MainQuest; }, 20));
}

TEST_F(OwnFightsTest, AutoPlayGoesOnToABossAfterAPause)
{
    constexpr int32_t boss = 3'001'005, id = 1'000'000;
    // Clears the zone, so that the boss is the enemy to hunt; the 3 s let the deaths take effect.
    for (auto& [sequence, creature] : player.zone().creatures) player.zone().hurt(creature, 1'000'000, player);
    run(3);
    entities->InsertNPC(id, boss); // not known to the service
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(id)); }));
    // About 12 m is within the range of 30 set below but far enough to need a walk, which
    // isRunning() then sees.
    entities->FindID(id)->SetPos(Navigation::nearest(place() + Vec3(12, 0, 0), 3).value(), {}, true);
    GameData::userSetting.autoAttackRange = 30;
    const auto toggle = window<InterMainJoystick>(NGType::MainJoystick)->toggleAuto;
    const auto isRunning = [&] { return own->curaction.action == EntityPlayer::eAction::_Move; };
    tap(toggle);
    ASSERT_TRUE(waitFor(isRunning));
    tap(toggle);
    run(0.3);
    ASSERT_FALSE(isRunning());
    // The boss was already a target before the pause and must be accepted as one again.
    tap(toggle);
    EXPECT_TRUE(waitFor(isRunning));
}

TEST_F(OwnFightsTest, AttacksEnemiesWhileAFriendlyPlayerIsSelected)
{
    // Large enough that distance does not hide Mei's figure.
    entities->_playerVisibleDist = 10'000;
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(mei)->isDressed(); }));
    const auto friendly = figureOf(mei);
    // Moves her figure 2 m to the right as seen on the screen, clear of the character, and taps it
    // until she is selected and the character stands still. No tap is sent during an attack.
    const auto choosesHer = [&] {
        const Vec3 right = Camera::main()->object()->worldRotation() * Vec3(1, 0, 0);
        friendly->SetPos(place() + right * 2, {}, true);
        return waitFor([&] {
            if (!own->processAttack()) touch(friendly->entityGO->worldPosition() + Vec3(0, 0.8f, 0), 0.1);
            return own->SelectedTarget() == friendly && own->curaction.action == EntityPlayer::eAction::_Stand;
        });
    };
    GameData::userSetting.evadeMonster = true; // the character does not fight back
    ASSERT_TRUE(choosesHer());
    const size_t before = kills();
    // Two presses, as the first may just draw the weapon. The attack must find an enemy although
    // Mei is selected.
    for (int taps = 0; taps < 2; ++taps) Pilot::press("InterMainQuickSlot.attack");
    EXPECT_TRUE(waitFor([&] { return kills() > before; }, 20));
    ASSERT_TRUE(choosesHer());
    Pilot::press("InterMainQuickSlot.skillItem0");
    EXPECT_TRUE(waitFor([&] { return seenSkills() == 1; }, 10));
    // With self-defence allowed, a hit must replace the friendly selection with the attacker.
    GameData::userSetting.evadeMonster = false;
    ASSERT_TRUE(choosesHer());
    const auto prey = boar();
    _PACKET_BROADCAST_HIT hit{.nAttackerID = prey->_ID};
    hit.Victim[0] = {.nTargetID = own->_ID, .eJudge = eJUDGE::JUDGE_SUCCESS, .eDamage = eDAMAGE::DAMAGE_HP};
    hit.Victim[0].nPoint = player.record.nPoint;
    player.send(hit);
    run(0.3);
    EXPECT_EQ(own->SelectedTarget(), prey);
}
