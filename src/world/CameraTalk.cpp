// Camera during conversations: shows the speaker without others in front, and the player's character beside the speaker.

#include "engine/Camera.h"
#include "engine/Physics.h"
#include "engine/Time.h"
#include "engine/ui/UIRoot.h"
#include "world/CameraManager.h"
#include "world/CameraMoves.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"

namespace
{
/// Circle on the ground that stands for a part of a figure, to test whether the figure hides another one.
struct Body
{
    Vec3 at;
    float radius;
};

Ref<EntityPet> mountOf(const Entity& entity)
{
    const auto* const player = dynamic_cast<const EntityPlayer*>(&entity);
    return player && player->_ride && player->_ride->entityGO ? player->_ride.get() : nullptr;
}

/// Returns the ground circles that stand for an entity, and then those of its mount, if any.
std::vector<Body> bodiesOf(const Entity& entity)
{
    constexpr float person = 0.35f, horse = 0.3f;
    std::vector<Body> bodies{{entity.entityGO->worldPosition(), person}};
    if (const auto mount = mountOf(entity)) {
        bodies.front().at.y = mount->entityGO->worldPosition().y;
        for (const float along : {-0.8f, 0.6f, 1.1f})
            bodies.push_back({mount->entityGO->toWorld({0, 0, along}), horse});
    }
    return bodies;
}

/// Returns the approximate height of an entity in metres. For a rider, includes the mount.
float heightOf(const Entity& entity)
{
    constexpr float person = 1.8f, rider = 2.4f;
    if (mountOf(entity)) return rider;
    return entity._collider ? entity._collider->size.y * entity.entityGO->scale().y : person;
}

/// A camera view, for visibility tests.
struct Sight
{
    Vec3 eye;
    Quat view;
    Vec2 edge; // half the picture at a distance of one metre, without the area that windows cover

    /// Converts a world position to camera coordinates: x to the right, z ahead.
    Vec3 see(Vec3 place) const { return view.inverse() * (place - eye); }

    /// Whether an entity stands in front of the ground point `seen`, or on it, as seen from the camera. `seen`: result of
    /// see().
    bool isBefore(const Entity& other, Vec3 seen) const
    {
        return std::ranges::any_of(bodiesOf(other), [&](const Body& body) {
            const Vec3 there = see(body.at);
            return there.z > 0 && there.z < seen.z + body.radius &&
                   std::abs(there.x - seen.x * there.z / seen.z) < body.radius;
        });
    }
    /// Returns how much of the face and chest of `figure` is visible, from 0 to 1. `others`: entities that can hide them.
    float share(const Entity& figure, const std::vector<Ref<Entity>>& others) const
    {
        const Body body = bodiesOf(figure).front();
        const float chest = mountOf(figure) ? 1.5f : 1, face = chest + 0.55f;
        int seen = 0, parts = 0;
        for (const float height : {chest, face})
            for (const float aside : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f}) {
                const Vec3 side(aside * body.radius, 0, 0), part = see(body.at + Vec3(0, height, 0)) + side;
                ++parts;
                seen += part.z > 0 && std::abs(part.x) < edge.x * part.z && std::abs(part.y) < edge.y * part.z &&
                        std::ranges::none_of(others, [&](const Ref<Entity>& other) {
                            return other && other->entityGO && other.get() != &figure &&
                                   isBefore(*other, see(body.at) + side);
                        });
            }
        return static_cast<float>(seen) / static_cast<float>(parts);
    }
};

/// Returns the visible entities near `place`, including pets, but without `people`.
std::vector<Ref<Entity>> othersAround(Vec3 place, const std::vector<Ref<Entity>>& people)
{
    constexpr float near = 6;
    std::vector<Ref<Entity>> others;
    const auto add = [&](const Ref<Entity>& entity) {
        if (entity && entity->entityGO && entity->HasFigure() && entity->distanceCheck(place, near) &&
            std::ranges::find(people, entity) == people.end())
            others.push_back(entity);
    };
    for (const Held<Entity>& entity : EntityMgr::instance()->EntityList) {
        add(entity.get());
        if (const auto player = dynamic_cast<EntityPlayer*>(entity.get())) add(player->_pet.get());
    }
    return others;
}
} // namespace

/// Chooses the field of view and the height of the conversation camera, to show the heads and chests of the speaker and the
/// listener between the bars of the conversation window.
void CameraManager::FrameTalkers()
{
    constexpr float closeUp = 31, top = 0.45f, bottom = -0.4f; // degrees; the space between the bars, from -1 to 1
    constexpr float chest = 0.8f;                              // metres below the top of the head
    float highest = 0, lowest = 10;
    for (size_t i = 0; i < std::min<size_t>(talkers_.size(), 2); ++i)
        if (talkers_[i] && talkers_[i]->entityGO) {
            const float height = heightOf(*talkers_[i]);
            highest = std::max(highest, height);
            lowest = std::min(lowest, height - chest);
        }
    float& usual = talkView_.usualAngle = camera->get<Camera>()->angle;
    const float half =
        std::max(std::tan(closeUp * 0.00872664626f) * fZoomDistanceMin, (highest - lowest) / (top - bottom));
    talkView_.angle = std::min(std::atan(half / fZoomDistanceMin) / 0.00872664626f, usual);
    talkView_.height = highest - objectheight - top * half;
}

