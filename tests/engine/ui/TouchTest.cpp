/*
 * Sends simulated touches, wheel turns and keys through the touch system and compares the
 * callbacks that reach the test widgets. The fixture builds a root with one panel, box() puts a
 * touchable sprite with a Diary on a panel, and the diaries append their callbacks to one shared
 * string, which told() hands out and empties. Positions are world units around the middle of the
 * screen, and a frame lasts 0.1 s unless a test changes the step. Many tests run some frames
 * between taps, because a tap soon after another can be refused as a repetition.
 */
#include "engine/ui/Finger.h"

#include "engine/Frame.h"
#include "engine/Time.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TapGuard.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchEvents.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/Veil.h"
#include "engine/UserActivation.h"

#include <gtest/gtest.h>

#include <sstream>

namespace
{
// Records callbacks as words such as "a:down ", made of the object's name, a colon and the event.
// The trailing space separates the words, so expectations must contain it too.
class Diary : public Component, public TouchHandler
{
public:
    // Shared by all diaries, so that the order of events across different widgets can be compared,
    // such as the deselection of one before the selection of another.
    static inline std::string told;
    // Both are off by default. `cancels` gives up the click as soon as a drag starts, and `closes`
    // hides the object when it is clicked, which uncovers whatever lies below.
    bool cancels = false, closes = false;

    void pressed(bool down) override { note(down ? "down" : "up"); }
    void clicked() override
    {
        // Noted before the object is hidden, so the log contains the click even if the widget
        // closes itself.
        note("click");
        if (closes) object()->setActive(false);
    }
    void longPressed() override { note("long"); }
    void dragStarted() override
    {
        note("start");
        // Touch::current() is set during a callback. The touch itself goes on: the end of the drag
        // and the release are still reported, and just the click is dropped.
        if (cancels) Touch::current()->cancelClick();
    }
    // Rounded to whole units, so that small floating-point errors do not change the log.
    void dragged(Vec2 units) override { note(std::to_string(std::lround(units.x))); }
    void dragEnded() override { note("end"); }
    void selected(bool on) override { note(on ? "selected" : "deselected"); }
    void keyPressed(int key) override { note("key" + std::to_string(key)); }
    void textEntered(const std::string& text) override { note(text); }
    void scrolled(float steps) override { note("wheel" + std::to_string(std::lround(steps))); }

private:
    void note(const std::string& what) { told += object()->name + ":" + what + " "; }
};

class TouchTest : public testing::Test
{
protected:
    // The members are constructed before this body runs, so `finger` exists before the root and
    // the panel do. The screen shows 1280 x 720 units.
    TouchTest()
    {
        Time::setFrameStep(0.1);
        Screen::setSize(2560, 1440); // two pixels for each unit
        root = GameObject::create("root")->add<UIRoot>()->object();
        panel = GameObject::create("panel", root)->add<Panel>();
    }
    // Creates a touchable sprite at height 0 and runs one frame, so the box is ready for touches
    // on return. The size stays at the sprite's default. The tests rely on it reaching at least 40
    // but less than 60 units from the center, so boxes 200 apart do not overlap.
    Ref<Sprite> box(const std::string& name, const Ref<Panel>& in, int depth, float x = 0)
    {
        const auto sprite = GameObject::create(name, in->object())->add<Sprite>();
        sprite->setDepth(depth);
        sprite->object()->setPosition({x, 0});
        sprite->object()->add<Diary>();
        TouchArea::on(sprite->object());
        Frame::run();
        return sprite;
    }
    // Empties the log while returning it, so an expectation sees just the events since the
    // previous call. Helpers also call it and ignore the result to drop older events.
    std::string told() { return std::exchange(Diary::told, {}); }
    // Asks for the object at a world position without touching it, so nothing is logged. Returns
    // an empty string if there is none.
    std::string topmost(Vec2 world = {})
    {
        const auto object = Touch::objectAt(root->get<UIRoot>()->toPixels(world));
        return object ? object->name : "";
    }

