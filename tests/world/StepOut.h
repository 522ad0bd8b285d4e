/*
 * Lets a test dodge skills as a player would, by dragging a finger on the joystick. casterNear()
 * reads the server's creatures to find a cast, and stepOut() steers away frame by frame until it
 * finds none.
 */
#pragma once

#include "combat/SkillArea.h"
#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/Time.h"
#include "engine/ui/Finger.h"
#include "hud/InterMainJoystick.h"
#include "player/Creatures.h"
#include "server/player/Player.h"
#include "server/world/Zone.h"
#include "tables/rows/SkillRows.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

#include <cmath>
#include <optional>

/// Returns a creature that casts a skill near the player's character, or null.
inline const server::Creature* casterNear(server::Player& player)
{
    if (!player.isInZone || !player.isAlive() || !ownCharacter()) return nullptr;
    const Vec3 own = ownCharacter()->entityGO->worldPosition();
    for (const auto& [sequence, foe] : player.zone().creatures) {
        const bool casts = foe.isAlive() && foe.blow && foe.blow->skill && foe.blow->skill->nChannelingType != 0;
        // Measures on the ground plane only. The first match is returned, which need not be the
        // nearest.
        if (casts && std::hypot(own.x - foe.position.x, own.z - foe.position.z) < 12) return &foe;
    }
    return nullptr;
}

/// Moves the character with the joystick, to avoid a skill that a nearby creature is casting.
inline void stepOut(server::Player& player)
{
    constexpr float thumb = 70;
    if (!casterNear(player)) return;
    Finger finger;
    finger.pressAt(
        Vec2(window<InterMainJoystick>(NGType::MainJoystick)->btnTouch->object()->parent()->worldPosition()));
    Vec2 pushed;
    Vec3 last = ownCharacter()->entityGO->worldPosition();
    double lastTime = Time::game();
    bool hasRun = false;
    std::optional<Vec3> detour; // along an obstacle
    while (const server::Creature* const foe = casterNear(player)) {
        // The direction is computed anew for each frame, since character, creature and camera may
        // all have moved.
        const float yaw = Camera::main()->object()->worldRotation().toEuler().y;
        const Vec3 own = ownCharacter()->entityGO->worldPosition(), step = own - std::exchange(last, own);
        const double seconds = Time::game() - std::exchange(lastTime, Time::game());
        constexpr double running = 2; // metres per second; slower along an obstacle
        const bool runs = step.length() > running * seconds;
        const Vec3 away = (own - Vector3(foe->position)) * Vec3(1, 0, 1);
        // The vector across `away`, on the side that points away from the creature's front, so the
        // character runs around towards its back.
        const Vec3 left = cross(away, {0, 1, 0}), front = foe->blow->front,
                   around = dot(left, front) > 0 ? -left : left;
        const bool isArc = foe->blow->skill->dwRangeType < 3 && DepthInArea(*foe->blow->skill, front, away) > -1;
        // A character that has run and now falls below 2 metres per second is blocked. It keeps
        // the direction in which it still slides, or goes around if it hardly moves.
        if (hasRun && !runs && !detour) detour = step.length() > 0.01f ? step : around;
        hasRun = hasRun || runs;
        const Vec3 direction = isArc ? around : detour.value_or(away);
        // Turns the direction from world space into that of the joystick, which is relative to the
        // camera.
        const Vec3 way = Quat::euler({0, -yaw, 0}) * direction.normalized() * thumb;
        // moveBy() takes a difference, so the offset of the previous frame is subtracted.
        finger.moveBy(Vec2{way.x, way.z} - std::exchange(pushed, {way.x, way.z}));
        Frame::run();
    }
    finger.release();
}
