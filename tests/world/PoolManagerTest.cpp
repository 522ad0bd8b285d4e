/*
 * Tests the pool that hands out creature models, audio sources and loaded assets. The fixture
 * makes small tables in which each row stands for one situation, and the tests then preload a zone
 * or ask for single items. Loading goes on over several frames, so frames() has to run between a
 * request and its result. Models that wait for use lie below the pool's "EntityNpc" object and
 * leave it through a callback, while sounds are found below "Audio". Time advances by a fixed
 * step, which turns numbers of frames into seconds.
 */
#include "world/PoolManager.h"

#include "../assets/PackedContent.h"
#include "../tables/MadeTables.h"
#include "assets/ResourceManager.h"
#include "core/CoroutineAgent.h"
#include "core/LayerManager.h"
#include "engine/Frame.h"
#include "engine/Model.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "player/GameData.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/NpcBuild.h"

namespace
{
class PoolManagerTest : public MadeTables
{
protected:
    PoolManagerTest()
    {
        // Ten frames make one second. The waits for sounds and for unloading below count on this.
        Time::setFrameStep(0.1);
        // Two entries are meant to fail: creature 4 has a look that cannot be loaded, and position
        // 5 names a creature without a row. Creature 2 has no abilities and is the only one in
        // zone 102.
        makeAndOpen(R"(
[tb_mobile_creature]
dwID    | szName | dwType      | szMonsterLook | dwGrade | fUnitsize | fRingRadius | dwAbility_index | dwEvent01
1       | Wolf   | MONSTER     | monster/wolf  | 4       | 2         | 1.1         | 1               | 10000
2       | Boss   | MONSTER     | monster/wolf  | 5       | 1         | 2           |                 | 10001
3       | Tree   | ENVIRONMENT | monster/boar  |         | 1         |             |                 |
4       | Ghost  | MONSTER     | monster/ghost |         | 1         |             |                 |
3001001 | Guard  | NPC         | monster/wolf  |         | 1         |             |                 |

[tb_mobile_creature_ability]
dwID | info
1    | OFFENCE_RANGE=3

[tb_mobile_position]
dwID | nZone_Number | npcID1 | npc_count | fixed
1    | 101          | 1      | 2         | 2
2    | 101          | 1      | 1         |
3    | 101          | 3      | 1         |
4    | 101          | 4      | 1         |
5    | 101          | 99     | 1         |
6    | 102          | 2      | 1         |
)");
    }
    static void frames(int count)
    {
        while (count--) Frame::run();
    }
    size_t parked() const
    {
        // The group may not exist before the first model is parked; that counts as zero.
        const auto group = pool->object()->find("EntityNpc");
        return group ? group->childCount() : 0;
    }
    static Vec3 sizeOf(const Held<NpcBuild>& npc) { return npc->entityGo->get<Model>()->size; }
    /// Returns a model from the pool, or a model that loads within `wait` frames; otherwise null.
    Held<NpcBuild> pop(int32_t id, int wait = 0)
    {
        // The callback may run after this method has returned, when a model loads late. It
        // therefore shares ownership of the result and does not refer to a local variable.
        const auto popped = std::make_shared<Held<NpcBuild>>();
        pool->PopNpc(id, [popped](const Held<NpcBuild>& npc) { *popped = npc; });
        frames(wait);
        return *popped;
    }

    const Ref<PoolManager> pool = PoolManager::instance();
};
} // namespace