    Ref<GameObject> root;
    Ref<Panel> panel;
    Finger finger;
};
} // namespace

// Removes or adds one widget at a time at the same point, and checks which one is then on top.
TEST_F(TouchTest, TopmostVisibleWidgetGetsTheTouch)
{
    auto over = GameObject::create("over", root)->add<Panel>();
    over->setDepth(5);
    // `high` has the greatest depth within its panel, but `top` lies in the panel with depth 5 and
    // wins with a depth of 0.
    auto low = box("low", panel, 1), high = box("high", panel, 9), top = box("top", over, 0);
    EXPECT_EQ(topmost(), "top"); // the panel's depth has priority

    top->setAlpha(0); // invisible
    EXPECT_EQ(topmost(), "high");
    high->object()->setActive(false);
    EXPECT_EQ(topmost(), "low");
    auto inner = GameObject::create("inner", low->object());
    TouchArea::on(inner); // without a widget: above its parent's widget
    EXPECT_EQ(topmost(), "inner");
    // An area without any widget in or above it, other than the panel, has no depth to compare, so
    // `inner` stays on top. The picture added below has depth 2, which lifts the group above `low`
    // with depth 1.
    auto group = GameObject::create("group", panel->object());
    TouchArea::on(group);
    EXPECT_EQ(topmost(), "inner");
    GameObject::create("picture", group)->add<Sprite>()->setDepth(2); // inside the group
    // box() runs a frame by itself, but this sprite was created without it.
    Frame::run();
    EXPECT_EQ(topmost(), "group");
    group->setActive(false);
    EXPECT_EQ(topmost({200, 0}), "");

    top->setAlpha(1);
    over->setClips(true);
    // The view is 20 units wide around the center, so it ends at 10. The point at 15 is still
    // inside the sprite `top`, but clipped away, and the touch falls through to the other panel.
    over->setView({0, 0}, {20, 20});
    EXPECT_EQ(topmost(), "top");
    EXPECT_EQ(topmost({15, 0}), "inner");
}

TEST_F(TouchTest, DistinguishesPressesClicksAndDrags)
{
    auto a = box("a", panel, 0), b = box("b", panel, 0, 200);
    // The first touch also selects the widget. Later touches of `a` do not report it again while
    // it stays selected.
    finger.tap(a->object());
    EXPECT_EQ(told(), "a:selected a:down a:up a:click ");

    // The finger moves in four steps of 10. The first step is too short to start a drag, so its
    // distance is added to the second one: 20, 10, 10. Steps of 50, as in the drag of `b` below,
    // start it at once.
    finger.drag(a->object(), {40, 0}); // still inside the widget
    EXPECT_EQ(told(), "a:down a:start a:20 a:10 a:10 a:end a:up a:click ");
    a->object()->get<Diary>()->cancels = true;
    finger.drag(a->object(), {40, 0});
    EXPECT_EQ(told(), "a:down a:start a:20 a:10 a:10 a:end a:up ");
    // The release happens over `a`, but `b` receives the end and the release, because a touch
    // belongs to the widget on which it began.
    finger.drag(b->object(), {-200, 0}); // ends on another widget: neither is clicked
    EXPECT_EQ(told(), "a:deselected b:selected b:down b:start b:-50 b:-50 b:-50 b:-50 b:end b:up ");

    finger.press(b->object());
    // 0.8 s are enough for a long press, which is reported once and not in each further frame.
    for (int i = 0; i < 8; ++i) Frame::run();
    EXPECT_EQ(told(), "b:down b:long ");
    // Outside of callbacks there is no current touch.
    EXPECT_FALSE(Touch::current());
    b->object()->setActive(false); // hidden widgets receive no events
    finger.release();
    EXPECT_EQ(told(), "");

    // The wheel goes to the widget at the given position, here `a` in the center, and needs no
    // press.
    TouchInput::wheel(root->get<UIRoot>()->toPixels({}), -2);
    Frame::run();
    EXPECT_EQ(told(), "a:wheel-2 ");
}

