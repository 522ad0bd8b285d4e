/*
 * Checks how ability values are shown in rows, toggles and the star-shaped chart. A small page
 * built from a prefab supplies the row and the toggle, while the chart is created directly and its
 * vertices are read back from fill. The row keeps the value it shows, so later comparisons depend
 * on the calls before them, and the toggle and the animated chart need frames to run before their
 * results can be seen.
 */
#include "net/protocol/Enums.h"
#include "ui/NameToggle.h"
#include "ui/NameValue.h"
#include "ui/TweenStarSprite.h"
#include "ui/UIStarSprite.h"
#include "Windows.h"

namespace
{
class AbilityPage : public Component
{
public:
    Ref<NameValue> row;
    Ref<NameToggle> toggle;
    LAYOUT_FIELDS(row, toggle)
};
TEMPLATE("test/AbilityPage.prefab", AbilityPage)

struct Chart : UIStarSprite
{
    using UIStarSprite::fill;
};
} // namespace

class AbilityRowsTest : public Windows
{
protected:
    AbilityRowsTest()
    {
        // The tables are opened before the page is built. The single text row is there just to
        // have a table.
        makeAndOpen("[tb_mobile_string]\ndwIndex | szText\n1 | nothing\n");
        page = Layouts::make("test/AbilityPage.prefab", windows->managerCamera)->get<AbilityPage>();
    }
    Ref<AbilityPage> page;
};

TEST_F(AbilityRowsTest, ShowsValuesAndTheirDifferences)
{
    const Ref<NameValue> row = page->row;
    const int32_t power = +eABILITY::BATTLE_POWER;
    row->SetAbility(power, 12'345);
    EXPECT_EQ(row->labelValue->text(), "12,345");
    // A second value turns the label into a range.
    row->SetAbility(power, 12'345, 20'000);
    EXPECT_EQ(row->labelValue->text(), "12,345~20,000");

    // Ability 0 is shown as a whole number, so 12.7 becomes 12, while ability 16 keeps its
    // decimal.
    row->SetAbilityAdd(0, 100, 12.7f);
    EXPECT_EQ(row->labelValue->text() + row->labelAdd->text(), "100(12)");
    row->SetAbilityAdd(16, 100, 1.5f);
    EXPECT_EQ(row->labelAdd->text(), "(1.5)");

    // The row now stands at 100 + 20 = 120, which the changes below are measured against.
    row->SetAbilityAdd(0, 100, 20);
    // With the flag set, the given value is the earlier one: 120 - 130 = -10. Without it the
    // direction turns round: 130 - 120 = +10. The row for ability 1 leaves the label alone and so
    // expects the text of the row before it, which makes the order matter. An equal value empties
    // the label.
    const std::tuple<int32_t, float, bool, const char*> changes[] = {
        {0, 100, true, "[6BDF55]▲+20"},
        {0, 130, true, "[DF6B55]▼-10"},
        {0, 130, false, "[6BDF55]▲+10"},
        {1, 5, true, "[6BDF55]▲+10"}, // another ability than the displayed one
        {0, 120, true, ""},
    };
    for (const auto& [type, before, beforeBase, expected] : changes) {
        row->SetVariation(type, before, beforeBase);
        EXPECT_EQ(row->labelVariation->text(), expected) << type << " " << before;
    }
    row->SetAbility(0, 100); // clears the addition
    // Had the 20 been kept, the row would stand at 120 and differ from 100.
    EXPECT_FALSE(row->IsVariation(0, 100));
}

TEST_F(AbilityRowsTest, NameToggleReportsSelectionAfterAFrame)
{
    int told = 0;
    page->toggle->actionChange = [&](const Ref<NameToggle>&) { ++told; };
    // Setting the data, even twice, must not count as a selection.
    page->toggle->SetData("One", false);
    page->toggle->SetData("One", false);
    page->toggle->toggle->setValue(true);
    EXPECT_EQ(told, 0);
    run(0.2f);
    // The selection is told once, after frames have run. Switching the toggle off below adds
    // nothing.
    EXPECT_EQ(told, 1);
    page->toggle->toggle->setValue(false);
    run(0.2f);
    EXPECT_EQ(told, 1);
}

TEST_F(AbilityRowsTest, RadarChartHasACornerForEachValue)
{
    // Chart makes fill public, so the geometry can be read without drawing it.
    const auto chart = GameObject::create("chart", windows->managerCamera)->add<Chart>();
    chart->setSize(100, 100);
    const auto corners = [&](std::vector<float> values) {
        chart->SetValue(values);
        Geometry geometry;
        chart->fill(geometry);
        std::vector<Vec2> places;
        for (const Vertex& vertex : geometry.vertices) places.push_back(vertex.position);
        return places;
    };
    // Two values span no area, so nothing is drawn.
    EXPECT_EQ(corners({1, 1}).size(), 0u);
    const auto four = corners({1, 1, 1, 1}), five = corners({1, 0.5f, 7, -1, 1});
    // Each quad covers two steps around the centre. Four values need two quads; five need three,
    // of which the last repeats its closing corner, as places 10 and 11 show.
    ASSERT_EQ(four.size(), 8u);
    ASSERT_EQ(five.size(), 12u);
    const auto expectAt = [](Vec2 place, float x, float y) {
        EXPECT_NEAR(place.x, x, 0.01f);
        EXPECT_NEAR(place.y, y, 0.01f);
    };
    expectAt(four[1], 35.355f, 35.355f); // half a step clockwise from the top
    expectAt(four[2], 35.355f, -35.355f);
    expectAt(four[7], 35.355f, 35.355f);
    expectAt(five[1], 0, 50);
    // The radius is half of 100. The second of five corners lies 72 degrees clockwise from the
    // top, and its value 0.5 gives 25 * sin 72 = 23.776 and 25 * cos 72 = 7.725.
    expectAt(five[2], 23.776f, 7.725f);
    expectAt(five[3], 29.389f, -40.451f); // limited to 1
    expectAt(five[6], 0, 0);              // limited to 0
    expectAt(five[10], 0, 50);
    expectAt(five[11], 0, 50);

    // With a tween, the chart changes gradually from the previous values.
    const auto tween = chart->object()->add<TweenStarSprite>();
    chart->SetValue(std::vector<float>{0, 0, 0, 0, 0});
    EXPECT_EQ(chart->NormalizedValue[0], 1);
    run(0.5f);
    EXPECT_GT(chart->NormalizedValue[0], 0.1f);
    EXPECT_LT(chart->NormalizedValue[0], 0.9f);
    run(1);
    EXPECT_EQ(chart->NormalizedValue[0], 0);
}
