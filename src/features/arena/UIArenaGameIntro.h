#pragma once

#include "engine/Camera.h"
#include "engine/ui/Texture.h"
#include "features/arena/UIArenaPlayerInfo.h"

/// Shows who fights whom in the single arena: first the own fighter, then the opponent.
class UIArenaGameIntro : public Component
{
public:
    std::array<Ref<UIArenaPlayerInfo>, 2> uiPlayerInfo;
    Ref<Widget> spriteVersus;
    std::array<Ref<Camera>, 2> cameraPlayer;   // they look each fighter in the face,
    std::array<Ref<Texture>, 2> texturePlayer; // and these show it
    float distance = 1.5f, height = 0.5f;      // of the cameras from him

    /// Both stand in the arena.
    void SetData(const _ARENA_DATA& data1, const _ARENA_DATA& data2);

    LAYOUT_FIELDS(uiPlayerInfo, spriteVersus, cameraPlayer, texturePlayer, distance, height)

protected:
    void created() override;
    void enabled() override;
    void updated() override { SetPosition(); }

private:
    void SetPosition();
};
