/*
 * Builds windows from component classes, optionally adjusted by JSON layouts, and checks the
 * resulting objects. The macros tie fields, handlers and prefab paths to the classes, and
 * Layouts::make creates the object tree from them. The fixture replaces the file system with a map
 * of texts and collects log messages other than information. A test therefore fills the map first,
 * then makes a prefab, and then looks at its fields, at the handlers that ran and at the reported
 * problems.
 */
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Scene.h"

#include <gtest/gtest.h>

namespace
{
class Knob : public Component
{
public:
    std::string text = "knob";
    Vec3 size;
    Color color;
    EventList onTurn;
    // An empty name selects onTurn too, which makes it the default event of a knob. Other names
    // give null.
    EventList* event(const std::string& name) override { return name.empty() || name == "onTurn" ? &onTurn : nullptr; }
    LAYOUT_FIELDS(text, size, color)
};
COMPONENT(Knob)

class BigKnob : public Knob
{
};
COMPONENT(BigKnob)

class Row : public Component
{
public:
    Ref<Knob> knob;
    // Tells a template from its copies: the template stays at 0, and a copy has 1 once it was
    // created.
    int wasCreated = 0;
    void created() override { ++wasCreated; }
    LAYOUT_FIELDS(knob)
};

class BaseWindow : public Component
{
public:
    Ref<Knob> btnClose;
    // Record of the handlers that ran, in their order. Each handler appends a word and a space, so
    // one comparison checks both which ran and when.
    std::string did;
    void OnClose() { did += "close "; }
    LAYOUT_FIELDS(btnClose)
    LAYOUT_HANDLERS(On(btnClose, OnClose))
};

class TestWindow : public BaseWindow
{
public:
    struct Pair
    {
        Ref<Knob> left, right;
        FIELDS(left, right)
    };
    // Has the same field names as Pair, but numbers instead of references. Pair becomes an object
    // with children, whereas this stays a plain value without an object.
    struct Margins
    {
        int left = 0, right = 0;
        FIELDS(left, right)
    };

    Opt<Knob> knobTitle;
    std::array<Ref<Knob>, 3> toggleTab;
    Template<Row> baseRow;
    Pair pair;
    Ref<GameObject> place;
    Margins margins;
    int pageSize = 20;

    LAYOUT_FIELDS(knobTitle, toggleTab, baseRow, pair, place, margins, pageSize)
    LAYOUT_HANDLERS(On(toggleTab, OnFirst, OnSecond), OnSort, OnPage)

private:
    void OnFirst() { did += "first "; }
    void OnSecond() { did += "second "; }
    void OnSort() { did += "sort "; }
    // A layout can call this by name with arguments: ["OnPage", 3, true] appends "page3! ". The
    // deleted overload beside it gives the name two meanings, which the handler list has to cope
    // with.
    void OnPage(int page, bool last) { did += "page" + std::to_string(page) + (last ? "! " : " "); }
    void OnPage(std::string) = delete;
};
TEMPLATE("test/Window.prefab", TestWindow)

class Dial : public Component
{
public:
    Ref<Knob> big, small;
    LAYOUT_FIELDS(big, small)
};
// Ties the layout to the class instead of to one window, so it applies wherever a Dial is created:
// as a field, as a template or as a child from a file.
PART("test/Dial.json", Dial)

class Board : public Component
{
public:
    std::array<Ref<Dial>, 2> dials;
    Template<Dial> base;
    LAYOUT_FIELDS(dials, base)
};
TEMPLATE("test/Board.prefab", Board)
SCENE("TestScene", TestWindow)

class LayoutTest : public testing::Test
{
protected:
    LayoutTest()
    {
        // The map is searched at each request, so tests can add files after the constructor ran. A
        // path that is not in it yields a default Json, which counts as having no layout.
        Layouts::setSource(
            [this](const std::string& path) { return files.count(path) ? Json::parse(files[path]) : Json(); });
        Log::subscribe(logged);
    }
    ~LayoutTest() override { Log::unsubscribe(logged); }