// A series of fast taps must not run through a stack of widgets that close one after the other.
// The three notices lie at the same place, with `a` on top, and each click uncovers the next one.
TEST_F(TouchTest, RepeatedTapDoesNotHitANewWidget)
{
    const std::array notices{box("a", panel, 3)->object(), box("b", panel, 2)->object(), box("c", panel, 1)->object()};
    // Brings back the notices that earlier clicks have hidden. The frame makes them ready for
    // touches before the first tap.
    const auto show = [&] {
        for (const auto& notice : notices) {
            notice->get<Diary>()->closes = true;
            notice->setActive(true);
        }
        Frame::run();
    };
    // Reduces the log to the first letters of the clicked widgets, so the names in this test must
    // differ in that letter. Reading words from the stream drops the spaces, so the ending is
    // ":click" without one.
    const auto clicked = [this] {
        std::string clicked;
        std::istringstream words(told());
        for (std::string word; words >> word;)
            if (word.ends_with(":click")) clicked += word[0];
        return clicked;
    };
    const auto tapAt = [this](float x) {
        finger.pressAt({x, 0});
        finger.release();
    };

    show();
    // The first tap closes `a`. The other two come at once and hit `b`, which has just appeared,
    // so they are ignored.
    finger.hammer(notices[0], 3);
    EXPECT_EQ(clicked(), "a");
    for (int i = 0; i < 4; ++i) Frame::run();
    tapAt(0);
    EXPECT_EQ(clicked(), "b") << "after a pause, the tap counts";
    // Closing `b` has uncovered `c`. The clock jumps by two seconds, but that does not make the
    // tap on `c` count.
    Time::advance(2); // a new scene opens
    tapAt(30);
    EXPECT_EQ(clicked(), "") << "the new widget was not visible long enough";

    show();
    // The same series with 12 taps passes all three notices, so a stubborn player is delayed and
    // not locked out.
    finger.hammer(notices[0], 12);
    EXPECT_EQ(clicked(), "abc") << "persistent tapping gets through";

    // `d` does not close, so the target stays the same and repeated taps count in full, as a
    // button for buying several items needs.
    finger.hammer(box("d", panel, 0, 200)->object(), 5);
    EXPECT_EQ(clicked(), "ddddd");

    const auto page = box("p", panel, 5);
    // The page now reaches from -500 to 500, below `e` and above `f`. The tap at 140 misses `e`,
    // which begins after that, and hits the page; the one at 170 hits `e`.
    page->setSize(1000, 100);
    box("e", panel, 6, 200);
    box("f", panel, 4, -250);
    tapAt(140);
    tapAt(170);
    EXPECT_EQ(clicked(), "pe") << "a button on the page is another target";
    page->object()->get<Diary>()->closes = true;
    // Closes the page, which uncovers `f` at -250. The next tap is 110 units away and counts
    // although `f` has only just become visible.
    tapAt(-380);
    tapAt(-270);
    EXPECT_EQ(clicked(), "pf") << "so is a distant part of a large widget";
}

