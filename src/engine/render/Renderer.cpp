/*
 * Draws the window from the lists that cameras fill, and keeps the OpenGL objects of pictures,
 * quads and render textures up to date. drawFrame() asks the cameras and compares the result with
 * what is shown; only if something differs does drawAll() paint a black background and pass each
 * list through draw() to drawInto(). Data is uploaded late: send() transfers what has changed when
 * a draw call needs it, and clears the mark of the change. Drawing outside drawFrame() therefore
 * ends with redraw(), or the window would miss these changes. start() must run before any drawing.
 */
#include "engine/render/Renderer.h"

#include "engine/Log.h"
#include "engine/render/Shader.h"
#include "engine/ui/UIRoot.h"

#include <cstddef>
#include <epoxy/gl.h>
#include <mutex>

namespace
{
// Software renderers are several times faster with axis-aligned quads, shaders that only multiply (one for each kind of quad,
// without branches), pixels in BGRA order, and at most 170 quads in a draw call.
constexpr size_t quadsAtOnce = 170;

struct QuadProgram
{
    GLuint id = 0;
    GLint place = 0, size = 0, onWholePixels = 0;
};
QuadProgram pictureProgram, colorProgram;
GLuint corners = 0; // index buffer for the two triangles of each quad, shared by all buffers
// Number of quads that the index buffer has room for. It only grows.
size_t cornerQuads = 0;
// Chosen once in start(), before the first upload, because later partial uploads must use the
// format with which a texture was created.
GLenum pixelFormat = GL_RGBA;
GLint sampleCount = 0;       // for each pixel of anti-aliased targets; 0: the driver has no multisampling
bool hasFastSamples = false; // fast enough for the world
bool started = false;

// Initialized at compile time, so the list is usable even from constructors of static objects.
constinit std::vector<Renderer::Camera> cameras;

/// Content of the window, to detect unchanged frames.
struct Shown
{
    // The comparison does not notice new content behind the pointers in a list, such as changed
    // pixels or vertices. isChanged() looks for that.
    std::vector<DrawList> lists;
    int width = 0, height = 0, windowWidth = 0, windowHeight = 0;

    friend bool operator==(const Shown&, const Shown&) = default;
};
constinit std::optional<Shown> shown;

// The colour comes first, so that it fits into one register: Mesa 22 mixes up the components of a split one.
const char* const quadShader = R"(#version 300 es
uniform mat4 place;
uniform vec2 size;
uniform bool onWholePixels;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
out vec4 tint;
out vec2 point;
void main()
{
    gl_Position = place * vec4(position, 0.0, 1.0);
    if (onWholePixels) {
        // A little more than a half: edges that lie on one agree, whatever the last digits say.
        vec2 pixel = floor((gl_Position.xy + 1.0) * 0.5 * size + 0.51);
        gl_Position.xy = pixel / size * 2.0 - 1.0;
    }
    point = uv;
    tint = vec4(color.rgb * color.a, color.a);
}
)";

// Colours have premultiplied alpha from here on. It avoids dark edges from filtering, and wrong colours in render textures.
const char* const pictureShader = R"(#version 300 es
precision highp float;
uniform highp sampler2D picture;
in vec4 tint;
in vec2 point;
out vec4 pixel;
void main()
{
    pixel = tint * texture(picture, point);
}
)";

const char* const colorShader = R"(#version 300 es
precision highp float;
in vec4 tint;
out vec4 pixel;
void main()
{
    pixel = tint;
}
)";

QuadProgram link(const char* fragmentShader)
{
    QuadProgram program;
    program.id = linkProgram(quadShader, fragmentShader);
    program.place = glGetUniformLocation(program.id, "place");
    program.size = glGetUniformLocation(program.id, "size");
    program.onWholePixels = glGetUniformLocation(program.id, "onWholePixels");
    return program;
}

