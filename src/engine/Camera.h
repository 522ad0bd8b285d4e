#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/render/Renderer.h"
/// Camera, looking along its object's Z axis. A scene can have several, such as one for the world and one for a model in a
/// window.
class Camera : public Component
{
public:
    int order = 0;          // higher ones are drawn later, over the others
    int layers = ~(1 << 8); // bit mask of the visible layers; layer 8 has the models in windows
    float angle = 45;       // vertical field of view, in degrees
    float nearest = 0.2f, farthest = 400;
    Color background{0, 0, 0, 1}; // transparent for models in windows
    bool isMain = false;          // the field's camera
    bool hasFog = true;
    inline static bool hasShadows = true; // of moving objects; off on slow devices
    Held<RenderTexture> target;           // null: the screen, below the user interface
    Vec3 offset;                          // from the object's position, in the camera's axes
    std::optional<Vec3> subject;          // foot of the followed character; walls before it are cut away

    /// Returns the active camera with `isMain`; null if there is none.
    static Ref<Camera> main();

    /// Returns the ray from the camera through `pixel`, counted from the bottom left.
    Ray ray(Vec2 pixel) const;
    /// Returns the pixel of a point in the world; none for points behind the camera or closer than `nearest`.
    std::optional<Vec2> toScreen(Vec3 point) const;

    /// Draws the camera's view immediately, in addition to the regular drawing in each frame.
    void render();

    LAYOUT_FIELDS(order, layers, angle, nearest, farthest, background, isMain, hasFog)

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void drawFrame(DrawList& list);
    void draw(DrawList& list);
    Vec3 eye() const;      // position of the camera
    Vec2 pixels() const;   // size of the target
    Matrix matrix() const; // view-projection matrix
};
