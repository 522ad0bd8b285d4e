/*
 * Runs and renders frames with a river before and then behind the camera, to show that its texture
 * scrolls only while it is seen.
 */
#include "world/effects/UVScroll.h"

#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/Model.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

TEST(UVScroll, TextureScrollsOnlyWhileVisible)
{
    Time::setFrameStep(0.1);
    const auto camera = GameObject::create("eye")->add<Camera>();
    camera->isMain = true;
    const auto river = GameObject::create("river");
    river->setPosition({0, 0, 10});
    const auto model = river->add<Model>();
    river->add<UVScroll>()->uvAnimationRate = {1, -0.5f};
    auto play = [&](int frames) {
        while (frames-- > 0) {
            Frame::run();
            camera->render();
        }
    };
    play(5); // visible from the second frame on
    // Four of the five frames count, which are 0.4 seconds: 1 * 0.4 and -0.5 * 0.4.
    EXPECT_NEAR(model->look.part.x0, 0.4f, 0.001);
    EXPECT_NEAR(model->look.part.y0, -0.2f, 0.001);
    EXPECT_NEAR(model->look.part.width(), 1, 0.001);
    river->setPosition({0, 0, -10});
    // Lets the change of visibility take effect before the offset is noted.
    play(3);
    const float left = model->look.part.x0;
    play(5);
    EXPECT_EQ(model->look.part.x0, left);
}
