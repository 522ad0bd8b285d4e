/*
 * Mirrors the enabled colliders in a Bullet collision world, and uses it for rays, sphere queries
 * and triggers. World owns one Body per registered collider: meshes in `resting`, which stay as
 * they were placed, and the others in `moving`. A moved object does not update Bullet at once;
 * cast(), touching() and meetAll() first call World::follow(), which applies the changes on the
 * layers they need. meetAll() is joined to the Collisions phase of the frame. It compares the
 * touching pairs with those of its last run, and tells the components on both sides what has
 * changed.
 */
#include "engine/Physics.h"

#include "engine/ContentLimits.h"
#include "engine/Frame.h"
#include "engine/Guard.h"
#include "engine/LayoutBuilder.h"

#include <btBulletCollisionCommon.h>
#include <set>

namespace
{
COMPONENT(BoxCollider)
COMPONENT(SphereCollider)
COMPONENT(CapsuleCollider)
COMPONENT(MeshCollider)

const bool joinedCollisions = (Frame::join(Frame::Phase::Collisions, Action(Physics::meetAll)), true);

btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
Vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

constexpr float longestRay = 10'000; // metres: a longer ray loses its precision
} // namespace

/// Representation of a collider in the Bullet physics library.
struct Collider::Body
{
    const Ref<Collider> collider;
    const GameObject& at; // the collider's object, without reference counting: each ray visits all bodies
    // Bullet stores only a plain pointer to the shape, so the body has to keep it alive.
    std::unique_ptr<btCollisionShape> shape;
    btCollisionObject object;
    size_t index = 0; // index in World::moving

    // State from which the shape was built, to detect changes.
    Form form;
    Vec3 center, scale;
    uint64_t placeVersion = 0;

    explicit Body(Collider* collider) : collider(collider), at(*collider->object()) {}

    // Relies on the user pointer that World::add() sets, so it works only for objects that were
    // registered there.
    static const Body& of(const btCollisionObject* object) { return *static_cast<Body*>(object->getUserPointer()); }
    static const Body& of(const btBroadphaseProxy* proxy)
    {
        return of(static_cast<const btCollisionObject*>(proxy->m_clientObject));
    }
    bool isMesh() const { return shape->isConcave(); }
    int layer() const { return at.layer; }

    // A Bullet transform has no scale: this sets only rotation and position, and the scale goes
    // into the shape.
    void place()
    {
        const Quat turn = at.worldRotation();
        object.setWorldTransform(btTransform({turn.x, turn.y, turn.z, turn.w}, toBullet(at.toWorld(collider->center))));
    }
    /// Applies changes of the collider and its object to Bullet. False if there are none.
    bool follow()
    {
        const uint64_t now = at.placeVersion();
        const Form newForm = collider->form();
        if (now == placeVersion && newForm == form && collider->center == center) return false;
        placeVersion = now;
        center = collider->center;
        const Vec3 newScale = at.worldScale();
        // A new shape is needed only at the first call or when form or scale differ. A mere move
        // keeps the shape and only sets the transform.
        if (!shape || newForm != form || newScale != scale) {
            form = newForm;
            scale = newScale;
            // A mirrored object has a negative scale, but Bullet needs positive sizes.
            const Vec3 size(std::abs(form.size.x * scale.x), std::abs(form.size.y * scale.y),
                            std::abs(form.size.z * scale.z));
            std::unique_ptr<btCollisionShape> newShape;
            if (!form.isRound)
                newShape = std::make_unique<btBoxShape>(toBullet(size * 0.5f));
            else if (const float width = std::max(size.x, size.z); size.y > width)
                newShape = std::make_unique<btCapsuleShape>(width / 2, size.y - width);
            else
                newShape = std::make_unique<btSphereShape>(width / 2);
            // The object gets the new shape before the assignment below frees the old one, so it
            // never points to a deleted shape.
            object.setCollisionShape(newShape.get());
            shape = std::move(newShape);
        }
        place();
        return true;
    }
};

/// A pair of touching colliders.
struct Physics::Meeting
{
    // Kept with the smaller reference first, so that a pair is equal to itself whichever collider
    // was found first.
    Ref<Collider> first, second;
    friend auto operator<=>(const Meeting&, const Meeting&) = default;
};

struct Physics::World
{
    // The order of these members matters: the collision world uses the dispatcher and the broad
    // phase, so they must be constructed before it and destroyed after it.
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btNullPairCache noPairs; // no broad phase for pairs: only the few triggers search for contacts
    btDbvtBroadphase broadphase{&noPairs};
    btCollisionWorld bullet{&dispatcher, &broadphase, &configuration};

