/*
 * Tests how effects are placed, scaled and ended by the manager that an entity's animations use.
 * Each test fills the shared `data`, fires an effect by name and looks at the object that appears.
 * The manager does not run by itself here: after each frame, the fixture calls its update, which
 * ends effects whose time is over. A list of all effects that is shared by the whole process must
 * be empty again at the end, so the fixture disposes of the manager after each test.
 */
#include "world/effects/AniTriggerFXManager.h"

#include "../../ui/Windows.h"
#include "engine/Trail.h"
#include "engine/ui/ParticleSystem.h"
#include "world/effects/AniEventTrigger.h"
#include "world/effects/FxObjectManager.h"
#include "world/effects/ModelFxData.h"
#include "world/Entity.h"

namespace
{
/// Fixture with an entity at (10, 0, 5) that faces in the direction of the X axis. The entity can start the effects "Blow" and
/// "Glow". "Glow" loops.
class TriggerEffectsTest : public Windows
{
protected:
    TriggerEffectsTest()
    {
        // "Blow" has a child and a grandchild, so the scaling test can follow its factor down to
        // the trail. Unknown paths give an empty value, which stands for a missing file.
        Layouts::setSource([](const std::string& path) {
            return path == "fx/Blow.json" ? Json::parse(R"({
                       "type": "ParticleSystem", "inWorld": true, "size": [1, 2], "speed": 3, "gravity": 4, "radius": 5,
                       "rotation": [10, 0, 0],
                       "children": {"Spark": {"type": "ParticleSystem", "inWorld": true, "position": [0, 1, 0],
                           "children": {"Tail": {"type": "Trail", "startWidth": 0.5, "position": [0, 0, 1]}}}}})")
                   : path == "fx/Glow.json"
                       ? Json::parse(R"({"type": "ParticleSystem", "inWorld": true, "loop": true})")
                       : Json();
        });
        owner.entityGO = GameObject::create("model");
        owner.entityGO->setPosition({10, 0, 5});
        // A turn of 90 degrees about Y maps local Z to world X, and local X to negative world Z.
        // The expected places in the tests follow from this.
        owner.entityGO->setRotation(Quat::euler({0, 90, 0}));
        GameObject::create("Hand", owner.entityGO)->setPosition({0, 1, 0});
        fired.owner = &owner;
        data._transform = owner.entityGO;
    }
    ~TriggerEffectsTest() override { fired.Dispose(); }

    // Fires the effect and returns its object, or null if the manager has not taken on a new one.
    // The other settings stay in `data` from one call to the next.
    Ref<GameObject> fire(const std::string& name)
    {
        const size_t before = fired.managedFX.size();
        data._fxPath = "fx/" + name + ".prefab";
        fired.FireTriggerFx(data);
        return fired.managedFX.size() > before ? fired.managedFX.back()._fxObj : nullptr;
    }
    void play(float seconds)
    {
        // Adding 0.5 rounds to the nearest frame count. Without it, a product slightly below 9
        // would be cut to 8 frames.
        for (int frames = static_cast<int>(seconds * 10 + 0.5f); frames > 0; --frames) {
            run(0.1f);
            // The manager's clock moves only by this call, so `run` alone does not end its
            // effects.
            fired.ManagedFXUpdate(1);
        }
    }
    static void expectPlace(const Ref<GameObject>& effect, Vec3 expected)
    {
        EXPECT_LT((effect->worldPosition() - expected).length(), 0.001f)
            << effect->worldPosition().x << " " << effect->worldPosition().y << " " << effect->worldPosition().z;
    }

    Entity owner{1234};
    AniTriggerFXManager fired;
    FX_Data data;
};
} // namespace

