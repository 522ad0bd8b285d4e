/*
 * Gives the engine content of absurd size and checks that the excess is cut at a limit or refused
 * with an exception, while the rest keeps working. Layouts go through show, which serves a JSON
 * text as a layout file and runs frames. Zones start from a good terrain that each case spoils in
 * one way. Sounds, unpacked data and the whole process are tested against limits on memory.
 */
#include "engine/ContentLimits.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/MemoryLimit.h"
#include "engine/Navigation.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "engine/Terrain.h"
#include "engine/Time.h"
#include "engine/ui/Label.h"
#include "engine/ui/ParticleSystem.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIRoot.h"

#include <gtest/gtest.h>

#include <cstring>

namespace
{
/// Test component with a layout file of its own.
class Nest : public Component
{
public:
    LAYOUT_FIELDS()
};
// show serves this path with the same text as the window itself, so a layout that uses Nest
// contains itself.
PART("Test/Nest.json", Nest)

/// Creates a window with `layout`, and runs two frames.
Ref<GameObject> show(const std::string& layout)
{
    Time::setFrameStep(0.05);
    // Static, so that the source below can read it without a capture and after show has returned.
    static std::string says;
    says = layout;
    Layouts::setSource([](const std::string& path) {
        return path == "Test/Strange.json" || path == "Test/Nest.json" ? Json::parse(says) : Json();
    });
    // Later calls in the same process use the root that the first one made.
    if (!UIRoot::find()) GameObject::create("UI")->add<UIRoot>();
    const auto window = Layouts::make("Test/Strange.prefab", UIRoot::find()->object());
    for (int frames = 0; frames < 2; ++frames) Frame::run();
    return window;
}
} // namespace

