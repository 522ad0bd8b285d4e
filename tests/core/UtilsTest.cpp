/*
 * Checks small helpers for time, bytes, comparisons, game objects, files, the frame rate and the
 * drawing order. Time is simulated and moves when a test advances it or runs a frame. Where a
 * helper acts on objects, the tests separate what holds at once from what holds after the next
 * frame. File helpers report failure by returning false and logging a reason.
 */
#include "core/Utils.h"
#include "core/FrameRate.h"
#include "core/IntArrayComparer.h"
#include "core/SetRenderOrder.h"
#include "core/Timer.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Panel.h"

#include <gtest/gtest.h>

#include <filesystem>

using Bytes = std::vector<uint8_t>;

TEST(Timer, DifferencesSurviveATickOverflow)
{
    Time::setFrameStep(0.1);
    // The tick count restarts after 2^31 milliseconds, which is 2147483.648 seconds.
    constexpr double untilRestart = 0x8000'0000 / 1000.0;
    // Subtracting the present time puts the clock 5 seconds before the restart, whatever it showed
    // before.
    Time::advance(untilRestart - 5 - Time::real());
    const uint32_t start = Timer::TickCount();
    EXPECT_GT(start, 0x7FFF'0000u);
    Time::advance(10);
    EXPECT_LT(Timer::TickCount(), 0x1'0000u);
    // The two readings lie about 5000 ticks before and after the restart, which makes 10000. The
    // tolerance allows for rounding to whole milliseconds.
    EXPECT_NEAR(Timer::Since(start), 10'000, 1);
}

TEST(Utils, ConvertsTextsAndFixedFields)
{
    // The text ends at the first zero byte. Spaces around it are dropped, while the one inside
    // stays.
    EXPECT_EQ(Utils::ByteToString(Bytes{' ', 'a', ' ', 'b', 0, 0, ' '}), "a b");
    EXPECT_EQ(Utils::ByteToString(Bytes{0, ' '}), "");
    EXPECT_EQ(Utils::ByteToString(Bytes{'a', 'b', 'c', 'd'}, 1, 2), "bc");
    EXPECT_THROW(Utils::ByteToString(Bytes{'a'}, 1, 1), std::out_of_range);

    Bytes field{1, 2, 3, 4};
    Utils::FromString(field, "ab");
    EXPECT_EQ(field, (Bytes{'a', 'b', 3, 4}));
    // The text has six bytes and the field four, so the cut falls inside the second character and
    // leaves only its first byte.
    Utils::FromString(field, "한한");
    EXPECT_EQ(field, (Bytes{0xED, 0x95, 0x9C, 0xED}));
    Utils::FromBytes(field, Bytes{9});
    EXPECT_EQ(field[0], 9);
    EXPECT_EQ(Utils::StringToByte("ab", field), 2u);
    // Unlike FromString, this one refuses a text that does not fit.
    EXPECT_THROW(Utils::StringToByte("abcde", field), std::length_error);
    EXPECT_EQ(Utils::StringToByte("한"), (Bytes{0xED, 0x95, 0x9C}));
}

TEST(Utils, ComparesNumbers)
{
    EXPECT_TRUE(Utils::IsOutOfIndex(3, 3));
    EXPECT_TRUE(Utils::IsOutOfIndex(3, -1));
    EXPECT_FALSE(Utils::IsOutOfIndex(3, 0));
    // The tolerance depends on the size of the numbers: a difference of 0.01 passes at 1000,
    // whereas 1e-9 is too much next to 0.
    EXPECT_TRUE(Utils::nearlyEqual(1000, 1000.01f));
    EXPECT_FALSE(Utils::nearlyEqual(1000, 1000.1f));
    EXPECT_TRUE(Utils::nearlyEqual(0, 1e-11f));
    EXPECT_FALSE(Utils::nearlyEqual(0, 1e-9f));
    EXPECT_TRUE(IntArrayComparer::Equals(std::array{1, 2}, std::array{1, 2}));
    EXPECT_FALSE(IntArrayComparer::Equals(std::array{1, 2}, std::array{1, 2, 3}));
    EXPECT_EQ(IntArrayComparer::GetHashCode(std::array{1, 2, 4}), 7);
}

TEST(Utils, FindsActiveObjectsAndDestroysChildren)
{
    const auto hidden = GameObject::create("Place");
    hidden->setActive(false);
    const auto place = Utils::FindOrCreate("Place");
    // An inactive object of that name is passed over, so a new one is made; the second call finds
    // that one.
    EXPECT_NE(place, hidden);
    EXPECT_EQ(Utils::FindOrCreate("Place"), place);

    const auto child = GameObject::create("child", place), other = GameObject::create("other", place);
    // The children are detached and inactive at once, but destroyed only during the next frame. A
    // reference to a destroyed object then tests as false.
    Utils::DestroyAllChild(place);
    EXPECT_EQ(place->childCount(), 0u);
    EXPECT_FALSE(child->isActive());
    Frame::run();
    EXPECT_FALSE(child);
    EXPECT_FALSE(other);
    EXPECT_TRUE(place);
}

TEST(Utils, FilesAndDirectoriesFailWithFalseAndAReason)
{
    // The process number keeps test programs that run at the same time out of each other's
    // directories.
    const std::string root = testing::TempDir() + "/utils" + std::to_string(getpid());
    std::string logged;
    Log::subscribe(Log::Subscriber([&](const std::string& text, const std::string&, Log::Type) { logged = text; }));

    EXPECT_TRUE(Utils::DirectoryCreate(root + "/a/b"));
    // A directory that already exists counts as success.
    EXPECT_TRUE(Utils::DirectoryCreate(root + "/a/b"));
    const std::string file = root + "/a/file";
    EXPECT_TRUE(Utils::FileWriteAllBytes(file, Bytes{1, 2, 3}));
    EXPECT_TRUE(Utils::FileWriteAllBytes(file, Bytes{7}));
    // The second write replaces the file; one byte remains of neither 3 nor 4.
    EXPECT_EQ(std::filesystem::file_size(file), 1u);
    EXPECT_EQ(logged, "");

    // The path leads through a regular file, so no directory can be made there.
    EXPECT_FALSE(Utils::DirectoryCreate(file + "/c"));
    EXPECT_NE(logged.find(file), logged.npos) << logged;
    logged.clear();
    EXPECT_FALSE(Utils::FileWriteAllBytes(root + "/missing/file", {}));
    EXPECT_NE(logged.find("/missing/file"), logged.npos) << logged;
    logged.clear();
    // Without the second argument set, a directory that still has content is kept and the call
    // fails.
    EXPECT_FALSE(Utils::DirectoryDelete(root, false));
    EXPECT_NE(logged, "");

    EXPECT_TRUE(Utils::DirectoryDelete(root + "/a/b", false));
    EXPECT_TRUE(Utils::DirectoryDelete(root, true));
    EXPECT_FALSE(std::filesystem::exists(root));
    // Deleting what is already gone counts as success.
    EXPECT_TRUE(Utils::DirectoryDelete(root, true));
}

TEST(FrameRate, AppliesWhenItsObjectStarts)
{
    GameObject::create("rate")->add<FrameRate>();
    // Adding the component changes nothing yet; the rate is set when the object starts in the
    // first frame.
    EXPECT_EQ(App::frameRate(), 0);
    Frame::run();
    EXPECT_EQ(App::frameRate(), 30);
}

TEST(SetRenderOrder, MovesItsWidgetToASeparatePanel)
{
    const auto around = GameObject::create("window", nullptr)->add<Panel>();
    const auto object = GameObject::create("front", around->object());
    const auto widget = object->add<Filling>();
    object->add<SetRenderOrder>();
    // With no widget to move, this component must not make a panel, so the total stays at the
    // window's panel and the one made for the widget.
    GameObject::create("nothing to draw", around->object())->add<SetRenderOrder>();
    Frame::run();
    ASSERT_NE(widget->panel(), around);
    EXPECT_EQ(widget->panel()->depth(), 1000);
    EXPECT_EQ(Panel::all().size(), 2);
}
