/*
 * Builds a window from the fields and handlers that a class declares, with a layout file that says
 * little or nothing, and checks that touches reach the resulting controls. The fixture's open()
 * installs the file, makes the window, fills its tables with rows and runs frames, so a test
 * starts with a finished arrangement. Handlers append words to a log in the window, which the
 * tests compare after moving the finger. Opening already logs the first tab, so tests that expect
 * an exact log clear it first.
 */
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/PopupList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"
#include "Touchables.h"

#include <gtest/gtest.h>

namespace
{
class Row : public Component
{
public:
    Ref<Sprite> spriteIcon;
    Opt<Label> labelName, labelInfo, labelTime;
    Ref<Button> btnTake;
    LAYOUT_FIELDS(spriteIcon, labelName, labelInfo, labelTime, btnTake)
};

class Details : public Component
{
public:
    std::array<Ref<Toggle>, 7> togglePlayerFilter;
    Opt<Label> labelAutoPotionHP;
    std::array<Ref<Sprite>, 9> spriteStones;
    Ref<Input> inputCoupon;
    LAYOUT_FIELDS(togglePlayerFilter, labelAutoPotionHP, spriteStones, inputCoupon)
};

class InterBag : public Component
{
public:
    Ref<Button> btnClose;
    std::array<Ref<Slider>, 2> slider;
    Ref<PopupList> popupList;
    std::array<Ref<Details>, 5> details;
    Template<Row> baseRow;
    Ref<UIScrollView> scrollView;
    std::array<Ref<Table>, 2> uiTable;

    std::string did;
    void OnClose() { did += "close "; }
    void OnSort() { did += "sort "; }
    void OnClear() { did += "clear "; }
    void OnTab1() { did += "tab1 "; }
    void OnTab2() { did += "tab2 "; }

    // OnSort and OnClear are bound to no field. The tests find OnClear as an object of that name
    // with a button, and expect no object named OnSort once the file gives that handler to the
    // close button.
    LAYOUT_FIELDS(btnClose, slider, popupList, details, baseRow, scrollView, uiTable)
    LAYOUT_HANDLERS(On(btnClose, OnClose), OnSort, OnClear, Tabs(OnTab1, OnTab2))
};
TEMPLATE("test/InterBag.prefab", InterBag)

class ArrangerTest : public testing::Test
{
protected:
    ArrangerTest()
    {
        Time::setFrameStep(0.1);
        GameObject::create("root")->add<UIRoot>();
    }
    Ref<InterBag> open(const char* file)
    {
        // Paths other than that of the window get an empty Json. The lambda keeps the bare
        // pointer, so the characters must outlive later loads; the tests pass string literals.
        Layouts::setSource(
            [file](const std::string& path) { return path == "test/InterBag.json" ? Json::parse(file) : Json(); });
        const auto window = Layouts::make("test/InterBag.prefab", UIRoot::find()->object())->get<InterBag>();
        // A table is null if the layout file has null in its place, hence the check in both loops.
        for (const auto& table : window->uiTable)
            for (int i = 0; table && i < 8; ++i) window->baseRow.copy(table->object());
        for (const auto& table : window->uiTable)
            if (table) table->repositionLater();
        // Repositioning was merely requested above, so frames must run before a test relies on
        // where the rows are.
        Frame::run();
        Frame::run();
        return window;
    }
    Finger finger;
};
} // namespace

