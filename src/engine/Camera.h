#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/render/Renderer.h"
/// Shows the world as it is seen from its object, which looks along its Z axis. A scene can have several: the field's, that
/// of a cut-scene, those of models in windows.
class Camera : public Component
{
public:
    int order = 0;          // one that draws on the screen covers those of a lower order
    int layers = ~(1 << 8); // what is on other layers it does not see; 8 has the models in windows
    float angle = 45;       // from the bottom to the top of what it sees, in degrees
    float nearest = 0.2f, farthest = 400;
    Color background{0, 0, 0, 1}; // see-through for models in windows
    bool isMain = false;          // the field's
    bool hasFog = true;
    inline static bool hasShadows = true; // of what moves; weak devices do without
    Held<RenderTexture> target;           // none: the screen, below the interface
    Vec3 offset;                          // along its own axes, from where its object stands

    /// The field's camera; none while a cut-scene has switched it off.
    static Ref<Camera> main();

    /// From the camera through a pixel, counted from the bottom left.
    Ray ray(Vec2 pixel) const;
    /// The pixel where a point of the world shows; none behind the camera.
    std::optional<Vec2> toScreen(Vec3 point) const;

    /// Draws at once, besides the frame.
    void render();

    LAYOUT_FIELDS(order, layers, angle, nearest, farthest, background, isMain, hasFog)

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void drawFrame(DrawList& list);
    void draw(DrawList& list);
    Vec3 eye() const;      // where it sees from
    Vec2 pixels() const;   // of what it draws into
    Matrix matrix() const; // from the world to what shows
};
