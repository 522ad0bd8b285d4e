/*
 * Plays matches of the single arena in the client, mostly through taps, keys and the joystick, and
 * checks the screen as well as the records of the service. The helpers build on each other:
 * challenge() opens the match and sets `match`, fight() waits for the battle and sets `mine` and
 * `its`, and disarm() then makes damage predictable. reaches() follows the states of the match up
 * to the result. Meanwhile the usual character is hidden far below, and a separate
 * EntityArenaPlayer fights in its place. Some tests write into the fighters' data to force an
 * outcome.
 */
#include "../../world/InZone.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/InterArenaSingle.h"
#include "features/arena/InterArenaSingleUI.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Arena.h"
#include "player/User.h"
#include "server/features/arena/Arenas.h"
#include "server/player/Abilities.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "world/CameraManager.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityPet.h"
#include "world/GameMain.h"

#include <numeric>

namespace
{
using eState = InterArenaSingleUI::eState;
constexpr int32_t firstZone = 101, fallingLeaf = 1010101;

/// A match in the single arena. Lin has level 19, and challenges Mei, who has level 15.
class SingleMatchTest : public WithMei
{
protected:
    Ref<InterArenaSingleUI> match;
    Ref<EntityArenaPlayer> mine, its;

    SingleMatchTest()
    {
        player.addExperience(100'000);
        mei.point(ePOINT::LEVEL) = 15;
        mei.updateAbilities();
        user().DeckData[0].nEquipSkill[0] = fallingLeaf;
        user().DeckData[0].nAutoSkill[0] = 0; // off: the skill is used by hand
        run(1);
    }
    static bool isOpen(NGType type) { return NGUIManager::instance()->IsLoadedActive(type); }

    // Mei's row is found by her player id, because its position in the list is not fixed. The
    // method returns void, as the ASSERT macros require.
    void challenge()
    {
        Pilot::openWindow("ArenaSingle");
        run(1);
        const auto& list = window<InterArenaSingle>(NGType::ArenaSingle)->uiArenaTabList->uiTable;
        const auto rows = list->object()->getAllBelow<UIArenaTabListItem>();
        const auto hers = std::ranges::find_if(
            rows, [&](const auto& row) { return row->arenadata.nPlayerID == mei.record.dwPlayerID; });
        ASSERT_NE(hers, rows.end());
        Finger().tap((*hers)->buttonBattle->object());
        ASSERT_TRUE(waitFor([] { return isOpen(NGType::ArenaSingleUI); }));
        match = window<InterArenaSingleUI>(NGType::ArenaSingleUI);
    }
    // The result is stored before the short extra run, since the match may move on to its next
    // state meanwhile. The limit of 200 also has to cover a fight that lasts until time runs out.
    bool reaches(eState state)
    {
        const bool isNext = waitFor([&] { return match->State() == state; }, 200);
        run(0.2);
        return isNext;
    }
    void fight()
    {
        ASSERT_TRUE(reaches(eState::Battle));
        run(0.1);
        mine = EntityArenaPlayer::Own();
        its = mine->Opponent();
        ASSERT_TRUE(mine->_pet && its->_pet);
    }
    // Returns a reference, so that tests can set the health too. This is the value in the
    // fighter's info, while `curHp` is read from the entity itself.
    static int32_t& hp(const Ref<EntityArenaPlayer>& fighter) { return fighter->info->nPoint[+ePOINT::HP]; }
    /// Removes the pets and the combat abilities of both fighters, so that new attacks deal no damage.
    void disarm() const
    {
        for (const auto& fighter : {mine, its}) {
            fighter->DeletePet();
            fighter->info->fAbility.fill(0);
            fighter->info->fAbility[+eABILITY::HEALTH_POINT] = 1000;
            fighter->info->nPoint[+ePOINT::LEVEL] = 0;
            // Half of the maximum of 1000, so that damage and healing both have room to show.
            hp(fighter) = 500;
        }
    }
    bool leaves()
    {
        tap(match->uiArenaGameResult->btnConfirm);
        return isBack();
    }
    bool isBack()
    {
        return waitFor([&] { return player.record.Pos.nZone == firstZone && hasArrived(); });
    }
    bool isBelow() const { return own->entityGO->worldPosition().y < -100 && !own->bVisible; }
};
} // namespace

TEST_F(SingleMatchTest, PlayerControlsFighterAndWins)
{
    const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    slots->OnOpenBattleSet();
    challenge();
    fight();
    EXPECT_TRUE(isBelow());
    EXPECT_FALSE(slots->battleSetTab->isActive()) << "the button of this popup is missing in the arena";
    Finger::key(Key::Back);
    EXPECT_TRUE(isOpen(NGType::ExitMessage));
    EXPECT_FALSE(Pilot::find("InterExitMessage.btnSettings")) << "the match has its own exits";
    const auto placeOf = [](const std::string& answer) {
        return Pilot::find("InterExitMessage.cards.question.answers." + answer)->worldPosition().x;
    };
    EXPECT_LT(placeOf("cancel") - placeOf("exit"), 250) << "no gap in place of the settings button";
    run(0.5);
    Finger::key(Key::Back);
    EXPECT_FALSE(isOpen(NGType::ExitMessage));

    // The joystick moves the fighter. Without input, the fighter attacks.
    const Vec3 start = mine->entityGO->worldPosition();
    Finger thumb;
    thumb.pressAt(Vec2(window<InterMainJoystick>(NGType::MainJoystick)->btnTouch->object()->worldPosition()));
    thumb.moveBy({0, -60});
    run(2);
    EXPECT_GT((mine->entityGO->worldPosition() - start).length(), 4);
    // The joystick may move only the fighter; the hidden character must stay where it is.
    EXPECT_TRUE(isBelow());
    thumb.release();
    run(0.1);

    const Vec3 place = mine->entityGO->worldPosition() + Vec3(4, 0, 0);
    GameData::userSetting.touchMove = true;
    touch(place);
    EXPECT_TRUE(waitFor([&] { return mine->entityGO->worldPosition().x > place.x - 0.5f; }, 4));

    // The player's skill is used next.
    const auto slot = slots->skillItem[0];
    // Fighting costs both sides health but Lin no MP, because the constructor turned the automatic
    // skill off. After the tap, the cooldown shows that the skill was used, and the MP must have
    // dropped.
    const int32_t mp = mine->curMP, herHP = its->curHp;
    run(5);
    EXPECT_EQ(mine->curMP, mp) << "skill is not used automatically";
    EXPECT_LT(its->curHp, herHP);
    EXPECT_LT(mine->curHp, static_cast<int32_t>(mine->info->fAbility[+eABILITY::HEALTH_POINT]));
    Finger().tap(slot->object());
    EXPECT_TRUE(waitFor([&] { return slot->IsCoolTime(); }, 5));
    run(1);
    EXPECT_LT(mine->curMP, mp);

    hp(its) = 1;
    ASSERT_TRUE(reaches(eState::Result));
    EXPECT_TRUE(match->goArenaGameWin->isActive());
    EXPECT_FALSE(match->goArenaGameLose->isActive());
    ASSERT_TRUE(reaches(eState::Result2));
    run(0.5);
    EXPECT_EQ(match->uiArenaGameResult->labelWin->text(), "1");
    EXPECT_EQ(ArenaManager::ArenaSingleData().nWinCount, 1);
    Finger::key(Key::Back);
    ASSERT_TRUE(isBack());
    EXPECT_TRUE(waitFor([] { return isOpen(NGType::ArenaSingle); }));
    EXPECT_TRUE(own->bVisible && own->entityGO->worldPosition().y > -5);
    EXPECT_EQ(ArenaManager::arenaType, ArenaManager::ARENATYPE::NONE);
    EXPECT_FALSE(EntityArenaPlayer::Own());
}

TEST_F(SingleMatchTest, MatchContinuesAfterReconnect)
{
    const auto loseLine = [&] {
        service.dropConnections();
        ASSERT_TRUE(waitFor([&] { return player.isInZone; }));
        run(1);
        EXPECT_TRUE(isBelow());
    };
    challenge();
    // The line is lost twice, once before the battle and once during it, since the match has to
    // survive both.
    loseLine();
    fight();
    run(1);
    loseLine();
    ASSERT_TRUE(mine && its);
    EXPECT_EQ(GameData::Inst()->gamemain->cameramanager->goFollow, mine->entityGO);
    const int32_t before = its->curHp;
    run(6);
    EXPECT_LT(its->curHp, before);

    // The first report of the victory meets a dropped connection, so the client has to send it
    // again. Two requests are made, but the win is counted once.
    service.script<_PACKET_REQUEST_ARENA_RESULT>(server::drop());
    hp(its) = 1;
    ASSERT_TRUE(reaches(eState::Result2));
    EXPECT_EQ(service.count<_PACKET_REQUEST_ARENA_RESULT>(), 2);
    EXPECT_EQ(ArenaManager::ArenaSingleData().nWinCount, 1);
    EXPECT_TRUE(leaves());
}

TEST_F(SingleMatchTest, CancelsMatchIfFighterDataIsMissing)
{
    MessageBox::Inst();
    using enum server::ScriptedReply::Kind;
    // The rounds are a connection that drops instead of the answer, an answer that never comes,
    // and a further loss of the connection on top of the first case. Each ends in the first zone,
    // with a message that is closed before the next challenge.
    for (const auto& [answer, isOwn] : {std::pair(Drop, false), {Silent, false}, {Drop, true}}) {
        service.script("loadplayerinfoarena", {.kind = answer});
        challenge();
        if (isOwn) service.dropConnections();
        ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == firstZone && hasArrived(); }, 100));
        run(1);
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "The connection to the server was lost.");
        Pilot::press("MessagePopup.buttonDatas0.button");
        run(0.5);
        EXPECT_EQ(service.count<_PACKET_REQUEST_ARENA_RESULT>(), 0);
        EXPECT_EQ(server::arenaRecord(player, eZONETYPE::ZONETYPE_ARENA).nChallengeCount, 0);
    }
    challenge();
    ASSERT_TRUE(reaches(eState::Start)) << "fighter data has arrived";
    EXPECT_EQ(server::arenaRecord(player, eZONETYPE::ZONETYPE_ARENA).nChallengeCount, 1);
    service.dropConnections(); // after the start, a lost connection still counts as a match
    run(5);
    EXPECT_EQ(server::arenaRecord(player, eZONETYPE::ZONETYPE_ARENA).nChallengeCount, 1);
}

