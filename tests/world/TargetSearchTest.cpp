/*
 * Checks which entities the client picks as targets for skills, attacks, support and automatic
 * play. The fixture puts bare entities straight into the list of the shared EntityMgr, without a
 * server or a loaded scene. Tests place them at chosen distances from the own character, which
 * stands at the origin unless moved, and compare the IDs that the search returns.
 */
#include "../tables/MadeTables.h"
#include "core/UserSetting.h"
#include "engine/GameObject.h"
#include "features/social/PartyManager.h"
#include "player/GameData.h"
#include "world/EntityMgr.h"

namespace
{
/// Test entity with a given position and a switch for IsAttackable().
template <class Kind> struct Standing : Kind
{
    bool isAttackable = true;
    bool IsAttackable() const override { return isAttackable; }
    void SetVisible(bool visible) override { this->entityGO->setActive(visible); }

    Standing(int32_t id, Vec3 place)
    {
        // `this->` is required, because the base class depends on the template parameter.
        this->_ID = id;
        this->entityGO = GameObject::create("model");
        this->entityGO->setWorldPosition(place);
    }
};

/// Fixture for the target search of the player's character, which faces the Z axis.
class TargetSearchTest : public MadeTables
{
protected:
    const Ref<GameData> game = GameData::Inst();
    const Ref<EntityMgr> entities = EntityMgr::instance();
    const Held<EntityMyself> own = std::make_shared<EntityMyself>(1);

    TargetSearchTest()
    {
        own->info = std::make_shared<_CREATURE_PC>();
        own->entityGO = GameObject::create("own");
        entities->_MyChar = own.get();
        // Replaces the whole list, so that each test starts with the own character alone.
        entities->EntityList = {own};
    }
    // The manager outlives the test, so its list must not keep entities for the next one.
    ~TargetSearchTest() override { entities->EntityList.clear(); }

    Standing<Entity>& foe(int32_t id, Vec3 place, int32_t kind = 0)
    {
        return add(std::make_shared<Standing<Entity>>(id, place), kind);
    }
    template <class T> T& add(const Held<T>& entity, int32_t kind = 0)
    {
        entity->_TblID = kind;
        entities->EntityList.push_back(entity);
        return *entity;
    }
    // 0 stands for no entity, so no entity of a test may have this ID.
    static int32_t idOf(const Ref<Entity>& entity) { return entity ? entity->_ID : 0; }
};
} // namespace

TEST_F(TargetSearchTest, SkillsHitTargetsWithinTheirArea)
{
    makeAndOpen("[tb_mobile_skill]\n"
                "dwID | dwRangeType | dwRangeValue1_1 | dwRangeValue1_2 | dwApplyCount1\n"
                "1 | 0 | 9 | 0 | 9\n2 | 1 | 9 | 0 | 9\n3 | 2 | 9 | 0 | 9\n4 | 3 | 9 | 0 | 2\n5 | 3 | 9 | 3 | 12\n");
    own->entityGO->setWorldPosition({50, 0, 50});
    // IDs 11 to 20 stand 1 to 10 metres ahead. They are added from the farthest to the nearest, so
    // a result in order of distance cannot come from the order of the list. With a range of 9,
    // number 20 is out of reach.
    for (int32_t i = 10; i > 0; --i) foe(10 + i, {50, 0, 50 + static_cast<float>(i)});
    // 5.8 metres away and about 60 degrees off the Z axis: outside a quarter circle, which reaches
    // 45 degrees to each side, but inside a half circle.
    foe(31, {55, 0, 52.9f});
    // Stands 1.5 metres behind the character, so only full circles reach it.
    foe(32, {50, 0, 48.5f});
    // The nearest of all, but not attackable, so it may not appear in any result.
    foe(33, {50, 0, 50.1f}).isAttackable = false;

    using Targets = std::array<int32_t, 10>;
    EXPECT_EQ(entities->SkillTargetArr(1, 15), (Targets{15})) << "only the target";
    EXPECT_EQ(entities->SkillTargetArr(99, 0), Targets()) << "the skill does not exist";
    // The given target takes the first slot, and the others follow by distance. Unused slots stay
    // 0.
    EXPECT_EQ(entities->SkillTargetArr(2, 15), (Targets{15, 11, 12, 13, 14, 16, 17, 18, 19})) << "a quarter circle";
    EXPECT_EQ(entities->SkillTargetArr(3, 15), (Targets{15, 11, 12, 13, 14, 31, 16, 17, 18, 19})) << "a half circle";
    // Without a target the first slot stays 0, and the two allowed hits go to the entities at 1
    // and 1.5 metres.
    EXPECT_EQ(entities->SkillTargetArr(4, 0), (Targets{0, 11, 32})) << "the two nearest";
    // The given target is kept although it stands within the inner radius of 3. Numbers 12 and 32
    // are left out for that reason, while 13 stands exactly on the edge and counts.
    EXPECT_EQ(entities->SkillTargetArr(5, 11), (Targets{11, 13, 14, 15, 31, 16, 17, 18, 19}))
        << "targets within the inner radius are excluded";
}

