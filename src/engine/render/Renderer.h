#pragma once

#include "engine/Callback.h"
#include "engine/render/Geometry.h"
#include "engine/render/Matrix.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Picture.h"
#include "engine/render/QuadBuffer.h"

#include <optional>

/// Quads with one picture, at one place.
struct DrawCall
{
    QuadBuffer* quads = nullptr;
    size_t firstVertex = 0, vertexCount = 0;
    Held<Picture> picture;    // none: their colours alone
    Matrix place;             // from the quads' space into the world
    std::optional<Rect> clip; // in pixels of the target, from the bottom left
    /// Corners move to the nearest whole pixel: pictures and letters stay sharp.
    bool onWholePixels = false;

    friend bool operator==(const DrawCall&, const DrawCall&) = default;
};

/// All that one camera draws in a frame, in this order.
struct DrawList
{
    /// Cameras that draw into a render texture come first, those of a lower order before others.
    int order = 0;
    Held<RenderTexture> target; // none: the screen
    std::optional<Color> clear; // at first, the target takes this colour
    Matrix camera;              // from the world to what shows: -1 to 1 from left to right and from bottom to top

    /// Surfaces hide what is behind them. Meshes are drawn first, then their shadows, then the quads.
    bool hasDepth = false;
    Lighting lighting;
    std::vector<MeshCall> meshes;
    std::vector<ShadowCall> shadows;

    std::vector<DrawCall> calls;
    /// It looks different in each frame though the list may say the same: a world with figures that move.
    bool moves = false;

    friend bool operator==(const DrawList&, const DrawList&) = default;
};

/// Draws with OpenGL ES 3, which phones have and a processor can imitate. Without a Window there is nothing to draw
/// with; then nothing is drawn. Nor is a frame whose lists say what the last ones said, with the same quads and pictures:
/// the screen shows it already.
class Renderer
{
public:
    /// Is asked in each frame what it draws, until its owner is gone.
    using Camera = Callback<void(DrawList&)>;
    static void addCamera(Camera camera);

    /// Draws a list at once, besides the frame.
    static void draw(const DrawList& list);

    /// The next frame is drawn whatever the lists say: the window has lost what it showed.
    static void redraw();

    /// What shows on the screen now; none without a Window.
    static Held<Picture> screenshot();

private:
    friend class MeshRenderer;
    friend class RenderTexture;
    friend class Window;
    /// With the OpenGL context that the window has made. Throws std::runtime_error.
    static void start();
    /// In a window of so many pixels. False when it shows all this already.
    static bool drawFrame(int windowWidth, int windowHeight);

    static std::vector<DrawList> askCameras();
    static bool isChanged(const DrawList& list);
    static void draw(const DrawList& list, const Held<RenderTexture>& screen);
    static void drawAll(const std::vector<DrawList>& lists, const Held<RenderTexture>& screen);
    static void drawThroughLayer(const DrawList& list, const Held<RenderTexture>& target);
    static void drawInto(const Held<RenderTexture>& target, const DrawList& list);
    static void free(GpuObject::Kind kind, uint32_t id);
    static void freeDead();
    static void send(Picture& picture);
    static void send(QuadBuffer& quads);
    static void send(RenderTexture& target);
};
