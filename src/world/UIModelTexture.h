#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Texture.h"
#include "ui/UIInternalBehaviour.h"
#include "world/InterModelCamera.h"

/// Shows the player's character in a window, in front of the window's background. Dragging turns the character. The windows
/// share one camera: while another window uses the camera, this one keeps its last picture.
class UIModelTexture : public UIInternalBehaviour
{
public:
    Ref<Texture> uiTexture;
    Ref<Sprite> spriteBackground; // its pivot must be the centre
    bool runOnlyOnce = true;      // false: the background follows the sprite
    float dragSpeed = 1;
    Ref<InterModelCamera> interModelCamera;

    void OnInit() override;
    void OnSafeDisable() override;
    void Reposition();

    /// Tints a model. `amount`: 0 to 1.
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

    std::array<float, 4> pose{}; // last position and size of the background: x, y, width, height
    Ref<GameObject> face_;       // blinking face
    Held<RenderTexture> shown_;
};
