/*
 * Drives buttons, toggles, a slider, an input and a popup list with a simulated finger and
 * keyboard. The handlers of the window log the event, the control that sent it and whether a touch
 * was in progress, so one expected string also covers the order of events and the absence of
 * others. The fixture's constructor only prepares the layout source; a test must call open()
 * before it uses the window. Reading the log empties it, and many tests do so once at the start to
 * drop the event of the toggle that starts selected.
 */
#include "engine/ui/Finger.h"
#include "engine/ui/Touch.h"

#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/PopupList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/ToggledObjects.h"
#include "engine/ui/UIRoot.h"

#include <gtest/gtest.h>

namespace
{
class Settings : public Component
{
public:
    Ref<Button> button;
    std::array<Ref<Toggle>, 3> quality;
    Ref<Toggle> sound;
    Ref<Slider> range;
    Ref<Input> nick;
    Ref<PopupList> language;
    Ref<GameObject> page;

    std::string told;
    void OnButton() { note("button", Button::current()); }
    // The three toggles share this handler, so the sender is known only from Toggle::current().
    // The value is logged as 1 or 0.
    void OnQuality() { note("quality" + std::to_string(Toggle::current()->value()), Toggle::current()); }
    void OnSound() { note("sound", Toggle::current()); }
    // The value is logged in whole percent, so 0.5 becomes range50.
    void OnRange() { note("range" + std::to_string(std::lround(range->value() * 100)), Slider::current()); }
    void OnName() { note("name", Input::current()); }
    void OnLanguage() { note("language", PopupList::current()); }

    LAYOUT_FIELDS(button, quality, sound, range, nick, language, page)
    LAYOUT_HANDLERS(On(button, OnButton), On(quality, OnQuality, OnQuality, OnQuality), On(sound, OnSound),
                    On(range, OnRange), On(nick, OnName), On(language, OnLanguage))

private:
    /// Logs the event, its control, and whether a touch has caused it.
    void note(const std::string& what, const Ref<Component>& current)
    {
        // The sender is dereferenced unchecked, so this must run inside an event, while the
        // control's current() is set. Touch::current() is null for changes made by code.
        told += what + "(" + current->object()->name + (Touch::current() ? ", touched) " : ") ");
    }
};
TEMPLATE("test/Settings.prefab", Settings)

class ControlsTest : public testing::Test
{
protected:
    ControlsTest()
    {
        Time::setFrameStep(0.1);
        const auto root = GameObject::create("root")->add<UIRoot>()->object();
        root->add<Panel>();
        // The text is read when a layout is loaded, not here, so a change to `file` takes effect
        // if made before open().
        Layouts::setSource(
            [this](const std::string& path) { return path == "test/Settings.json" ? Json::parse(file) : Json(); });
        open = [this, root] {
            window = Layouts::make("test/Settings.prefab", root)->get<Settings>();
            Frame::run();
        };
    }
    // Taking the log also empties it, so each expectation covers just the events since the last
    // call.
    std::string told() { return std::exchange(window->told, {}); }

    // The positions keep the controls apart, so that none covers another. Toggles with the same
    // group number exclude each other, and the sound toggle shows and hides the page.
    std::string file = R"({
        "quality": [{"position": [-300, 0], "group": 5}, {"group": 5, "startsOn": true}, {"position": [300, 0], "group": 5}],
        "button": {"position": [0, 100]},
        "sound": {"position": [0, 200], "components": {"ToggledObjects": {"activate": ["page"]}}},
        "range": {"position": [0, -100]},
        "nick": {"position": [0, -200]},
        "language": {"position": [300, 300]}
    })";
    std::function<void()> open;
    Ref<Settings> window;
    Finger finger;
};
} // namespace

TEST_F(ControlsTest, GroupHasOneSelectedToggle)
{
    open();
    auto& quality = window->quality;
    EXPECT_EQ(told(), "quality1(quality1) "); // selected at the start
    finger.tap(quality[2]->object());
    // The old toggle reports its deselection before the new one reports its selection, and both
    // count as touched.
    EXPECT_EQ(told(), "quality0(quality1, touched) quality1(quality2, touched) ");
    // A tap on the selected toggle does not deselect it, and setting the value it already has is
    // no event.
    finger.tap(quality[2]->object());
    quality[2]->setValue(true);
    EXPECT_EQ(told(), "");
    EXPECT_EQ(Toggle::active(5), quality[2]);

    // Without notice, the rule of one selection still holds: the previous toggle goes off, too,
    // but silently.
    quality[0]->setWithoutNotice(true);
    EXPECT_EQ(told(), "");
    EXPECT_FALSE(quality[2]->value());
    quality[0]->setValue(false); // code can deselect all
    EXPECT_EQ(told(), "quality0(quality0) ");
    // Outside of an event there is no current toggle.
    EXPECT_FALSE(Toggle::active(5) || Toggle::current());

    // Also while the window is closed.
    quality[0]->setWithoutNotice(true);
    window->object()->setActive(false);
    // The group must also count toggles of a hidden window, otherwise two would be selected when
    // it is shown again.
    quality[1]->setWithoutNotice(true);
    window->object()->setActive(true);
    EXPECT_FALSE(quality[0]->value());

    EXPECT_FALSE(window->page->isActive());
    finger.tap(window->sound->object());
    EXPECT_TRUE(window->page->isActive());
    finger.tap(window->sound->object());
    EXPECT_FALSE(window->page->isActive());
}

