/*
 * Checks the camera sequences after a victory, in arenas and in faction battles. A test starts a
 * sequence with the callback `end`, runs frames until the callback comes, and compares the
 * duration and the final scene with the expected ones. It also checks that camera angle, layers
 * and weapon return to their usual state. The own character and a villager are the two figures,
 * and the villager is also registered as the boss.
 */
#include "core/LayerManager.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Scene.h"
#include "features/arena/ArenaManager.h"
#include "InZone.h"
#include "world/AnimationMgr.h"
#include "world/CameraManager.h"
#include "world/EntityNpc.h"
#include "world/GameMain.h"
#include "world/LastSpecialAttack.h"
#include "world/PlayerBuildChar.h"

namespace
{
/// Camera sequences, with a villager as the boss or opponent.
class CameraSequencesTest : public InZone
{
protected:
    const Ref<EntityMyself> own = entities->_MyChar;
    const Ref<CameraManager> rig = GameData::Inst()->gamemain->cameramanager;
    const Ref<GameObject> eye = Camera::main()->object();
    Ref<Entity> other;
    bool hasEnded = false;
    // Captures the fixture, so a sequence must not call it after the test has ended.
    const Action end = [this] { hasEnded = true; };

    CameraSequencesTest()
    {
        // EXPECT and not ASSERT, because ASSERT returns from the function, which a constructor
        // does not allow.
        EXPECT_TRUE(waitFor([this] {
            other = entities->GetEntityFromNPC_ID(2001);
            return other && other->entityGO;
        }));
        GameData::Inst()->bossEntity = other;
    }
    Vec3 place() const { return own->entityGO->worldPosition(); }
    /// Waits for the end of the sequence. Returns the waiting time in seconds.
    double untilTheEnd()
    {
        const double before = Time::game();
        // Forgets an earlier end, so call this after starting the sequence. The time counts from
        // this call, and not from the start of the sequence.
        hasEnded = false;
        EXPECT_TRUE(waitFor([this] { return hasEnded; }, 12));
        return Time::game() - before;
    }
    // The usual view: the rig is within 2 units of the player, and the camera is more than 5 units
    // behind it without a shift to the side.
    bool follows() const
    {
        return (rig->object()->worldPosition() - place()).length() < 2 && eye->position().z < -5 &&
               std::abs(eye->position().x) < 0.1f;
    }
};
} // namespace

TEST_F(CameraSequencesTest, EachClassHasItsVictorySequence)
{
    // `distance` lies between the two figures at the end of the sequence, and `seconds` is its
    // duration.
    struct Case
    {
        eCLASS eClass;
        float distance, seconds;
    };
    const Case cases[] = {{eCLASS::CLASS_1, 5, 5.1f},    {eCLASS::CLASS_2, 1.6f, 5},    {eCLASS::CLASS_3, 2.7f, 4.9f},
                          {eCLASS::CLASS_4, 2.1f, 5.4f}, {eCLASS::CLASS_5, 2.5f, 4.7f}, {eCLASS::CLASS_6, 2, 4.9f},
                          {eCLASS::CLASS_NONE, 0, 5.5f}};
    const Vec3 centre = place();
    const float usualAngle = Camera::main()->angle;
    for (const Case& test : cases) {
        SCOPED_TRACE(+test.eClass);
        GameData::Inst()->_UserData->eClass = test.eClass;
        const int allLayers = Camera::main()->layers;
        LastSpecialAttack::instance()->StageClearCamera(centre, end);
        const auto& weapon = own->_PBC->_character->EquipWeapon._item;
        ASSERT_TRUE(weapon);
        // Class 5 puts its weapon away during the sequence, and must have it back at the end.
        EXPECT_EQ(weapon->isOn(), test.eClass != eCLASS::CLASS_5);
        EXPECT_EQ(Scenes::findObject("BlackBottom").operator bool(), test.eClass == eCLASS::CLASS_1);
        const auto stage = Scenes::findObject("Stage");
        ASSERT_TRUE(stage);
        for (const auto& part : stage->children()) EXPECT_EQ(part->layer, LayerManager::TransparentFX) << part->name;
        EXPECT_NEAR(untilTheEnd(), test.seconds, 0.5);
        EXPECT_NEAR((other->entityGO->position() - own->entityGO->position()).length(), test.distance, 0.1f);
        EXPECT_TRUE(weapon->isOn());
        // When the callback comes, the default layer is still hidden. All layers return within the
        // next half second.
        EXPECT_FALSE(Camera::main()->layers & LayerManager::DefaultMask);
        run(0.5);
        EXPECT_EQ(Camera::main()->layers, allLayers);
        // `stage` was obtained during the sequence, and turns false when its object is destroyed.
        EXPECT_FALSE(Scenes::findObject("BlackBottom") || stage);
        EXPECT_EQ(Camera::main()->angle, usualAngle);
        run(1);
    }

    // A missing character ends the sequence, and the windows show again.
    GameData::Inst()->bossEntity = nullptr;
    LastSpecialAttack::instance()->StageClearCamera(centre, end);
    run(1.5);
    const auto effect = Scenes::findObject("Gather" + std::to_string(own->_ID));
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->find("Rising")->layer, LayerManager::TransparentFX)
        << "the effect is on the layer that stays visible";
    // The 1.5 seconds above and these 4 make 5.5, the same duration as for CLASS_NONE.
    EXPECT_NEAR(untilTheEnd(), 4, 0.5);
    LastSpecialAttack::instance()->StageClearCamera(centre, end);
    run(1);
    // The character disappears in the middle of the sequence. The callback must come nevertheless,
    // as the caller waits for it.
    entities->DeleteMyChar();
    EXPECT_LT(untilTheEnd(), 6);
}

TEST_F(CameraSequencesTest, SequencesShowFightersOfArenasAndBattles)
{
    const Quat before = rig->object()->rotation();
    rig->ArenaEnter(own, other);
    run(0.5);
    EXPECT_FALSE(follows());
    run(4);
    EXPECT_TRUE(follows());
    // The view has its earlier direction again: 0.98 allows a difference of about 11 degrees.
    EXPECT_NEAR(dot(rig->object()->rotation() * Vec3(0, 0, 1), before * Vec3(0, 0, 1)), 1, 0.02f);

    // The camera faces the winner.
    ArenaManager::arenaType = ArenaManager::ARENATYPE::TEAM;
    // Turns the winner away from the earlier direction, so the camera has to find his front.
    own->SetRotation(70);
    rig->ArenaResult();
    run(1.5);
    // Camera and winner look in opposite directions, which would give -1. The limit allows about
    // 25 degrees.
    EXPECT_LT(dot(eye->worldRotation() * Vec3(0, 0, 1), own->entityGO->worldRotation() * Vec3(0, 0, 1)), -0.9f);
    // The type is static, and would otherwise stay set after this test.
    ArenaManager::arenaType = ArenaManager::ARENATYPE::NONE;

    const Vec3 goal = place() + Vec3(10, 0, 10);
    rig->FactionEnding(goal, 1, end);
    EXPECT_NEAR(untilTheEnd(), 5.5, 0.5);
    EXPECT_LT((rig->object()->worldPosition() - goal).length(), 0.1f);
    // The registered boss falls in this sequence.
    EXPECT_EQ(other->_animationMgr->_animator->value("Die"), 1);

    rig->FactionEnding({}, 3, end);
    EXPECT_NEAR(untilTheEnd(), 3, 0.4);
    EXPECT_NEAR(own->GetRotation(), 135, 1);
    // After this ending, the player can no longer walk.
    EXPECT_FALSE(own->MoveToPos(place() + Vec3(3, 0, 0), false));
}