TEST_F(TouchTest, TapAfterScrollOrTooltipIsNoRepeatedTap)
{
    const auto a = box("a", panel, 0), b = box("b", panel, 0, 200);
    // Drops the older events, taps, and tells whether the last event is a click, on whichever
    // widget it was.
    const auto clicksAt = [this](float x) {
        told();
        finger.pressAt({x, 0});
        finger.release();
        return told().ends_with(":click ");
    };
    a->object()->get<Diary>()->cancels = true; // as lists do
    finger.drag(a->object(), {0, 40});
    // Imitates a list that was scrolled: the row under the finger leaves, and another one takes
    // its place without having been tapped.
    a->object()->setPosition({0, 200});
    b->object()->setPosition({0, 0});
    EXPECT_TRUE(clicksAt(0)) << "another row is at this position";

    // Half a second separates this part from the taps before, so that just the tooltip's closing
    // can matter.
    for (int i = 0; i < 5; ++i) Frame::run();
    const auto tip = box("tip", panel, 5);
    tip->setSize(1280, 720);
    tip->object()->get<Diary>()->closes = true;
    Frame::run();
    EXPECT_TRUE(clicksAt(-60));
    EXPECT_TRUE(clicksAt(0)) << "the tooltip was closed at another position";

    for (int i = 0; i < 5; ++i) Frame::run();
    // Shorter frames bring the following taps closer together in time.
    Time::setFrameStep(0.03);
    b->object()->get<Diary>()->closes = a->object()->get<Diary>()->closes = true;
    a->object()->setPosition({});
    // `a` now lies exactly below `b`. The first tap closes `b`, so all later taps at this place
    // would hit `a`.
    a->setDepth(-1);
    Frame::run();
    EXPECT_TRUE(clicksAt(0));
    finger.pressAt({});
    // The movement of 20 units is half of the scroll above and does not end the series of taps, so
    // the last tap is still refused.
    finger.moveBy({0, 20});
    finger.release();
    EXPECT_FALSE(clicksAt(0)) << "repeated taps on b with a small movement";
}

TEST_F(TouchTest, TouchThatClosesATooltipAlsoClicks)
{
    const auto a = box("a", panel, 0), b = box("b", panel, 0, 200), tip = box("tip", panel, 5);
    tip->setSize(1280, 720);
    tip->object()->get<Diary>()->closes = true;
    tip->object()->add<Veil>();
    // Waits the given number of frames, then taps at `x` and returns just the events of that tap.
    // With 0 frames, the tap follows the previous one directly.
    const auto after = [&](int frames, float x) {
        for (; frames > 0; --frames) Frame::run();
        told();
        finger.pressAt({x, 0});
        finger.release();
        return told();
    };
    EXPECT_TRUE(after(5, 200).ends_with("b:click ")) << "one touch closes the tooltip and clicks the button";
    EXPECT_FALSE(tip->object()->isActive());

    const auto opens = TouchEvents::of(a->object());
    // Runs in addition to the Diary of `a`, so its clicks are logged and also open the tooltip.
    opens->onClick.add([&] { tip->object()->setActive(true); });
    after(5, 0);
    ASSERT_TRUE(tip->object()->isActive());
    after(0, 0);
    EXPECT_TRUE(tip->object()->isActive()) << "a repeated tap does not close the tooltip";
    // The click must not reach `a` here. It would open the tooltip again at once, and the player
    // could never close it with this button.
    EXPECT_EQ(after(5, 0).find("a:click"), std::string::npos);
    EXPECT_FALSE(tip->object()->isActive()) << "the button that has opened the tooltip closes it";
}

TEST_F(TouchTest, UnexpectedDialogIgnoresEarlyTaps)
{
    const auto field = box("a", panel, 0), question = box("q", panel, 5, 100);
    const auto tapsOn = [&](const Ref<Sprite>& sprite) {
        for (int i = 0; i < 5; ++i) Frame::run(); // avoids a repeated tap
        told();
        finger.pressAt(Vec2(sprite->object()->worldPosition()));
        finger.release();
        return told().ends_with(sprite->object()->name + ":click ");
    };
    // Lets earlier taps fade for 0.5 s, announces the dialog, and taps it without delay. Returns
    // true if this early tap was ignored.
    const auto comes = [&] {
        for (int i = 0; i < 5; ++i) Frame::run();
        TapGuard::comesByItself(question->object());
        finger.pressAt({100, 0});
        finger.release();
        return !told().ends_with("q:click ");
    };
    EXPECT_TRUE(comes());
    EXPECT_TRUE(tapsOn(question)) << "the dialog was visible for half a second";
    {
        // Lasts to the end of the block, so the next call of comes() again sees a dialog that
        // nobody asked for.
        const UserActivation activation(true);
        EXPECT_FALSE(comes()) << "the player expects this dialog";
    }
    EXPECT_TRUE(comes());
    EXPECT_TRUE(tapsOn(field));

    // Repeated taps do not reach it earlier.
    TapGuard::comesByItself(question->object());
    // 0.3 s are too short for the dialog, and the two ignored taps must not count as persistence,
    // unlike those in a stack of notices.
    for (int i = 0; i < 3; ++i) Frame::run();
    for (int taps = 0; taps < 2; ++taps) {
        told();
        finger.pressAt({100, 0});
        finger.release();
        EXPECT_FALSE(told().ends_with("q:click ")) << taps;
    }
    EXPECT_TRUE(tapsOn(question));
}

