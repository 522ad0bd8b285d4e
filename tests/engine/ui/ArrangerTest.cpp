#include "engine/ui/Finger.h"

#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/PopupList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"

#include <gtest/gtest.h>

namespace
{
class Row : public Component
{
public:
    Opt<Label> labelName;
    Ref<Sprite> spriteIcon;
    Ref<Button> btnTake;
    LAYOUT_FIELDS(labelName, spriteIcon, btnTake)
};

class Details : public Component
{
public:
    std::array<Ref<Toggle>, 7> togglePlayerFilter;
    Opt<Label> labelAutoPotionHP;
    std::array<Ref<Sprite>, 9> spriteStones;
    Ref<Input> inputCoupon;
    Ref<GameObject> goReady;
    LAYOUT_FIELDS(togglePlayerFilter, labelAutoPotionHP, spriteStones, inputCoupon, goReady)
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

    LAYOUT_FIELDS(btnClose, slider, popupList, details, baseRow, scrollView, uiTable)
    LAYOUT_HANDLERS(On(btnClose, OnClose), OnSort, OnClear)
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
        Layouts::setSource(
            [file](const std::string& path) { return path == "test/InterBag.json" ? Json::parse(file) : Json(); });
        const auto window = Layouts::make("test/InterBag.prefab", UIRoot::find()->object())->get<InterBag>();
        for (const auto& table : window->uiTable)
            for (int i = 0; table && i < 8; ++i) window->baseRow.copy(table->object());
        for (const auto& table : window->uiTable)
            if (table) table->repositionLater();
        Frame::run();
        Frame::run();
        return window;
    }
    Finger finger;
};
} // namespace

TEST_F(ArrangerTest, AWindowWithoutALayoutFileCanBeUsed)
{
    const auto window = open("null");
    // A finger reaches every control, which also means that none lies on another.
    size_t reached = 0;
    for (const auto& control : window->object()->getAllBelow<Component>())
        if (control.as<Control>() || control.as<Slider>()) {
            finger.press(control->object());
            finger.release();
            if (const auto list = control.as<PopupList>()) list->close();
            ++reached;
        }
    EXPECT_EQ(reached, 3u + 2 + 1 + 5 * 8 + 2 * 8 + 3); // the last three are scroll bars
    EXPECT_EQ(window->did, "close sort clear ");

    // Texts, pictures and bars do not lie on one another either.
    std::vector<Ref<Widget>> parts;
    for (const auto& widget : window->object()->getAllBelow<Widget>())
        if (widget.as<Label>() || widget->object()->name.starts_with("sprite")) parts.push_back(widget);
    for (size_t i = 0; i < parts.size(); ++i)
        for (size_t j = 0; j < i; ++j) {
            auto rect = [](const Ref<Widget>& widget) {
                const auto corners = widget->worldCorners();
                return Rect{corners[0].x, corners[0].y, corners[2].x, corners[2].y};
            };
            const bool overlap = !rect(parts[i]).common(rect(parts[j])).empty();
            EXPECT_FALSE(overlap && parts[i]->panel() == parts[j]->panel())
                << parts[i]->object()->name << " lies on " << parts[j]->object()->name;
        }
    std::set<std::string> texts;
    for (const auto& label : window->object()->getAllBelow<Label>()) texts.insert(label->text());
    for (const char* text : {"Bag", "Close", "Sort", "Details 3", "Player filter", "7", "Auto potion HP", "Stones",
                             "Coupon", "Ready", "Take"})
        EXPECT_TRUE(texts.contains(text)) << text;
    EXPECT_EQ(window->uiTable[0]->object()->getAbove<UIScrollView>(), window->scrollView);
    EXPECT_NE(window->uiTable[1]->object()->getAbove<UIScrollView>(), window->scrollView);
}

TEST_F(ArrangerTest, WhatALayoutFilePlacesStaysThere)
{
    const auto window = open(R"({
        "btnClose": {"position": [500, 200], "width": 60, "height": 50, "text": "X", "on": {"onClick": "OnSort"}},
        "details": [{"position": [0, 100], "labelAutoPotionHP": {"text": "9"}}, null, null, null, null],
        "slider": [null, null], "popupList": null, "uiTable": [null, null], "scrollView": null
    })");
    EXPECT_EQ(window->btnClose->object()->position(), Vec3(500, 200));
    EXPECT_EQ(window->btnClose->body()->width(), 60);
    EXPECT_EQ(window->btnClose->label->text(), "X");
    EXPECT_EQ(window->details[0]->object()->position(), Vec3(0, 100));
    EXPECT_FALSE(window->object()->find("OnSort")); // the close button does it
    const auto clear = window->object()->find("OnClear");
    EXPECT_LT(widgetBounds(nullptr, clear)->y1, widgetBounds(nullptr, window->details[0]->object())->y0);
    finger.tap(clear);
    finger.tap(window->btnClose->object());
    EXPECT_EQ(window->did, "clear sort close ");
}
