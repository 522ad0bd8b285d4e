/*
 * Checks small components that switch objects, positions, events and clicks when their state or
 * the game's state changes. A test writes its layout as JSON, and make builds the objects from it.
 * The test then changes a value, activates or deactivates an object, or holds a button with a
 * simulated finger. What counts afterwards is which objects are on, where they are and which
 * callbacks have run, and in what order.
 */
#include "engine/ui/Finger.h"
#include "engine/ui/Sprite.h"
#include "player/GameData.h"
#include "ui/EventActive.h"
#include "ui/EventInAnimation.h"
#include "ui/SwitchActive.h"
#include "ui/SwitchPosition.h"
#include "ui/UIActiver.h"
#include "ui/UIButtonPress.h"
#include "ui/UIContentLimit.h"
#include "ui/UISwitch.h"
#include "Windows.h"

class SwitchesTest : public Windows
{
protected:
    // Answers a request for any layout name with the given JSON. The source is set anew before
    // each load, so the same path can stand for a different layout every time.
    Ref<GameObject> make(const std::string& layout)
    {
        Layouts::setSource([&](const std::string&) { return Json::parse(layout); });
        return Layouts::make("Test/Switches.prefab", windows->managerCamera);
    }
};

TEST_F(SwitchesTest, SwitchComponentsShowAndHideObjects)
{
    // The names of the visible objects are joined in the field shown: "ab" means that both are on,
    // as they are in the layout.
    struct Case
    {
        std::string component; // with `a` as its first list, and `b` as its second
        std::function<void(const Ref<GameObject>&)> action;
        std::string shown;
    };
    const auto nothing = [](const Ref<GameObject>&) {};
    const auto hide = [](const Ref<GameObject>& object) { object->setActive(false); };
    const auto set = [](bool value) {
        return [value](const Ref<GameObject>& object) { object->get<UISwitch>()->setValue(value); };
    };
    // The closing brace of the component is left out here and in the strings below, so that a case
    // can append more fields. The call of make adds it.
    const std::string isSwitch = R"("UISwitch": {"m_On": ["a"], "m_Off": ["b"])";
    const std::string isActive = R"("SwitchActive": {"listActivate": ["a"], "listDeactivate": ["b"])";
    const std::string activer = R"("UIActiver": {"active_list": ["a"], "inactive_list": ["b"])";
    // Entries for other platforms hide their objects, even those that the entry for the running
    // platform shows. In the last case Standalone lists a and b, but iPhone lists a too, so only b
    // remains.
    const std::string platforms = R"("UIPlatformActivate": {"m_Platforms": [)";
    for (const Case& c : {Case{isSwitch, nothing, "b"},
                          {isSwitch + R"(, "value": true)", nothing, "a"},
                          {isSwitch, set(true), "a"},
                          {R"("UISwitch": {"m_On": ["a"])", set(true), "ab"},
                          {isActive, nothing, "a"},
                          {isActive, hide, "b"},
                          {activer, nothing, "a"},
                          {activer, hide, "a"},
                          {activer + R"(, "triggerDisable": true)", hide, "b"},
                          {activer + R"(, "triggerEnable": false)", nothing, "ab"},
                          {platforms + R"({"platform": "Standalone", "activaObjects": ["a"]},
                                          {"platform": "Android", "activaObjects": ["b"]}])",
                           nothing, "a"},
                          {platforms + R"({"platform": "Standalone", "activaObjects": ["a", "b"]},
                                          {"platform": "iPhone", "activaObjects": ["a"]}])",
                           nothing, "b"}})
    {
        const auto object =
            make(R"({"children": {"switch": {"components": {)" + c.component + R"(}}}, "a": {}, "b": {}}})");
        // Lets the components start and apply their first state before the action.
        run(0.1f);
        c.action(object->find("switch"));
        std::string shown;
        for (const char* name : {"a", "b"}) shown += object->find(name)->isOn() ? name : "";
        EXPECT_EQ(shown, c.shown) << c.component;
        object->destroy();
    }
}

TEST_F(SwitchesTest, SettingTheSameValueChangesNothing)
{
    const auto object = make(R"({"components": {"UISwitch": {"m_On": ["a"], "value": true}}, "children": {"a": {}}})");
    run(0.1f);
    // Hidden behind the switch's back: if setValue applied an unchanged value again, this object
    // would reappear.
    object->find("a")->setActive(false);
    object->get<UISwitch>()->setValue(true);
    EXPECT_FALSE(object->find("a")->isOn());
}