// If a page closes just before the finger lands, the tap must not hit what was below it. This
// depends on the place: `close` covers `menu`, nothing on the page covers `aside`, and `q` lies in
// a panel above the page.
TEST_F(TouchTest, VanishedPageStillConsumesTaps)
{
    const auto above = GameObject::create("above", root)->add<Panel>();
    above->setDepth(9);
    const auto menu = box("menu", panel, 0), aside = box("aside", panel, 0, 200), question = box("q", above, 0, 300);
    const auto page = GameObject::create("page", root)->add<Panel>();
    page->setDepth(5);
    const auto close = box("close", page, 0);
    box("row", page, 0, 300);
    const auto clicksOn = [&](const Ref<Sprite>& sprite) {
        told();
        finger.pressAt(Vec2(sprite->object()->worldPosition()));
        finger.release();
        return told().ends_with(sprite->object()->name + ":click ");
    };
    // Shows the page for 0.6 s and lets it vanish. The guard is told while the page is still
    // active, before its widgets are hidden.
    const auto goes = [&] {
        page->object()->setActive(true);
        for (int i = 0; i < 6; ++i) Frame::run();
        TapGuard::goesByItself(page->object());
        page->object()->setActive(false);
    };
    goes();
    EXPECT_FALSE(clicksOn(menu)) << "the tap was meant for the page's close button";
    EXPECT_FALSE(clicksOn(menu)) << "a repeated tap";
    for (int i = 0; i < 6; ++i) Frame::run();
    EXPECT_TRUE(clicksOn(menu));
    goes();
    EXPECT_TRUE(clicksOn(aside)) << "the page had no widget there";
    goes();
    EXPECT_TRUE(clicksOn(question)) << "the dialog was above the page";
    // Stays until the test ends, so the last disappearance counts as the player's own action and
    // blocks nothing.
    const UserActivation activation(true);
    goes();
    EXPECT_TRUE(clicksOn(menu)) << "the player has closed the page";
}

TEST_F(TouchTest, ReassignedRowForgetsThePress)
{
    const auto row = box("r", panel, 0), other = box("o", panel, 0, 200);
    // Forgetting the pressed row between press and release takes its click away. Forgetting
    // another widget leaves the press alone.
    for (const auto& [changes, clicks] : {std::pair(row, false), std::pair(other, true)}) {
        finger.press(row->object());
        Touch::forget(changes->object());
        finger.release();
        EXPECT_EQ(told().ends_with("r:click "), clicks) << changes->object()->name;
    }
}

TEST_F(TouchTest, TracksEachFingerSeparately)
{
    auto a = box("a", panel, 0), b = box("b", panel, 0, 200);
    // The number identifies the finger in Touch::find(). The fixture's finger has number 0.
    Finger second(7);
    finger.press(a->object());
    second.press(b->object());
    ASSERT_EQ(Touch::all().size(), 2u);
    second.moveBy({0, 10});
    EXPECT_EQ(Touch::find(7)->pressed(), b->object());
    EXPECT_EQ(Touch::find(7)->world(), Vec2({200, 10}));
    // The finger has moved 10 units, or 20 pixels, since the press. The value is smaller, so it is
    // not the distance from the starting point.
    EXPECT_EQ(Touch::find(7)->pixelsMoved(), Vec2({0, 5}));
    EXPECT_EQ(Touch::find(0)->pixelsMoved(), Vec2());
    finger.release();
    EXPECT_FALSE(Touch::find(0));
    EXPECT_TRUE(Touch::find(7));
    second.release();

    // A touch that ends before the frame is reported for one frame.
    TouchInput::down(3, {0, 0});
    // Called without a Finger, so that no frame runs between down and up. The position is a corner
    // of the screen, away from both boxes, so the touch has no object.
    TouchInput::up(3, {0, 0});
    Frame::run();
    EXPECT_TRUE(Touch::find(3) && !Touch::find(3)->object());
    Frame::run();
    EXPECT_FALSE(Touch::find(3));
}

