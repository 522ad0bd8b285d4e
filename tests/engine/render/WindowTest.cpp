// Tests of the window's events: keyboard, mouse, clipboard and input method.

#include "engine/render/Window.h"
#include "../Mouse.h"
#include "../TemporaryFolder.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"

#include <gtest/gtest.h>
#include <SDL.h>

namespace
{
class Form : public Component
{
public:
    // The layout in SetUp() uses these field names as its keys, which is how the two inputs get
    // here.
    Ref<Input> nick, letter;
    LAYOUT_FIELDS(nick, letter)
};
TEMPLATE("test/Form.prefab", Form)

class Diary : public Component, public TouchHandler
{
public:
    // A log of the touch events in their order, each followed by a space.
    std::string told;
    void pressed(bool down) override { told += down ? "down " : "up "; }
    void clicked() override { told += "click "; }
};

/// A window with two input fields. A unit of the user interface is one pixel.
class WindowTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Time::setFrameStep(0.1);
        ASSERT_TRUE(Window::openOffscreen(1280, 720));
        root = GameObject::create("root")->add<UIRoot>()->object();
        root->add<Panel>();
        // Supplies the form's layout from memory and an empty one for other paths, so the tests
        // need no layout files. nick is 200 wide with its centre at (0, 100); letter accepts
        // several lines.
        Layouts::setSource([](const std::string& path) {
            return path == "test/Form.json"
                       ? Json::parse(R"({"nick": {"position": [0, 100], "width": 200, "beginsForm": true},
                "letter": {"position": [0, -100], "width": 400, "height": 160, "kind": "Lines"}})")
                       : Json();
        });
        form = Layouts::make("test/Form.prefab", root)->get<Form>();
        Frame::run();
    }

    // Gives the event straight to the window instead of SDL's queue, then runs three frames so
    // that its effects can settle. Each event therefore takes 0.3 of the tests' time.
    static void push(SDL_Event event)
    {
        Window::tell(event);
        for (int i = 0; i < 3; ++i) Frame::run();
    }
    // Presses and releases a key, with the modifiers set in both events. The scancode stands for
    // the key's place on the keyboard, whatever letter the layout puts there.
    static void press(SDL_Keycode key, int modifiers = 0, SDL_Scancode place = SDL_SCANCODE_UNKNOWN)
    {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = key;
        event.key.keysym.scancode = place;
        event.key.keysym.mod = static_cast<uint16_t>(modifiers);
        push(event);
        event.type = SDL_KEYUP;
        push(event);
    }
    // Enters text as the keyboard or an input method does once it is final. Text longer than the
    // event's small buffer would be cut.
    static void type(const char* text)
    {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        push(event);
    }
    // Shows unfinished text of an input method; start and length describe the caret or the
    // selected part in it, and -1 leaves them open. Short text fits into the event itself. Longer
    // text goes through the extended event, whose string is allocated with SDL_strdup and belongs
    // to the receiver of the event.
    static void compose(const std::string& text, int start = -1, int length = -1)
    {
        SDL_Event event{};
        if (text.size() < sizeof event.edit.text) {
            event.type = SDL_TEXTEDITING;
            event.edit.start = start;
            event.edit.length = length;
            SDL_strlcpy(event.edit.text, text.c_str(), sizeof event.edit.text);
        } else {
            event.type = SDL_TEXTEDITING_EXT;
            event.editExt.start = start;
            event.editExt.length = length;
            event.editExt.text = SDL_strdup(text.c_str());
        }
        push(event);
    }
    static void tell(SDL_WindowEventID what)
    {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        push(event);
    }
    static void leave() { tell(SDL_WINDOWEVENT_FOCUS_LOST); }
    static void comeBack() { tell(SDL_WINDOWEVENT_FOCUS_GAINED); }

    Ref<GameObject> root;
    Ref<Form> form;
};
} // namespace