// Makes the shared index buffer large enough. It must be bound when this is called. The size at
// least doubles, so that slow growth does not rebuild it each time: with room for 100 quads, a
// request for 101 makes room for 200.
void provideCorners(size_t quads)
{
    if (quads <= cornerQuads) return;
    cornerQuads = std::max(quads, cornerQuads * 2);
    std::vector<uint32_t> numbers;
    numbers.reserve(cornerQuads * 6);
    // The vertices of a quad go around its edge, and the diagonal from 0 to 2 splits it. Quad 1
    // gets 4, 5, 6 and 6, 7, 4.
    for (uint32_t quad = 0; quad < cornerQuads; ++quad)
        for (const uint32_t corner : {0, 1, 2, 2, 3, 0}) numbers.push_back(quad * 4 + corner);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(numbers.size() * sizeof(uint32_t)), numbers.data(),
                 GL_STATIC_DRAW);
}

/// Queue of OpenGL objects to delete. The queue itself is never destroyed, because static objects may add to it at exit.
struct Dead
{
    std::mutex mutex;
    std::vector<std::pair<GpuObject::Kind, uint32_t>> objects;
};
Dead& dead()
{
    static Dead& dead = *new Dead;
    return dead;
}
} // namespace

// ---- OpenGL objects

/// Queues an OpenGL object for deletion by freeDead(), because only the main thread may call OpenGL.
void Renderer::free(GpuObject::Kind kind, uint32_t id)
{
    std::lock_guard lock(dead().mutex);
    dead().objects.emplace_back(kind, id);
}

// Deletes the queued objects. Call it on the thread that owns the OpenGL context. The lock is held
// to the end, so free() on another thread waits that long.
void Renderer::freeDead()
{
    std::lock_guard lock(dead().mutex);
    for (const auto& [kind, id] : std::exchange(dead().objects, {})) {
        if (kind == GpuObject::Texture) glDeleteTextures(1, &id);
        if (kind == GpuObject::Buffer) glDeleteBuffers(1, &id);
        if (kind == GpuObject::Framebuffer) glDeleteFramebuffers(1, &id);
        if (kind == GpuObject::Renderbuffer) glDeleteRenderbuffers(1, &id);
    }
}

/// Binds the picture's texture, which is created first if necessary. Returns whether it was created.
bool Renderer::bindTexture(Picture& picture)
{
    const bool isNew = !picture.texture_.id;
    if (isNew) glGenTextures(1, &picture.texture_.id);
    glBindTexture(GL_TEXTURE_2D, picture.texture_.id);
    // The parameters below are set at creation only, so a later change of `repeats` has no effect
    // on an existing texture.
    if (!isNew) return false;
    // The default filter for reduced pictures expects mipmaps; without them the texture would be
    // incomplete.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, direction, picture.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    return true;
}

// Binds the picture's texture and uploads its changed areas. On the way the rows are turned upside
// down, the colours multiplied by alpha and, for BGRA, red and blue swapped. The texture stays
// bound for the draw call, even if nothing had changed.
void Renderer::send(Picture& picture)
{
    const bool isNew = bindTexture(picture);
    std::vector<uint32_t> pixels;
    // Allocates the storage as well, so `pixels` must hold the whole picture at this point.
    auto sendWhole = [&] {
        glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(pixelFormat), picture.width_, picture.height_, 0, pixelFormat,
                     GL_UNSIGNED_BYTE, pixels.data());
    };
    if (isNew && picture.pixels_.empty()) { // a render texture without a drawing is transparent
        pixels.resize(static_cast<size_t>(picture.width_ * picture.height_));
        sendWhole();
    }
    // Takes the areas out of the picture, so that each is sent once.
    for (const Picture::Area& area : std::exchange(picture.changed_, {})) {
        const int width = area.right - area.left, height = area.bottom - area.top;
        const bool redFirst = pixelFormat == GL_RGBA;
        pixels.clear();
        pixels.reserve(static_cast<size_t>(area.size()));
        for (int row = area.bottom - 1; row >= area.top; --row) { // textures start with the bottom row
            const auto start = static_cast<size_t>(row * picture.width_ + area.left);
            for (const uint32_t pixel : std::span(picture.pixels_).subspan(start, static_cast<size_t>(width))) {
                const uint32_t alpha = pixel >> 24;
                // Rounds down: a red of 200 with alpha 128 becomes 25600 / 255 = 100.
                auto multiply = [&](uint32_t color) { return (color & 0xFF) * alpha / 255; };
                const uint32_t red = multiply(pixel), green = multiply(pixel >> 8), blue = multiply(pixel >> 16);
                // Red is in the lowest byte for RGBA and in the third for BGRA; green and alpha
                // keep their places.
                pixels.push_back(alpha << 24 | green << 8 | (redFirst ? blue << 16 | red : red << 16 | blue));
            }
        }
        // For a partial upload the position must be turned around too, since areas count from the
        // top and textures from the bottom. In a picture 100 rows high, rows 10 to 30 start at
        // texture row 70.
        if (isNew) // then the whole picture has changed
            sendWhole();
        else
            glTexSubImage2D(GL_TEXTURE_2D, 0, area.left, picture.height_ - area.bottom, width, height, pixelFormat,
                            GL_UNSIGNED_BYTE, pixels.data());
    }
}