TEST_F(TouchTest, KeyEventsGoToTheFocusedWidget)
{
    auto a = box("a", panel, 0);
    // Nothing is selected yet, so the text is dropped. The same holds for the second one, after
    // the selection was cleared.
    Finger::type("lost");
    finger.tap(a->object());
    Finger::type("Xin chào");
    Finger::key(Key::Enter);
    Touch::select(nullptr);
    Finger::type("lost");
    EXPECT_EQ(told(), "a:selected a:down a:up a:click a:Xin chào a:key13 a:deselected ");

    // No scan code is passed, so both keys must be mapped to the same place by their key codes.
    for (const int key : {Key::Back, Key::Escape}) {
        TouchInput::key(key, true);
        Frame::run();
        EXPECT_EQ(Touch::placesPressed(), std::vector{Key::escapePlace}) << "phones report another scan code";
        TouchInput::key(key, false);
        Frame::run();
    }
}

TEST_F(TouchTest, HeldKeyIsReportedOnceInAnyLayout)
{
    constexpr int place = 26; // scan code of W, or Z on a French keyboard
    TouchInput::key('w', true, place);
    Frame::run();
    EXPECT_TRUE(UserActivation::now());
    EXPECT_EQ(Touch::placesPressed(), std::vector{place});
    // A second "down" without an "up" between them is a repeat. The place is still held, but it is
    // not listed as newly pressed.
    TouchInput::key('w', true, place); // key repeat
    Frame::run();
    EXPECT_FALSE(UserActivation::now()) << "key repeat is no user activation";
    EXPECT_TRUE(Touch::placesPressed().empty());
    // The same place now sends another key code. The release must end the hold of 'w', or that key
    // would stay held forever.
    TouchInput::key('z', true, place); // the player has switched the keyboard layout
    TouchInput::key('z', false, place);
    Frame::run();
    EXPECT_FALSE(Touch::isHeld(place));
    EXPECT_TRUE(Touch::keyReleased('w'));
}

TEST_F(TouchTest, RepeatedKeyPressDoesNotHitANewButton)
{
    const auto last = box("last", panel, 0), next = box("next", panel, 0, 300);
    last->object()->get<Diary>()->closes = true;
    const auto clicksOn = [&](const Ref<Sprite>& sprite) {
        // Touch numbers from `firstKey` on stand for keys that press a button, which lets the
        // guard treat them differently from fingers.
        constexpr int key = Touch::firstKey + 44;
        const Vec2 pixel = root->get<UIRoot>()->toPixels(Vec2(sprite->object()->worldPosition()));
        told();
        TouchInput::down(key, pixel);
        TouchInput::up(key, pixel);
        for (int i = 0; i < 2; ++i) Frame::run();
        return told().ends_with(sprite->object()->name + ":click ");
    };
    EXPECT_TRUE(clicksOn(last));
    // The buttons are 300 units apart. For a finger this distance would make it a new target, but
    // a key press has no aim of its own.
    EXPECT_FALSE(clicksOn(next)) << "the press was meant for the last button";
    finger.tap(next->object()); // clicks of the mouse are not blocked
    EXPECT_TRUE(told().ends_with("next:click "));
    // Starts at 1 for the first press in the loop, so a result of 4 means three refused presses
    // and then a click. The bound of 10 ends the loop if no press gets through.
    int presses = 1;
    while (presses < 10 && !clicksOn(next)) ++presses;
    EXPECT_LT(presses, 5);
    EXPECT_TRUE(clicksOn(next)) << "later presses are not blocked";
}