/// Given: the character is still in the zone of the single arena when the client logs in.
TEST_F(Playing, LeavesSingleArenaAtNextLogin)
{
    player.record.Pos.nZone = ArenaManager::SINGLEZONEID;
    // The scene has to follow the record, so that the character really is in the arena before the
    // connection is lost.
    SceneChanger::Inst()->ChangeScene(player.record.Pos.nZone);
    ASSERT_TRUE(Pilot::until([&] { return player.isInZone; }));
    service.dropConnections(); // forces a new login
    EXPECT_TRUE(Pilot::until(
        [&] {
            Pilot::closeGreeting();
            return player.isInZone && player.record.Pos.nZone == firstZone &&
                   !NGUIManager::instance()->IsLoadedActive(NGType::Loading);
        },
        60));
    EXPECT_TRUE(ownCharacter()->bVisible);
}

TEST_F(SingleMatchTest, LosesChallengeAtTimeLimit)
{
    player.record.nArenaDeckPreset = 1; // empty except for the pets
    // The arena uses the pets of the arena preset, and fight() demands a pet for both fighters.
    player.record.DeckData[1].nEquipPet = player.record.DeckData[0].nEquipPet;
    challenge();
    ASSERT_TRUE(reaches(eState::Start));
    // The intro must show the power of the arena preset as the service calculates it, not that of
    // the worn equipment.
    EXPECT_EQ(match->uiArenaGameIntro->uiPlayerInfo[0]->labelBattlePower->text(),
              UICommon::GetDigitNumber(std::lrint(server::abilitiesInArena(player)[+eABILITY::BATTLE_POWER])));
    fight();
    // Without damage neither fighter can die, so the match must end by the clock.
    disarm();
    ASSERT_TRUE(reaches(eState::Result));
    EXPECT_EQ(match->uiArenaStatusSingle->labelTime->text(), "00:00");
    EXPECT_TRUE(match->goArenaGameLose->isActive());
}

