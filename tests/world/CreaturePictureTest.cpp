/*
 * Checks that a creature's picture shows the last of several requests, fits into its camera's
 * view, and becomes empty for an unknown creature.
 */
#include "world/CreaturePicture.h"

#include "../features/Playing.h"
#include "engine/Animator.h"
#include "engine/Model.h"

#include <cmath>

class CreaturePictureTest : public Playing
{
protected:
    const Ref<GameObject> object = GameObject::createInactive("picture", NGUIManager::instance()->managerCamera);
    const Ref<CreaturePicture> picture = [this] {
        const auto made = Layouts::make("Gallery/Creatures.prefab", object);
        object->setActive(true);
        return made->getBelow<CreaturePicture>();
    }();

    std::string shownModel() const
    {
        const auto model = picture->place->getBelow<Skeleton>();
        return model ? model->object()->name : "";
    }
};

TEST_F(CreaturePictureTest, ShowsTheLastRequestedCreature)
{
    // Both requests come before the next frame. Exactly one child may remain, so the model of 3002
    // must neither stay nor arrive late.
    picture->Show(3002);
    picture->Show(3003);
    picture->SetDie(true);
    run(1);
    ASSERT_EQ(picture->place->childCount(), 1u);
    EXPECT_EQ(shownModel(), "wolf");
    EXPECT_EQ(picture->place->getBelow<Animator>()->state(), "Die");
    // Two opposite corners of the bounding box stand for the body. Both have to lie between the
    // left and the right edge of the picture.
    const auto body = picture->place->getBelow<Model>()->worldBounds();
    const float width = static_cast<float>(picture->camera->target->width());
    for (const Vec3 corner : {body.low, body.high}) {
        const auto pixel = picture->camera->toScreen(corner);
        ASSERT_TRUE(pixel);
        EXPECT_GE(pixel->x, 0);
        EXPECT_LE(pixel->x, width);
    }

    picture->Show(999'999);
    run(1);
    EXPECT_EQ(picture->place->childCount(), 0u);
}