TEST_F(TriggerEffectsTest, EffectsAppearAtTheirSlotAndOffset)
{
    data._offset = {0, 0, 2}; // ahead of the entity, which faces the X axis
    const auto followed = fire("Blow");
    EXPECT_EQ(followed->name, "Blow1234");
    expectPlace(followed, {12, 0, 5});
    data._slotname = "Hand";
    const auto inHand = fire("Blow");
    // From here on, effects are not attached to the hand. They appear in the same place, but stay
    // there when the entity moves.
    data._childadd = false;
    const auto left = fire("Blow");
    expectPlace(left, {12, 1, 5});
    EXPECT_NEAR(left->worldRotation().toEuler().y, 90, 0.01);

    // The scale does not change an offset from the feet.
    data._slotname = "None";
    data._useTrail = true;
    data._bonePos = {1, 0, 0};
    data._scale = 3;
    // The offset of 2 ahead leads to x = 12, and the bone position of 1 to z = 4. If the scale of
    // 3 applied to them, the effect would be at (16, 0, 2).
    expectPlace(fire("Blow"), {12, 0, 4});

    // The attached effect moves along to (2, 1, 0), and the other one keeps its place.
    owner.entityGO->setPosition({0, 0, 0});
    expectPlace(inHand, {2, 1, 0});
    expectPlace(left, {12, 1, 5});
}

TEST_F(TriggerEffectsTest, ScaleAppliesToAllPartsOfAnEffect)
{
    data._scale = 2;
    const auto blow = fire("Blow");
    const auto particles = blow->get<ParticleSystem>();
    // Doubles each length and speed of the layout: the size from 1 and 2 to 2 and 4, the speed
    // from 3 to 6. The distance of the child doubles too, or the parts would overlap.
    EXPECT_EQ(particles->size.from, 2);
    EXPECT_EQ(particles->size.to, 4);
    EXPECT_EQ(particles->speed.to, 6);
    EXPECT_EQ(particles->gravity, 8);
    EXPECT_EQ(particles->radius.to, 10);
    EXPECT_NEAR(blow->find("Spark")->position().y, 2, 0.001);
    EXPECT_EQ(blow->find("Spark/Tail")->get<Trail>()->startWidth, 1);
}

TEST_F(TriggerEffectsTest, EffectsEndAfterTheirDuration)
{
    data._duration = 0; // one second
    const auto blow = fire("Blow"), looping = fire("Glow");
    // Without this flag the manager does not end an effect after its duration. A looping one then
    // stays, while one that plays once still ends by itself.
    data._destory = false;
    const auto staying = fire("Glow"), brief = fire("Blow");
    play(0.9f);
    EXPECT_TRUE(blow && looping && staying && brief);
    // 1.3 seconds have passed in total, which is more than the duration of one second.
    play(0.4f);
    EXPECT_FALSE(blow || looping || brief);
    EXPECT_TRUE(staying);
    play(20);
    EXPECT_TRUE(staying);

    const auto lost = fire("Glow");
    lost->destroy(); // as when its parent is destroyed
    play(0.2f);
    // The manager has to drop the entry of an object that others have destroyed. Only `staying` is
    // left.
    EXPECT_EQ(fired.managedFX.size(), 1u);
    fire("Blow");
    // Disposing also ends the looping effect that no duration would end. The frame after it lets
    // the objects disappear.
    fired.Dispose();
    run(0.1f);
    EXPECT_FALSE(staying);
    EXPECT_TRUE(FxObjectManager::instance()->_fxObjectMgr.empty());
}

TEST_F(TriggerEffectsTest, HiddenOwnersAndMissingFilesShowNoEffect)
{
    EXPECT_FALSE(fire("Missing"));
    owner.bVisible = false;
    EXPECT_FALSE(fire("Blow"));
    owner.bVisible = true;
    Entity target;
    target.bVisible = false;
    // The owner is visible and `data` still names "Blow", so only the hidden target can prevent
    // this effect. It is not returned, so the shared list is checked at the end.
    fired.FireTriggerFx(data, &target);
    data._transform = nullptr;
    EXPECT_FALSE(fire("Blow"));
    EXPECT_TRUE(FxObjectManager::instance()->_fxObjectMgr.empty());
}

TEST_F(TriggerEffectsTest, GroundEffectEndsWithItsModel)
{
    const auto model = GameObject::create("a boss who only shows himself");
    ModelFxInfo spell;
    spell._fxPath = "fx/Glow.prefab";
    // The lifetime is far longer than the test, so the effect can only end because its model is
    // destroyed.
    spell._lifeTime = 60;
    model->add<AniEventTrigger>()->CastingFx(spell);
    run(0.1f);
    EXPECT_EQ(FxObjectManager::instance()->_fxObjectMgr.size(), 1u);
    model->destroy();
    run(0.1f);
    EXPECT_TRUE(FxObjectManager::instance()->_fxObjectMgr.empty());
}