TEST_F(TargetSearchTest, NearestEnemyDependsOnZoneType)
{
    makeAndOpen("[tb_mobile_creature]\ndwID | dwCreatureGroup | dwClassifyForce\n"
                "71 | 7 | 0\n72 | 7 | 1\n73 | 8 | 2\n");
    game->curZoneType = eZONETYPE::ZONETYPE_FIELD;
    own->info->eFaction = eFACTION::FACTION_ORDER;
    foe(2, {5, 0, 0}, 73);
    foe(3, {4, 0, 0}, 72);
    foe(4, {8, 0, 0}, 71);
    foe(5, {25, 0, 0}, 74);
    foe(6, {1, 0, 0}, 71).isAttackable = false;
    // `kind` is the ID of a creature's row, or its group if `group` is true; 0 accepts all kinds.
    const auto find = [&](int32_t kind, bool group) { return idOf(entities->FindNearEnemyEntity(kind, group)); };
    EXPECT_EQ(find(0, false), 3);
    EXPECT_EQ(find(71, false), 4);
    EXPECT_EQ(find(7, true), 3);
    EXPECT_EQ(find(8, true), 2);
    EXPECT_EQ(find(74, false), 0) << "too far away";

    // The attacker stands 25 metres away, beyond the normal reach. The evade setting ignores it
    // without forgetting it, so it is still found once the setting is off, and that search uses it
    // up.
    own->assailant = 5;
    GameData::userSetting.evadeMonster = true;
    EXPECT_EQ(find(0, false), 3);
    GameData::userSetting.evadeMonster = false;
    EXPECT_EQ(find(0, false), 5) << "the attacker has priority";
    EXPECT_EQ(find(0, false), 3) << "only once";

    game->curZoneType = eZONETYPE::ZONETYPE_FACTION_DUNGEON;
    // Foe 3 is nearer, but its force is 1, that of the own faction. Foe 2 with force 2 is next.
    EXPECT_EQ(find(0, false), 2) << "the nearest creature belongs to the own faction";
    game->curZoneType = eZONETYPE::ZONETYPE_MUNPA_DUNGEON;
    // Foe 6 was added last but is not attackable, so the result is foe 5, despite its distance.
    EXPECT_EQ(find(0, false), 5) << "the last creature";
    game->curZoneType = eZONETYPE::ZONETYPE_EXP_DUNGEON;
    EXPECT_EQ(find(0, false), 0) << "no creature is reachable";

    own->curaction.target = entities->FindID(3);
    EXPECT_EQ(idOf(entities->FindEnemy(20)), 2) << "excludes the present target";
    // Foe 3 is excluded as the present target, and foe 2 stands at exactly 5 metres, which is no
    // longer within the limit.
    EXPECT_EQ(idOf(entities->FindEnemy(5)), 0);
}

TEST_F(TargetSearchTest, SupportSkillsTargetPartyMembers)
{
    game->curZoneType = eZONETYPE::ZONETYPE_FIELD;
    const auto party = std::make_shared<_PARTY>();
    party->nPartyID = 1;
    for (int32_t id : {2, 3, 4}) {
        auto& player = add(std::make_shared<Standing<EntityPlayer>>(id, Vec3(static_cast<float>(id), 0, 0)));
        player.info = std::make_shared<_CREATURE_PC>();
        player.info->dwPlayerID = static_cast<uint32_t>(id);
        // Player 2 is the nearest but stays outside the party, so the search has to pass over it
        // and return 3.
        if (id > 2) party->PartyMember.at(static_cast<size_t>(id)).PCInfo = *player.info;
    }
    EXPECT_EQ(idOf(entities->FindNearAllyEntity()), 1) << "without a party, the own character";
    PartyManager::instance()->_selfParty = party;
    EXPECT_EQ(idOf(entities->FindNearAllyEntity()), 3);
}

/// Automatic play looks for a monster of its own, since the last hit earns the gold and items of an ordinary monster.
TEST_F(TargetSearchTest, AutoPlayAvoidsTargetsOfOtherPlayers)
{
    makeAndOpen("[tb_mobile_creature]\ndwID | dwGrade\n71 | 0\n72 | 4\n");
    game->curZoneType = eZONETYPE::ZONETYPE_FIELD;
    constexpr int32_t near = 11, far = 12, boss = 13;
    foe(near, {3, 0, 0}, 71);
    foe(far, {-6, 0, 0}, 71);
    // Mei stands 1 metre from the near monster, the own character 3 metres. The far one is 6
    // metres from the own character and 10 from her.
    auto& mei = add(std::make_shared<Standing<EntityPlayer>>(2, Vec3(4, 0, 0)));
    const auto find = [&] { return idOf(entities->FindNearEnemyEntity(71, false)); };
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::MainQuest);
    EXPECT_EQ(find(), near) << "the other player does not move or attack";
    mei.curaction.action = EntityPlayer::eAction::_Move;
    EXPECT_EQ(find(), far) << "the other player is nearer";
    // Now 9 metres from the near monster, so the own character is closer again.
    mei.entityGO->setWorldPosition({12, 0, 0});
    EXPECT_EQ(find(), near);
    mei.curaction.target = entities->FindID(near);
    EXPECT_EQ(find(), far) << "the other player attacks it";
    own->curaction.target = entities->FindID(near);
    EXPECT_EQ(find(), near) << "the present target is kept";
    own->curaction.target = nullptr;
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
    EXPECT_EQ(find(), near) << "manual attacks take the nearest enemy";
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::MainQuest);
    // A monster claimed by someone else is still better than none.
    entities->FindID(far)->_bIsDead = true;
    EXPECT_EQ(find(), near) << "no other target is left";

    foe(boss, {2, 0, 0}, 72);
    // Grade 4 exempts the boss from the rule that a monster attacked by another player is avoided.
    mei.curaction.target = entities->FindID(boss);
    EXPECT_EQ(idOf(entities->FindNearEnemyEntity(0, false)), boss) << "bosses are attacked together";
    // At 1 metre she is nearer than the boss at 2. The search for all kinds includes players,
    // unlike the one for row 71.
    mei.entityGO->setWorldPosition({1, 0, 0});
    EXPECT_EQ(idOf(entities->FindNearEnemyEntity(0, false)), 2) << "hostile players are targets, too";
}