/// Allocates the texture and the framebuffers of a target. The framebuffer to draw into starts with transparent content.
void Renderer::create(RenderTexture& target)
{
    const int width = target.width(), height = target.height();
    // Becomes 0 if the driver has no multisampling, and the target then works like one without
    // anti-aliasing.
    const int count = target.isAntiAliased ? sampleCount : 0;
    // Samples can only be resolved into a texture of their own format.
    const GLenum format = count > 0 ? GL_RGBA : pixelFormat;
    bindTexture(target);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(count > 0 ? GL_RGBA8 : format), width, height, 0, format,
                 GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &target.framebuffer_.id);
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer_.id);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture_.id, 0);

    // Adds a buffer to the framebuffer bound at the time of the call. A count of 0 gives ordinary
    // storage without samples.
    auto attach = [&](GpuObject& buffer, GLenum place, GLenum kind) {
        glGenRenderbuffers(1, &buffer.id);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer.id);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, count, kind, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer.id);
    };
    // With samples, the target has two framebuffers: this one to draw into, and the texture's to
    // resolve into.
    if (count > 0) {
        glGenFramebuffers(1, &target.sampleFramebuffer_.id);
        glBindFramebuffer(GL_FRAMEBUFFER, target.sampleFramebuffer_.id);
        attach(target.samples_, GL_COLOR_ATTACHMENT0, GL_RGBA8);
    }
    // Must follow the block above, so that the depth buffer goes to the framebuffer that is drawn
    // into. Its number of samples matches the colour's, which OpenGL requires.
    if (target.hasDepth()) attach(target.depth_, GL_DEPTH_STENCIL_ATTACHMENT, GL_DEPTH24_STENCIL8);
    // A scissor left from an earlier draw call would restrict the clearing.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
}

/// Binds the target for drawing.
void Renderer::bind(RenderTexture& target)
{
    if (!target.framebuffer_.id) create(target);
    const GLuint samples = target.sampleFramebuffer_.id;
    // Binds for reading and drawing; the next line replaces only the latter. Reading thus goes to
    // the texture, which holds the state of the last resolve().
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer_.id);
    if (samples) glBindFramebuffer(GL_DRAW_FRAMEBUFFER, samples);
}

/// Copies the samples of the bound target, if it has any, into its texture. The target stays bound.
void Renderer::resolve(RenderTexture& target)
{
    if (!target.sampleFramebuffer_.id) return;
    const int width = target.width(), height = target.height();
    // The scissor also clips the copy below.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.sampleFramebuffer_.id);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.framebuffer_.id);
    // Averages the samples of each pixel. Both rectangles must have the same size, as samples
    // cannot be scaled.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    // Restores the roles of the two framebuffers, so drawing can go on in the middle of a frame,
    // as heat haze needs.
    bind(target);
}

