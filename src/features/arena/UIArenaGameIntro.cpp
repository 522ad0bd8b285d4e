/*
 * Shows both fighters live by pointing a camera at each and drawing its output in a widget. The
 * render textures are made once on creation. Pictures and versus sign are hidden whenever the
 * panel is enabled, until SetData reveals them. From then on each update moves the cameras after
 * the fighters.
 */
#include "features/arena/UIArenaGameIntro.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "ui/UICommon.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityPet.h"
#include "world/RenderTextureMng.h"

namespace
{
COMPONENT(UIArenaGameIntro)

Vec3 placeOf(const Entity& entity) { return entity.entityGO->worldPosition(); }
Quat yawOf(const Entity& entity) { return Quat::euler({0, entity.GetRotation(), 0}); }
} // namespace

void UIArenaGameIntro::created()
{
    constexpr int fine = 2; // supersampling in each direction, for smooth edges
    for (size_t i = 0; i < cameraPlayer.size(); ++i) {
        const auto& picture = texturePlayer[i];
        // A widget of 300 by 400 gets a texture of 600 by 800.
        cameraPlayer[i]->target = RenderTextureMng::Inst()->CreateRenderTexture(
            fine * picture->width(), fine * picture->height(), 16, RenderTextureFormat::ARGB32);
        picture->setPicture(cameraPlayer[i]->target);
    }
}

void UIArenaGameIntro::enabled()
{
    UICommon::Show(spriteVersus, false);
    for (const auto& picture : texturePlayer) UICommon::Show(picture, false);
}

void UIArenaGameIntro::SetData(const _ARENA_DATA& data1, const _ARENA_DATA& data2)
{
    uiPlayerInfo[0]->SetData(data1, false);
    uiPlayerInfo[1]->SetData(data2, false);
    // The cameras are placed before the pictures appear, so that these don't start with an
    // outdated view.
    SetPosition();
    for (const auto& picture : texturePlayer) UICommon::Show(picture, true);
    CallAfter(0.5f, {this, [this] { UICommon::Show(spriteVersus, true); }});
}

void UIArenaGameIntro::SetPosition()
{
    const auto own = EntityArenaPlayer::Own();
    // Index 0 is the player's character and 1 the opponent. Either can be null, so each use below
    // is checked.
    const std::array fighters{own, own ? own->Opponent() : nullptr};
    for (size_t i = 0; i < fighters.size(); ++i) {
        const auto &fighter = fighters[i], &other = fighters[1 - i];
        if (!fighter) continue;
        if (other) fighter->LookAt(placeOf(*other));
        const Quat yaw = yawOf(*fighter);
        if (other && fighter->_pet) {
            // The pet stands behind its fighter and to one side. The fighters face each other, so
            // the opposite signs put both pets on the same side of the line between them.
            fighter->_pet->SetPos(placeOf(*fighter) + yaw * Vec3(i == 0 ? 0.7f : -0.7f, 0, -0.7f), yaw, true);
            fighter->_pet->LookAt(placeOf(*other));
        }
        const auto camera = cameraPlayer[i]->object();
        // The camera stands in front of the fighter, and the turn by 180 degrees makes it look
        // back at the face.
        camera->setWorldPosition(placeOf(*fighter) + yaw * Vec3(0, height, distance));
        camera->setWorldRotation(yaw * Quat::euler({0, 180, 0}));
    }
}
