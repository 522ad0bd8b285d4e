#pragma once

#include "engine/Camera.h"
#include "engine/Light.h"
#include "engine/Model.h"
#include "engine/Task.h"
#include "engine/ui/Tweener.h"
#include "ui/NGUIBehaviour.h"

class AnimationMgr;
class Sprite;

/// Camera that renders the player's character to a texture. UIModelTexture shows the texture in windows, and returns it to the
/// texture pool.
class InterModelCamera : public NGUIBehaviour
{
public:
    Ref<Camera> cameraModel;
    Ref<GameObject> goModel; // parent of the visible model
    Ref<Light> lightNGUI;
    Ref<Model> quad; // background, behind the model
    Held<RenderTexture> targetTexture;
    Held<AnimationMgr> _animationMgr;

    InterModelCamera();

    /// Starts to render for a widget of this size, without a background.
    void Create(int width, int height);
    void Attach();
    /// Shows the window's background behind the model, aligned with the widget at `worldPosition`. Ignores sprites whose pivot
    /// is not the centre.
    void SetBackground(const Ref<Sprite>& bg, Vec3 worldPosition);

    // ---- Transformation effect: a full turn, while the light fades out and in
    void Turn(Tweener::Easing easing);
    Task Fade(float intensity);
    static void Pose();
    /// Stops the turn that Turn() has started. Resets the rotation of `goModel`, and the intensity of the light.
    void Calm();

    LAYOUT_FIELDS(cameraModel, goModel, lightNGUI, quad)

protected:
    void created() override;
    void disabled() override;

private:
    Task ShowPicture(Ref<Sprite> bg);

    int height_ = 0; // height of the widget
};