// Prepares a buffer for drawing. Four consecutive vertices form a quad. The shared index buffer
// must be bound, because provideCorners() may write to it.
void Renderer::send(QuadBuffer& quads)
{
    if (!quads.buffer_.id) glGenBuffers(1, &quads.buffer_.id);
    glBindBuffer(GL_ARRAY_BUFFER, quads.buffer_.id);
    if (std::exchange(quads.stale_, false))
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(quads.vertices.size() * sizeof(Vertex)),
                     quads.vertices.data(), GL_DYNAMIC_DRAW);
    auto attribute = [](GLuint number, GLint count, size_t offset) {
        glVertexAttribPointer(number, count, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(offset));
    };
    attribute(0, 2, offsetof(Vertex, position));
    attribute(1, 2, offsetof(Vertex, uv));
    attribute(2, 4, offsetof(Vertex, color));
    provideCorners(quads.vertices.size() / 4);
}

// ---- Drawing

void Renderer::start()
{
    pictureProgram = link(pictureShader);
    colorProgram = link(colorShader);
    glGenBuffers(1, &corners);
    if (epoxy_has_gl_extension("GL_EXT_texture_format_BGRA8888")) pixelFormat = GL_BGRA_EXT;
    glGetIntegerv(GL_MAX_SAMPLES, &sampleCount);
    // A driver that offers 8 samples gets 4, and one that offers none stays at 0.
    sampleCount = std::min(sampleCount, 4);
    const auto* const name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    hasFastSamples = name && hasFastMultisampling(name);
    GpuObject::free = &Renderer::free;
    started = true;
}

bool Renderer::hasFastMultisampling(std::string_view name)
{
    // Software renderers, and the Raspberry Pi with its low memory bandwidth. "LLVM" also occurs in names of graphics cards.
    return std::ranges::none_of(std::array{"llvmpipe", "softpipe", "V3D"},
                                [&](const char* slow) { return name.find(slow) != name.npos; });
}

bool Renderer::antiAliasesFrames() { return isAntiAliased && hasFastSamples; }

void Renderer::addCamera(Camera camera) { cameras.push_back(std::move(camera)); }

/// Draws a list that needs a depth buffer into a target without one: first into a separate layer, which is then blended over
/// the target.
void Renderer::drawThroughLayer(const DrawList& list, const Held<RenderTexture>& target, bool antiAliases)
{
    const int width = target ? target->width() : Screen::width(), height = target ? target->height() : Screen::height();
    static Held<RenderTexture> layer;
    // The layer is kept between calls and made anew when the size or the anti-aliasing differs.
    if (!layer || layer->width() != width || layer->height() != height || layer->isAntiAliased != antiAliases) {
        layer = std::make_shared<RenderTexture>(width, height, true);
        layer->isAntiAliased = antiAliases;
    }
    // Without a clear colour of its own, the list would be drawn over the layer's content from the
    // last call. A transparent start lets the target show through wherever the list draws nothing.
    if (!list.clear) {
        DrawList empty;
        empty.clear = Color{0, 0, 0, 0};
        drawInto(layer, empty);
    }
    drawInto(layer, list);

    // A quad over the whole of clip space, from -1 to 1, built on first use.
    static QuadBuffer whole;
    if (whole.vertices.empty()) {
        Geometry quad;
        quad.addQuad({-1, -1, 1, 1}, {0, 0, 1, 1}, {});
        whole.vertices = std::move(quad.vertices);
    }
    DrawList copy;
    // The layer's texture is complete here, because drawInto() resolves the samples at its end.
    copy.calls.push_back({.quads = &whole, .vertexCount = whole.vertices.size(), .picture = layer});
    drawInto(target, copy);
}

void Renderer::draw(const DrawList& list)
{
    if (!started) return;
    draw(list, nullptr, antiAliasesFrames());
    redraw(); // the frame may use a render texture that has changed
}

// Draws into the list's own target or else into `screen`; if both are null, into the window.
void Renderer::draw(const DrawList& list, const Held<RenderTexture>& screen, bool antiAliases)
{
    const auto& target = list.target ? list.target : screen;
    // The window counts as lacking depth, whatever its framebuffer has. So drawInto() gets a
    // target whenever the list needs depth, and can dereference it for the meshes.
    const bool lacksDepth = list.hasDepth && !(target && target->hasDepth());
    lacksDepth ? drawThroughLayer(list, target, antiAliases) : drawInto(target, list);
}

