/*
 * Draws small scenes into an offscreen window and compares single pixels of the result with
 * colours worked out by hand. The fixture opens the window and creates the root object; its
 * helpers build panels and textures below that root, and expect() runs a frame before it takes a
 * screenshot. Other tests count frames, textures or window events instead. Scenes keep their state
 * between calls of expect(), so later checks in a test build on the earlier ones.
 */
#include "engine/render/Renderer.h"
#include "engine/Frame.h"
#include "engine/render/Shader.h"
#include "engine/render/Window.h"
#include "engine/Time.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Texture.h"
#include "engine/ui/TweenPosition.h"
#include "engine/ui/UIRoot.h"

#include <epoxy/gl.h>
#include <gtest/gtest.h>
#include <SDL.h>

TEST(ShadowCallTest, ShadowsLieOnTheGround)
{
    const Vec3 toSun = Vec3(0.5f, 0.7f, 0.3f).normalized(), point{10, 2, 5}, head{11, 4, 5};
    for (const Vec3 slope : {Vec3(0, 1, 0), {0.5f, 1, 0}, {-1, 1, 0}, {-2, 1, -1}})
    { // the last two face away from the sun
        const Vec3 normal = slope.normalized();
        // The matrix on the right acts first: it moves the origin to the head, and flatten() then
        // projects that point onto the ground. Elements 12 to 14 of the product are therefore the
        // place of the head's shadow.
        const Matrix onGround = ShadowCall::flatten(toSun, point, normal) * Matrix::scaleAndMove({1, 1, 1}, head);
        const Vec3 shadow{onGround.columns[12], onGround.columns[13], onGround.columns[14]};
        // The shadow lies in the plane through point if its offset from point is perpendicular to
        // the normal.
        EXPECT_NEAR(dot(normal, shadow - point), 0, 1e-4f) << slope.x;
        EXPECT_LT((shadow - point).length(), 20) << slope.x;
    }
}

namespace
{
/// Rendering tests. They begin with a window in which a unit of the user interface is one pixel.
class RendererTest : public testing::Test
{
protected:
    void SetUp() override
    {
        // With a fixed step, the length of an animation can be counted in frames: 0.2 takes two of
        // them.
        Time::setFrameStep(0.1);
        ASSERT_TRUE(Window::openOffscreen(1280, 720));
        root = GameObject::create("root")->add<UIRoot>()->object();
    }
    // OpenGL keeps an error until it is asked for, so this also catches errors from calls early in
    // the test.
    void TearDown() override { EXPECT_EQ(glGetError(), static_cast<GLenum>(GL_NO_ERROR)); }

    Ref<Panel> panel(int depth, Ref<GameObject> parent = {})
    {
        const auto panel = GameObject::create("panel", parent ? parent : root)->add<Panel>();
        panel->setDepth(depth);
        return panel;
    }
    Ref<Texture> texture(const Ref<Panel>& panel, Held<Picture> picture, Vec3 place, int width, int height)
    {
        const auto texture = GameObject::create("texture", panel->object())->add<Texture>();
        texture->setPicture(std::move(picture));
        texture->setSize(width, height);
        texture->object()->setPosition(place);
        return texture;
    }
    // The height follows from the number of pixels, which must be a multiple of the width. The
    // first row is the top one: {red, green, blue, white} with width 2 has red at the top left.
    static Held<Picture> picture(int width, std::initializer_list<uint32_t> pixels)
    {
        const auto picture = std::make_shared<Picture>(width, static_cast<int>(pixels.size()) / width);
        std::ranges::copy(pixels, picture->pixels().begin());
        return picture;
    }

    struct Expected
    {
        // y grows upwards, unlike the rows of a screenshot.
        int x, y; // from the centre of the screen
        // Red is the highest byte here, as in 0xFF8040, while pixels of a Picture have red in the
        // lowest byte.
        uint32_t rgb;
    };
    void expect(const std::vector<Expected>& points)
    {
        Frame::run();
        const auto screen = Renderer::screenshot();
        ASSERT_TRUE(screen);
        for (const auto& [x, y, rgb] : points) {
            // Rows are counted from the top. The point (-90, 90) is in row 269 and column 550 of
            // the 1280x720 window.
            const uint32_t pixel = screen->pixels()[static_cast<size_t>((359 - y) * 1280 + 640 + x)];
            const auto r = pixel & 255, g = pixel >> 8 & 255, b = pixel >> 16 & 255;
            EXPECT_NEAR(r, rgb >> 16, 2) << x << ", " << y;
            EXPECT_NEAR(g, rgb >> 8 & 255, 2) << x << ", " << y;
            EXPECT_NEAR(b, rgb & 255, 2) << x << ", " << y;
            EXPECT_EQ(pixel >> 24, 255u);
        }
    }
    Ref<GameObject> root;
};
// Stored as alpha, blue, green, red from the highest byte to the lowest, the order of Picture's
// pixels.
constexpr uint32_t red = 0xFF0000FF, green = 0xFF00FF00, blue = 0xFFFF0000, white = 0xFFFFFFFF, nothing = 0;
} // namespace

