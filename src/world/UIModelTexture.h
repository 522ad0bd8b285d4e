#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Texture.h"
#include "ui/UIInternalBehaviour.h"
#include "world/InterModelCamera.h"

/// Shows the own character in a window, before the window's background. A finger turns it. There is one camera: while
/// another window shows the character as well, the earlier picture stands still.
class UIModelTexture : public UIInternalBehaviour
{
public:
    Ref<Texture> uiTexture;
    Ref<Sprite> spriteBackground; // with its pivot in the middle
    bool runOnlyOnce = true;      // else the background follows the sprite wherever it moves
    float dragSpeed = 1;
    Ref<InterModelCamera> interModelCamera;

    void OnInit() override;
    void OnSafeDisable() override;
    void Reposition();

    /// Covers all materials of a model with a colour: 1 wholly, 0 not at all.
    static void SetModelShader(const Ref<GameObject>& go, Color color, float amount);

    LAYOUT_FIELDS(spriteBackground, uiTexture, runOnlyOnce, dragSpeed)

protected:
    void created() override;
    void updated() override;

private:
    Task ShowModel();
    void Show();
    void GiveBack();
    void Blink();
    void OnDrag();

    std::array<float, 4> pose{}; // of the background, when it was placed last: x, y, width, height
    Ref<GameObject> face_;       // the one that blinks
    Held<RenderTexture> shown_;
};
