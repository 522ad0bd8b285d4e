/*
 * Places effects in a window and checks how long they stay, which depth they use and how a shaken
 * object moves. The layouts come from a function in the fixture, so that an effect that ends, one
 * that loops and one without particles are at hand. SetFx() only requests an effect, which appears
 * some frames later; the tests therefore run frames before they look at the children of the
 * window.
 */
#include "ui/UIFx.h"

#include "engine/ui/Panel.h"
#include "Windows.h"

class UIFxTest : public Windows
{
protected:
    UIFxTest()
    {
        // A name without a layout gives empty JSON, which stands for a missing effect.
        Layouts::setSource([](const std::string& path) {
            return path == "fx/5_ui/Once.json"   ? Json::parse(R"({"type": "ParticleSystem", "duration": 2})")
                   : path == "fx/5_ui/Loop.json" ? Json::parse(R"({"type": "ParticleSystem", "loop": true})")
                   : path == "fx/5_ui/Bare.json" ? Json::parse(R"({"active": false})")
                                                 : Json();
        });
        window = GameObject::create("window", windows->managerCamera);
        window->add<Panel>()->setDepth(5000);
    }
    /// Returns the names of the effects in the window.
    std::string placed() const
    {
        std::string names;
        for (const auto& child : window->children()) names += child->name + " ";
        return names;
    }

    Ref<GameObject> window;
    const Ref<UIFx> effects = UIFx::Inst();
};

TEST_F(UIFxTest, EffectEndsAfterItsDurationOrOnClear)
{
    for (const char* name : {"Once", "Loop", "Bare", "Missing"}) effects->SetFx(name, window, 0, false, 10, 20, 30);
    const auto closed = GameObject::create("closed", windows->managerCamera);
    effects->SetFx("Loop", closed);
    // The target disappears between the request and the moment the effect would be placed.
    closed->destroy();
    run(0.3f);
    // Missing adds nothing, and Bare is switched on although its layout is inactive.
    EXPECT_EQ(placed(), "Once(Clone) Loop(Clone) Bare(Clone) ");
    for (const auto& effect : window->children()) {
        EXPECT_EQ(effect->position(), Vec3(10, 20, 30));
        EXPECT_TRUE(effect->isActive());
    }
    // 1.8 seconds in total, still less than the 2 seconds of Once. The next 0.5 seconds pass its
    // end.
    run(1.5f);
    window->setActive(false); // a hidden effect continues
    EXPECT_EQ(placed(), "Once(Clone) Loop(Clone) Bare(Clone) ");
    run(0.5f);
    EXPECT_EQ(placed(), "Loop(Clone) Bare(Clone) ");
    effects->ClearUpgradeFx();
    run(0.1f);
    // Clearing removes the looping effect but not the one without a particle system.
    EXPECT_EQ(placed(), "Bare(Clone) ");
}

TEST_F(UIFxTest, EffectUsesTheRequestedDepth)
{
    effects->SetFx("Loop", window);
    run(0.3f);
    // Without a requested depth, the effect gets no panel of its own and is drawn by that of the
    // window.
    EXPECT_EQ(window->child(0)->getAbove<Panel>()->object(), window);

    effects->SetFx("Loop", window, 4999);
    effects->SetFx("Loop", window, 7, true);
    run(0.3f);
    EXPECT_EQ(window->child(1)->get<Panel>()->depth(), 4999);
    EXPECT_EQ(window->child(2)->get<Panel>()->depth(), 7);
    run(0.6f); // without the result window, the depth stays
    EXPECT_EQ(window->child(2)->get<Panel>()->depth(), 7);

    // With the fourth argument set, an effect later takes over the depth of the panel with this
    // name, found in the upgrade window.
    const auto result = GameObject::create("uiItemUpgradeResult", windows->GetUI(NGType::ItemUpgrade, true)->object());
    result->add<Panel>()->setDepth(123);
    effects->SetFx("Loop", window, 0, true);
    run(0.9f);
    EXPECT_EQ(window->child(3)->get<Panel>()->depth(), 123);
}

TEST_F(UIFxTest, ShakenWidgetReturnsToItsPosition)
{
    Time::setFrameStep(0.01);
    const Vec3 place(100, 50);
    window->setPosition(place);
    // Vertical shaking must not move the object sideways, whereas the other kind moves it in both
    // directions.
    for (const bool axisY : {true, false}) {
        effects->Shake(window, axisY);
        effects->Shake(window, axisY); // while it is displaced
        bool moved = false, sideways = false;
        for (int frame = 0; frame < 12; ++frame) {
            const Vec3 offset = window->position() - place;
            // The limit is 15 units; the small excess allows for rounding.
            EXPECT_LE(offset.length(), 15.01f);
            moved |= offset.y != 0;
            sideways |= offset.x != 0;
            Frame::run();
        }
        EXPECT_TRUE(moved);
        EXPECT_EQ(sideways, !axisY);
        for (int frame = 0; frame < 10; ++frame) Frame::run();
        // The second shake must not take the displaced position for the place to return to.
        EXPECT_EQ(window->position(), place);
    }
    effects->Shake(window, false);
    window->destroy();
    // The shake has to end quietly although its object is gone.
    for (int frame = 0; frame < 20; ++frame) Frame::run();
}
