// What other programs, the system and an input method tell the window, as the game's fields and controls get it.

#include "engine/render/Window.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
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
    Ref<Input> nick, letter;
    LAYOUT_FIELDS(nick, letter)
};
TEMPLATE("test/Form.prefab", Form)

class Diary : public Component, public TouchHandler
{
public:
    std::string told;
    void pressed(bool down) override { told += down ? "down " : "up "; }
    void clicked() override { told += "click "; }
};

/// One unit is one pixel here.
class WindowTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Time::setFrameStep(0.1);
        ASSERT_TRUE(Window::openOffscreen(1280, 720));
        root = GameObject::create("root")->add<UIRoot>()->object();
        root->add<Panel>();
        Layouts::setSource([](const std::string& path) {
            return path == "test/Form.json" ? Json::parse(R"({"nick": {"position": [0, 100], "width": 200},
                "letter": {"position": [0, -100], "width": 400, "height": 160, "kind": "Lines"}})")
                                            : Json();
        });
        form = Layouts::make("test/Form.prefab", root)->get<Form>();
        Frame::run();
    }

    static void push(SDL_Event event)
    {
        SDL_PushEvent(&event);
        for (int i = 0; i < 3; ++i) Frame::run();
    }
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
    static void type(const char* text)
    {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        push(event);
    }
    static void compose(const std::string& text)
    {
        SDL_Event event{};
        if (text.size() < sizeof event.edit.text) {
            event.type = SDL_TEXTEDITING;
            SDL_strlcpy(event.edit.text, text.c_str(), sizeof event.edit.text);
        } else {
            event.type = SDL_TEXTEDITING_EXT;
            event.editExt.text = SDL_strdup(text.c_str());
        }
        push(event);
    }
    static void leave()
    {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
        push(event);
    }

    Ref<GameObject> root;
    Ref<Form> form;
};
} // namespace

TEST_F(WindowTest, WhoeverLeavesItLetsGoOfEverything)
{
    const auto stick = GameObject::create("stick", root);
    const auto diary = stick->add<Diary>();
    TouchArea::on(stick);
    Frame::run();
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = 640;
    event.button.y = 360;
    push(event);
    EXPECT_EQ(diary->told, "down ");
    leave();
    EXPECT_EQ(diary->told, "down up ");
    EXPECT_TRUE(Touch::all().empty());
    push(event); // he is back
    event.type = SDL_MOUSEBUTTONUP;
    push(event);
    EXPECT_EQ(diary->told, "down up down up click ");
}

TEST_F(WindowTest, TextsAreCopiedCutAndPasted)
{
    const auto nick = form->nick;
    nick->setText("一二三");
    nick->setSelected(true);
    press(SDLK_c, KMOD_LCTRL);
    press(SDLK_a, KMOD_LCTRL);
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
    press(U'м', KMOD_RCTRL, SDL_SCANCODE_V); // a Cyrillic keyboard
    EXPECT_EQ(nick->text(), "一二三一二三");
    press(SDLK_a, KMOD_RCTRL);
    press(SDLK_LEFT); // nothing is selected any more
    type("零");
    EXPECT_EQ(nick->text(), "零一二三一二三");

    const std::string many(100'000, 'x');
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
            EXPECT_TRUE(field->text() == (field == nick ? pasted : lines)) << copied.substr(0, 20);
        }
}

TEST_F(WindowTest, AnInputMethodComposesInTheField)
{
    const auto nick = form->nick;
    EXPECT_FALSE(SDL_IsTextInputActive()) << "nobody would see what it composes";
    nick->setText("ab");
    nick->setSelected(true);
    press(SDLK_LEFT);
    EXPECT_TRUE(SDL_IsTextInputActive());
    compose("ㄋㄧ");
    EXPECT_EQ(nick->label->text(), "aㄋㄧb");
    EXPECT_EQ(nick->text(), "ab");
    const float composed = nick->caretBox().x0;
    type("你");
    EXPECT_EQ(nick->label->text(), "a你b");
    EXPECT_LT(nick->caretBox().x0, composed);

    // In a field that has scrolled, the caret stays in view.
    const std::string sentence = "這是一個很長的句子這是一個很長的句子";
    for (int i = 0; i < 3; ++i) {
        compose(sentence);
        EXPECT_TRUE(nick->label->text().ends_with("長的句子")) << nick->label->text();
        const Rect caret = nick->caretBox();
        EXPECT_TRUE(caret.x1 > 50 && caret.x1 < 100 && caret.y0 > 74 && caret.y1 < 126) << caret.x1 << ' ' << caret.y0;
        type("句子");
    }
    EXPECT_EQ(nick->text(), "a你句子句子句子b");

    compose("ㄏㄠ");
    form->letter->setSelected(true);
    Frame::run();
    EXPECT_EQ(nick->text(), "a你句子句子句子ㄏㄠb") << "it was there to read";
    form->letter->setSelected(false);
    Frame::run();
    EXPECT_FALSE(SDL_IsTextInputActive());
}
