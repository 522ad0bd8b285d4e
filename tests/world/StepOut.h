#pragma once

#include "combat/SkillArea.h"
#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/ui/Finger.h"
#include "hud/InterMainJoystick.h"
#include "player/Creatures.h"
#include "server/Player.h"
#include "server/Zone.h"
#include "tables/rows/SkillRows.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

#include <cmath>

/// Returns the creature that casts a skill near the player's character, or null.
inline const server::Creature* casterNear(server::Player& player)
{
    if (!player.isInZone || !player.isAlive() || !ownCharacter()) return nullptr;
    const Vec3 own = ownCharacter()->entityGO->worldPosition();
    for (const auto& [sequence, foe] : player.zone().creatures) {
        const bool casts = foe.isAlive() && foe.blow && foe.blow->skill && foe.blow->skill->nChannelingType != 0;
        if (casts && std::hypot(own.x - foe.position.x, own.z - foe.position.z) < 12) return &foe;
    }
    return nullptr;
}

/// Pushes the joystick away from the casting creature until the cast ends. For attacks on a part of the circle, the character
/// first moves around the creature.
inline void stepOut(server::Player& player)
{
    constexpr float thumb = 70;
    if (!casterNear(player)) return;
    Finger finger;
    finger.pressAt(
        Vec2(window<InterMainJoystick>(NGType::MainJoystick)->btnTouch->object()->parent()->worldPosition()));
    Vec2 pushed;
    while (const server::Creature* const foe = casterNear(player)) {
        const float yaw = Camera::main()->object()->worldRotation().toEuler().y;
        const Vec3 away = (ownCharacter()->entityGO->worldPosition() - Vector3(foe->position)) * Vec3(1, 0, 1);
        const Vec3 left = cross(away, {0, 1, 0}), front = foe->blow->front,
                   around = dot(left, front) > 0 ? -left : left;
        const bool isArc = foe->blow->skill->dwRangeType < 3 && DepthInArea(*foe->blow->skill, front, away) > -1;
        const Vec3 way = Quat::euler({0, -yaw, 0}) * (isArc ? around : away).normalized() * thumb;
        finger.moveBy(Vec2{way.x, way.z} - std::exchange(pushed, {way.x, way.z}));
        Frame::run();
    }
    finger.release();
}