    // Bullet and the colliders keep pointers to the bodies, so each is allocated separately and
    // keeps its address when a list grows or is reordered.
    std::vector<std::unique_ptr<Collider::Body>> moving, resting;
    std::set<Meeting> meetings;
    std::array<uint32_t, 32> apart{}; // for each layer, a mask of the layers that it does not meet

    // Otherwise Bullet would look for overlapping pairs whenever a body is added or moved, work
    // whose results noPairs discards.
    World() { broadphase.m_deferedcollide = true; }

    void add(std::unique_ptr<Collider::Body> body)
    {
        // The ray and contact callbacks get from Bullet's object to the body through this pointer.
        // The body must already have its shape, from which Bullet computes the bounds and isMesh()
        // picks the list.
        body->object.setUserPointer(body.get());
        bullet.addCollisionObject(&body->object);
        auto& list = body->isMesh() ? resting : moving;
        body->index = list.size();
        list.push_back(std::move(body));
    }
    void remove(Collider::Body& body)
    {
        bullet.removeCollisionObject(&body.object);
        auto& list = body.isMesh() ? resting : moving;
        const size_t index = body.index;
        // Fills the gap with the last body instead of moving all later ones. Removing A from A, B,
        // C gives C index 0 and leaves C, B. pop_back() destroys the body, so `body` is invalid
        // afterwards.
        list.back()->index = index;
        std::swap(list[index], list.back());
        list.pop_back();
    }
    /// Applies changes of the colliders on `layers` to Bullet. Mesh colliders are ignored, because they are static.
    void follow(int layers)
    {
        // The layer is tested first, so changes on other layers stay unapplied until a query asks
        // for them.
        for (const auto& body : moving)
            if (layers >> body->layer() & 1 && body->follow()) bullet.updateSingleAabb(&body->object);
    }
    struct Hits;
    std::vector<RayHit> cast(Hits hits);
};

/// Returns the collision world. Never destroyed: colliders of the last scene may outlive static objects.
Physics::World& Physics::world()
{
    static World& world = *new World;
    return world;
}

// ---- Registration of colliders

void Collider::enabled()
{
    auto body = std::make_unique<Body>(this);
    body_ = body.get();
    // Must precede add(), because it creates the shape.
    body->follow();
    Physics::world().add(std::move(body));
}

void Collider::disabled()
{
    // A mesh collider without triangles never got a body, so there may be nothing to remove.
    if (Body* const body = std::exchange(body_, nullptr)) Physics::world().remove(*body);
}

class MeshCollider::Solid
{
public:
    explicit Solid(Held<const Mesh> mesh) : mesh_(std::move(mesh))
    {
        btIndexedMesh part;
        part.m_numTriangles = static_cast<int>(mesh_->corners.size() / 3);
        part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(mesh_->corners.data());
        part.m_triangleIndexStride = 3 * sizeof(uint32_t);
        part.m_numVertices = static_cast<int>(mesh_->vertices.size());
        // Bullet reads the arrays in place instead of copying them, which is why mesh_ is held. It
        // takes the position from the first floats of each MeshVertex, and the stride skips the
        // rest.
        part.m_vertexBase = reinterpret_cast<const unsigned char*>(mesh_->vertices.data());
        part.m_vertexStride = sizeof(MeshVertex);
        part.m_vertexType = PHY_FLOAT;
        triangles_.addIndexedMesh(part);
        shape_ = std::make_unique<btBvhTriangleMeshShape>(&triangles_, true);
    }
    btBvhTriangleMeshShape& shape() const { return *shape_; }

private:
    const Held<const Mesh> mesh_;
    btTriangleIndexVertexArray triangles_;
    // Points to triangles_, so it is declared after it and destroyed before it.
    std::unique_ptr<btBvhTriangleMeshShape> shape_;
};

std::shared_ptr<const MeshCollider::Solid> MeshCollider::build(Held<const Mesh> mesh)
{
    if (!mesh || mesh->corners.empty()) return nullptr;
    return std::make_shared<Solid>(std::move(mesh));
}

