/*
 * Builds particle systems from JSON text and steps them in frames of 0.1 seconds, checking
 * emission, ageing, movement and drawing. A particle has age zero at the end of the frame that
 * emits it, so after n frames one from the first frame is n - 1 steps old. Durations and lives
 * mostly fall between two frames, such as 0.45 or 0.25, which keeps rounding from deciding a
 * count. Systems in the panel are read through their fill, and those in the world through the mesh
 * made for a camera.
 */
#include "engine/ui/ParticleSystem.h"

#include "engine/Frame.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"

#include <gtest/gtest.h>

namespace
{
class ParticleSystemTest : public testing::Test
{
protected:
    ParticleSystemTest()
    {
        Time::setFrameStep(0.1);
        GameObject::create("root")->add<UIRoot>()->object()->add<Panel>();
        Frame::run();
    }
    // The source returns the same JSON whatever path is asked for, so the text alone decides what
    // is built. Its top level must have the type ParticleSystem, since the component is taken from
    // the created object itself.
    static Ref<ParticleSystem> make(const std::string& layout)
    {
        Layouts::setSource([&](const std::string&) { return Json::parse(layout); });
        return Layouts::make("Test/Particles.prefab", UIRoot::find()->object())->get<ParticleSystem>();
    }
    /// Returns the number of particles after each frame of 0.1 seconds.
    static std::vector<size_t> counts(const Ref<ParticleSystem>& particles, int frames)
    {
        std::vector<size_t> counts;
        while (frames-- > 0) {
            Frame::run();
            counts.push_back(particles->count());
        }
        return counts;
    }
};
} // namespace

TEST_F(ParticleSystemTest, EmitsInBurstsAndLoops)
{
    using Counts = std::vector<size_t>;
    const auto once = make(R"({"type": "ParticleSystem", "duration": 0.45, "delay": 0.15, "burst": 3, "life": 0.25})");
    // The delay of 0.15 passes in the second frame. The burst is then 0, 0.1 and 0.2 seconds old
    // in frames 2 to 4, and exceeds its life of 0.25 in the fifth.
    EXPECT_EQ(counts(once, 6), (Counts{0, 3, 3, 3, 0, 0}));
    once->object()->setActive(false);
    once->object()->setActive(true);
    // Reactivating starts over, including the delay, so the first frame is empty again.
    EXPECT_EQ(counts(once, 3), (Counts{0, 3, 3}));

    const auto loop = make(R"({"type": "ParticleSystem", "loop": true, "duration": 0.35, "burst": 2, "life": 0.15})");
    // The burst dies in the third frame at an age of 0.2. The next cycle begins in the fourth,
    // when 0.4 passes the duration of 0.35.
    EXPECT_EQ(counts(loop, 8), (Counts{2, 2, 0, 2, 2, 0, 2, 2}));
    const auto stream = make(R"({"type": "ParticleSystem", "duration": 0.45, "rate": 21, "life": 9})");
    // The total is the rate times the elapsed time, rounded down: 2.1, 4.2, 6.3 and 8.4. Emission
    // ends at 0.45 seconds with 9.45, so it stays at 9.
    EXPECT_EQ(counts(stream, 6), (Counts{2, 4, 6, 8, 9, 9}));
}

TEST_F(ParticleSystemTest, ParticlesMoveIdenticallyForOneSeed)
{
    const std::string layout = R"({"type": "ParticleSystem", "width": 0, "height": 0, "burst": 1, "life": [1, 2],
        "speed": 100, "direction": 90, "size": 10, "sizeOverLife": [1, 3], "color": "#FF0000", "glow": 0,
        "colorOverLife": ["#FFFFFF", "#FFFFFF00"], "angle": [0, 360]})";
    auto play = [&] {
        // Seeding comes before the system is made, so both runs draw the same random life and
        // angle.
        Random::seed(7);
        const auto particles = make(layout);
        std::vector<Vertex> drawn;
        particles->onPostFill.add([&](Widget&, size_t, Geometry& geometry) { drawn = geometry.vertices; });
        for (int i = 0; i < 6; ++i) Frame::run(); // half a second after the emission
        // The handler above writes to the local `drawn`, so the system must not be filled again
        // after this returns.
        particles->object()->setActive(false);
        return drawn;
    };
    const auto first = play(), second = play();
    ASSERT_EQ(first.size(), 4u);
    for (size_t i = 0; i < first.size(); ++i) EXPECT_EQ(first[i].position, second[i].position);

    // The mean of two opposite corners is the centre whatever the random angle. At speed 100
    // upwards, it has risen 50 in half a second.
    const Vec2 middle = (first[0].position + first[2].position) * 0.5f;
    EXPECT_NEAR(middle.x, 0, 0.01);
    EXPECT_NEAR(middle.y, 50, 0.01);
    // Solves side = 10 * (1 + 2 * moment) for the elapsed share of the life. At an age of 0.5 and
    // a life of 1 to 2, that share lies between 0.25 and 0.5; a life of 2 gives a side of 15.
    const float side = (first[1].position - first[0].position).length(), moment = (side / 10 - 1) / 2;
    EXPECT_GE(moment, 0.24f);
    EXPECT_LE(moment, 0.51f);
    EXPECT_EQ(first[0].color.g, 0);
    // The colour over life fades from opaque to clear, so alpha is what remains of the life.
    EXPECT_NEAR(first[0].color.a, 1 - moment, 0.01);
}