TEST_F(SingleMatchTest, ReducesDamageToATenthAndSplitsItIntoHits)
{
    using enum eABILITY;
    challenge();
    fight();
    disarm();
    run(3); // wait for pending hits
    constexpr int32_t drain = 7002;
    auto& tables = *TableManager::instance();
    // 10,000 stands for the whole, so this aura returns all damage as health. The skill's factor
    // of 0.5 counts twice, which makes 1: it deals the same 10 as a plain attack.
    tables.mTableAura.Add(drain, {.dwID = drain, .dwType = 214});
    tables.mTableSkill.Add(drain, {.dwID = drain, .aura_infos = {{drain, 10'000}}, .fDamage = 0.5f});
    struct Case
    {
        const char* name;
        std::map<eABILITY, float> attacker, target;
        int32_t skill;
        // The parts fit a running total that is rounded down: 10 in three hits gives 3, 6 and 10,
        // hence 3, 3 and 4. In the same way, 5 becomes 1, 2, 2, and 2 becomes 0, 1, 1.
        std::vector<int32_t> hits; // damage of each
        int32_t gained = 0;        // health change of the attacker
    };
    // An offence of 100 deals a tenth, 10. A critical hit adds half (5000 of 10,000), which makes
    // 15; 60 more against players make 160, and so 16. An offence of 110 gives 11, of which a
    // reduction by four fifths leaves 2.2, rounded down to 2.
    const Case cases[] = {
        {"plain", {}, {}, 0, {3, 3, 4}},
        {"dodged", {}, {{AVOIDRATE, 10'000}}, 0, {0, 0, 0}},
        {"critical", {{CRITICAL_HITRATE, 10'000}, {CRITICAL_DAMAGE, 5000}}, {}, 0, {5, 5, 5}},
        {"skill: its factor counts twice", {}, {}, fallingLeaf, {10, 10, 10}},
        {"defended", {}, {{PHYSICAL_DEFENCE, 30'000}}, 0, {1, 2, 2}},
        {"reduced by four fifths at most",
         {{PHYSICAL_OFFENCE_MIN, 110}, {PHYSICAL_OFFENCE_MAX, 110}},
         {{REDUCE_DAMAGE, 20'000}},
         0,
         {0, 1, 1}},
        {"more against players", {{ADDITIONAL_PVP_DAMAGE, 60}}, {}, 0, {5, 5, 6}},
        {"reflected", {}, {{REFLECTION_DAMAGE, 10'000}}, 0, {3, 3, 4}, -10},
        {"drained by a skill", {}, {}, drain, {3, 3, 4}, 10},
        {"absorbed", {{ABSORPTION_HP, 10'000}}, {}, 0, {3, 3, 4}, 10},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        disarm();
        auto& ability = mine->info->fAbility;
        ability[+HITRATE] = 10'000;
        // An equal minimum and maximum leave no random range. The values of the case are set
        // afterwards, because they may replace these, such as 110 for 100.
        ability[+PHYSICAL_OFFENCE_MIN] = ability[+PHYSICAL_OFFENCE_MAX] = 100;
        for (const auto& [which, value] : test.attacker) ability[+which] = value;
        for (const auto& [which, value] : test.target) its->info->fAbility[+which] = value;
        mine->processAttackLength(5); // blocks other attacks
        // The returned key joins the hits to this attack. It is announced with three hits, and
        // each Send_ReqPlayerHit deals one part of the damage.
        const int32_t key = mine->Send_ReqPlayerAttack(126, test.skill, 3, 0);
        run(0.2);
        std::vector<int32_t> hits;
        for (int i = 0; i < 3; ++i) {
            const int32_t before = hp(its);
            mine->Send_ReqPlayerHit(key, 0);
            run(0.2);
            hits.push_back(before - hp(its));
        }
        EXPECT_EQ(hits, test.hits);
        EXPECT_EQ(hp(mine), 500 + test.gained);
        mine->Send_ReqPlayerHit(key, 0);
        run(0.2);
        EXPECT_EQ(hp(its), 500 - std::accumulate(hits.begin(), hits.end(), 0)) << "a fourth hit does nothing";
    }

    // A draw by simultaneous death counts as a defeat.
    disarm();
    // An offence of 10,000 deals far more than the one point of health left, and full reflection
    // returns it to the attacker, so that a single hit kills both.
    mine->info->fAbility[+HITRATE] = mine->info->fAbility[+PHYSICAL_OFFENCE_MAX] = 10'000;
    mine->info->fAbility[+PHYSICAL_OFFENCE_MIN] = 10'000;
    its->info->fAbility[+REFLECTION_DAMAGE] = 10'000;
    hp(mine) = hp(its) = 1;
    const int32_t key = mine->Send_ReqPlayerAttack(126, 0, 1, 0);
    run(0.2);
    mine->Send_ReqPlayerHit(key, 0);
    run(0.3);
    EXPECT_TRUE(mine->_bIsDead && its->_bIsDead);
    ASSERT_TRUE(reaches(eState::Result));
    EXPECT_TRUE(match->goArenaGameLose->isActive());
}

TEST_F(SingleMatchTest, HealsOverTimeBySkill)
{
    challenge();
    fight();
    disarm();
    run(3);
    constexpr int32_t spring = 7001;
    auto& tables = *TableManager::instance();
    tables.mTableAura.Add(spring, {.dwID = spring, .dwType = 402});
    // The aura heals 1000 of 10,000, a tenth of the maximum health of 1000, so 100 at a time. It
    // acts at the hit and then every 2 seconds for 4 seconds: three times, from 500 to 800.
    tables.mTableSkill.Add(spring, {.dwID = spring,
                                    .dwPeriodicType = 1,
                                    .dwPeriodicTime = 4,
                                    .dwPeriodicTick = 2,
                                    .aura_infos = {{spring, 1000}}});
    disarm();
    const int32_t key = mine->Send_ReqPlayerAttack(126, spring, 1, 0);
    run(0.2);
    mine->Send_ReqPlayerHit(key, 0);
    // Health is read half a second after each tick, at about 0.5, 2.5 and 4.5 seconds. The fourth
    // reading, at 6.5, proves that the healing has ended.
    for (const int32_t healed : {600, 700, 800, 800}) {
        run(0.5);
        EXPECT_EQ(hp(mine), healed);
        EXPECT_EQ(mine->curHp, healed);
        run(1.5);
    }
    EXPECT_EQ(hp(its), 500);
}
