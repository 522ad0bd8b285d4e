#pragma once

#include "engine/Callback.h"
#include "engine/render/Geometry.h"
#include "engine/render/Matrix.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Picture.h"
#include "engine/render/QuadBuffer.h"

#include <optional>

/// Draw call of quads.
struct DrawCall
{
    QuadBuffer* quads = nullptr;
    size_t firstVertex = 0, vertexCount = 0;
    Held<Picture> picture;    // null: vertex colours only
    Matrix place;             // from the quads' space into the world
    std::optional<Rect> clip; // scissor rectangle in pixels of the target, from the bottom left
    /// Moves the corners of the quads to whole pixels, which keeps pictures and text sharp.
    bool onWholePixels = false;

    friend bool operator==(const DrawCall&, const DrawCall&) = default;
};

/// Draw calls that share a target and a camera matrix.
struct DrawList
{
    /// Drawing order, ascending. Cameras with a render texture always come first.
    int order = 0;
    Held<RenderTexture> target; // null: the screen
    std::optional<Color> clear; // background colour; none: the target keeps its content
    Matrix camera;              // view-projection matrix, to -1 … 1 from left to right and from bottom to top

    /// Uses a depth buffer, which meshes need. The meshes are drawn before the quads.
    bool hasDepth = false;
    Lighting lighting;
    std::vector<MeshCall> meshes;
    std::vector<ShadowCall> shadows;
    std::optional<Vec3> subject; // foot of the figure that cutaway meshes must not hide

    std::vector<DrawCall> calls;
    /// Whether the list must be drawn in each frame even if it is unchanged, for example because it contains animated figures.
    bool moves = false;

    friend bool operator==(const DrawList&, const DrawList&) = default;
};

/// Renderer, based on OpenGL ES 3 because phones and software renderers support it. Draws nothing without a Window.
class Renderer
{
public:
    /// Callback that fills in the draw list of a frame. Ignored after its owner has been destroyed.
    using Camera = Callback<void(DrawList&)>;
    static void addCamera(Camera camera);

    /// Draws a list immediately, in addition to the frame.
    static void draw(const DrawList& list);

    /// Forces the next frame to be drawn even if it is unchanged, for example after the window has lost its content.
    static void redraw();

    /// Returns a picture of the current frame, with anti-aliasing of the 3D world. Null without a Window.
    static Held<Picture> screenshot();

    /// Whether the window shows the 3D world with anti-aliasing. Has no effect on renderers without fast multisampling.
    inline static bool isAntiAliased = true;
    /// Whether multisampling is fast on the renderer `name` (the value of GL_RENDERER). True for unknown renderers.
    static bool hasFastMultisampling(std::string_view name);

private:
    friend class MeshRenderer;
    friend class RenderTexture;
    friend class Window;
    /// Initializes the renderer in the window's OpenGL context. Throws std::runtime_error if a shader does not compile or link.
    static void start();
    /// Draws a frame, scaled to the window's size in pixels. False if it was unchanged, and therefore skipped.
    static bool drawFrame(int windowWidth, int windowHeight);

    static std::vector<DrawList> askCameras();
    static bool isChanged(const DrawList& list);
    static bool antiAliasesFrames();
    static void draw(const DrawList& list, const Held<RenderTexture>& screen, bool antiAliases);
    static void drawAll(const std::vector<DrawList>& lists, const Held<RenderTexture>& screen, bool antiAliases);
    static void drawThroughLayer(const DrawList& list, const Held<RenderTexture>& target, bool antiAliases);
    static void drawInto(const Held<RenderTexture>& target, const DrawList& list);
    static void free(GpuObject::Kind kind, uint32_t id);
    static void freeDead();
    static bool bindTexture(Picture& picture);
    static void send(Picture& picture);
    static void send(QuadBuffer& quads);
    static void create(RenderTexture& target);
    static void bind(RenderTexture& target);
    static void resolve(RenderTexture& target);
};
