/*
 * Keeps the list of active models and works out their mesh, size and bounds.
 */
#include "engine/Model.h"

#include "engine/LayoutBuilder.h"
#include "engine/ModelFile.h"
#include "engine/Skeleton.h"
#include "engine/Time.h"

namespace
{
COMPONENT(Model)

constinit std::vector<Model*> models;

// Takes all eight corners, since a rotation can make any of them the outermost. Bits 1, 2 and 4
// choose high x, y and z: corner 5 is high x, low y, high z.
Box toWorld(const GameObject& space, const Box& box)
{
    const Vec3 first = space.toWorld(box.low);
    Box bounds{first, first};
    for (int corner = 1; corner < 8; ++corner)
        bounds = bounds.with(space.toWorld({corner & 1 ? box.high.x : box.low.x, corner & 2 ? box.high.y : box.low.y,
                                            corner & 4 ? box.high.z : box.low.z}));
    return bounds;
}
} // namespace

const std::vector<Model*>& Model::all() { return models; }

// A given mesh determines the size; without one, the size determines the box.
void Model::created()
{
    if (mesh) return setMesh(mesh);
    mesh = boxMesh(size, Color::rgb(0x8C8278));
}

void Model::setMesh(Held<Mesh> newMesh)
{
    mesh = std::move(newMesh);
    if (mesh) size = mesh->bounds().size();
}

void Model::enabled() { models.push_back(this); }
void Model::disabled() { std::erase(models, this); }

// Remembers the skeleton it finds, which worldBounds then uses without searching itself.
Ref<Skeleton> Model::bentBy()
{
    if (!mesh || !mesh->skin) return nullptr;
    if (!skeleton) skeleton = object()->getAbove<Skeleton>();
    return skeleton;
}

Box Model::worldBounds() const
{
    const Ref<GameObject> space = mesh && mesh->skin && skeleton ? skeleton->object() : object();
    const Box box = mesh ? mesh->bounds() : Box{{-size.x / 2, 0, -size.z / 2}, {size.x / 2, size.y, size.z / 2}};
    return toWorld(*space, box);
}

Box Model::worldReach()
{
    const Ref<Skeleton> bends = bentBy();
    return bends ? toWorld(*bends->object(), bends->reach(mesh->bounds())) : worldBounds();
}

// Zero means never drawn. In frame 10, a model seen in frame 9 or 10 counts, one seen in 8 does
// not.
bool Model::isOnScreen() const { return seen_ > 0 && seen_ + 1 >= Time::frame(); }