TEST_F(PoolManagerTest, PreloadsTheModelsOfAZone)
{
    pool->PreLoad(101);
    frames(5);
    // Two wolves come from the first position and one from the second. The tree is left out at
    // this quality, and the two faulty entries add nothing.
    EXPECT_EQ(parked(), 3u); // the lowest quality has no scenery
    const auto first = pop(1), second = pop(1);
    ASSERT_TRUE(first && second);
    EXPECT_NE(first->entityGo, second->entityGo);
    EXPECT_EQ(first->entityGo->name, "Wolf");
    EXPECT_EQ(first->entityGo->layer, LayerManager::Entity);
    EXPECT_FALSE(first->entityGo->isOn());
    EXPECT_EQ(first->entityGo->scale(), Vec3(2, 2, 2));
    const Vec3 size = sizeOf(first);
    EXPECT_GT(size.y, 1);
    EXPECT_EQ(first->boxCollider->size, size);
    // The centre is at half the height, so the box stands on the ground: with a height of 3 it
    // reaches from 0 to 3.
    EXPECT_EQ(first->boxCollider->center, Vec3(0, size.y / 2, 0));
    EXPECT_EQ(first->fOffenceRange, 3);
    EXPECT_EQ(first->_fixed, 2);
    // The wolf's event 10000 does not count as a quest, whereas the boss's 10001 does in the next
    // test.
    EXPECT_EQ(first->_eventQuest, 0);
    EXPECT_TRUE(first->shadowBlopGo && first->_selectfx && first->_targetfx);
    EXPECT_TRUE(first->_listAttakMark.empty());

    // A request within a callback returns another model.
    std::set<Ref<GameObject>> popped;
    pool->PushNpc(1, first);
    pool->PushNpc(1, second);
    pool->PopNpc(1, [&](const Held<NpcBuild>& npc) {
        popped.insert(npc->entityGo);
        popped.insert(pop(1)->entityGo);
    });
    EXPECT_EQ(popped.size(), 2u);
    // Two of the three wolves are out now. A request without a callback must not take the third:
    // the next pop gets it, and the one after that finds nothing.
    pool->PopNpc(1, nullptr);
    EXPECT_TRUE(pop(1));
    EXPECT_FALSE(pop(1));

    // Preloading ends when the player leaves the zone.
    GameData::Inst()->usersetQuality = 1;
    pool->PreLoad(101);
    // Follows at once, before the models of zone 101 have loaded. The tree must then be missing
    // and the boss of zone 102 present.
    pool->PreLoad(102);
    frames(5);
    EXPECT_FALSE(pop(3));
    EXPECT_TRUE(pop(2));
    pool->PreLoad(101);
    frames(5);
    const auto tree = pop(3);
    // Scenery has no collider, unlike the creatures above.
    EXPECT_TRUE(tree && !tree->boxCollider);
}

TEST_F(PoolManagerTest, LoadsMissingModelsOnDemand)
{
    // Nothing was preloaded here, so the model has to load within these five frames.
    const auto boss = pop(2, 5);
    ASSERT_TRUE(boss);
    EXPECT_EQ(boss->_listAttakMark.size(), 4u);
    // The size of the ring is the creature's fRingRadius of 2, not its fUnitsize of 1.
    EXPECT_EQ(boss->_selectfx->scale(), Vec3(2, 2, 2));
    EXPECT_NEAR(boss->fOffenceRange, 1.2f, 1e-6f);
    EXPECT_EQ(boss->_eventQuest, 10001);
    const auto guard = pop(3001001, 5);
    // The box of an NPC is narrower than its model: at a width of 2 it would measure 0.7.
    EXPECT_NEAR(guard->boxCollider->size.x, sizeOf(guard).x * 0.35f, 1e-6f);
    EXPECT_FALSE(pop(4, 5));
    EXPECT_FALSE(pop(99, 5));

    // A model that loads after its creature was removed returns to the pool.
    const size_t before = parked();
    const auto creature = GameObject::create("creature");
    CoroutineAgent::OnDoEndOfFrameRoutine([&] {
        pool->PopNpc(2, {creature, [](const Held<NpcBuild>&) {}});
        creature->destroy();
    });
    frames(5);
    EXPECT_EQ(parked(), before);
}

TEST_F(PoolManagerTest, ReusesAudioSourcesOfTheSameKind)
{
    const auto clip = ResourceManager::instance()->Load<AudioClip>("Sounds/Voice/greeting.wav");
    auto play = [&](int32_t kind) {
        const auto source = pool->PopAudioSource(clip, "a", kind);
        source->Play(1, 1, {5, 0, 0});
        return source;
    };
    const auto first = play(0), second = play(0), other = play(1);
    // The first source is still playing, so the second request must not take it.
    EXPECT_TRUE(first != second && first->object()->isActive());
    frames(10);
    EXPECT_FALSE(first->object()->isActive());
    const auto again = play(0);
    // Both sources of this kind are free again, and either may be chosen.
    EXPECT_TRUE(again == first || again == second);
    EXPECT_EQ(play(1), other);
    // Five sounds were played with three sources, as two of the requests reused one.
    EXPECT_EQ(pool->object()->find("Audio")->childCount(), 3u);
}