TEST(ContentLimitsTest, LimitsWindowLayouts)
{
    const auto nested = show(R"({"type": "Nest", "children": {"again": {"type": "Nest"}}})");
    ASSERT_TRUE(nested);
    EXPECT_TRUE(nested->find("again"));
    EXPECT_FALSE(nested->find("again")->get<Nest>()) << "the part contains itself without end";

    std::string names;
    // Each entry ends with a comma, so the texts below must add one more entry, "last", to be
    // valid JSON.
    for (int i = 0; i < 300'000; ++i) names += "\"n" + std::to_string(i) + "\": {}, ";
    const auto rest = show("{\"children\": {\"other\": {}, \"many\": {\"children\": {" + names + "\"last\": {}}}}}");
    ASSERT_TRUE(rest && rest->find("many")) << "only the excessive part is left out";
    EXPECT_TRUE(rest->find("other"));
    EXPECT_FALSE(rest->find("many/last"));
    // Here the excessive list is the layout itself and not one child of it, so nothing remains
    // that could be shown.
    EXPECT_FALSE(show("{" + names + "\"last\": {}}")) << "an unreadable layout has created a window";

    const std::string text = "\"" + std::string(1'000'000, 'x') + "\"";
    const auto window = show(R"({"children": {
        "Rows": {"type": "Table", "columns": 900000000, "children": {"a": {}, "b": {}}},
        "Sparks": {"type": "ParticleSystem", "burst": 900000000, "rate": 9e8, "life": 5},
        "Side": {"type": "Label", "alignment": 77777, "color": "#zzzzzz", "fontSize": 1e9, "text": "x"},
        "Terms": {"type": "Label", "overflow": "Height", "width": 400, "text": )" +
                             text + R"(}, "Story": {"type": "Label", "text": )" + text + "}}}");
    ASSERT_TRUE(window);
    EXPECT_EQ(window->find("Side")->get<Label>()->finalFontSize(), ContentLimits::largestLetter);
    EXPECT_EQ(window->find("Sparks")->get<ParticleSystem>()->count(), ContentLimits::mostParticles);
    // Both labels get the same million letters. The one that grows in height may keep a document's
    // length, the other only that of a normal text.
    EXPECT_EQ(window->find("Terms")->get<Label>()->characterCount(), ContentLimits::longestDocument);
    EXPECT_EQ(window->find("Story")->get<Label>()->characterCount(), ContentLimits::longestText);
}

TEST(ContentLimitsTest, LimitsZones)
{
    // Each case changes a terrain of size 100 that is valid otherwise, so a failure points to the
    // one changed value.
    const std::function<void(Terrain&)> lies[] = {
        [](Terrain& land) { land.size = 1e9f; },
        [](Terrain& land) {
            land.hills = {2, 0};
        },
        [](Terrain& land) {
            land.flats = {{{50, 50}, 10, -3e38f}};
        },
        [](Terrain& land) {
            land.roads = {{4, {{0, 0}, {8e9f, 0}}}};
        },
        [](Terrain& land) {
            land.things = {{.model = "House", .at = {700'000, 700'000}}};
        },
        [](Terrain& land) {
            land.things = {{.model = "House", .at = {50, 50}, .scale = 1e30f}};
        },
        [](Terrain& land) { land.scatter.assign(3000, {.models = {"Rock"}, .count = 100'000'000, .apart = 2}); },
        [](Terrain& land) { // many floors above one another
            for (int i = 0; i < 600; ++i) {
                // The places repeat after 63 bridges, while the height grows by 2 each time.
                // Bridges 0 and 63 share a spot, 126 apart in height, with many others overlapping
                // between them.
                const Vec2 at{60 + static_cast<float>(i % 9) * 2, 60 + static_cast<float>(i % 7) * 2.3f};
                const float height = 2 * static_cast<float>(i), turn = 31 * static_cast<float>(i);
                land.things.push_back({.model = "Bridge", .at = at, .turn = turn, .height = height});
            }
        },
    };
    Time::setFrameStep(0.05);
    for (const auto& lie : lies) {
        Ref<Terrain> terrain;
        Scenes::load("Desert", [&] {
            const auto object = GameObject::createInactive("Desert");
            terrain = object->add<Terrain>();
            terrain->size = 100;
            terrain->hills = {2, 20};
            // Runs before the object becomes active, so the terrain starts with the excessive
            // value instead of meeting it later.
            lie(*terrain);
            object->setActive(true);
            return true;
        });
        for (int frames = 0; frames < 3; ++frames) Frame::run();
        ASSERT_TRUE(terrain && terrain->isReady());
        // The loop variable refers into the array, so the difference of the addresses is the
        // number of the case.
        EXPECT_TRUE(Navigation::nearest({20, 2, 20}, 5)) << "no navmesh in case " << &lie - lies;
    }
}

TEST(ContentLimitsTest, LimitsTheMemoryOfSoundsAndPictures)
{
    std::string wave = "RIFF....WAVEfmt ....................data....";
    // In the order of the header: file size, format size, format 1 (PCM) with 2 channels, sample
    // rate, byte rate, 4 bytes per frame with 16 bits per sample, and data size. The 16-bit pairs
    // share one number, with the earlier field in the low half.
    const uint32_t rate = 0x7FFFFFFF, sizes[] = {36 + 2000, 16, 2 << 16 | 1, rate, rate, 16 << 16 | 4, 2000};
    // Pairs of an offset in the header and an index into sizes. The numbers replace the dots and
    // leave the names of the chunks alone.
    for (const auto& [at, size] : {std::pair(4, 0), {16, 1}, {20, 2}, {24, 3}, {28, 4}, {32, 5}, {40, 6}})
        std::memcpy(&wave[static_cast<size_t>(at)], &sizes[size], 4);
    wave += std::string(2000, '\0');
    EXPECT_THROW(AudioClip::from([&](const std::string&) { return wave; }, "fast.wav"), std::runtime_error);

    // Takes the whole allowance, so even one more byte is refused until reset gives it back.
    auto most = unpackedMemory(ContentLimits::unpacked);
    EXPECT_THROW(unpackedMemory(1), std::runtime_error);
    most.reset();
    EXPECT_NO_THROW(unpackedMemory(1));
}

#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)
TEST(ContentLimitsTest, LimitsTheClientsMemory)
{
    // Calls the allocation functions directly, because a compiler may leave out an unused new
    // expression. The request exceeds the limit by 64 MiB.
    auto take = [] { ::operator delete(::operator new(ContentLimits::memory + (64 << 20))); };
    // Shows that the system can provide this much, so the later failure comes from the limit.
    EXPECT_NO_THROW(take());
    MemoryLimit::set();
    EXPECT_THROW(take(), std::bad_alloc);
    const MemoryLimit::Lifted lifted;
    EXPECT_NO_THROW(take()) << "the limit can be lifted for child processes";
}
#endif