TEST_F(RendererTest, DrawsPanelsByDepthWithinTheirClips)
{
    const auto back = panel(1), front = panel(2);
    const auto corners = texture(back, picture(2, {red, green, blue, white}), {0, 0}, 200, 200);
    // The tint multiplies the picture's colours: white becomes 0xFF8040, green 0x008000 and blue
    // 0x000040.
    corners->setColor({1, 0.5f, 0.25f, 1});
    texture(front, picture(1, {white}), {100, 75}, 100, 100)->setAlpha(0.5f);
    front->setClips(true);
    // The view is given by centre and size, so it shows y from 55 to 95. The white square reaches
    // from 25 to 125, and the point (90, 98) stays uncovered.
    front->setView({100, 75}, {100, 40});
    const auto inner = panel(3, front->object());
    inner->setClips(true);
    // The inner view shows x from 40 to 80 and is tall, but the clip of the front panel also
    // limits it: blue appears at (60, 60) and not at (60, 98).
    inner->setView({60, 0}, {40, 400});
    texture(inner, picture(1, {blue}), {60, 0}, 100, 400);
    // Half transparent white over 0x008000 gives 0x80C080 at (90, 60), and over the black
    // background 0x808080 at (120, 60).
    expect({{-90, 90, 0xFF0000},
            {90, 98, 0x008000},
            {-90, -90, 0x000040},
            {90, -90, 0xFF8040},
            {90, 60, 0x80C080},
            {120, 60, 0x808080},
            {60, 60, 0x0000FF},
            {60, 98, 0x008000},
            {300, 0, 0x000000}});

    const auto changing = std::static_pointer_cast<Picture>(corners->picture());
    std::ranges::fill(changing->pixels(), green);
    // The whole picture is green in memory, but just its lower right pixel is reported as changed.
    // The other three keep their old colours on the screen.
    changing->changed(1, 1, 1, 1);
    expect({{-90, 90, 0xFF0000}, {-90, -90, 0x000040}, {90, -90, 0x008000}});

    inner->setAlpha(0);
    // A quarter turn to the left brings the green upper right pixel to the upper left, and the
    // lower right one, green since the last change, to the upper right. There it shows through the
    // half transparent white, as the blue is now invisible.
    corners->object()->setRotation(Quat::about({0, 0, 1}, 90));
    expect({{-90, 90, 0x008000}, {60, 60, 0x80C080}});
}

TEST_F(RendererTest, UploadsOnlyChangedPartsOfPictures)
{
    const auto atlas = std::make_shared<Picture>(400, 400);
    std::ranges::fill(atlas->pixels(), red);
    texture(panel(0), atlas, {0, 0}, 400, 400);
    expect({{0, 0, 0xFF0000}});
    std::ranges::fill(atlas->pixels(), blue); // visible only where it is uploaded
    atlas->changed(0, 0, 20, 20);
    // Columns and rows 380 to 399 remain of this area after it is cut at the edges.
    atlas->changed(380, 380, 40, 40); // beyond the edges
    atlas->changed(25, 0, 20, 20);
    // One upload of a rectangle around all three areas would turn the centre and the other two
    // corners blue as well.
    expect({{-195, 195, 0x0000FF},
            {-160, 195, 0x0000FF},
            {195, -195, 0x0000FF},
            {0, 0, 0xFF0000},
            {195, 195, 0xFF0000},
            {-195, -195, 0xFF0000}});
}

TEST_F(RendererTest, DrawsAllPartsOfALongDrawCall)
{
    const auto frames = panel(0);
    const auto frame = picture(1, {green});
    for (int i = 0; i < 400; ++i) {
        const Vec3 place{static_cast<float>(i % 100 * 10 - 500), static_cast<float>(i / 100 * 10)};
        texture(frames, frame, place, 8, 8);
    }
    // These are the first, the 200th and the last of the 400 quads, so a draw call cut short would
    // leave the last one black.
    expect({{-500, 0, 0x00FF00}, {490, 10, 0x00FF00}, {490, 30, 0x00FF00}});
}