TEST_F(ArrangerTest, ControlsOfAFullWindowAreReachable)
{
    const auto window = open("null");
    EXPECT_EQ(window->did, "tab1 "); // the first tab is selected
    size_t reached = 0;
    for (const auto& control : window->object()->getAllBelow<Control>()) {
        finger.press(control->object());
        finger.release();
        // An open list would take the touches meant for the controls visited next.
        if (const auto list = control.as<PopupList>()) list->close();
        ++reached;
    }
    // Each of the five details has seven toggles and an input, which makes 8, and each of the two
    // tables has eight rows with one button.
    EXPECT_EQ(reached, 3u + 2 + 1 + 5 * 8 + 2 * 8);
    EXPECT_EQ(problemsOfTouchables(window->object()), "");
    for (const char* done : {"close ", "sort ", "clear ", "tab2 "})
        EXPECT_NE(window->did.find(done), std::string::npos) << done;

    std::set<std::string> texts;
    for (const auto& label : window->object()->getAllBelow<Label>()) texts.insert(label->text());
    // The file holds no texts, so these come from the declarations: the last element of
    // togglePlayerFilter, index 6, becomes "Player filter 7", and labelAutoPotionHP becomes "Auto
    // potion HP".
    for (const char* text : {"Bag", "Close", "Sort", "Player filter 7", "Auto potion HP", "Stones", "Take"})
        EXPECT_TRUE(texts.contains(text)) << text;
    EXPECT_EQ(window->details[0]->inputCoupon->placeholder(), "Coupon");
    EXPECT_EQ(window->uiTable[0]->object()->getAbove<UIScrollView>(), window->scrollView);
    EXPECT_NE(window->uiTable[1]->object()->getAbove<UIScrollView>(), window->scrollView);

    // Moved lists are still found by name, as are their rows.
    for (const char* field : {"uiTable0", "uiTable1"}) EXPECT_TRUE(window->object()->find(field)) << field;
    // Rows are numbered from 0, so baseRow2 is the third copy.
    const auto third = Layouts::part(window->object(), "baseRow2");
    ASSERT_TRUE(third);
    EXPECT_EQ(third, window->uiTable[0]->object()->child(2));
}

TEST_F(ArrangerTest, ToggleArrayHasOneSelection)
{
    const auto window = open("null");
    const auto& filter = window->details[1]->togglePlayerFilter;
    EXPECT_TRUE(filter[0]->value());
    finger.tap(filter[3]->object());
    for (size_t i = 0; i < filter.size(); ++i) EXPECT_EQ(filter[i]->value(), i == 3) << i;
    EXPECT_TRUE(window->details[0]->togglePlayerFilter[0]->value()); // another toggle group
}

TEST_F(ArrangerTest, KeepsPositionsOfTheLayoutFileFree)
{
    // The file places two buttons and removes fields with null, while {} keeps the first table
    // without further settings. The close button gets a second handler besides the one declared in
    // the class.
    const auto window = open(R"({
        "btnClose": {"position": [100, 0], "width": 60, "height": 50, "text": "X", "on": {"onClick": "OnSort"}},
        "OnClear": {"position": [-100, -150], "text": "Empty it"},
        "details": [null, null, null, null, null],
        "slider": [null, null], "popupList": null, "uiTable": [{}, null]
    })");
    EXPECT_EQ(window->btnClose->object()->position(), Vec3(100, 0));
    EXPECT_EQ(window->btnClose->body()->width(), 60);
    EXPECT_EQ(window->btnClose->label->text(), "X");
    EXPECT_FALSE(window->object()->find("OnSort")); // replaced by the close button
    const auto clear = window->object()->find("OnClear");
    EXPECT_EQ(clear->position(), Vec3(-100, -150));
    EXPECT_EQ(clear->get<Button>()->label->text(), "Empty it");
    EXPECT_EQ(problemsOfTouchables(window->object()), "");
    window->did.clear();
    finger.tap(clear);
    finger.tap(window->btnClose->object());
    // The second tap runs two handlers, that of the file before that of the class.
    EXPECT_EQ(window->did, "clear sort close ");
}

TEST_F(ArrangerTest, DialogBlocksTheControlsBehind)
{
    const auto window = open(R"({
        "OnClear": {"position": [500, 0]}, "slider": [null, null], "popupList": null, "uiTable": [{}, null],
        "details": [{"arrange": {"popup": true}}, null, null, null, null]
    })");
    const auto clear = window->object()->find("OnClear");
    const auto dialog = window->details[0];
    // The finger throws if something else lies over its target, here the dialog. Controls inside
    // the dialog can still be tapped, and hiding it frees the button again.
    EXPECT_THROW(finger.tap(clear), std::logic_error);
    finger.tap(dialog->togglePlayerFilter[1]->object());
    dialog->object()->setActive(false);
    window->did.clear();
    finger.tap(clear);
    EXPECT_EQ(window->did, "clear ");
}
