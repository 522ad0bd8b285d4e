/*
 * Renders a creature's model with its own camera into a texture and shows that texture as the
 * picture. Show() looks up the model and loads it asynchronously; Arrived() then builds the
 * creature and ends with SetDie(), which also places the camera through LookAt(). The id, the dead
 * flag and the current creature are kept between these calls, so that SetDie() may come before or
 * after the model.
 */
#include "world/CreaturePicture.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/TagManager.h"
#include "engine/Animator.h"
#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableManager.h"
#include "world/effects/AniEventTrigger.h"
#include "world/RenderTextureMng.h"

#include <cmath>

LAYOUT_COMPILED_HERE(CreaturePicture)

namespace
{
PART("UI/Parts/CreaturePicture.json", CreaturePicture)
}

void CreaturePicture::created()
{
    // Keeps the creatures of several pictures out of sight of each other.
    static int32_t count = 0;
    constexpr int32_t places = 30, apart = 3000;
    const Ref<GameObject> stage = place->parent();
    // The first picture stays at its height, the second goes 3000 lower, and the 31st is at the
    // height of the first again.
    stage->setPosition(stage->position() - Vec3(0, static_cast<float>(count++ % places * apart), 0));

    constexpr int fine = 2; // supersampling factor, for smooth edges
    camera->target =
        RenderTextureMng::Inst()->CreateRenderTexture(fine * width(), fine * height(), 16, RenderTextureFormat::ARGB32);
    setPicture(camera->target);
}

void CreaturePicture::Show(int32_t creatureID)
{
    if (creatureID == creatureID_) return;
    // Stored before the row is looked up, so a late model for the previous id is refused even if
    // the new id is unknown.
    creatureID_ = creatureID;
    if (const auto old = std::exchange(creature_, nullptr)) old->destroy();
    const _TABLE_CREATURE* const row = TableManager::instance()->mTableCreature.Find(creatureID);
    if (!row) return;
    const auto arrived = [this, creatureID](const Held<ObjectTemplate>& look) {
        // Ids may change during loading. After A, B, the model of A no longer matches; after A, B,
        // A, two loads of A may arrive, and the second finds a creature already there.
        if (look && creatureID == creatureID_ && !creature_) Arrived(*look);
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(row->szMonsterLook + ".prefab", {this, arrived});
}

void CreaturePicture::Arrived(const ObjectTemplate& look)
{
    creature_ = look.make(place);
    creature_->tag = TagManager::NPC;
    for (const auto& part : creature_->getAllBelow<Component>(true)) part->object()->layer = LayerManager::Entity;
    creature_->layer = LayerManager::Entity;
    creature_->setPosition({});
    creature_->setRotation({});
    creature_->getOrAdd<AniEventTrigger>();
    SetDie(isDead_);
}

/// Places the camera in front of the creature, slightly aside and above, so that all of it is visible.
void CreaturePicture::LookAt(GameObject& creature)
{
    const Quat turn = Quat::euler({8, 150, 0});
    std::optional<Box> bounds; // in camera coordinates
    for (const auto& model : creature.getAllBelow<Model>(true)) {
        if (!model->mesh) continue;
        // The bounds of a mesh bent by a skeleton are converted from the space of the skeleton's
        // object, not of the model's.
        const Ref<Skeleton> skeleton = model->bentBy();
        const Ref<GameObject> space = skeleton ? skeleton->object() : model->object();
        const Box box = model->mesh->bounds();
        for (int corner = 0; corner < 8; ++corner) {
            // Each bit of `corner` selects one axis: 5 is binary 101 and gives high x, low y, high
            // z.
            const Vec3 point(corner & 1 ? box.high.x : box.low.x, corner & 2 ? box.high.y : box.low.y,
                             corner & 4 ? box.high.z : box.low.z);
            // Undoing the camera's rotation makes x and y the axes of the picture and z the depth,
            // so the box has the size that the camera sees.
            const Vec3 seen = turn.inverse() * space->toSpaceOf(place.get(), point);
            bounds = bounds ? bounds->with(seen) : Box{seen, seen};
        }
    }
    if (!bounds) return;
    const Vec3 half = bounds->size() * 0.5f;
    // The factor is pi / 360: it halves the angle and converts degrees to radians. An angle of 60
    // gives tan(30°) = 0.577.
    const float high = std::tan(camera->angle * 0.00872664626f), wide = high * aspectRatio();
    // Margin for arms and weapons. A dead creature is wider, and lies on the ground.
    const float living = 1.08f, room = isDead_ ? 1.35f : living;
    // The larger distance wins, so that both height and width fit. With a half size of 0.6, 1, 0.5
    // and `high` 0.5, `wide` 0.4, a living creature gives 0.5 + 1.08 * max(2, 1.5) = 2.66.
    const float away = half.z + room * std::max(half.y / high, half.x / wide);
    // 0 for a living creature. For a dead one, 1.35 / 1.08 - 1 = 0.25, so the camera rises by a
    // quarter of the half height.
    const float higher = half.y * (room / living - 1);
    camera->object()->setRotation(turn);
    camera->object()->setPosition(turn * (bounds->centre() + Vec3(0, higher, -away)));
}

void CreaturePicture::SetDie(bool die)
{
    isDead_ = die;
    if (!creature_) return;
    // The margin depends on the dead flag, so the camera is placed again at each change.
    LookAt(*creature_);
    if (const auto animator = creature_->getBelow<Animator>(true)) animator->set("Die", die);
}