TEST_F(WindowTest, LosingFocusReleasesAllTouches)
{
    const auto stick = GameObject::create("stick", root);
    const auto diary = stick->add<Diary>();
    TouchArea::on(stick);
    Frame::run();
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    // The middle of the window, where the stick lies because it has no position of its own.
    event.button.x = 640;
    event.button.y = 360;
    push(event);
    EXPECT_EQ(diary->told, "down ");
    leave();
    // The touch ends with "up" but without "click", so losing the focus does not trigger a button.
    EXPECT_EQ(diary->told, "down up ");
    EXPECT_TRUE(Touch::all().empty());
    push(event); // the focus is back
    event.type = SDL_MOUSEBUTTONUP;
    push(event);
    EXPECT_EQ(diary->told, "down up down up click ");
}

TEST_F(WindowTest, CopiesCutsAndPastesText)
{
    const auto nick = form->nick;
    nick->setText("一二三");
    nick->setSelected(true);
    press(SDLK_c, KMOD_LCTRL);
    press(SDLK_a, KMOD_LCTRL);
    // The selected text is cut and then pasted twice, once with each of the two shortcuts, so it
    // appears doubled.
    press(SDLK_x, KMOD_LCTRL);
    EXPECT_EQ(nick->text(), "");
    press(SDLK_v, KMOD_LCTRL);
    press(SDLK_INSERT, KMOD_LSHIFT);
    EXPECT_EQ(nick->text(), "一二三一二三");

    press(SDLK_a, KMOD_RCTRL);
    press(SDLK_c, KMOD_RCTRL);
    type("四");
    EXPECT_EQ(nick->text(), "四");
    press(SDLK_a, KMOD_RCTRL);
    press(SDLK_BACKSPACE);
    // The key's letter is no Latin v, so the shortcut has to be recognised by the place of the
    // key.
    press(U'м', KMOD_RCTRL, SDL_SCANCODE_V); // V on a Cyrillic keyboard
    EXPECT_EQ(nick->text(), "一二三一二三");
    press(SDLK_a, KMOD_RCTRL);
    // The caret goes to the start of the former selection, so the next character comes first in
    // the text.
    press(SDLK_LEFT); // clears the selection
    type("零");
    EXPECT_EQ(nick->text(), "零一二三一二三");

    press(SDLK_a, KMOD_RCTRL);
    SDL_SetClipboardText("");
    press(SDLK_v, KMOD_RCTRL);
    EXPECT_EQ(nick->text(), "零一二三一二三") << "an empty clipboard does not replace the selection";

    const std::string many(100'000, 'x');
    // Each case holds the copied text, then what the field for one line and the field for several
    // lines make of it. The first drops line breaks, the second turns \r\n into \n. Bytes that are
    // not valid UTF-8 become U+FFFD: \xC3 lacks its second byte, and \xFF occurs in no character.
    for (const auto& [copied, pasted, lines] : std::vector<std::array<std::string, 3>>{
             {"one\r\ntwo\n", "onetwo", "one\ntwo\n"},
             {"a😀b", "a😀b", "a😀b"},
             {"a\xC3(\xFF", "a\uFFFD(\uFFFD", "a\uFFFD(\uFFFD"},
             {many, many, many},
         })
        for (const auto& field : {nick, form->letter}) {
            SDL_SetClipboardText(copied.c_str());
            field->setText("");
            field->setSelected(true);
            press(SDLK_v, KMOD_LCTRL);
            // EXPECT_TRUE and the shortened text keep 100,000 characters out of a failure message.
            EXPECT_TRUE(field->text() == (field == nick ? pasted : lines)) << copied.substr(0, 20);
        }
}

TEST_F(WindowTest, TabMovesThroughTheFieldsOfAForm)
{
    const auto& nick = form->nick;
    // No field is typed in yet, so Tab starts with the one that begins the form.
    press(SDLK_TAB);
    EXPECT_EQ(Input::typedIn(), nick);
    type("Mei");
    press(SDLK_RETURN);
    EXPECT_EQ(Input::typedIn(), form->letter) << "Enter goes to the next field";
    type("Hello");
    // From the last field, Tab returns to the first one and selects its text; Shift and Tab go
    // round the other way.
    press(SDLK_TAB);
    type("Wei");
    EXPECT_EQ(nick->text(), "Wei") << "the new text replaces the selected one";
    press(SDLK_TAB, KMOD_LSHIFT);
    EXPECT_EQ(Input::typedIn(), form->letter);
    EXPECT_EQ(form->letter->text(), "Hello");

    nick->object()->setActive(false);
    press(SDLK_TAB);
    type("!");
    EXPECT_EQ(form->letter->text(), "!") << "Tab has selected the text";
    // The first exclamation mark replaced "Hello", the second is added after it. So Tab leaves the
    // text unselected when there is no other field to go to.
    press(SDLK_TAB);
    type("!");
    EXPECT_EQ(form->letter->text(), "!!") << "the only field keeps the focus";
}

/// Checks that a text field ignores the keyboard while another panel covers it, and accepts it again afterwards.
TEST_F(WindowTest, CoveredFieldIgnoresTyping)
{
    form->nick->setSelected(true);
    type("Mei");
    const auto box = GameObject::create("box", root);
    // The box is larger than the window and lies in a higher panel, so it covers the field
    // completely.
    box->add<Panel>()->setDepth(10);
    box->add<Filling>()->setSize(2000, 2000);
    TouchArea::on(box);
    type("x");
    press(SDLK_BACKSPACE);
    compose("ㄋ");
    EXPECT_EQ(form->nick->text(), "Mei");
    EXPECT_FALSE(Input::typedIn());
    // The field was not deselected, just blocked: it accepts text again without a new selection.
    box->destroy();
    Frame::run();
    type("!");
    EXPECT_EQ(form->nick->text(), "Mei!");
}

/// Checks that the form's first field is selected if a mouse click opens the form, but not if a touch does.
TEST_F(WindowTest, FormSelectsItsFirstField)
{
    const auto door = GameObject::create("door", root);
    door->setPosition({0, 300, 0});
    door->add<Button>()->onClick.add([&] { form->object()->setActive(true); });
    TouchArea::on(door);
    for (const int finger : {Touch::mouse, 1}) {
        // The form is closed first, so that the tap on the door is what opens it. A frame or more
        // may pass before the field is selected.
        form->object()->setActive(false);
        Finger(finger).tap(door);
        for (int i = 0; i < 3; ++i) Frame::run();
        EXPECT_EQ(Input::typedIn(), finger == Touch::mouse ? form->nick : nullptr);
    }
}

TEST_F(WindowTest, KeysSelectCharactersAndWords)
{
    constexpr int shift = KMOD_LSHIFT, control = KMOD_RCTRL, both = shift | control;
    struct Case
    {
        const char* text;
        // The number is the modifier held with the key.
        std::vector<std::pair<SDL_Keycode, int>> keys; // from the end of the text
        // The mark replaces the selection if there is one and shows the place of the caret
        // otherwise.
        const char* becomes;                           // after typing "|"
    };
    const auto field = form->letter;
    // Shift and Left twice select "cd", so the mark gives "ab|". Left without Shift then goes to
    // the start of the selection, Right to its end. Control and Right stops at the end of a word,
    // Control and Left at its start; hence Control and Backspace twice remove "three" and then
    // "two, ". Chinese text has no spaces, yet 高手 and 喜歡 count as words. A family emoji consists
    // of several code points but is passed or deleted as one character.
    for (const auto& [text, keys, becomes] : std::vector<Case>{
             {"abcd", {{SDLK_LEFT, shift}, {SDLK_LEFT, shift}}, "ab|"},
             {"abcd", {{SDLK_LEFT, shift}, {SDLK_LEFT, shift}, {SDLK_RIGHT, shift}}, "abc|"},
             {"abcd", {{SDLK_LEFT, shift}, {SDLK_LEFT, shift}, {SDLK_LEFT, 0}}, "ab|cd"},
             {"abcd", {{SDLK_LEFT, shift}, {SDLK_LEFT, shift}, {SDLK_RIGHT, 0}}, "abcd|"},
             {"abcd", {{SDLK_LEFT, 0}, {SDLK_HOME, shift}}, "|d"},
             {"abcd", {{SDLK_HOME, 0}, {SDLK_RIGHT, 0}, {SDLK_END, shift}, {SDLK_DELETE, 0}}, "a|"},
             {"abcd", {{SDLK_LEFT, 0}, {SDLK_LEFT, shift}, {SDLK_BACKSPACE, 0}}, "ab|d"},
             {"one two, three", {{SDLK_LEFT, control}, {SDLK_LEFT, control}}, "one |two, three"},
             {"one two, three", {{SDLK_HOME, 0}, {SDLK_RIGHT, control}, {SDLK_RIGHT, both}}, "one|, three"},
             {"one two, three", {{SDLK_BACKSPACE, control}, {SDLK_BACKSPACE, control}}, "one |"},
             {"one two, three", {{SDLK_HOME, 0}, {SDLK_DELETE, control}}, "| two, three"},
             {"one\ntwo", {{SDLK_UP, shift}}, "one|"},
             {"one\ntwo", {{SDLK_HOME, both}}, "|"},
             {"我喜歡武林高手", {{SDLK_LEFT, control}}, "我喜歡武林|高手"},
             {"我喜歡武林高手", {{SDLK_HOME, 0}, {SDLK_RIGHT, control}, {SDLK_DELETE, control}}, "我|武林高手"},
             {"a👨‍👩‍👧é", {{SDLK_BACKSPACE, 0}}, "a👨‍👩‍👧|"},
             {"a👨‍👩‍👧é", {{SDLK_LEFT, 0}, {SDLK_LEFT, shift}}, "a|é"},
         })
    {
        field->setText(text);
        // The caret starts at the end of the text in each case.
        field->setSelected(true);
        for (const auto& [key, modifiers] : keys) press(key, modifiers);
        type("|");
        EXPECT_EQ(field->text(), becomes) << text << ' ' << keys.size();
    }

    field->setText("one two");
    press(SDLK_LEFT, both);
    press(SDLK_c, control);
    press(SDLK_HOME, control);
    press(SDLK_v, control);
    // The caret is now behind the pasted "two", so the next step selects and cuts "one".
    EXPECT_EQ(field->text(), "twoone two");
    press(SDLK_RIGHT, both);
    press(SDLK_x, control);
    EXPECT_EQ(field->text(), "two two");
    press(SDLK_HOME, both);
    compose("ㄋㄧ"); // composed text replaces the selection, too
    // This key belongs to the input method while it composes, so it must not change the field's
    // selection.
    press(SDLK_LEFT, shift);
    type("你");
    EXPECT_EQ(field->text(), "你 two");

    const auto phrase = form->nick;
    phrase->kind = Input::Kind::Password;
    phrase->setText("correct horse");
    phrase->setSelected(true);
    SDL_SetClipboardText("before");
    // In a password, one step by a word selects the whole text, and neither copying nor cutting
    // touches the clipboard. The cut leaves the text in place as well, still selected, until "x"
    // replaces it.
    press(SDLK_LEFT, both);
    press(SDLK_c, control);
    press(SDLK_x, control);
    const std::unique_ptr<char, decltype(&SDL_free)> copied(SDL_GetClipboardText(), SDL_free);
    EXPECT_STREQ(copied.get(), "before");
    type("x");
    EXPECT_EQ(phrase->text(), "x") << "word limits in passwords are hidden";
}

TEST_F(WindowTest, MouseSelectsText)
{
    const auto field = form->nick;
    field->setText("one two three");
    Mouse mouse;
    // Aims one unit to the right of the character's left edge, at half its height, so that a press
    // puts the caret before it. The index counts the characters that the label shows, not those of
    // the whole text.
    const auto moveBefore = [&](size_t letter) {
        const Rect box = field->label->characters().at(letter).box;
        mouse.moveTo(Vec2(field->label->object()->toWorld({box.x0 + 1, box.centre().y})));
    };
    const auto rest = [] {
        // Lets time pass, so that the next press does not count as part of the last series of
        // clicks.
        for (int i = 0; i < 6; ++i) Frame::run();
    };
    const auto typed = [&] {
        type("|");
        rest();
        return field->text();
    };
    // Characters 4 to 6 are "two"; the drag ends before the space at 7.
    moveBefore(4);
    mouse.press();
    moveBefore(7);
    mouse.release();
    EXPECT_EQ(typed(), "one | three");

    // In "one | three", character 7 is the h, so the double click selects "three".
    moveBefore(7);
    mouse.click(2);
    EXPECT_EQ(typed(), "one | |");
    field->setText("one two three");
    moveBefore(5);
    mouse.click(1);
    // This press follows a click at the same place and so makes a double click that is held. The
    // drag from "two" into "one" then selects both words.
    mouse.press();
    moveBefore(1);
    mouse.release();
    EXPECT_EQ(typed(), "| three") << "selects whole words after a double click";
    mouse.click(3);
    EXPECT_EQ(typed(), "|");

    // Dragging beyond the edge scrolls the field.
    field->setText("one two three four five six seven eight nine ten");
    // The caret is at the end of the text of 48 characters, so the label shows the last ones. If
    // it shows 20, its character 3 is number 31 of the text.
    const size_t shown = field->label->text().size();
    moveBefore(3);
    mouse.press();
    // The field reaches 100 to either side of its centre, so this point is 50 beyond its left
    // edge.
    mouse.moveTo(Vec2(field->object()->worldPosition()) - Vec2(150, 0));
    // The field scrolls while the mouse rests there. After these frames the selection begins at
    // the start of the text, and what remains is the part from the pressed character on.
    for (int i = 0; i < 60; ++i) Frame::run();
    mouse.release();
    EXPECT_EQ(typed(), "|" + std::string("one two three four five six seven eight nine ten").substr(48 - shown + 3));
}

TEST_F(WindowTest, ButtonsHighlightOnlyUnderTheMouse)
{
    const auto button = Layouts::make("UI/Button.prefab", root)->get<Button>();
    Mouse mouse;
    // Runs a frame first, because the state follows the mouse with the next frame.
    const auto isLit = [&] {
        Frame::run();
        return button->state() == Control::State::Hover;
    };
    mouse.moveTo(640, 360);
    EXPECT_TRUE(isLit());
    EXPECT_EQ(button->body()->color(), button->color(Control::State::Hover));
    mouse.press();
    EXPECT_EQ(button->state(), Control::State::Pressed);
    mouse.release();
    EXPECT_TRUE(isLit());

    // Tells whether a change ends the highlight and its reversal brings it back. Both functions
    // run in this order, with a frame after each.
    const auto changes = [&](const auto& change, const auto& back) {
        change();
        const bool wasDark = !isLit();
        back();
        return wasDark && isLit();
    };
    EXPECT_TRUE(changes([&] { mouse.moveTo(10, 10); }, [&] { mouse.moveTo(640, 360); }));
    EXPECT_TRUE(changes([] { Mouse::leave(); }, [&] { mouse.moveTo(641, 360); }));
    // Here the window loses its focus, whereas Mouse::leave() above moves the pointer out of it.
    EXPECT_TRUE(changes([] { leave(); }, [&] { mouse.moveTo(640, 360); }));
    EXPECT_TRUE(changes([&] { button->setEnabled(false); }, [&] { button->setEnabled(true); }));
    EXPECT_TRUE(changes([&] { button->object()->setActive(false); }, [&] { button->object()->setActive(true); }));
    const auto over = GameObject::create("over", root);
    over->add<Panel>()->setDepth(9);
    TouchArea::on(over);
    // The cover is in place already, so the first step has nothing to do and the second removes
    // it.
    EXPECT_TRUE(changes([] {}, [&] { over->setActive(false); }));

    // Touches end the highlight.
    SDL_Event finger{.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 4, .x = 0.5f, .y = 0.5f}};
    for (const uint32_t type : {SDL_FINGERDOWN, SDL_FINGERMOTION, SDL_FINGERUP}) {
        finger.type = type;
        push(finger);
        // The mouse was at this point before, so it does not really move, and the touch keeps the
        // highlight off. One pixel further, below, it counts as moved again.
        mouse.moveTo(640, 360);
        EXPECT_FALSE(isLit()) << type;
    }
    mouse.moveTo(641, 360);
    EXPECT_TRUE(isLit());
}