TEST_F(RendererTest, FreesTexturesOfUnusedPictures)
{
    const auto textures = [] {
        int count = 0;
        // Counts the texture names in use below 1000. It relies on the driver handing out small
        // numbers.
        for (GLuint name = 1; name < 1000; ++name) count += glIsTexture(name);
        return count;
    };
    const auto shown = panel(0);
    // An empty frame comes first, so that textures which the renderer needs for itself are not
    // counted as the picture's.
    expect({{0, 0, 0x000000}});
    const int before = textures();
    const auto red = texture(shown, picture(1, {::red}), {0, 0}, 100, 100);
    expect({{0, 0, 0xFF0000}});
    EXPECT_EQ(textures(), before + 1);
    red->object()->destroy();
    for (int frames = 0; frames < 3; ++frames) Frame::run();
    EXPECT_LE(textures(), before);
}

TEST_F(RendererTest, ReportsShadersThatDoNotLink)
{
    const std::string head = "#version 300 es\nprecision highp float;\n";
    const auto link = [&](const std::string& output) {
        // Without "out", tone is an ordinary global variable. Both shaders still compile, but the
        // fragment shader's input has no source, which shows up when they are linked.
        linkProgram(head + output + "void main() { gl_Position = vec4(0.0); tone = 1.0; }",
                    head + "in float tone; out vec4 pixel; void main() { pixel = vec4(tone); }");
    };
    EXPECT_NO_THROW(link("out float tone;"));
    EXPECT_THROW(link("float tone;"), std::runtime_error);
}

TEST(Renderer, RecognisesSlowMultisampling)
{
    // The AMD name contains "LLVM" too, so that word alone must not mark a renderer as slow.
    for (const auto& [name, isFast] : {std::pair{"llvmpipe (LLVM 15.0.6, 256 bits)", false},
                                       {"softpipe", false},
                                       {"V3D 4.2", false},
                                       {"AMD Radeon RX 6600 (navi23, LLVM 15.0.6, DRM 3.49, 6.1.0)", true},
                                       {"Mesa Intel(R) UHD Graphics 620 (KBL GT2)", true}})
        EXPECT_EQ(Renderer::hasFastMultisampling(name), isFast) << name;
}

TEST_F(RendererTest, RenderTexturesKeepColourAndAlpha)
{
    // Half transparent, on a transparent background.
    const auto target = std::make_shared<RenderTexture>(100, 50);
    QuadBuffer quads;
    Geometry geometry;
    // The quad fills the upper half of the target, in coordinates from -1 to 1; the lower half
    // keeps the clear colour.
    geometry.addQuad({-1, 0, 1, 1}, {}, {1, 0.5f, 0, 0.5f});
    quads.vertices = geometry.vertices;
    bool drawn = true;
    Renderer::addCamera(Renderer::Camera([&](DrawList& list) {
        if (!drawn) return;
        list.order = 1000; // drawn before the screen in spite of this order
        list.target = target;
        list.clear = Color{0, 0, 0, 0};
        list.calls.push_back({&quads, 0, 4, nullptr, {}, {}, false});
    }));

    const auto panel = this->panel(0);
    texture(panel, picture(1, {white}), {-100, 0}, 200, 200);
    const auto view = texture(panel, target, {0, 0}, 100, 50);
    view->setDepth(1);
    // The white picture lies behind the left half of the view. Orange at half alpha gives 0xFFC080
    // over white and 0x804000 over black, and the empty lower half lets both backgrounds through.
    expect({{-40, 10, 0xFFC080}, {-40, -10, 0xFFFFFF}, {40, 10, 0x804000}, {40, -10, 0x000000}});

    const auto copy = target->readBack();
    // The colour is not multiplied by alpha: red is still 255 at alpha 128.
    EXPECT_NEAR(copy->pixels()[0] >> 24, 128, 2);
    EXPECT_NEAR(copy->pixels()[0] & 255, 255, 2);
    EXPECT_NEAR(copy->pixels()[0] >> 8 & 255, 128, 2);
    EXPECT_EQ(copy->pixels().back(), nothing);

    drawn = false; // keeps its content
    // Now the view shows just the upper half of the target, stretched over its full height, so the
    // lower point is orange as well.
    view->setUvRect({0, 0.5f, 1, 1});
    expect({{40, 20, 0x804000}, {40, -20, 0x804000}});
}