TEST_F(SwitchesTest, SwitchStoresAPositionForEachState)
{
    const auto object = make(R"({"children": {"a": {"position": [5, 6]}, "switch": {"components":
        {"SwitchPosition": {"enablePosition": [1, 2], "target": "a"}}}}})");
    const auto target = object->find("a"), own = object->find("switch");
    EXPECT_EQ(target->position(), Vec3(1, 2));
    target->setPosition({7, 8});
    // Stores the target's current position, {7, 8}. The target is then moved away, so finding it
    // there again shows that deactivating the switch has put it back.
    own->get<SwitchPosition>()->SetDisablePosition();
    target->setPosition({});
    own->setActive(false);
    EXPECT_EQ(target->position(), Vec3(7, 8));
}

TEST_F(SwitchesTest, EventsReachTheirActions)
{
    // The object starts inactive, so that the handler can be added before the first activation.
    const auto object = make(R"({"components": {"EventActive": {}, "EventInAnimation": {}}, "active": false})");
    std::string told;
    object->get<EventActive>()->onAction.add([&] { told += "shown "; });
    object->setActive(true);
    object->get<EventActive>()->Execute();
    EXPECT_EQ(told, "shown shown ");

    const auto cues = object->get<EventInAnimation>();
    cues->SetEvent(1, [&] { told = "replaced"; });
    cues->SetEvent(1, [&] {
        told += "first ";
        cues->SetEvent(1, [&] { told += "next "; });
    });
    // Id 2 has no event and is ignored. An event runs once and must be removed before its call:
    // the first one sets its successor under the same id, which would otherwise be lost. The last
    // call finds nothing.
    for (const int id : {2, 1, 1, 1}) cues->ExcuteEvent(id);
    EXPECT_EQ(told, "shown shown first next ");
}

TEST_F(SwitchesTest, HeldButtonRepeatsItsClick)
{
    const auto button = make(R"({"type": "Button", "components": {"UIButtonPress": {}}})")->get<Button>();
    int clicks = 0;
    button->onClick.add([&] { ++clicks; });
    run(0.1f);
    // Counts only the clicks that happen during the action, as the counter starts again from 0.
    auto clicksWhile = [&](auto action) {
        clicks = 0;
        action();
        return clicks;
    };
    // A fixed step makes the number of repeated clicks the same in each run.
    Time::setFrameStep(0.05);
    Finger finger;
    finger.press(button->object());
    EXPECT_EQ(clicksWhile([] { run(1.8f); }), 4); // within 0.9 seconds
    // After a repetition, letting go must not add another click. A tap of 0.6 seconds is still too
    // short to repeat and gives a single one.
    EXPECT_EQ(clicksWhile([&] { finger.release(); }), 0);
    EXPECT_EQ(clicksWhile([] { run(2); }), 0);
    for (const float seconds : {0.2f, 0.6f}) // short and long taps
        EXPECT_EQ(clicksWhile([&] {
                      finger.press(button->object());
                      run(seconds);
                      finger.release();
                  }),
                  1)
            << seconds;

    finger.press(button->object());
    // Moving the finger away before the first repetition cancels the hold, so no click comes at
    // all.
    finger.moveBy({20, 0});
    EXPECT_EQ(clicksWhile([] { run(2); }), 0);
    finger.release();

    // Disabling the button ends the repetition.
    button->onClick.add([&] { button->setEnabled(false); });
    finger.press(button->object());
    EXPECT_EQ(clicksWhile([] { run(2); }), 1);
    finger.release();
}

TEST_F(SwitchesTest, ContentIsCoveredUntilItsServiceStep)
{
    makeAndOpen("[tb_mobile_content_limit]\ndwID | dwServiceStep\n7 | 3\n");
    struct Case
    {
        int id, step;
        bool hides;
        std::string shown;
    };
    // Content opens once the step reaches the one in its row, so with 3 required, 2 is covered and
    // 3 is open. The flag hides only decides whether covered content stays visible. An id without
    // a row is open even at step 0, while -1 is covered even at step 9.
    for (const Case& c : {Case{7, 2, true, "cover"},
                          {7, 2, false, "cover content"},
                          {7, 3, true, "content"},
                          {8, 0, true, "content"}, // no such row
                          {-1, 9, true, "cover"}})
    {
        // Set before the layout is made, because the result is read right afterwards without
        // running a frame.
        GameData::Inst()->dwServiceStep = c.step;
        const auto object =
            make(R"({"type": "Sprite", "components": {"UIContentLimit": {"ContentLimitID": )" + std::to_string(c.id) +
                 R"(, "unvisibleContent": )" + (c.hides ? "true" : "false") + R"(}}, "children": {"content": {}}})");
        // The layout does not contain goBlockLimit; the component adds it.
        const bool cover = object->find("goBlockLimit")->isOn(), content = object->find("content")->isOn();
        EXPECT_EQ(std::string(cover ? "cover" : "") + (cover && content ? " " : "") + (content ? "content" : ""),
                  c.shown);
        EXPECT_EQ(object->get<Sprite>()->isEnabled(), content);
    }
}