TEST_F(ControlsTest, DisabledControlConsumesTouches)
{
    open();
    const auto button = window->button;
    const Color normal = button->body()->color();
    finger.press(button->object());
    EXPECT_NE(button->body()->color(), normal);
    finger.release();
    EXPECT_EQ(button->body()->color(), normal);
    EXPECT_EQ(told(), "quality1(quality1) button(button, touched) ");

    button->setEnabled(false);
    const Color disabled = button->body()->color();
    EXPECT_NE(disabled, normal);
    // Both taps find their disabled target, yet no handler runs and the selection of the group
    // stays.
    finger.tap(button->object());
    window->quality[0]->setEnabled(false);
    finger.tap(window->quality[0]->object());
    EXPECT_EQ(told(), "");

    window->object()->setActive(false); // hiding and showing keeps the state
    window->object()->setActive(true);
    EXPECT_EQ(button->body()->color(), disabled);
    button->body()->setColor(Color::rgb(0xFF0000)); // the colour for the enabled state
    button->setEnabled(true);
    EXPECT_EQ(button->body()->color(), Color::rgb(0xFF0000));
    button->setColors(Color::rgb(0x00FF00));
    finger.press(button->object());
    EXPECT_EQ(button->body()->color(), Color::rgb(0x00FF00));
    finger.release();
}

TEST_F(ControlsTest, SlidersFollowTheTouchInSteps)
{
    open();
    told();
    const auto range = window->range;
    // Eleven steps make the values 0, 0.1, ... 1. Thus 0.52 becomes 0.5, and 0.48 falls on the
    // same step and sends nothing.
    range->setSteps(11);
    range->setValue(0.52f);
    EXPECT_EQ(told(), "range50(range) ");
    range->setValue(0.48f); // the same step
    EXPECT_EQ(told(), "");

    const float width = static_cast<float>(range->object()->get<Widget>()->width());
    // The press at the centre keeps 0.5. Moving by 0.11 of the width leads to 0.61, logged as
    // range60. The next move goes far beyond the end: the finger passes 90 on its way, and the
    // value stops at 100.
    finger.press(range->object());
    finger.moveBy({width * 0.11f, 0});
    finger.moveBy({width, 0});
    finger.release();
    EXPECT_EQ(told(), "range60(range, touched) range90(range, touched) range100(range, touched) ");
    // The position of the thumb counts from the centre of the slider, so the full value lies half
    // a width to the right.
    EXPECT_EQ(range->thumb->object()->position().x, width / 2);
}

TEST_F(ControlsTest, InputsFilterAndLimitText)
{
    open();
    told();
    const auto nick = window->nick;
    nick->characterLimit = 5;
    finger.tap(nick->object());
    EXPECT_TRUE(nick->isSelected());
    // The line break is dropped. Two characters, two units for the emoji and the 4 fill the limit
    // of five, so the 5 is refused.
    Finger::type("一二\n😀45"); // the emoji counts as two of the five units
    EXPECT_EQ(nick->text(), "一二😀4");
    // The caret goes before the 4, and Backspace removes the emoji as a whole. Delete at the start
    // then removes the first character, and the é is typed in its place.
    Finger::key(Key::Left);
    Finger::key(Key::Backspace);
    Finger::key(Key::Home);
    Finger::key(Key::Delete);
    Finger::type("é");
    EXPECT_EQ(nick->text(), "é二4");
    EXPECT_EQ(nick->label->text(), "é二4");
    Finger::key(Key::Enter);
    // Typing has logged nothing; the one event comes from Enter.
    EXPECT_EQ(told(), "name(nick) ");

    nick->kind = Input::Kind::Number;
    // A limit of 0 means no limit, on which the long text below relies.
    nick->characterLimit = 0;
    nick->setText("");
    // A minus is accepted only at the start and a point only once, so the second point, the x and
    // the last minus are dropped.
    Finger::type("-1.5.x2-");
    EXPECT_EQ(nick->text(), "-1.52");
    nick->kind = Input::Kind::Password;
    nick->setText("gâteau");
    // One dot per character, not per byte: the â has two bytes in UTF-8.
    EXPECT_EQ(nick->label->text(), "••••••");

    finger.tap(window->button->object());
    EXPECT_FALSE(nick->isSelected());
    Finger::type("7");
    EXPECT_EQ(nick->text(), "gâteau");

    // Long text scrolls to the caret.
    nick->kind = Input::Kind::Any;
    std::string text;
    for (int i = 0; i < 200; ++i) text += "word" + std::to_string(i) + " ";
    nick->setText(text);
    EXPECT_TRUE(nick->label->text().ends_with("word199 "));
    EXPECT_LE(nick->label->width(), nick->body()->width());
    nick->setSelected(true);
    Finger::key(Key::Home);
    EXPECT_TRUE(nick->label->text().starts_with("word0 "));
    // More than "word0 word1 " must be visible, so the view is filled and not just cut down to the
    // text around the caret.
    EXPECT_GT(nick->label->text().size(), 12u);
}

TEST_F(ControlsTest, PopupListsCloseOnSelectionAndOutside)
{
    open();
    told();
    const auto language = window->language;
    language->items = {"English", "繁體中文", "한국어"};
    // Finds an entry by its text, or returns null. The list must be open, because the object that
    // holds its buttons is dereferenced unchecked.
    auto item = [](const char* text) {
        for (const auto& button : Scenes::findObject("language list")->getAllBelow<Button>())
            if (button->label->text() == text) return button->object();
        return Ref<GameObject>();
    };
    finger.tap(language->object());
    finger.tap(item("한국어"));
    EXPECT_EQ(language->value(), "한국어");
    EXPECT_EQ(language->label->text(), "한국어");
    EXPECT_EQ(told(), "language(language, touched) ");
    EXPECT_FALSE(language->isOpen());

    finger.tap(language->object());
    finger.pressAt({0, 100}); // on the button behind the list
    finger.release();
    EXPECT_FALSE(language->isOpen());
    // The touch outside closes the list and is used up by that: the button at this position gets
    // no click.
    EXPECT_EQ(told(), "");
}