TEST_F(RendererTest, DrawsOnlyChangedFrames)
{
    // Fills the window with another colour, which remains unless a frame is drawn.
    auto drawsNextFrame = [] {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        // A scissor rectangle left over from the last frame would also limit glClear.
        glDisable(GL_SCISSOR_TEST);
        glClearColor(1, 0, 1, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        Frame::run();
        uint32_t pixel = 0;
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
        // This is the magenta of the clear above, with red in the lowest byte.
        return pixel != 0xFFFF00FF;
    };
    auto tellWindow = [](uint8_t what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        SDL_PushEvent(&event);
    };

    const auto panel = this->panel(0);
    const auto shown = picture(1, {white});
    const auto widget = texture(panel, shown, {0, 0}, 100, 100);
    const auto target = std::make_shared<RenderTexture>(10, 10);
    texture(panel, target, {200, 0}, 10, 10);
    QuadBuffer quads;
    quads.vertices.resize(4);
    DrawList model{.target = target, .calls = {{.quads = &quads, .vertexCount = 4}}};
    // The camera hands out a copy of model in every frame, so a change to model reaches the
    // renderer with the next one.
    Renderer::addCamera(Renderer::Camera([&](DrawList& list) { list = model; }));
    const auto tween = widget->object()->add<TweenPosition>();
    // The tween waits until the single changes have been tested; running, it would cause frames of
    // its own.
    tween->setEnabled(false);
    tween->to = Vec3(100, 0);
    tween->duration = 0.2f;
    Frame::run();

    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"a widget's colour",
         [&] {
             widget->setColor({1, 0, 0, 1});
         }},
        {"its place",
         [&] {
             widget->object()->setPosition({0, 5});
         }},
        {"a panel's place",
         [&] {
             panel->object()->setPosition({0, 5});
         }},
        {"a panel's alpha", [&] { panel->setAlpha(0.5f); }},
        {"a clip", [&] { panel->setClips(true); }},
        {"the pixels of a picture", [&] { shown->changed(); }},
        {"pixels that a screenshot had first", [&] { shown->changed(), Renderer::screenshot(); }},
        {"what a camera draws into a texture",
         [&] {
             model.clear = Color{0, 1, 0, 1};
         }},
        {"its quads", [&] { quads.changed(); }},
        {"what is drawn besides the frame", [&] { Renderer::draw(model); }},
        {"the resolution", [&] { Screen::setSize(640, 360); }},
        {"the size of the window", [&] { SDL_SetWindowSize(window, 800, 600); }},
        {"a window that was covered", [&] { tellWindow(SDL_WINDOWEVENT_EXPOSED); }},
        {"a widget that goes", [&] { widget->setEnabled(false); }},
        {"one that comes", [&] { widget->setEnabled(true); }},
    };
    // A change must cause one frame and no more: the check at the start of the next round fails if
    // drawing goes on. The changes add up, so their order matters, as for the widget that goes and
    // comes back.
    for (const auto& [what, change] : changes) {
        EXPECT_FALSE(drawsNextFrame()) << "before " << what;
        change();
        EXPECT_TRUE(drawsNextFrame()) << what;
    }

    tween->play(true);
    for (int frame = 0; frame < 2; ++frame) EXPECT_TRUE(drawsNextFrame()) << "during a tween";
    // This frame may still draw the end of the tween; the one after it must not.
    Frame::run();
    EXPECT_FALSE(drawsNextFrame());

    // With this flag frames are drawn although nothing in the list changes.
    model.moves = true;
    for (int frame = 0; frame < 3; ++frame) EXPECT_TRUE(drawsNextFrame()) << "during movement";
    SDL_HideWindow(window);
    EXPECT_FALSE(drawsNextFrame()) << "a hidden window";
    // Without movement, the next frame can be drawn just because the window has reappeared.
    model.moves = false;
    SDL_ShowWindow(window);
    EXPECT_TRUE(drawsNextFrame()) << "a window shown again";
}

TEST_F(RendererTest, ReportsClosingFocusAndSizeOfTheWindow)
{
    class Watcher : public Component
    {
    public:
        std::vector<bool> focus;
        void focusChanged(bool now) override { focus.push_back(now); }
    };
    const auto watcher = root->add<Watcher>();
    auto push = [](uint32_t type, uint8_t windowEvent) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_WINDOWEVENT) event.window.event = windowEvent;
        SDL_PushEvent(&event);
    };
    Frame::run();
    // Opening the window may already have reported a focus.
    watcher->focus.clear();
    push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_LOST);
    push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_GAINED);
    Frame::run();
    // Both events arrive within one frame, and both must be reported, in their order.
    EXPECT_EQ(watcher->focus, std::vector({false, true}));

    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 800, 600);
    Frame::run();
    EXPECT_EQ(Screen::width(), 800);
    EXPECT_EQ(Screen::height(), 600);
    EXPECT_EQ(Renderer::screenshot()->width(), 800);

    push(SDL_QUIT, 0);
    Frame::run();
    EXPECT_TRUE(Frame::hasQuit());
}
