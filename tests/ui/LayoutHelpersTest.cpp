/*
 * Builds small trees of widgets under a fresh root and checks the helpers that arrange, resize and
 * fill them. Most tests change one input, run a frame and compare positions or sizes, since the
 * helpers do much of their work once per frame. Positions are measured at the centre of a box and
 * y grows upwards, so the rows of a table have negative values.
 */
#include "engine/Frame.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"
#include "ui/AutoSize.h"
#include "ui/RepositionTable.h"
#include "ui/TableAutoReposition.h"
#include "ui/UIListItem.h"
#include "ui/UIReposition.h"
#include "ui/UISpriteModify.h"
#include "ui/UIWidgetChain.h"

#include <gtest/gtest.h>

namespace
{
class LayoutHelpersTest : public testing::Test
{
protected:
    LayoutHelpersTest()
    {
        root = GameObject::create("root")->add<UIRoot>()->object();
        root->add<Panel>();
    }
    static Ref<Sprite> box(const Ref<GameObject>& parent, int width, int height)
    {
        const auto box = GameObject::create("box", parent)->add<Sprite>();
        box->setSize(width, height);
        return box;
    }
    Ref<GameObject> root;
};
} // namespace

TEST_F(LayoutHelpersTest, HiddenContentsAreLaidOutWhenShown)
{
    // A scroll view with a table of two boxes, one of which has the height of a text.
    const auto view = GameObject::create("view", root);
    view->add<Panel>()->setClips(true);
    const auto scroll = view->add<UIScrollView>();
    const auto whole = GameObject::create("whole", view)->add<Widget>();
    const auto reposition = whole->object()->add<UIReposition>();
    const auto table = GameObject::create("table", whole->object())->add<Table>();
    const auto first = box(table->object(), 100, 30), second = box(table->object(), 100, 40);
    // Placed outside the view, so its height can change while the contents of the view are hidden.
    const auto text = GameObject::create("text", root)->add<Widget>();
    const auto size = first->object()->add<AutoSize>();
    size->sprite = first;
    size->target = text;
    std::vector<Rect> done;
    reposition->onRepositionDone = [&](const Rect& bounds) { done.push_back(bounds); };
    Frame::run();

    // Hides the contents before the text grows and the layout is marked dirty, so both changes
    // have to wait for the next time it is shown.
    whole->object()->setActive(false);
    text->setHeight(300);
    reposition->bDirty = true;
    Frame::run();
    // Also shows that the first frame, in which nothing was marked dirty, did not report a layout.
    EXPECT_TRUE(done.empty());
    scroll->moveTo({0, 77});
    whole->object()->setActive(true);
    Frame::run();
    // The first box takes over the 300 of the text and the second keeps its 40. That puts the
    // second centre at -(300 + 40 / 2) = -320 and makes the whole 340 high.
    ASSERT_EQ(done.size(), 1u);
    EXPECT_EQ(first->height(), 300);
    EXPECT_EQ(second->object()->position().y, -320); // below the first, measured at its centre
    EXPECT_EQ(done[0].height(), 340);
    EXPECT_EQ(whole->height(), 340);
    EXPECT_NE(view->position().y, 77); // scrolled back to the start

    text->setHeight(50); // the box shrinks, too
    // A direct call works at once: the height is 50 + 40 = 90 before any frame has run, so the box
    // has been resized within the call too.
    reposition->Reposition();
    EXPECT_EQ(whole->height(), 90);
    Frame::run();
    // The direct call counts as one layout, and the following frame must not repeat it.
    EXPECT_EQ(done.size(), 2u);
}

TEST_F(LayoutHelpersTest, TablesCloseGapsOfHiddenRows)
{
    const auto table = GameObject::create("table", root)->add<Table>();
    const auto first = box(table->object(), 100, 40), second = box(table->object(), 100, 40);
    // Two different helpers do the same job here, each sitting on the row whose hiding it watches.
    first->object()->add<TableAutoReposition>()->uiTable = table;
    second->object()->add<RepositionTable>()->table = table;
    const auto last = box(table->object(), 100, 40);
    Frame::run();
    // The centre of the last row lies below two rows of 40 and half of its own, at -100. Each
    // hidden row moves it up by 40, to -60 and then -20.
    EXPECT_EQ(last->object()->position().y, -100);
    first->object()->setActive(false);
    Frame::run();
    EXPECT_EQ(last->object()->position().y, -60);
    second->object()->setActive(false);
    Frame::run();
    EXPECT_EQ(last->object()->position().y, -20);
}

TEST_F(LayoutHelpersTest, PointerLiesBetweenWidgetAndPoint)
{
    const auto chain = GameObject::create("chain", root)->add<UIWidgetChain>();
    chain->from = box(root, 100, 40);
    // The box reaches 50 to the sides and 20 up and down. The pointer starts at the point of the
    // box nearest to the target, and rate moves it from there to the target. For the target (150,
    // 120) the start is (50, 20), so a rate of 0.5 gives (100, 70). A target inside the box, such
    // as (10, 5), is its own nearest point.
    for (const auto& [point, rate, place] : {std::tuple(Vec3(150, 0), 0.0f, Vec3(50, 0)),
                                             {Vec3(150, 120), 0.5f, Vec3(100, 70)},
                                             {Vec3(150, 120), 1.0f, Vec3(150, 120)},
                                             {Vec3(10, 5), 0.0f, Vec3(10, 5)}})
    {
        chain->toWorldPosition = point;
        chain->rate = rate;
        chain->Reposition();
        EXPECT_EQ(chain->object()->worldPosition(), place);
    }
    // With no widget to start from, the pointer is switched off.
    chain->from = nullptr;
    chain->Reposition();
    EXPECT_FALSE(chain->object()->isOn());
}

TEST_F(LayoutHelpersTest, AnimatedValuesAreAppliedOnlyOnChange)
{
    const auto sprite = box(root, 100, 40);
    sprite->setColor(Color::rgb(0x204060));
    sprite->setFillAmount(0.5f);
    const auto modify = sprite->object()->add<UISpriteModify>();
    Frame::run();
    // Adding the component must not overwrite the colour that the sprite already has.
    EXPECT_EQ(sprite->color(), Color::rgb(0x204060));
    modify->m_Color = Color::rgb(0xFF0000);
    modify->m_FillAmount = 0.25f;
    Frame::run();
    EXPECT_EQ(sprite->color(), Color::rgb(0xFF0000));
    EXPECT_EQ(sprite->fillAmount(), 0.25f);
    // m_Color is still red but has not changed since the last frame, so the green must survive.
    // Applying the value in every frame would undo it.
    sprite->setColor(Color::rgb(0x00FF00)); // set by other code
    Frame::run();
    EXPECT_EQ(sprite->color(), Color::rgb(0x00FF00));
}

TEST_F(LayoutHelpersTest, SetsAndClearsTheTextsOfARow)
{
    const auto row = GameObject::create("row", root)->add<UIListItem>();
    for (int i = 0; i < 3; ++i) row->labels.push_back(GameObject::create("label", row->object())->add<Label>());
    // The row keeps its reference to the destroyed label, so SetData() has to cope with it both
    // before and after a frame.
    row->labels[1]->object()->destroy();
    row->SetData({"a", "b", "c"});
    Frame::run();
    // Two texts for three labels: the third must be emptied, or a reused row would still show "c".
    row->SetData({"d", "e"});
    EXPECT_EQ(row->labels[0]->text(), "d");
    EXPECT_EQ(row->labels[2]->text(), "");
}