TEST_F(ParticleSystemTest, PausesResumesAndEnds)
{
    const auto particles = make(R"({"type": "ParticleSystem", "duration": 0.55, "rate": 11, "life": 0.25,
                                    "playsAtOnce": false})");
    Frame::run();
    EXPECT_FALSE(particles->isAlive());
    particles->play();
    for (int i = 0; i < 3; ++i) Frame::run();
    particles->pause();
    for (int i = 0; i < 9; ++i) Frame::run();
    // The nine paused frames add neither time nor age. The first particle has aged for two frames,
    // which leaves 0.25 - 0.2 = 0.05.
    EXPECT_NEAR(particles->time(), 0.3f, 0.001);
    EXPECT_EQ(particles->count(), 3u);
    EXPECT_NEAR(particles->lifeLeft(0), 0.05, 0.001);
    particles->play();
    for (int i = 0; i < 4; ++i) Frame::run();
    EXPECT_TRUE(particles->isPlaying()); // particles are still visible
    // The time stops at the duration instead of running on to 0.7, while the last particles live
    // out their lives.
    EXPECT_NEAR(particles->time(), 0.55f, 0.001);
    for (int i = 0; i < 2; ++i) Frame::run();
    EXPECT_FALSE(particles->isAlive());

    particles->play(); // restarts
    Frame::run();
    // A rate of 11 gives 1.1 particles in the first frame, hence one. Without `stop()`, the next
    // frame would bring a second.
    EXPECT_EQ(particles->count(), 1u);
    particles->stop();
    Frame::run();
    EXPECT_EQ(particles->count(), 1u);
}

TEST_F(ParticleSystemTest, ParticlesFollowTheirObjectUnlessTheyStayBehind)
{
    // The text breaks off before the last value, which the loop appends together with the closing
    // brace.
    const std::string layout = R"({"type": "ParticleSystem", "inWorld": true, "burst": 1, "life": 9, "radius": 2,
                                   "heading": 0, "direction": 90, "speed": 1, "scale": 0.5, "staysBehind": )";
    for (const bool staysBehind : {false, true}) {
        const auto particles = make(layout + (staysBehind ? "true}" : "false}"));
        // The object is placed before its first frame, so that the burst happens at x = 10 and not
        // at the origin.
        particles->object()->setWorldPosition({10, 0, 0});
        Frame::run();
        particles->object()->setWorldPosition({20, 0, 0});
        for (int i = 0; i < 10; ++i) Frame::run();
        const Vec3 place = particles->object()->toWorld(particles->placeOf(0));
        // The radius of 2 is halved by the scale, so the particle starts 1 to the right of the
        // object: at 11 if it stays behind, at 21 if it follows. The speed is halved too, so one
        // second lifts it by 0.5.
        EXPECT_NEAR(place.x, staysBehind ? 11 : 21, 0.001);
        EXPECT_NEAR(place.y, 0.5f, 0.001);
    }
}

TEST_F(ParticleSystemTest, ParticlesFadeNearTheCamera)
{
    const auto seenFrom = [](const Ref<ParticleSystem>& particles, float metres) {
        // The camera is given as its position, its right and its up direction.
        const MeshCall call = particles->seenBy({{0, 0, -metres}, {1, 0, 0}, {0, 1, 0}});
        return static_cast<int>(call.mesh->vertices.at(0).color[3]);
    };
    const std::string layout =
        R"({"type": "ParticleSystem", "inWorld": true, "burst": 1, "life": 9, "speed": 0, "glow": )";
    const auto leaf = make(layout + "0}"), spark = make(layout + "1}");
    Frame::run();
    EXPECT_EQ(seenFrom(leaf, 1), 0);
    EXPECT_EQ(seenFrom(leaf, 9), 255);
    EXPECT_EQ(seenFrom(spark, 1), 255) << "glowing particles do not fade";
}

TEST_F(ParticleSystemTest, EachCameraKeepsItsOwnViewOfTheParticles)
{
    const auto leaf = make(R"({"type": "ParticleSystem", "inWorld": true, "burst": 1, "life": 9, "speed": 0})");
    Frame::run();
    const MeshCall ahead = leaf->seenBy({{0, 0, -9}, {1, 0, 0}, {0, 1, 0}}),
                   aside = leaf->seenBy({{-9, 0, 0}, {0, 0, -1}, {0, 1, 0}}); // drawn after both have asked
    // Each quad extends along the right axis of its own camera: x for the first, z for the second.
    // If both calls shared one mesh, the second would overwrite the first and leave it with no
    // extent in x.
    EXPECT_GT(ahead.mesh->bounds().size().x, 0.01f);
    EXPECT_GT(aside.mesh->bounds().size().z, 0.01f);
}