    std::map<std::string, std::string> files;
    std::vector<std::string> problems;
    // Declared after the list it writes to, so the list exists before the subscriber and outlives
    // it.
    Log::Subscriber logged{[this](const std::string& text, const std::string&, Log::Type type) {
        if (type != Log::Information) problems.push_back(text);
    }};
};
} // namespace

TEST_F(LayoutTest, LayoutFieldsCreateAWindowWithoutAFile)
{
    auto window = Layouts::make("test/Window.prefab")->get<TestWindow>();
    ASSERT_TRUE(window && window->btnClose && window->toggleTab[2] && window->place && window->pair.right);
    // The object is named after the file in the prefab path, and array elements after their field
    // and position, as in "toggleTab2".
    EXPECT_EQ(window->object()->name, "Window");
    EXPECT_EQ(window->toggleTab[2]->object()->name, "toggleTab2");
    EXPECT_EQ(window->pair.left->object()->parent()->name, "pair");
    EXPECT_FALSE(window->object()->find("margins")); // without objects, this field is a value

    window->btnClose->onTurn();
    window->toggleTab[0]->onTurn();
    window->toggleTab[1]->onTurn();
    // There are two handlers for three tabs, so turning the third adds nothing to the record.
    window->toggleTab[2]->onTurn();
    EXPECT_EQ(window->did, "close first second ");

    // The template is switched off and created() has not run on it. copy() makes an active object
    // under the same parent and runs created() once.
    EXPECT_FALSE(window->baseRow->object()->isOn());
    EXPECT_EQ(window->baseRow->wasCreated, 0);
    Ref<Row> row = window->baseRow.copy();
    EXPECT_TRUE(row->isActive() && row->knob && row->wasCreated == 1);
    EXPECT_EQ(row->object()->parent(), window->object());
    EXPECT_EQ(problems, std::vector<std::string>());
}

TEST_F(LayoutTest, LayoutFileOverridesFields)
{
    // Null removes an object, "path" takes one that "children" defines, and "type" chooses a
    // derived class. Nested entries reach into the template and the pair. Three entries are wrong
    // on purpose: the path "Frame/Nowhere", the text for pageSize and the name "nonsense".
    files["test/Window.json"] = R"({
        "knobTitle": null,
        "btnClose": {"path": "Frame/Close"},
        "toggleTab": [{"text": "All", "position": [1, 2]}, null, {"type": "BigKnob", "scale": 2}],
        "baseRow": {"knob": {"text": "in a row"}},
        "pair": {"left": {"color": "#FF000080"}, "right": {"path": "Frame/Nowhere", "color": "#FF000080"}},
        "margins": {"right": 7},
        "pageSize": "many",
        "active": false,
        "children": {"Frame": {"children": {"Close": {"type": "Knob", "on": {"onTurn": ["OnPage", 3, true]}}}}},
        "nonsense": 1
    })";
    auto window = Layouts::make("test/Window.prefab")->get<TestWindow>();
    EXPECT_FALSE(window->knobTitle || window->toggleTab[1] || window->object()->isOn());
    // Writing through an Opt without an object must do no harm, so code need not check each
    // optional knob first.
    window->knobTitle->text = "goes nowhere";
    EXPECT_EQ(window->toggleTab[0]->text, "All");
    // Two numbers are enough for a position; z stays 0.
    EXPECT_EQ(window->toggleTab[0]->object()->position(), Vec3(1, 2, 0));
    EXPECT_TRUE(window->toggleTab[2].as<BigKnob>());
    EXPECT_EQ(window->pair.left->color, Color::rgba(0xFF000080));
    // A path that leads nowhere is reported, but the window still gets a knob, so code that uses
    // this reference does not meet null.
    EXPECT_TRUE(window->pair.right) << "required by the window";
    EXPECT_EQ(Layouts::part(window->pair.left->object()->parent(), "right"), window->pair.right->object());
    EXPECT_EQ(window->margins.right, 7);
    EXPECT_EQ(window->baseRow.copy()->knob->text, "in a row");
    // The handler named in the layout runs before the one bound by the class.
    window->btnClose->onTurn();
    EXPECT_EQ(window->did, "page3! close ");

    // The count matters as well: it shows that the null entries and the other overrides are
    // accepted without a message.
    ASSERT_EQ(problems.size(), 3u);
    EXPECT_EQ(problems[0], "layout test/Window.prefab.pair.right: there is no \"Frame/Nowhere\" below it");
    EXPECT_EQ(problems[1], "layout test/Window.prefab.pageSize: expected a number, not \"many\"");
    EXPECT_EQ(problems[2], "layout test/Window.prefab.nonsense: nothing has this name");
}

