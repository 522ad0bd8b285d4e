#pragma once

#include "engine/Camera.h"
#include "engine/Light.h"
#include "engine/Model.h"
#include "engine/Task.h"
#include "engine/ui/Tweener.h"
#include "ui/NGUIBehaviour.h"

class AnimationMgr;
class Sprite;

/// Sees the own character for the window that shows it: UIModelTexture opens it, and shows `targetTexture`, which is then
/// its own. It has nothing on the screen itself.
class InterModelCamera : public NGUIBehaviour
{
public:
    Ref<Camera> cameraModel;
    Ref<GameObject> goModel; // what is below it is seen
    Ref<Light> lightNGUI;
    Ref<Model> quad; // before the camera, behind the model: the background
    Held<RenderTexture> targetTexture;
    Held<AnimationMgr> _animationMgr;

    InterModelCamera();

    /// Begins to draw, for a widget of this size, without a background.
    void Create(int width, int height);
    void Attach();
    /// Shows the window's background behind the model, as it lies behind the widget at `worldPosition`. One whose pivot
    /// is not its centre does not count.
    void SetBackground(const Ref<Sprite>& bg, Vec3 worldPosition);

    // ---- It becomes another: it turns once around while its light goes and comes back
    void Turn(Tweener::Easing easing);
    Task Fade(float intensity);
    static void Pose(); // and shows itself
    /// It stands as before, in full light.
    void Calm();

    LAYOUT_FIELDS(cameraModel, goModel, lightNGUI, quad)

protected:
    void created() override;
    void disabled() override;

private:
    Task ShowPicture(Ref<Sprite> bg);

    int height_ = 0; // of the widget
};