TEST_F(PoolManagerTest, SoundsPlayAtTheirEntity)
{
    EntityNpc npc;
    EntityMyself own;
    // The different x coordinates, 3 and 7, tell in the results below at whose place a sound was
    // played.
    npc.entityGO = GameObject::create("npc");
    npc.entityGO->setPosition({3, 0, 0});
    npc._3dAudioSrc = 1;
    own.entityGO = GameObject::create("own");
    own.entityGO->setPosition({7, 0, 0});
    EntityMgr::instance()->_MyChar = &own;
    /// Plays a sound. Returns the x coordinate and the type of its source, such as "3/1", or an empty string without a sound.
    auto play = [&](const std::string& path) -> std::string {
        pool->PlaySnd(path, &npc);
        const auto group = pool->object()->find("Audio");
        std::string heard;
        for (const auto& source : group ? group->getAllBelow<AudioSource3d>() : std::vector<Ref<AudioSource3d>>())
            heard += std::to_string(std::lround(source->object()->position().x)) + "/" + std::to_string(source->_id);
        // Two seconds let the sound end, so that it is not heard again in the next result.
        frames(20);
        return heard;
    };
    EXPECT_EQ(play("Sounds/UI/Item/1.wav"), "3/1");
    npc.eventEntity = true;
    // Sounds of an event entity are played at the own character, with a source of the other type.
    EXPECT_EQ(play("Sounds/UI/Item/1.wav"), "7/0");
    EXPECT_EQ(play("Sounds/Musics/Login.ogg"), "");
    EXPECT_EQ(play("Sounds/missing.wav"), "");
    npc.bVisible = false;
    EXPECT_EQ(play("Sounds/UI/Item/1.wav"), "");
}

TEST_F(PoolManagerTest, FootfallsOfACrowdLeaveRoomForOtherSounds)
{
    EntityMyself own;
    own.entityGO = GameObject::create("own");
    EntityMgr::instance()->_MyChar = &own;
    std::array<EntityNpc, 30> crowd;
    /// Lets the crowd take a step at this distance, then the player's character. Returns the number of sounds.
    auto steps = [&](float distance) {
        for (EntityNpc& other : crowd) {
            if (!other.entityGO) other.entityGO = GameObject::create("other");
            other.entityGO->setPosition({distance, 0, 0});
            // The whole crowd steps before the own character, whose sound would be the one to find
            // no room.
            pool->PlaySnd("Sounds/UI/Item/1.wav", &other, true);
        }
        pool->PlaySnd("Sounds/UI/Item/1.wav", &own, true);
        const size_t count = pool->object()->find("Audio")->getAllBelow<AudioSource3d>().size();
        frames(20);
        return count;
    };
    // At 5 units, thirty footfalls and the own step lead to just three sounds. At 20 units a
    // single one is left.
    EXPECT_EQ(steps(5), 3);
    EXPECT_EQ(steps(20), 1) << "too far away";
    EXPECT_EQ(steps(5), 3) << "the earlier steps are over";
}

TEST_F(PoolManagerTest, UnloadsUnusedAssetsAfterAMinute)
{
    GameData::Inst()->StartClientDateTime();
    frames(11);
    pool->SrcObjectCheckStart();
    // Weak pointers let the test watch the assets without keeping them in memory.
    std::weak_ptr<Asset> kept = pool->LoadObject("Sounds/UI/Item/1.wav", true);
    std::weak_ptr<Asset> used = pool->LoadObject("Sounds/UI/Item/2.wav", false);
    std::weak_ptr<Asset> unused = pool->LoadObject("Sounds/UI/Item/3.wav", false);
    EXPECT_FALSE(pool->LoadObject("", true));
    EXPECT_FALSE(pool->LoadObject("missing", true));
    frames(400);
    // This comes 40 seconds later and asks without the flag. That must not undo the first request,
    // which asked to keep the asset.
    EXPECT_EQ(pool->LoadObject("Sounds/UI/Item/1.wav", false), kept.lock());
    // Counts as a new use. It saves this asset from the first check, which removes the one not
    // requested since the start.
    EXPECT_EQ(pool->LoadObject("Sounds/UI/Item/2.wav", false), used.lock());
    frames(220); // until the check that runs each minute
    EXPECT_TRUE(kept.lock() && used.lock());
    EXPECT_TRUE(unused.expired());
    // After another minute the second asset has been idle for over 80 seconds and is gone. The
    // kept one stays.
    frames(600);
    EXPECT_TRUE(kept.lock() && used.expired());
}

using EffectVariantTest = PackedContent;

TEST_F(EffectVariantTest, MissingVariantsFallBackToTheCommonEffect)
{
    // Only the variant S exists beside the common effect. The paths asked for below end in
    // .prefab, although the files are .json.
    for (const char* path : {"fx/Slash.json", "fx/Slash_S.json"}) write(path, "{}");
    install(false);
    ResourceManager::instance()->Setup("http://patch");
    const auto pool = PoolManager::instance();
    EXPECT_EQ(pool->EffectVariant("fx/Slash.prefab", "S"), "fx/Slash_S.prefab");
    EXPECT_EQ(pool->EffectVariant("fx/Slash.prefab", "M"), "fx/Slash.prefab");
}