/// Draws the list into `target`; null: into the screen.
void Renderer::drawInto(const Held<RenderTexture>& target, const DrawList& list)
{
    int width = Screen::width(), height = Screen::height();
    if (target) {
        bind(*target);
        width = target->width();
        height = target->height();
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
    }
    glViewport(0, 0, width, height);
    glDisable(GL_SCISSOR_TEST);
    if (list.clear) {
        const Color& c = *list.clear;
        // Multiplied by alpha like all drawn colours: (1, 0.5, 0, 0.5) clears to (0.5, 0.25, 0,
        // 0.5).
        glClearColor(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    // Meshes come first and leave the depth test on, so quads of the same list are hidden behind
    // them.
    if (list.hasDepth) MeshRenderer::draw(list, *target);

    // Blending is set after the meshes, because their last pass may leave additive blending
    // behind.
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (GLuint attribute = 0; attribute < 3; ++attribute) glEnableVertexAttribArray(attribute);
    // Needed again for each list, as MeshRenderer binds the index buffers of its meshes.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, corners);

    const QuadBuffer* bound = nullptr;
    for (const DrawCall& call : list.calls) {
        if (call.clip) {
            // Rounds like the quad shader, so that clip edges meet the edges of quads on whole
            // pixels: 10.4 becomes 10, and 10.5 becomes 11.
            auto pixel = [](float value) { return static_cast<int>(std::floor(value + 0.51f)); };
            const int x = pixel(call.clip->x0), y = pixel(call.clip->y0);
            const int right = pixel(call.clip->x1), top = pixel(call.clip->y1);
            // An empty clip hides everything, and glScissor() rejects negative sizes.
            if (right <= x || top <= y) continue;
            glEnable(GL_SCISSOR_TEST);
            glScissor(x, y, right - x, top - y);
        } else {
            glDisable(GL_SCISSOR_TEST);
        }
        // Successive calls often share a buffer, which then stays bound.
        if (call.quads != bound) send(*call.quads);
        bound = call.quads;
        if (call.picture) send(*call.picture);

        const QuadProgram& program = call.picture ? pictureProgram : colorProgram;
        glUseProgram(program.id);
        glUniformMatrix4fv(program.place, 1, GL_FALSE, (list.camera * call.place).columns.data());
        glUniform2f(program.size, static_cast<float>(width), static_cast<float>(height));
        glUniform1i(program.onWholePixels, call.onWholePixels);
        // Turns vertex numbers into quad numbers: first vertex 8 and 12 vertices give the quads 2
        // to 4. An incomplete quad at the end is dropped.
        const size_t end = (call.firstVertex + call.vertexCount) / 4;
        // 400 quads are drawn as 170, 170 and 60. The last argument is an offset in bytes, with
        // six indices for each quad.
        for (size_t quad = call.firstVertex / 4; quad < end; quad += quadsAtOnce)
            glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(std::min(end - quad, quadsAtOnce) * 6), GL_UNSIGNED_INT,
                           reinterpret_cast<void*>(quad * 6 * sizeof(uint32_t)));
    }
    // Lists without depth do not touch this state, so it must be reset for them.
    if (list.hasDepth) {
        glDisable(GL_DEPTH_TEST);
        glDepthMask(GL_TRUE);
    }
    if (target) resolve(*target);
}

// Lets each camera fill a fresh list and returns the lists in drawing order. Empty camera
// functions are dropped first, since calling one would fail.
std::vector<DrawList> Renderer::askCameras()
{
    std::erase_if(cameras, [](const Camera& camera) { return !camera; });
    std::vector<DrawList> lists(cameras.size());
    for (size_t i = 0; i < lists.size(); ++i) Guard("a camera", [&] { cameras[i](lists[i]); });
    // False sorts before true, so lists with a target of their own come first, and their textures
    // are ready when the window's lists show them. Within each group `order` decides, and equal
    // lists keep the order in which the cameras were added.
    std::stable_sort(lists.begin(), lists.end(), [](const DrawList& a, const DrawList& b) {
        return std::pair(!a.target, a.order) < std::pair(!b.target, b.order);
    });
    return lists;
}

// Finds changes that comparing lists cannot show. It must run before drawing, because send()
// clears these marks.
bool Renderer::isChanged(const DrawList& list)
{
    return list.moves || std::ranges::any_of(list.calls, [](const DrawCall& call) {
               return call.quads->stale_ || (call.picture && !call.picture->changed_.empty());
           });
}

void Renderer::drawAll(const std::vector<DrawList>& lists, const Held<RenderTexture>& screen, bool antiAliases)
{
    DrawList background;
    background.clear = Color{0, 0, 0, 1};
    draw(background, screen, antiAliases);
    for (const DrawList& list : lists) draw(list, screen, antiAliases);
}

// Returns false, without drawing, if the window already shows this content.
bool Renderer::drawFrame(int windowWidth, int windowHeight)
{
    freeDead();
    const int width = Screen::width(), height = Screen::height();
    Shown now{askCameras(), width, height, windowWidth, windowHeight};
    if (shown == now && std::ranges::none_of(now.lists, isChanged)) return false;
    // Stored before drawing; the lists are then drawn from here.
    shown = std::move(now);
    if (width == windowWidth && height == windowHeight) {
        drawAll(shown->lists, nullptr, antiAliasesFrames());
        return true;
    }

    static Held<RenderTexture> smaller; // rendered at the lower resolution, then scaled up to the window
    if (!smaller || smaller->width() != width || smaller->height() != height)
        smaller = std::make_shared<RenderTexture>(width, height);
    // The lists see no difference: `smaller` merely takes the place of the window for those
    // without a target.
    drawAll(shown->lists, smaller, antiAliasesFrames());
    // Reads from the texture's framebuffer, which is complete because drawInto() resolves at its
    // end.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, smaller->framebuffer_.id);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width, height, 0, 0, windowWidth, windowHeight, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    return true;
}

// Makes the comparison in the next drawFrame() fail, since an empty value equals no frame.
void Renderer::redraw() { shown.reset(); }

// ---- Reading back

Held<Picture> RenderTexture::readBack() const
{
    auto picture = std::make_shared<Picture>(width(), height());
    // A target that was not drawn into has no framebuffer; the new picture is already transparent.
    if (!framebuffer_.id) return picture;
    // The texture's framebuffer, because glReadPixels() cannot read from one with samples.
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.id);
    std::vector<uint32_t> rows(picture->pixels().size());
    glReadPixels(0, 0, width(), height(), GL_RGBA, GL_UNSIGNED_BYTE, rows.data());

    const auto rowLength = static_cast<size_t>(width());
    auto to = picture->pixels().begin();
    // Goes from the last row to the first, because OpenGL starts with the bottom row and pictures
    // with the top one.
    for (size_t end = rows.size(); end > 0; end -= rowLength)
        for (uint32_t pixel : std::span(rows).subspan(end - rowLength, rowLength)) {
            const uint32_t alpha = pixel >> 24;
            auto divide = [&](int shift) {
                // Undoes the multiplication by alpha, except for what rounding lost: 100 with
                // alpha 128 gives 199. The maximum avoids a division by zero. The minimum is
                // needed because additive light can make a colour exceed its alpha, and the excess
                // would spill into the next channel.
                return std::min((pixel >> shift & 0xFF) * 255 / std::max(alpha, 1u), 255u) << shift;
            };
            *to++ = alpha == 255 ? pixel : alpha << 24 | divide(0) | divide(8) | divide(16);
        }
    return picture;
}

Held<Picture> Renderer::screenshot()
{
    if (!started) return nullptr;
    const auto screen = std::make_shared<RenderTexture>(Screen::width(), Screen::height());
    // Draws the same lists as a frame would, but anti-aliases the layers even where that is too
    // slow for the window.
    drawAll(askCameras(), screen, true);
    redraw(); // the draw lists' changes were consumed here, not by the window
    return screen->readBack();
}