TEST_F(WindowTest, InputMethodComposesInTheField)
{
    const auto nick = form->nick;
    EXPECT_FALSE(SDL_IsTextInputActive()) << "an input method is active without a field";
    nick->setText("ab");
    nick->setSelected(true);
    press(SDLK_LEFT);
    EXPECT_TRUE(SDL_IsTextInputActive());
    compose("ㄋㄧ");
    // The label shows the composed text at the caret, while text() leaves it out until it is
    // final.
    EXPECT_EQ(nick->label->text(), "aㄋㄧb");
    EXPECT_EQ(nick->text(), "ab");
    const float composed = nick->caretBox().x0;
    type("你");
    EXPECT_EQ(nick->label->text(), "a你b");
    // The caret stands behind one character instead of two.
    EXPECT_LT(nick->caretBox().x0, composed);

    // In a scrolled field, the caret stays visible.
    const std::string sentence = "這是一個很長的句子這是一個很長的句子";
    for (int i = 0; i < 3; ++i) {
        // The sentence has 18 characters of three bytes each, too long for the plain event, so
        // this also tests the extended one.
        compose(sentence);
        EXPECT_TRUE(nick->label->text().ends_with("長的句子")) << nick->label->text();
        const Rect caret = nick->caretBox();
        // The right edge of the field is at 100 and its middle at a height of 100. The caret must
        // lie in the right half, close to the line's height.
        EXPECT_TRUE(caret.x1 > 50 && caret.x1 < 100 && caret.y0 > 74 && caret.y1 < 126) << caret.x1 << ' ' << caret.y0;
        type("句子");
    }
    EXPECT_EQ(nick->text(), "a你句子句子句子b");

    // The input method sets the caret. All characters have the same width.
    nick->setText("");
    // Carets before and after the first character give the width of one character, the unit for
    // the cases below.
    compose("你ㄏㄠ", 0);
    const float start = nick->caretBox().x0;
    compose("你ㄏㄠ", 1);
    const float letter = nick->caretBox().x0 - start;
    EXPECT_GT(letter, 5);
    // The last number is the expected place of the caret in characters. Without a start it is at
    // the end, so 你好 gives 2. A start and length of 1 put it before 好, but behind all of 你ㄏㄠ.
    for (const auto& [text, from, length, place] : std::initializer_list<std::tuple<const char*, int, int, float>>{
             {"你ㄏㄠ", 1, 1, 3}, {"你好", 2, -1, 2}, {"你好", 1, 1, 1}, {"你好", 0, 1, 0}, {"你好", -1, -1, 2}})
    {
        compose(text, from, length);
        EXPECT_NEAR(nick->caretBox().x0 - start, place * letter, 2) << text << from;
    }

    leave();
    // The composed text and the text that arrives after the loss of focus are the same, so they
    // may appear just once.
    type("你好"); // as some input methods do on a loss of focus
    EXPECT_EQ(nick->text(), "你好");
    press(SDLK_a, KMOD_LCTRL);
    leave();
    comeBack();
    type("你");
    EXPECT_EQ(nick->text(), "你") << "the selection is kept";

    nick->setText("a句子b");
    press(SDLK_LEFT);
    compose("ㄏㄠ");
    form->letter->setSelected(true);
    // The input method finishes its text in two pieces after the other field was selected. Neither
    // piece may end up in that field.
    for (const char* piece : {"ㄏ", "ㄠ"}) type(piece);
    EXPECT_EQ(nick->text(), "a句子ㄏㄠb") << "the composed text stays in its field";
    EXPECT_EQ(form->letter->text(), "");
    form->letter->setSelected(false);
    Frame::run();
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(WindowTest, CaretMovesBetweenLines)
{
    const auto letter = form->letter;
    letter->setText("first line\n\nthird");
    letter->setSelected(true);
    // Presses the keys, marks the caret and returns the marked text. Backspace removes the mark
    // again, so the next call goes on from the same place in the unchanged text.
    const auto typedAfter = [&](std::vector<SDL_Keycode> keys) {
        for (const SDL_Keycode key : keys) press(key);
        type("|");
        std::string text = letter->text();
        press(SDLK_BACKSPACE);
        return text;
    };
    const float low = letter->caretBox().y0;
    EXPECT_EQ(typedAfter({SDLK_HOME}), "first line\n\n|third");
    // The second line is empty, so the mark is alone on it; from there, Up leads to the start of
    // the first line.
    EXPECT_EQ(typedAfter({SDLK_UP}), "first line\n|\nthird");
    const float middle = letter->caretBox().y0;
    EXPECT_EQ(typedAfter({SDLK_UP}), "|first line\n\nthird");
    // Both steps up must have the same height, so an empty line is as high as a written one.
    EXPECT_NEAR(letter->caretBox().y0 - middle, middle - low, 1);
    EXPECT_EQ(typedAfter({SDLK_END, SDLK_UP}), "first line|\n\nthird") << "there is no line above";
    EXPECT_EQ(typedAfter({SDLK_DOWN, SDLK_DOWN, SDLK_END}), "first line\n\nthird|");

    letter->setText("This is one long paragraph of a notice that goes on");
    // The text has no line breaks but is wrapped to the width of the field. Home and End work on
    // the shown line, and End stops before the space at which it was wrapped.
    EXPECT_EQ(typedAfter({SDLK_HOME}), "This is one long paragraph of a notice |that goes on");
    EXPECT_EQ(typedAfter({SDLK_UP, SDLK_END}), "This is one long paragraph of a notice| that goes on");
    EXPECT_EQ(typedAfter({SDLK_HOME}), "|This is one long paragraph of a notice that goes on");

    // Nine lines are higher than the field, which has to scroll to show the caret at their end.
    letter->setText("1\n2\n3\n4\n5\n6\n7\n8\n9");
    EXPECT_GT(letter->caretBox().y0, letter->label->object()->toWorld({}).y - 160)
        << "the caret stays inside the field";
}

namespace
{
/// Window size on a screen of 1024x768 pixels.
class WindowSizeTest : public testing::Test
{
protected:
    // The folder exists before this body runs, as members are constructed first. Both settings
    // must be made before a test opens the window: each test then starts with its own saved
    // settings and SDL's offscreen driver.
    WindowSizeTest()
    {
        App::setDataPath(folder.path);
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
    }
    static std::string size() { return std::to_string(Screen::width()) + "x" + std::to_string(Screen::height()); }

    const TemporaryFolder folder;
};
} // namespace

TEST_F(WindowSizeTest, FirstWindowFitsTheScreen)
{
    ASSERT_TRUE(Window::open("game"));
    // The screen limits the width to 1024, while a height of 720 fits into its 768 pixels.
    EXPECT_EQ(size(), "1024x720");
}

TEST_F(WindowSizeTest, RestoresTheLastWindowSize)
{
    // Saved settings without isMaximized are accepted, too; the window adds the value when it
    // saves its size.
    Settings::setText(Window::settingsKey, R"({"width":800,"height":500})");
    ASSERT_TRUE(Window::open("game"));
    EXPECT_EQ(size(), "800x500");
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 640, 400);
    Window::rememberSize();
    EXPECT_EQ(Settings::text(Window::settingsKey), R"({"width":640,"height":400,"isMaximized":false})");

    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 700, 450);
    SDL_Event f11{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_F11}}};
    SDL_PushEvent(&f11);
    Frame::run();
    Window::rememberSize(); // in full screen mode
    // The size from before full screen mode is saved, not that of the screen, so that the next
    // start can restore the window.
    EXPECT_EQ(Settings::text(Window::settingsKey), R"({"width":700,"height":450,"isMaximized":false})");
}

TEST_F(WindowSizeTest, EnforcesAMinimumSize)
{
    Settings::setText(Window::settingsKey, R"({"width":1,"height":1})");
    ASSERT_TRUE(Window::open("game"));
    // Both sides are raised to their minimum, however small the saved values are.
    EXPECT_EQ(size(), "640x360");
}

TEST_F(WindowSizeTest, RequestedSizeOverridesTheSavedOne)
{
    Settings::setText(Window::settingsKey, R"({"width":800,"height":500,"isMaximized":true})");
    Settings::setInteger("FullScreen", 1);
    // The size given here wins over the saved one, over the maximized state and over full screen
    // mode. It is not cut to the screen's width of 1024 either.
    ASSERT_TRUE(Window::open("game", 1280, 720));
    EXPECT_EQ(size(), "1280x720");
}