/// Returns the camera rotation for a conversation: from the front of `speaker`, and with a good view of the talkers.
Quat CameraManager::ViewOfTalk(const GameObject& speaker) const
{
    const Vec3 before = object()->rotation().toEuler(), place = speaker.worldPosition() + Vec3(0, objectheight, 0);
    const float towards = speaker.rotation().toEuler().y + 180;
    const float high = std::tan(talkView_.angle * 0.00872664626f),
                wide = high * static_cast<float>(Screen::width()) / static_cast<float>(Screen::height());
    const auto others = othersAround(place, talkers_);
    Quat best;
    float most = -1000;
    constexpr int widest = 60, step = 5; // degrees
    constexpr float pitch = 9;           // nearly at eye level
    for (int aside = -widest; aside <= widest; aside += step) {
        const float yaw = towards + static_cast<float>(aside);
        const Quat view = Quat::euler({pitch, yaw, 0});
        const Sight sight{place + view * Vec3(0, talkView_.height, -fZoomDistanceMin), view, {wide * 0.95f, high / 2}};
        float fitness = 2 * Free(place, view, fZoomDistanceMin) / fZoomDistanceMin -
                        std::abs(std::remainder(yaw - before.y, 360.0f)) / 1000;
        for (size_t i = 0; i < talkers_.size(); ++i)
            if (talkers_[i] && talkers_[i]->entityGO)
                fitness += sight.share(*talkers_[i], talkers_) * (i < 2 ? 4.0f : 1.0f) +
                           sight.share(*talkers_[i], others) * 0.3f; // these can be hidden
        if (fitness <= most) continue;
        most = fitness;
        best = view;
    }
    return best;
}

void CameraManager::FollowEntity(const Ref<GameObject>& follow, std::vector<Ref<Entity>> talkers)
{
    if (follow && !_questcam) {
        talkers_ = std::move(talkers);
        beforeQuest = {object()->position(), object()->rotation()};
        FrameTalkers();
        object()->setRotation(ViewOfTalk(*follow));
        moveTo(camera, {0, 0, -fZoomDistanceMin}, 0.3f, Tweener::Easing::EaseOut);
        moveTo(object(), follow->position() + Vec3(0, objectheight, 0), 0.3f, Tweener::Easing::EaseOut);
    } else if (!follow && _questcam) {
        ShowAll();
        camera->get<Camera>()->offset.y = 0;
        camera->get<Camera>()->angle = talkView_.usualAngle;
        for (const auto& moved : {camera, object()})
            if (const auto tween = moved->get<TweenPosition>()) tween->setEnabled(false);
        object()->setRotation(beforeQuest.rotation);
    }
    _questcam = static_cast<bool>(follow);
}

void CameraManager::ShowAll()
{
    talkers_.clear();
    for (const Ref<Entity>& entity : std::exchange(hidden_, {}))
        if (entity) entity->HideForTalk(false);
}

/// Updates the camera during a conversation: adjusts its height and field of view, and hides entities that stand in front of
/// the talkers.
void CameraManager::ShowTalk()
{
    if (talkers_.empty()) return;
    const auto eye = camera->get<Camera>();
    const float share = 1 - std::exp(-10 * Time::step());
    eye->offset.y = lerp(eye->offset.y, talkView_.height, share);
    eye->angle = lerp(eye->angle, talkView_.angle, share);
    if (const auto comes = object()->get<TweenPosition>(); comes && comes->isEnabled())
        return; // still moving past others
    const Sight sight{camera->get<Camera>()->ray({}).from, camera->worldRotation(), {1000, 1000}};
    const auto leaves = [&](const Ref<Entity>& talker, const Ref<Entity>& other) {
        return talker && talker->entityGO && talker->HasFigure() ? sight.share(*talker, {other}) : 1;
    };
    const auto hide = [this](const Ref<Entity>& other) {
        other->HideForTalk(true);
        hidden_.push_back(other);
    };
    constexpr float enough = 0.6f;
    for (const Ref<Entity>& other : talkers_)
        if (other && other->entityGO && other->HasFigure() && other != talkers_.front() &&
            leaves(talkers_.front(), other) < enough)
            hide(other);
    for (const Ref<Entity>& other : othersAround(object()->worldPosition(), talkers_))
        if (std::ranges::any_of(talkers_, [&](const Ref<Entity>& talker) { return leaves(talker, other) < 1; }))
            hide(other);
}
