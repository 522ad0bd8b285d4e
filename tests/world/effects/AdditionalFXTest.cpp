// Tests of effects beyond their particles.

#include "../../ui/Windows.h"
#include "engine/Camera.h"
#include "engine/Model.h"
#include "engine/ui/ParticleSystem.h"

namespace
{
// Fixture that builds each effect from a piece of JSON, so a test names only the properties it is
// about. The effects are then played by running frames.
class AdditionalFXTest : public Windows
{
protected:
    /// Creates a particle effect with an AdditionalFX component, from JSON properties.
    static Ref<ParticleSystem> make(const std::string& behaviours, const std::string& particles = R"("duration": 9)",
                                    const std::string& components = "")
    {
        // The pieces are joined as text: `behaviours` and `particles` need no comma at their ends,
        // but a non-empty `components` must end with one, as in `"Model": {},`.
        const std::string layout = R"({"type": "ParticleSystem", "inWorld": true, )" + particles +
                                   R"(, "components": {)" + components + R"("AdditionalFX": {)" + behaviours + "}}}";
        // The layout is asked for as a prefab below, but the source receives the path with the
        // ending .json. Other paths get an empty value.
        Layouts::setSource(
            [&](const std::string& path) { return path == "fx/Test.json" ? Json::parse(layout) : Json(); });
        return Layouts::make("fx/Test.prefab")->get<ParticleSystem>();
    }
    // The corner of the visible part of the texture, which moves when tiles change or the texture
    // scrolls.
    static Vec2 offsetOf(const Ref<ParticleSystem>& effect) { return {effect->look.part.x0, effect->look.part.y0}; }
    static void expectNear(Vec3 a, Vec3 b, float far = 0.001f)
    {
        EXPECT_LT((a - b).length(), far) << a.x << " " << a.y << " " << a.z;
    }
};
} // namespace

TEST_F(AdditionalFXTest, PlaysTheTilesOfATexture)
{
    auto tiles = [](const std::string& mode, int count) { // returns the visible tile every 0.1 seconds
        const auto effect =
            make(R"("useMeshTextureAnimation": true, "tilesX": 4, "tilesY": 2, "frameRate": 10)" + mode);
        std::vector<int> shown;
        while (count-- > 0) {
            run(0.1f);
            EXPECT_EQ(effect->look.part.width(), 0.25f);
            const Vec2 at = offsetOf(effect);
            // Turns the offset back into a tile number. There are four columns of 0.25, and the
            // second row has the lower y: (0.25, 0.5) is tile 1, and (0.75, 0) is 3 + 4 = 7.
            shown.push_back(static_cast<int>(std::lround(at.x * 4)) + (at.y < 0.25f ? 4 : 0));
        }
        return shown;
    };
    using Tiles = std::vector<int>;
    // The first value is read after 0.1 seconds, when tile 0 is already over at 10 tiles per
    // second. After tile 7 the row begins again.
    EXPECT_EQ(tiles("", 10), (Tiles{1, 2, 3, 4, 5, 6, 7, 0, 1, 2}));
    // Backwards, the animation starts at tile 7, so 6 is the first one seen. Without a loop it
    // stays at 0.
    EXPECT_EQ(tiles(R"(, "animLoop": false, "reverseAnim": true)", 10), (Tiles{6, 5, 4, 3, 2, 1, 0, 0, 0, 0}));
    // Only the first three of the eight tiles take part, so 2 is followed by 0.
    EXPECT_EQ(tiles(R"(, "numTile": 3)", 4), (Tiles{1, 2, 0, 1}));

    Tiles any = tiles(R"(, "numTile": 3, "animRandom": true, "frameRate": 20, "animLoop": false)", 9);
    any.erase(any.begin()); // before the first frame is drawn
    // Joins equal neighbours only. The order of the tiles is random, so the checks below look just
    // at the last tile and at the set of all.
    any.erase(std::unique(any.begin(), any.end()), any.end());
    EXPECT_EQ(any.back(), 2); // without a loop, the last tile stays
    EXPECT_EQ(std::set<int>(any.begin(), any.end()), (std::set<int>{0, 1, 2}));

    // Invalid tile counts and frame rates.
    const auto many = make(R"("useMeshTextureAnimation": true, "tilesX": 900000000, "tilesY": 900000000)");
    const auto backwards = make(R"("useMeshTextureAnimation": true, "tilesX": 4, "frameRate": -10)");
    run(1);
    EXPECT_GT(many->look.part.width(), 0);
    EXPECT_EQ(offsetOf(backwards).x, 0);
}

TEST_F(AdditionalFXTest, TextureScrollsOnceForEachParticle)
{
    const std::string once = R"("useMeshScroll": true, "useOnceScroll": true, "uvAnimationRate": [2, 0])";
    // The particle lives for 0.9 seconds and the effect repeats after 0.95, so each round has a
    // single particle.
    const std::string particles = R"("loop": true, "duration": 0.95, "burst": 1, "life": 0.9)";
    const auto first = make(once, particles);
    run(0.3f);
    const auto second = make(once, particles); // effects do not influence each other
    run(0.1f);
    // At a rate of 2 per second, 0.6 stands for 0.3 seconds of scrolling, although 0.4 seconds
    // have been run: the first 0.1 do not count.
    EXPECT_NEAR(offsetOf(first).x, 0.6f, 0.001);
    run(0.4f);
    // Scrolling goes on to 1 and stops there, where 0.7 seconds would give 1.4. The second effect
    // began later and has its own offset.
    EXPECT_EQ(offsetOf(first).x, 1);
    EXPECT_NEAR(offsetOf(second).x, 0.8f, 0.001);
    run(0.3f);
    // After 1.1 seconds the effect has started its next round, and the new particle scrolls from
    // the beginning.
    EXPECT_LT(offsetOf(first).x, 0.5f);
}