void MeshCollider::enabled()
{
    // Builds the search tree here only if no solid was set before; it is kept for the next time
    // the collider is enabled.
    if (!solid) solid = build(mesh);
    if (!solid) return;
    auto body = std::make_unique<Body>(this);
    body_ = body.get();
    // Wraps the shared triangles with this object's scale, so that one solid can serve objects of
    // different sizes.
    body->shape = std::make_unique<btScaledBvhTriangleMeshShape>(&solid->shape(), toBullet(object()->worldScale()));
    body->object.setCollisionShape(body->shape.get());
    body->place();
    Physics::world().add(std::move(body));
}

// ---- Rays

float MeshCollider::sight(const Ray& ray, float length) const
{
    if (!body_) return length;
    const btVector3 from = toBullet(ray.from), to = toBullet(ray.from + ray.direction * std::min(length, longestRay));
    btCollisionWorld::ClosestRayResultCallback nearest(from, to);
    const auto at = [](const btVector3& place) { return btTransform(btQuaternion::getIdentity(), place); };
    btCollisionWorld::rayTestSingle(at(from), at(to), &body_->object, body_->shape.get(),
                                    body_->object.getWorldTransform(), nearest);
    // The hit fraction refers to the shortened ray: 0.25 of 20 metres is 5. Without a hit, the
    // full length is returned, even beyond longestRay.
    return nearest.hasHit() ? nearest.m_closestHitFraction * std::min(length, longestRay) : length;
}

struct Physics::World::Hits : btCollisionWorld::RayResultCallback
{
    const Ray& ray;
    const float length;
    const int layers;
    const bool alsoTriggers, all;
    std::vector<RayHit> found;

    Hits(const Ray& ray, float length, int layers, bool alsoTriggers, bool all)
        : ray(ray), length(std::min(length, longestRay)), layers(layers), alsoTriggers(alsoTriggers), all(all)
    {
    }
    bool needsCollision(btBroadphaseProxy* proxy) const override
    {
        const Collider::Body& body = Collider::Body::of(proxy);
        return layers >> body.layer() & 1 && (alsoTriggers || !body.collider->isTrigger);
    }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool isNormalOfWorld) override
    {
        const Ref<Collider>& collider = Collider::Body::of(result.m_collisionObject).collider;
        // When only the nearest hit is wanted, Bullet reports just those closer than the last one,
        // so the new hit replaces it.
        if (!all) found.clear();
        auto known = std::ranges::find(found, collider, &RayHit::collider);
        const float distance = result.m_hitFraction * length;
        // A mesh can report several triangles, but each collider gets one entry. Its first
        // distance, length + 1, is beyond any hit, so the test below accepts the first one.
        if (known == found.end()) known = found.insert(known, RayHit{collider, {}, {}, length + 1});
        if (distance < known->distance) { // keeps the nearest hit of a mesh
            btVector3 normal = result.m_hitNormalLocal;
            if (!isNormalOfWorld) normal = result.m_collisionObject->getWorldTransform().getBasis() * normal;
            *known = {collider, ray.from + ray.direction * distance, fromBullet(normal), distance};
        }
        // Shortens the ray to this hit for the remaining bodies. With `all`, the fraction stays at
        // 1, and farther bodies are still reported.
        if (!all) m_closestHitFraction = result.m_hitFraction;
        return m_closestHitFraction;
    }
};

std::vector<RayHit> Physics::World::cast(Hits hits)
{
    follow(hits.layers);
    bullet.rayTest(toBullet(hits.ray.from), toBullet(hits.ray.from + hits.ray.direction * hits.length), hits);
    std::ranges::sort(hits.found, {}, &RayHit::distance);
    return std::move(hits.found);
}

std::optional<RayHit> Physics::ray(const Ray& ray, float length, int layers, bool alsoTriggers)
{
    const auto hits = world().cast({ray, length, layers, alsoTriggers, false});
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}

std::vector<RayHit> Physics::rayAll(const Ray& ray, float length, int layers, bool alsoTriggers)
{
    return world().cast({ray, length, layers, alsoTriggers, true});
}

// ---- Sphere queries

