#pragma once

#include "engine/Camera.h"
#include "engine/ui/Texture.h"
#include "features/arena/UIArenaPlayerInfo.h"

/// Intro of a match in the single arena, with pictures of the player's character and the opponent.
class UIArenaGameIntro : public Component
{
public:
    std::array<Ref<UIArenaPlayerInfo>, 2> uiPlayerInfo;
    Ref<Widget> spriteVersus;
    std::array<Ref<Camera>, 2> cameraPlayer;   // each renders the face of a fighter
    std::array<Ref<Texture>, 2> texturePlayer; // output of the cameras
    float distance = 1.5f, height = 0.5f;      // from the fighter to the camera, in metres

    /// Shows both fighters, whose models must have loaded.
    void SetData(const _ARENA_DATA& data1, const _ARENA_DATA& data2);

    LAYOUT_FIELDS(uiPlayerInfo, spriteVersus, cameraPlayer, texturePlayer, distance, height)

protected:
    void created() override;
    void enabled() override;
    void updated() override { SetPosition(); }

private:
    void SetPosition();
};
