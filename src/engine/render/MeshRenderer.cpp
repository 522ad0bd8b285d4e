/*
 * Draws the meshes and shadows of one draw list with OpenGL, in passes that depend on each other:
 * solid meshes, then flattened shadows, then see-through meshes. For a mesh, draw() derives a set
 * of bits from its look, bones and picture; programOf() turns the bits into #defines, links that
 * shader variant on first use and keeps it. The passes share the stencil buffer: its top bit tells
 * where skinned meshes are visible, so that ground marks can leave them out, and the lower bits
 * tell where a shadow has already fallen. The target must be bound beforehand, and the OpenGL
 * state is left ready for the quads that follow.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/Guard.h"
#include "engine/render/DrawingOrder.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"

#include <cstddef>
#include <epoxy/gl.h>

namespace
{
// Light and fog are computed for each vertex, with a shader program for each kind of mesh, because software renderers are slow.
const char* const vertexShader = R"(
uniform mat4 place;
layout(location = 0) in vec3 position;
#ifdef BONES
uniform vec4 bones[180];
#endif
#if defined(BONES) || defined(CUTAWAY)
layout(location = 4) in vec4 numbers;
layout(location = 5) in vec4 weights;
#endif
#ifdef CUTAWAY
uniform vec4 cut; // x and z of the subject, and of the direction from there to the camera
#endif
out vec4 tone;
#ifdef SHADOW
uniform float shadow;
#else
uniform vec3 toSun, up, sun, sky, ground;
uniform vec4 tint, flash, fog;
uniform vec2 fogRange;
uniform float unlit, outline;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 color;
#ifdef FIGURE
uniform vec3 toEye, fill;
uniform float rim;
#endif
#endif
#ifdef PICTURE
uniform vec4 part;
layout(location = 3) in vec2 uv;
out vec4 air;
out vec2 point;
#endif
void main()
{
    vec3 at = position;
#ifdef BONES
    ivec4 first = ivec4(numbers) * 3;
    vec4 x = bones[first.x] * weights.x + bones[first.y] * weights.y;
    vec4 y = bones[first.x + 1] * weights.x + bones[first.y + 1] * weights.y;
    vec4 z = bones[first.x + 2] * weights.x + bones[first.y + 2] * weights.y;
    if (weights.z > 0.0) {
        x += bones[first.z] * weights.z + bones[first.w] * weights.w;
        y += bones[first.z + 1] * weights.z + bones[first.w + 1] * weights.w;
        z += bones[first.z + 2] * weights.z + bones[first.w + 2] * weights.w;
    }
    at = vec3(dot(x, vec4(position, 1.0)), dot(y, vec4(position, 1.0)), dot(z, vec4(position, 1.0)));
#endif
#ifdef CUTAWAY
    // Tests the foot of a wall, so that the whole wall sinks to the floor. See Cutaway for the units.
    vec2 foot = position.xz + (numbers.xy - 128.0) / 8.0;
    at.y -= weights.x * 16.0 * smoothstep(-0.8, 0.4, dot(foot - cut.xy, cut.zw));
#endif
#ifdef SHADOW
    gl_Position = place * vec4(at, 1.0);
    tone = vec4(0.0, 0.0, 0.0, shadow);
#else
    vec3 n = normal.xyz;
#ifdef BONES
    n = vec3(dot(x.xyz, n), dot(y.xyz, n), dot(z.xyz, n));
#endif
    gl_Position = place * vec4(at + n * outline, 1.0);
    float sunny = max(dot(n, toSun), 0.0);
#ifdef FIGURE
    float facing = max(dot(n, toEye), 0.0), edge = 1.0 - facing;
    edge *= edge;
    sunny = max(sunny, min(edge * edge * (sunny + 0.5) * rim, 1.0));
    vec3 direct = max(sun * sunny, fill * facing);
#else
    vec3 direct = sun * sunny;
#endif
    vec3 light = mix(ground, sky, dot(n, up) * 0.5 + 0.5) + direct;
    light = mix(light, vec3(1.0), max(normal.w, unlit));
    vec4 c = color * tint;
    float f = clamp((gl_Position.w - fogRange.x) * fogRange.y, 0.0, 1.0) * fog.a;
#ifdef PICTURE
    tone = vec4(c.rgb * light * ((1.0 - flash.a) * (1.0 - f) * c.a), c.a);
    air = vec4(mix(flash.rgb * flash.a, fog.rgb, f) * c.a, 0.0);
    point = part.xy + uv * part.zw;
#else
    tone = vec4(mix(mix(c.rgb * light, flash.rgb, flash.a), fog.rgb, f) * c.a, c.a);
#endif
#endif
}
)";

// The result has premultiplied alpha. CUT divides a texel by its alpha, so that what passes the
// cutoff becomes opaque: (0.3, 0.3, 0.3, 0.6) becomes (0.5, 0.5, 0.5, 1). BEND is tested before
// PICTURE because haze defines both. Its shift, in pixels, is zero in the centre and from the unit
// circle outwards, so the haze has no visible border.
const char* const pixelShader = R"(
precision highp float;
in vec4 tone;
#ifdef PICTURE
uniform highp sampler2D picture;
uniform float cutoff;
in vec4 air;
in vec2 point;
#endif
#ifdef BEND
uniform vec2 onePixel;
uniform float bend;
#endif
out vec4 pixel;
void main()
{
#ifdef BEND
    vec2 way = point * 2.0 - 1.0;
    float far = min(length(way), 1.0);
    vec2 shift = way * (sin(far * 9.42) * (1.0 - far) * bend);
    pixel = texture(picture, (gl_FragCoord.xy + shift) * onePixel);
#elif defined(PICTURE)
    vec4 texel = texture(picture, point);
#ifdef CUT
    if (texel.a <= cutoff) discard;
    texel /= texel.a;
#endif
    pixel = tone * texel + air * texel.a;
#else
    pixel = tone;
#endif
}
)";

// The sum of these bits is the index into the array in programOf(). All seven together give 127,
// so an eighth bit needs a larger array.
enum Kind { Bones = 1, Picture_ = 2, Cut = 4, Shadow = 8, Bend = 16, Figure = 32, Cutaway_ = 64 };

// A linked shader variant with the locations of its uniforms. A uniform that the variant lacks has
// the location -1, which glUniform calls ignore, so the code below can set values without asking
// for the kind.
struct Program
{
    GLuint id = 0;
    // programOf() fills these by position, so the order here must match the order of its find()
    // calls.
    GLint place, bones, toSun, up, sun, sky, ground, tint, flash, fog, fogRange, unlit, outline, part, cutoff, shadow,
        onePixel, bend, toEye, fill, rim, cut;
    bool isRefused = false; // by the driver
};

// Returns the program for a sum of Kind bits. A failure is remembered, so that linking is tried
// once only; the program then keeps the id 0, and callers must skip the draw call. The references
// stay valid because the array is static and has a fixed size.
const Program& programOf(int kind)
{
    static std::array<Program, 128> programs;
    Program& program = programs[static_cast<size_t>(kind)];
    if (program.id || program.isRefused) return program;
    // The version must be the first line of a GLSL shader, so the defines are put between it and
    // the shared text. Both stages get the same defines, which keeps the outputs of one equal to
    // the inputs of the other. Kind 6, for example, defines PICTURE and CUT.
    std::string head = "#version 300 es\n";
    if (kind & Bones) head += "#define BONES\n";
    if (kind & Picture_) head += "#define PICTURE\n";
    if (kind & Cut) head += "#define CUT\n";
    if (kind & Shadow) head += "#define SHADOW\n";
    if (kind & Bend) head += "#define BEND\n";
    if (kind & Figure) head += "#define FIGURE\n";
    if (kind & Cutaway_) head += "#define CUTAWAY\n";
    program.isRefused = !Guard("a shader", [&] { program.id = linkProgram(head + vertexShader, head + pixelShader); });
    if (program.isRefused) return program; // the rest of the picture is still drawn
    auto find = [&](const char* name) { return glGetUniformLocation(program.id, name); };
    // isRefused is not listed and gets its default, false.
    program = {program.id,    find("place"),   find("bones"), find("toSun"),  find("up"),     find("sun"),
               find("sky"),   find("ground"),  find("tint"),  find("flash"),  find("fog"),    find("fogRange"),
               find("unlit"), find("outline"), find("part"),  find("cutoff"), find("shadow"), find("onePixel"),
               find("bend"),  find("toEye"),   find("fill"),  find("rim"),    find("cut")};
    return program;
}

void set(GLint where, Vec3 v) { glUniform3f(where, v.x, v.y, v.z); }
// Leaves out the alpha, because these uniforms are vec3 and glUniform4f would be an error for
// them.
void setLight(GLint where, const Color& c) { glUniform3f(where, c.r, c.g, c.b); }
void set(GLint where, const Color& c) { glUniform4f(where, c.r, c.g, c.b, c.a); }

/// Converts a world direction to the space of a mesh. Normalizes the axes of that space, to ignore the mesh's scale.
Vec3 inMesh(const Matrix& place, Vec3 direction)
{
    // `column` is the index of an axis's first number, as the matrix is stored by columns. The dot
    // product with each axis is the direction's component along it, which holds for axes at right
    // angles. In a mesh scaled by 2, the axis (0, 2, 0) counts as (0, 1, 0), so "up" keeps the
    // length 1 and the light in the shader is not doubled.
    auto along = [&](size_t column) {
        const Vec3 axis(place.columns[column], place.columns[column + 1], place.columns[column + 2]);
        return dot(axis.normalized(), direction);
    };
    return {along(0), along(4), along(8)};
}

// Sets what is equal for all meshes of a list. Uniform values stay with their program, so this is
// needed once when draw() switches programs, not for each mesh. glUseProgram() comes first because
// glUniform calls write to the current program.
void useProgram(const Program& program, const Lighting& lighting)
{
    glUseProgram(program.id);
    setLight(program.sun, lighting.sun);
    setLight(program.sky, lighting.sky);
    setLight(program.ground, lighting.ground);
    constexpr float fill = 0.75f; // strength of the light from the camera
    // A mixture of half sky and half sun. With sky 0.4 and sun 1.0, a channel gets 0.7 * 0.75 =
    // 0.525.
    setLight(program.fill, lerp(lighting.sky, lighting.sun, 0.5f) * Color{fill, fill, fill, 1});
    // The second number is the inverse length of the fog, so that the shader can multiply. Fog
    // from 20 to 60 gives 1/40, and a vertex at depth 40 gets half of the fog's opacity. The
    // minimum avoids a division by zero when start and end are equal.
    glUniform2f(program.fogRange, lighting.fogStart, 1 / std::max(lighting.fogEnd - lighting.fogStart, 0.01f));
    glUniform1f(program.shadow, lighting.shadow);
}

// Passes three rows of four numbers for each bone, so the shader's 180 vectors have room for 60
// bones. Bones beyond the limit are left out. `bones` must not be empty, and BoneMatrix must hold
// nothing but its rows, because the matrices are read as one continuous array.
void setBones(const Program& program, const std::vector<BoneMatrix>& bones)
{
    const size_t count = std::min(bones.size(), Skin::mostBones);
    glUniform4fv(program.bones, static_cast<GLsizei>(count * 3), bones.front().rows.data());
}

/// Sets the direction from the mesh to the camera, and the strength of the rim light: bright edges when the sun is behind the
/// mesh.
void setCameraLight(const Program& program, const Matrix& place, const Lighting& lighting)
{
    constexpr float rim = 7;
    // Columns 12 to 14 are the position of the mesh's origin. One direction serves the whole mesh.
    const Vec3 toEye = (lighting.eye - Vec3(place.columns[12], place.columns[13], place.columns[14])).normalized();
    set(program.toEye, inMesh(place, toEye));
    // The product is negative when the sun is on the far side of the mesh. Exactly behind it the
    // strength is 7, at 60 degrees from there 3.5, and from the side or the front 0.
    glUniform1f(program.rim, rim * std::max(-dot(toEye, lighting.toSun), 0.0f));
}

/// Sets the subject that cutaway meshes must not hide. These meshes are in world space.
void setSubject(const Program& program, Vec3 subject, Vec3 eye)
{
    // The height is ignored, so the shader measures along the floor. A wall whose foot is at least
    // 0.4 closer to the camera than the subject sinks fully; one at least 0.8 behind the subject
    // stays up.
    const Vec3 toEye = Vec3(eye.x - subject.x, 0, eye.z - subject.z).normalized();
    glUniform4f(program.cut, subject.x, subject.z, toEye.x, toEye.z);
}

// The null pointer is an offset into the bound index buffer, so send() must have bound this mesh's
// buffers before.
void drawTriangles(const Mesh& mesh)
{
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(mesh.corners.size()), GL_UNSIGNED_INT, nullptr);
}

// Decides in which pass a mesh is drawn. Haze belongs to the later one because it copies what is
// already on the screen. Alpha in the vertices or the picture does not count here.
bool isSeeThrough(const MeshCall& call) { return call.look->adds || call.look->tint.a < 0.999f || call.look->bend > 0; }

// The highest stencil bit marks figures, the others shadows.
constexpr GLuint figureBit = 0x80, shadowBits = 0x7F;

/// Returns `toScreen` with depths as if all points were closer to the camera, by about the fraction `share` of their distance.
Matrix nearer(Matrix toScreen, float share)
{
    for (size_t column = 0; column < 16; column += 4) {
        float& depth = toScreen.columns[column + 2];
        // Clip space depth z becomes z + share * (z - w), while x, y and w stay, so nothing moves
        // on the screen. With a share of 0.05, the depth 0.9 becomes 0.9 - 0.05 * 0.1 = 0.895. In
        // a perspective view the gap to 1 is nearly proportional to 1 / distance, so a gap 5%
        // wider looks like a distance 5% shorter.
        depth += share * (depth - toScreen.columns[column + 3]);
    }
    return toScreen;
}

/// Copies the framebuffer into a texture for heat haze, binds the texture, and passes the size of its pixels to the program.
void useScreen(const Program& program)
{
    // One texture serves all haze. Its storage is specified anew with each copy, so it follows the
    // size of the target.
    static GLuint texture = 0;
    if (!texture) {
        glGenTextures(1, &texture);
        glBindTexture(GL_TEXTURE_2D, texture);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, direction, GL_CLAMP_TO_EDGE);
    }
    std::array<GLint, 4> view{};
    glGetIntegerv(GL_VIEWPORT, view.data());
    // This takes the place of the mesh's own picture, which the BEND shader does not read.
    glBindTexture(GL_TEXTURE_2D, texture);
    // Copies from the framebuffer bound for reading. For a target with samples that is the
    // texture's framebuffer, which is current only after Renderer::resolve().
    glCopyTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 0, 0, view[2], view[3], 0);
    glUniform2f(program.onePixel, 1 / static_cast<float>(view[2]), 1 / static_cast<float>(view[3]));
}
} // namespace

Matrix ShadowCall::flatten(Vec3 toSun, Vec3 point, Vec3 normal)
{
    // p becomes p - light * (dot(normal, p - point) / dot(normal, light)). The minimum slope limits the length of shadows.
    constexpr float lowest = 0.2f;
    // `normal` must have the length 1. If the sun's slope is 0.1, the light is raised by 0.1 to
    // the slope 0.2, and a shadow reaches at most 5 times the height of what casts it. It also
    // keeps the divisor below from becoming zero.
    const Vec3 light = toSun + normal * std::max(lowest - dot(normal, toSun), 0.0f);
    const float height = dot(normal, point);
    // The result is p + k * (dot(normal, p) - height), written as a matrix by columns. With the
    // ground at height 0 and the light (1, 1, 0), k is (-1, -1, 0), and the point (0, 2, 0) lands
    // on (-2, 0, 0).
    const Vec3 k = light * (-1 / dot(normal, light));
    return {{1 + k.x * normal.x, k.y * normal.x, k.z * normal.x, 0, k.x * normal.y, 1 + k.y * normal.y, k.z * normal.y,
             0, k.x * normal.z, k.y * normal.z, 1 + k.z * normal.z, 0, -k.x * height, -k.y * height, -k.z * height, 1}};
}

// Binds the buffers of a mesh for drawing and uploads them if they are stale. The attributes are
// set on each call, because glVertexAttribPointer() refers to the array buffer bound at that
// moment.
void MeshRenderer::send(Mesh& mesh)
{
    if (!mesh.vertexBuffer_.id) {
        glGenBuffers(1, &mesh.vertexBuffer_.id);
        glGenBuffers(1, &mesh.cornerBuffer_.id);
    }
    glBindBuffer(GL_ARRAY_BUFFER, mesh.vertexBuffer_.id);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.cornerBuffer_.id);
    // Clears the flag in the same step, so a mesh that is drawn several times is uploaded once.
    if (std::exchange(mesh.stale_, false)) {
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh.vertices.size() * sizeof(MeshVertex)),
                     mesh.vertices.data(), GL_STATIC_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh.corners.size() * sizeof(uint32_t)),
                     mesh.corners.data(), GL_STATIC_DRAW);
    }
    auto attribute = [](GLuint number, GLint count, GLenum type, bool toOne, size_t offset) {
        glVertexAttribPointer(number, count, type, toOne, sizeof(MeshVertex), reinterpret_cast<void*>(offset));
    };
    // The numbers are the layout locations in the vertex shader. Bytes sent with `true` are
    // scaled: a weight of 255 arrives as 1.0, and a normal of 127 as 1.0. Bone numbers stay whole
    // because the shader uses them as indices.
    attribute(0, 3, GL_FLOAT, false, offsetof(MeshVertex, position));
    attribute(1, 4, GL_BYTE, true, offsetof(MeshVertex, normal));
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(MeshVertex, color));
    attribute(3, 2, GL_FLOAT, false, offsetof(MeshVertex, uv));
    attribute(4, 4, GL_UNSIGNED_BYTE, false, offsetof(MeshVertex, bones));
    attribute(5, 4, GL_UNSIGNED_BYTE, true, offsetof(MeshVertex, weights));
}

void MeshRenderer::draw(const DrawList& list, RenderTexture& target)
{
    const Lighting& lighting = list.lighting;
    // glClear() obeys the write masks, and the end of this method leaves both restricted, so they
    // are opened first.
    glDepthMask(GL_TRUE);
    glStencilMask(0xFF);
    glClearDepthf(1);
    glClearStencil(0);
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CCW);
    for (GLuint attribute = 0; attribute < 6; ++attribute) glEnableVertexAttribArray(attribute);

    // Comparing addresses is enough, as each kind has its own place in the array. A refused
    // program is remembered too, although it is not made current, so the next one that works is
    // set up again.
    const Program* used = nullptr;
    auto use = [&](int kind) -> const Program& {
        const Program& program = programOf(kind);
        if (std::exchange(used, &program) != &program && program.id) useProgram(program, lighting);
        return program;
    };
    // Serves both the solid and the see-through pass. The passes choose blending, depth writing
    // and the stencil operation; everything that depends on the single mesh is set here.
    auto drawMesh = [&](const MeshCall& call) {
        const Look& look = *call.look;
        // A picture in the look replaces the mesh's own. With the mesh's own picture, the stricter
        // cutoff wins: 0.2 in the look and 0.5 in the mesh give 0.5.
        const Held<Picture>& picture = look.picture ? look.picture : call.mesh->picture;
        // The mesh's cutoff applies to the mesh's own picture only.
        const float cutoff = look.picture ? look.cutoff : picture ? std::max(look.cutoff, call.mesh->cutoff) : 0;
        const bool bends = look.bend > 0;
        // Haze needs Picture_ even without a picture, because the shader computes `point` only
        // then. A skinned figure with a cut-out picture gets 1 + 32 + 2 + 4 = 39.
        const int kind = (call.bones ? Bones : 0) | (call.isFigure ? Figure : 0) | (bends ? Picture_ | Bend : 0) |
                         (picture ? Picture_ : 0) | (cutoff > 0 ? Cut : 0) |
                         (call.mesh->isCutaway && list.subject ? Cutaway_ : 0);
        if (picture) Renderer::send(*picture);
        send(*call.mesh);
        const Program& program = use(kind);
        if (!program.id) return;
        const bool isMark = DrawingOrder::isMark(call);
        const Matrix toScreen = list.camera * call.place;
        constexpr float rises = 0.05f; // depth offset, because the ground can rise between the vertices of a mark
        glUniformMatrix4fv(program.place, 1, GL_FALSE, (isMark ? nearer(toScreen, rises) : toScreen).columns.data());
        // The reference value is also what GL_REPLACE writes: a skinned mesh sets the bit, and
        // another mesh in front of it clears it again. A mark without bones passes only where the
        // bit is 0, so it does not paint over feet that stand on it.
        glStencilFunc(isMark ? GL_EQUAL : GL_ALWAYS, call.bones ? figureBit : 0, figureBit);
        if (call.bones) setBones(program, *call.bones);
        if (bends) {
            Renderer::resolve(target); // samples cannot be copied
            useScreen(program);
        }
        glUniform1f(program.bend, look.bend);
        set(program.toSun, inMesh(call.place, lighting.toSun));
        set(program.up, inMesh(call.place, {0, 1, 0}));
        if (call.isFigure) setCameraLight(program, call.place, lighting);
        if (kind & Cutaway_) setSubject(program, *list.subject, lighting.eye);
        glUniform1f(program.unlit, look.unlit);
        const Color air = look.adds ? Color{0, 0, 0, lighting.fog.a} : lighting.fog; // additive light fades in fog
        set(program.fog, look.unlit ? Color{0, 0, 0, 0} : air);
        // Maps uv from 0 to 1 onto a part of the picture: with x0 = 0.5 and a width of 0.25, u = 1
        // reads at 0.75.
        glUniform4f(program.part, look.part.x0, look.part.y0, look.part.width(), look.part.height());
        glUniform1f(program.cutoff, cutoff);
        // With the front faces culled, only the far side of the enlarged mesh is drawn, which
        // shows around the normal mesh. A flash with alpha 1 replaces the lit colour; the tint
        // supplies just the alpha. The width is added before the mesh's matrix, so it scales with
        // the mesh.
        if (look.outlineWidth > 0) { // outline: the enlarged mesh with inverted culling
            glCullFace(GL_FRONT);
            set(program.tint, Color{0, 0, 0, look.tint.a});
            set(program.flash, look.outline.withAlpha(1));
            glUniform1f(program.outline, look.outlineWidth);
            drawTriangles(*call.mesh);
            glCullFace(GL_BACK);
        }
        set(program.tint, look.tint);
        set(program.flash, look.flash);
        // Needed for looks without an outline too, because the program keeps the width from an
        // earlier mesh.
        glUniform1f(program.outline, 0);
        if (call.mesh->isTwoSided) glDisable(GL_CULL_FACE);
        drawTriangles(*call.mesh);
        if (call.mesh->isTwoSided) glEnable(GL_CULL_FACE);
    };

    std::vector<const MeshCall*> solid, seeThrough;
    for (const MeshCall& call : list.meshes)
        if (!call.mesh->corners.empty()) (isSeeThrough(call) ? seeThrough : solid).push_back(&call);
    std::ranges::sort(solid, {}, &MeshCall::distance); // front to back, so that hidden pixels are skipped
    // Back to front, because blending needs what lies behind to be there already. The sort is not
    // stable, so meshes at equal distance have no fixed order.
    std::ranges::sort(seeThrough, std::ranges::greater(), &MeshCall::distance);

    // Without marks the stencil test stays off, and then nothing is written to the stencil either.
    const bool hasMarks = std::ranges::any_of(list.meshes, &DrawingOrder::isMark);
    auto findFigures = [&] {
        if (hasMarks) glEnable(GL_STENCIL_TEST);
        glStencilMask(figureBit);
        // Replaces the bit only where the depth test passes, so hidden parts of a figure do not
        // count.
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    };
    findFigures();
    glDisable(GL_BLEND);
    glCullFace(GL_BACK);
    for (const MeshCall* call : solid) drawMesh(*call);
    glDisable(GL_STENCIL_TEST);

    glEnable(GL_BLEND);
    // The source factor is one because the shaders have already multiplied the colours by alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    if (lighting.shadow > 0 && !list.shadows.empty()) { // the stencil prevents overlapping shadows from adding up
        glEnable(GL_STENCIL_TEST);
        glStencilMask(shadowBits);
        // Passes while the lower bits are 0, and GL_INCR then makes them 1, so a pixel is darkened
        // once. At a darkness of 0.4, two shadows would otherwise leave 0.36 of the light instead
        // of 0.6. The write mask protects the figure bit.
        glStencilFunc(GL_EQUAL, 0, shadowBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
        glEnable(GL_POLYGON_OFFSET_FILL);
        // Negative offsets pull the shadows towards the camera. They lie in the plane of the
        // ground and would flicker against it.
        glPolygonOffset(-2, -8);
        glDepthMask(GL_FALSE);
        for (const ShadowCall& call : list.shadows) {
            send(*call.mesh);
            // Pictures are not considered here, so a cut-out mesh casts the shadow of its whole
            // triangles. The darkness is set in useProgram().
            const Program& program = use(Shadow | (call.bones ? Bones : 0));
            if (!program.id) continue;
            glUniformMatrix4fv(program.place, 1, GL_FALSE, (list.camera * call.place).columns.data());
            if (call.bones) setBones(program, *call.bones);
            drawTriangles(*call.mesh);
        }
        glDepthMask(GL_TRUE);
        glDisable(GL_POLYGON_OFFSET_FILL);
        glDisable(GL_STENCIL_TEST);
    }

    findFigures(); // again, because water covers the legs
    for (const MeshCall* call : seeThrough) {
        // Additive blending keeps the alpha of the target.
        glBlendFuncSeparate(GL_ONE, call->look->adds ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA,
                            call->look->adds ? GL_ZERO : GL_ONE, call->look->adds ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
        glDepthMask(!call->look->adds && !call->look->unlit); // light and ground paint must not hide other objects
        drawMesh(*call);
    }
    glDisable(GL_STENCIL_TEST);

    // Quads follow: depth-tested, but without writing depth.
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    // Quads use the attributes 0 to 2 only. The others would still read from the buffer of the
    // last mesh.
    for (GLuint attribute = 3; attribute < 6; ++attribute) glDisableVertexAttribArray(attribute);
}
