/*
 * Checks trigger messages, raycasts with layer filters and the shapes of colliders. make() gives
 * each object a Listener, which appends `own+other` to the shared string `heard` on entering and
 * `own-other` on leaving. afterFrame() runs a frame, returns the string and empties it. Both
 * objects of a pair listen, so a meeting is normally reported from either side.
 */
#include "engine/Physics.h"
#include "engine/Frame.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

namespace
{
std::string heard;

class Listener : public Component
{
protected:
    void triggerEntered(const Ref<Collider>& other) override { heard += object()->name + "+" + nameOf(other) + " "; }
    void triggerLeft(const Ref<Collider>& other) override { heard += object()->name + "-" + nameOf(other) + " "; }

private:
    // The reference is empty if the other collider was destroyed before its leaving is reported.
    static std::string nameOf(const Ref<Collider>& other) { return other ? other->object()->name : "gone"; }
};

template <class Shape> Ref<Shape> make(const std::string& name, Vec3 place, bool isTrigger = false, int layer = 0)
{
    // The object stays inactive until place, layer and isTrigger are set, so the collider starts
    // with its final values.
    const auto object = GameObject::createInactive(name);
    object->setPosition(place);
    object->layer = layer;
    object->add<Listener>();
    const auto shape = object->add<Shape>();
    shape->isTrigger = isTrigger;
    object->setActive(true);
    return shape;
}

class PhysicsTest : public testing::Test
{
protected:
    void SetUp() override { Time::setFrameStep(0.1); }
    static std::string afterFrame()
    {
        Frame::run();
        return std::exchange(heard, {});
    }
    /// Returns the names of the colliders below the point, from top to bottom.
    static std::string below(float x, float z, int layers = ~0, bool alsoTriggers = false)
    {
        std::string names;
        for (const RayHit& hit : Physics::rayAll({{x, 100, z}, {0, -1, 0}}, 200, layers, alsoTriggers))
            names += hit.collider->object()->name + " ";
        return names;
    }
};
constexpr Ray down{{0, 10, 0}, {0, -1, 0}};
} // namespace

TEST_F(PhysicsTest, TriggersReportEnteringAndLeavingOnce)
{
    const auto box = make<BoxCollider>("box", {10, 0, 0}, true);
    box->size = {4, 4, 4};
    const auto walker = make<CapsuleCollider>("walker", {0, 0, 0});
    make<SphereCollider>("stone", {10, 0, 0}); // collides with the trigger, but not with the walker
    EXPECT_EQ(afterFrame(), "box+stone stone+box ");

    auto walkTo = [&](float x) {
        walker->object()->setPosition({x, 0, 0});
        return afterFrame();
    };
    // The box reaches from x = 8 to 12 and the capsule 0.5 metres to each side. At 7.4 it ends at
    // 7.9, outside; at 7.6 it ends at 8.1, inside. At 12.6 it begins at 12.1, outside again.
    EXPECT_EQ(walkTo(7.4f), "");
    EXPECT_EQ(walkTo(7.6f), "box+walker walker+box ");
    EXPECT_EQ(walkTo(10), ""); // stays inside
    EXPECT_EQ(walkTo(12.6f), "box-walker walker-box ");

    walkTo(10);
    walker->object()->setActive(false);
    // The inactive walker hears nothing, so only the box reports.
    EXPECT_EQ(afterFrame(), "box-walker ");
    walker->object()->setActive(true);
    EXPECT_EQ(afterFrame(), "box+walker walker+box ");
    // Layers 0 and 9 no longer meet. Changing the layer therefore counts as leaving, although the
    // walker has not moved.
    Physics::setMeeting(0, 9, false);
    walker->object()->layer = 9;
    EXPECT_EQ(afterFrame(), "box-walker walker-box ");
    walker->object()->layer = 0;
    afterFrame();
    walker->object()->destroy();
    // The walker is destroyed in this frame, whose messages are dropped. The box reports the loss
    // in the next one, when the collider no longer exists.
    afterFrame();
    EXPECT_EQ(afterFrame(), "box-gone ");

    box->object()->setRotation(Quat::about({0, 1, 0}, 45)); // now the corner reaches 2.8 metres
    // The ball reaches x = 7.3. The unrotated box would begin at 8, but its corner is now at about
    // 7.2.
    make<SphereCollider>("ball", {7, 0, 0})->radius = 0.3f;
    EXPECT_EQ(afterFrame(), "box+ball ball+box ");
}

TEST_F(PhysicsTest, RaycastsFilterByLayer)
{
    const auto roof = make<BoxCollider>("roof", {0, 5, 0}, false, 12);
    make<SphereCollider>("ball", {0, 1, 0});
    make<CapsuleCollider>("gate", {0, 3, 0}, true, 11);
    EXPECT_EQ(below(0, 0), "roof ball ");
    EXPECT_EQ(below(0, 0, ~0, true), "roof gate ball ");
    // The mask has one bit per layer: 1 selects layer 0, and so leaves out the roof in layer 12.
    EXPECT_EQ(below(0, 0, 1), "ball ");
    EXPECT_EQ(below(2, 0), "");

    const auto hit = Physics::ray(down, 100);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider, roof);
    // The roof is one metre high around y = 5. The ray starts at 10 and meets its top at 5.5, so a
    // range of 4 is too short below.
    EXPECT_NEAR(hit->distance, 4.5, 0.01);
    EXPECT_NEAR(hit->point.y, 5.5, 0.01);
    EXPECT_NEAR(hit->normal.y, 1, 0.01);
    EXPECT_FALSE(Physics::ray(down, 4));

    // Colliders follow the transform of their object and their own size.
    const auto parent = GameObject::create("house");
    roof->object()->setParent(parent);
    parent->setPosition({2, 0, 0});
    EXPECT_EQ(below(2, 0), "roof ");
    // The roof now covers x = 1.5 to 2.5. Doubling the scale widens this to 1 to 3, which includes
    // 2.9, and halving the size narrows it to 1.5 to 2.5 again.
    EXPECT_EQ(below(2.9f, 0), "");
    parent->setScale({2, 2, 2});
    EXPECT_EQ(below(2.9f, 0), "roof ");
    roof->size = {0.5f, 1, 1};
    EXPECT_EQ(below(2.9f, 0), "");
    roof->object()->layer = 3;
    EXPECT_EQ(below(2, 0, 1 << 3), "roof ");
}

TEST_F(PhysicsTest, RaycastsHitTriangleMeshes)
{
    const auto object = GameObject::createInactive("hill");
    object->setPosition({50, 1, 0});
    object->setRotation(Quat::about({0, 1, 0}, 90));
    object->setScale({2, 2, 2});
    const auto hill = object->add<MeshCollider>();
    hill->mesh = boxMesh({4, 3, 2}, {}); // scaled and rotated: 8 metres along Z, 6 metres high
    object->setActive(true);
    const auto hit = Physics::ray({{50, 1000, 3.9f}, {0, -1, 0}}, std::numeric_limits<float>::infinity());
    ASSERT_TRUE(hit);
    // The object is at y = 1 and the scaled mesh is 6 metres high, so its top is at 7. The ray at
    // z = 3.9 is just within the half length of 4.
    EXPECT_NEAR(hit->point.y, 7, 0.01);
    EXPECT_NEAR(hit->normal.y, 1, 0.01);
    EXPECT_EQ(below(50, 3.9f), "hill "); // reported once, although the ray hits its bottom, too
    EXPECT_EQ(below(52.1f, 0), "");
}