TEST_F(LayoutTest, PartsShareALayoutThatWindowsCanOverride)
{
    // Both layouts apply to dials[1]. The window's text "mine" replaces "big", the position (1, 2)
    // remains from the shared file, and the small knob, which that file removes, is brought back
    // by the window.
    files["test/Dial.json"] = R"({"big": {"text": "big", "position": [1, 2]}, "small": null})";
    files["test/Board.json"] = R"({
        "dials": [null, {"big": {"text": "mine"}, "small": {"text": "too"}}],
        "children": {"more": {"type": "Dial", "position": [5, 5]}}
    })";
    const auto board = Layouts::make("test/Board.prefab")->get<Board>();
    EXPECT_FALSE(board->dials[0]);
    EXPECT_EQ(board->dials[1]->big->text + board->dials[1]->small->text, "minetoo");
    EXPECT_EQ(board->dials[1]->big->object()->position(), Vec3(1, 2, 0));
    // Neither the template nor the child is overridden, so both show the shared text.
    EXPECT_EQ(board->base.copy()->big->text, "big");
    EXPECT_EQ(board->object()->find("more")->get<Dial>()->big->text, "big");
    EXPECT_EQ(problems, std::vector<std::string>());
}

TEST_F(LayoutTest, RunningGameKeepsItsLayoutFiles)
{
    files["test/Window.json"] = R"({"pageSize": 30, "btnClose": {"text": "Close"}})";
    files["test/Dial.json"] = R"({"big": {"text": "Big"}})";
    Layouts::keepFiles();
    // The new texts use names that no field has. If one of them were read, the old values would be
    // lost and a problem would be logged. Board.json did not exist when the files were kept, so it
    // must be ignored too.
    files["test/Window.json"] = R"({"size": 30, "btnClose": {"label": "Close"}})";
    files["test/Dial.json"] = files["test/Board.json"] = R"({"huge": {"text": "Huge"}})";
    const auto window = Layouts::make("test/Window.prefab")->get<TestWindow>();
    EXPECT_EQ(window->pageSize, 30);
    EXPECT_EQ(window->btnClose->text, "Close");
    EXPECT_EQ(Layouts::make("test/Board.prefab")->get<Board>()->dials[1]->big->text, "Big");
    // The message after << is evaluated only on failure, so problems[0] is not read while the list
    // is empty.
    EXPECT_TRUE(problems.empty()) << problems[0];
}

TEST_F(LayoutTest, UnknownStyleIsReportedAndIgnored)
{
    files["test/Window.json"] = R"({"btnClose": {"style": "of tomorrow", "text": "Close"}})";
    // The entry with the unknown style still applies its other members.
    EXPECT_EQ(Layouts::make("test/Window.prefab")->get<TestWindow>()->btnClose->text, "Close");
    EXPECT_EQ(problems.size(), 1u);
}

TEST_F(LayoutTest, ScenesCarryTheirComponent)
{
    files["scenes/Field.json"] = R"({"children": {"Ground": {"tag": "floor"}}})";
    // TestScene has no file and gets its window from the SCENE declaration, whereas Field consists
    // of a file alone. One frame is enough for the contents of both to be found.
    auto load = Scenes::load("TestScene");
    Scenes::add("Field");
    Frame::run();
    EXPECT_FALSE(load->failed);
    EXPECT_TRUE(Scenes::findComponent<TestWindow>());
    EXPECT_EQ(Scenes::findObject("Ground")->tag, "floor");
}