TEST_F(AdditionalFXTest, HeatHazeRestartsWithItsEffect)
{
    const auto effect = make(R"("useDetonator": true, "detonatorLooping": false, "detonatorDuration": 0.95)",
                             R"("duration": 2, "burst": 1, "life": 2)");
    // Searches again at each call, because the child object disappears at the end of the haze and
    // a new round needs it back.
    const auto wave = [&] { return effect->object()->find("heatwave"); };
    for (int time = 0; time < 2; ++time) {
        run(0.5f);
        ASSERT_TRUE(wave());
        // About 0.53 of the haze is over after 0.5 seconds. The scale has then grown to about
        // 0.0905, and the bend has fallen from 64 to about 30.3.
        const float share = 0.5f / 0.95f;
        EXPECT_NEAR(wave()->scale().x, 0.08f + 0.02f * share, 0.0001);
        EXPECT_NEAR(wave()->get<Model>()->look.bend, 64 * (1 - share), 0.01);
        // Now 1.2 seconds have passed: the haze of 0.95 is gone while its effect of 2 seconds
        // still runs. After a stop, the second round must give the same values.
        run(0.7f);
        EXPECT_FALSE(wave());
        effect->stop();
        run(0.1f);
        effect->play();
    }
}

TEST_F(AdditionalFXTest, EmitterMovesInACircle)
{
    for (const char* way : {R"("useEmitterTransLocal": true)", R"("useEmitterTransLocal": false)"})
        for (const double step : {0.1, 0.02}) { // independent of the frame rate
            Time::setFrameStep(step);
            const auto effect = make(std::string(way) + R"(, "useEmitterTrans": true, "emitterRadius": 2,
                                                             "emitterRotate": [0, 90, 0])");
            const auto object = effect->object();
            Vec3 low, high;
            // Four seconds are one full turn at 90 degrees per second: 40 frames with the first
            // step, 200 with the second. The emitter must then be back at its start.
            for (int frame = 0; frame < 4 / step; ++frame) {
                Frame::run();
                // The box grows with each position. It starts as a point at the origin, which is
                // itself on the circle, so the extent is the diameter of 4.
                const Box reach = Box{low, high}.with(object->worldPosition());
                low = reach.low;
                high = reach.high;
            }
            EXPECT_NEAR(high.x - low.x, 4, 0.1);
            EXPECT_NEAR(high.z - low.z, 4, 0.1);
            expectNear(object->worldPosition(), {}, 0.01f);
        }
}

TEST_F(AdditionalFXTest, RestoresTheModelAtTheEnd)
{
    // Minimum and maximum are equal in each pair, so the random values are known exactly.
    const auto effect = make(R"("useMeshTransform": true, "meshMinScale": 1, "meshMaxScale": 1, "startMeshMinScale": 2,
                                "startMeshMaxScale": 2, "startMeshMinMove": [0, 3, 0], "startMeshMaxMove": [0, 3, 0],
                                "startMeshMinRotation": [0, 40, 0], "startMeshMaxRotation": [0, 40, 0],
                                "useMeshBillboard": false, "useMeshGradient": true, "meshGradient": ["#FF0000"],
                                "useAlphaTest": true, "cutOffCurve": [[0, 0], [1, 1]], "useEmitterScale": true,
                                "emitterScale": 3)",
                             R"("duration": 1, "size": 5, "position": [1, 0, 0])", R"("Model": {},)");
    const auto object = effect->object();
    const auto model = object->get<Model>();
    EXPECT_FALSE(model->shows);
    for (int time = 0; time < 2; ++time) {
        // Halfway through the duration of 1, the model is shown in place of the particles. The
        // move adds 3 to the height, the curve from 0 to 1 gives a cutoff of 0.5, and the emitter
        // scale turns the size 5 into 15.
        run(0.5f);
        EXPECT_TRUE(model->shows);
        EXPECT_FALSE(effect->shows);
        expectNear(object->position(), {1, 3, 0});
        expectNear(object->scale(), {2.5f, 2.5f, 2.5f});
        EXPECT_NEAR(object->rotation().toEuler().y, 40, 0.01);
        EXPECT_EQ(model->look.tint, Color(1, 0, 0));
        EXPECT_NEAR(model->look.cutoff, 0.5f, 0.001);
        EXPECT_EQ(effect->size.from, 15);
        // After 1.2 seconds the effect is over, and each changed value must be back.
        run(0.7f);
        EXPECT_FALSE(model->shows);
        expectNear(object->position(), {1, 0, 0});
        expectNear(object->scale(), {1, 1, 1});
        EXPECT_EQ(object->rotation(), Quat());
        EXPECT_EQ(model->look.tint, Color());
        EXPECT_EQ(model->look.cutoff, 0);
        EXPECT_EQ(effect->size.from, 5);
        // The second round finds changes that pile up: without a reset, the size would become 45
        // and the height 6.
        effect->play();
    }
}