std::vector<Physics::Touched> Physics::touching(Vec3 centre, float radius, int layers)
{
    struct Contacts : btCollisionWorld::ContactResultCallback
    {
        const btCollisionObject& ball;
        const float radius;
        const int layers;
        std::vector<Touched> found;

        Contacts(const btCollisionObject& ball, float radius, int layers) : ball(ball), radius(radius), layers(layers)
        {
        }
        bool needsCollision(btBroadphaseProxy* proxy) const override
        {
            const Collider::Body& body = Collider::Body::of(proxy);
            return layers >> body.layer() & 1 && !body.collider->isTrigger;
        }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                                 const btCollisionObjectWrapper* b, int, int) override
        {
            // Bullet also reports points that are close but do not touch; these have a positive
            // distance.
            if (point.getDistance() > 0) return 0;
            const auto* const other = (a->getCollisionObject() == &ball ? b : a)->getCollisionObject();
            const Ref<Collider>& collider = Collider::Body::of(other).collider;
            // Turns the depth into the distance from the centre: radius 1 and a depth of 0.3 give
            // 0.7. If the surface is deeper than the centre, the distance is 0.
            const float distance = std::max(point.getDistance() + radius, 0.0f);
            // Bullet tests one body after another, so contacts of the same collider follow each
            // other, and comparing with the last entry is enough.
            if (found.empty() || found.back().collider != collider) found.push_back({collider, distance});
            found.back().distance = std::min(found.back().distance, distance);
            return 0;
        }
    };
    btSphereShape shape(radius);
    btCollisionObject ball;
    ball.setCollisionShape(&shape);
    ball.setWorldTransform(btTransform(btQuaternion::getIdentity(), toBullet(centre)));
    Contacts contacts(ball, radius, layers);
    world().follow(layers);
    world().bullet.contactTest(&ball, contacts);
    return std::move(contacts.found);
}

// ---- Triggers

void Physics::setMeeting(int layer, int other, bool meet)
{
    // Set in both directions, because either collider's layer may be the one that meetAll() looks
    // up. Separating layers 3 and 5 sets bit 5 for layer 3 and bit 3 for layer 5.
    auto set = [&](int a, int b) {
        uint32_t& apart = world().apart.at(static_cast<size_t>(a));
        apart = meet ? apart & ~(1u << b) : apart | 1u << b;
    };
    set(layer, other);
    set(other, layer);
}

void Physics::meetAll()
{
    /// Bullet callback that collects contacts of `trigger`.
    struct Touching : btCollisionWorld::ContactResultCallback
    {
        const Collider::Body& trigger;
        const uint32_t apart;
        std::set<Meeting>& meetings;

        Touching(const Collider::Body& trigger, uint32_t apart, std::set<Meeting>& meetings)
            : trigger(trigger), apart(apart), meetings(meetings)
        {
        }
        bool needsCollision(btBroadphaseProxy* proxy) const override
        {
            const Collider::Body& other = Collider::Body::of(proxy);
            // Two triggers would otherwise both search for the same contact. Of the triggers with
            // index 2 and 5, only the one with index 5 tests the pair.
            const bool looksLater = other.collider->isTrigger && other.index > trigger.index;
            return !other.isMesh() && !looksLater && !(apart >> other.layer() & 1) &&
                   other.collider->object() != trigger.collider->object();
        }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                                 const btCollisionObjectWrapper* b, int, int) override
        {
            const auto &first = Collider::Body::of(a->getCollisionObject()).collider,
                       &second = Collider::Body::of(b->getCollisionObject()).collider;
            if (point.getDistance() <= 0) meetings.insert({std::min(first, second), std::max(first, second)});
            return 0;
        }
    };

    World& world = Physics::world();
    world.follow(~0);
    std::set<Meeting> now;
    int left = ContentLimits::mostTriggers; // triggers above the limit are ignored
    for (const auto& body : world.moving)
        if (body->collider->isTrigger && left-- > 0) {
            Touching touching(*body, world.apart.at(static_cast<size_t>(body->layer())), now);
            world.bullet.contactTest(&body->object, touching);
        }

    // The new set is stored before any component is told, and the loops use local copies, so what
    // a hook does to the colliders cannot disturb them.
    const std::set<Meeting> before = std::exchange(world.meetings, now);
    for (const Meeting& meeting : before)
        if (!now.contains(meeting)) tell(meeting, &Component::triggerLeft);
    for (const Meeting& meeting : now)
        if (!before.contains(meeting)) tell(meeting, &Component::triggerEntered);
}

void Physics::tell(const Meeting& meeting, void (Component::*hook)(const Ref<Collider>&))
{
    auto tellOne = [&](const Ref<Collider>& collider, const Ref<Collider>& other) {
        // An empty reference has no object to tell, but the other side of the pair still gets its
        // call.
        if (!collider) return;
        for (const auto& component : collider->object()->getAll<Component>())
            if (component && component->isActive()) Guard("a trigger", [&] { ((*component).*hook)(other); });
    };
    tellOne(meeting.first, meeting.second);
    tellOne(meeting.second, meeting.first);
}
