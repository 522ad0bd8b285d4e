#include "engine/render/Window.h"

#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/MemoryLimit.h"
#include "engine/render/Picture.h"
#include "engine/render/Renderer.h"
#include "engine/Settings.h"
#include "engine/ui/Input.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "engine/Utf8.h"
#include "engine/WebPage.h"

#include <SDL.h>

namespace
{
SDL_Window* window = nullptr;
bool onDisplay = false, synchronized = false, hasDrawn = false;
const Settings::OfPlayer sizeIsKept(Window::settingsKey), fullScreenIsKept(Window::fullScreenKey);

/// Switches vertical synchronisation (vsync) on or off. Vsync limits the frame rate to the display's refresh rate. Callers
/// switch it off while the window has no focus, because some desktops then draw the window only once a second.
void waitForScreen(bool waits) { synchronized = onDisplay && SDL_GL_SetSwapInterval(waits) == 0 && waits; }

void readSize()
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    Screen::setSize(width, height);
}

// ---- Touch input. Finger 0 is the mouse's left button.

std::vector<SDL_FingerID> fingers; // index + 1 is the finger's number; -1: free

int numberOf(SDL_FingerID finger)
{
    auto place = std::ranges::find(fingers, finger);
    if (place == fingers.end()) place = std::ranges::find(fingers, -1);
    if (place == fingers.end()) place = fingers.insert(place, finger);
    *place = finger;
    return static_cast<int>(place - fingers.begin()) + 1;
}

Vec2 fingerPixel(const SDL_TouchFingerEvent& finger)
{
    return {finger.x * static_cast<float>(Screen::width()), (1 - finger.y) * static_cast<float>(Screen::height())};
}

/// Window size in points (SDL's screen coordinates), and the number of pixels per point.
struct Points
{
    int width = 0, height = 0;
    float density = 1;

    Points()
    {
        SDL_GetWindowSize(window, &width, &height);
        density = static_cast<float>(Screen::width()) / static_cast<float>(std::max(width, 1));
    }
};

// ---- The mouse

std::optional<SDL_Point> turnsFrom; // where the right button was pressed to turn the camera; none: it is up
bool isPointerHeld = false;         // relative mouse mode is on

Vec2 mousePixel(int x, int y)
{
    if (isPointerHeld) std::tie(x, y) = std::tie(turnsFrom->x, turnsFrom->y);
    const Points points;
    return {static_cast<float>(x) * points.density, static_cast<float>(points.height - y) * points.density};
}

void endTurning()
{
    if (std::exchange(isPointerHeld, false)) {
        SDL_SetRelativeMouseMode(SDL_FALSE);
        SDL_WarpMouseInWindow(window, turnsFrom->x, turnsFrom->y);
    }
    turnsFrom.reset();
}

/// Whether the next movement of the pointer is ignored for hovering, because touch input may have caused it.
bool isTakenAlong = false;

void useFingers()
{
    isTakenAlong = true;
    TouchInput::hover({});
}

void moveMouse(const SDL_MouseMotionEvent& motion)
{
    if (turnsFrom) TouchInput::turn({static_cast<float>(motion.xrel), static_cast<float>(-motion.yrel)});
    const Vec2 pixel = mousePixel(motion.x, motion.y);
    if (!std::exchange(isTakenAlong, false)) TouchInput::hover(pixel);
    if (motion.state & SDL_BUTTON_LMASK) TouchInput::move(Touch::mouse, pixel);
}

/// Whether SDL will not report the next press of the left button, because it missed a release outside the window.
bool hidesPress = false;

void findHiddenPress()
{
    int x = 0, y = 0;
    if (Touch::find(0) || !(SDL_GetMouseState(&x, &y) & SDL_BUTTON_LMASK))
        hidesPress = false;
    else if (!(SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK))
        hidesPress = true;
    else if (hidesPress && SDL_GetMouseFocus() == window)
        TouchInput::down(0, mousePixel(x, y));
}

// ---- Keyboard

double fieldComesUntil = 0; // in TouchInput::clock()

/// SDL event watch: starts text input when Input::opensOne() reports that a key or click opens a text field, and when a key is
/// pressed in a text field. Otherwise, SDL could drop the first letters.
int expectField(void*, SDL_Event* event)
{
    constexpr double timeout = 1;
    const bool isKey = event->type == SDL_KEYDOWN,
               isClick = event->type == SDL_MOUSEBUTTONUP && event->button.button == SDL_BUTTON_LEFT;
    if ((!isKey && !isClick) || SDL_IsTextInputActive()) return 0;
    const Vec2 pixel = isClick ? mousePixel(event->button.x, event->button.y) : Vec2();
    const bool opens = Input::opensOne && Input::opensOne(isKey ? event->key.keysym.scancode : 0, pixel);
    if (!opens && !(isKey && Input::typedIn())) return 0;
    SDL_StartTextInput();
    fieldComesUntil = TouchInput::clock() + timeout;
    return 0;
}

/// Starts text input while a text field receives the keyboard, and places the candidate window of an input method (IME) at its
/// caret. After touch input, starts it only for a selected field, because this opens the on-screen keyboard.
void followTyping()
{
    static Ref<Input> last;
    static SDL_Rect lastPlace;
    Ref<Input> input = Input::typedIn();
    if (input && Touch::isByFinger() && !input->isSelected()) input = nullptr;
    if (!input && TouchInput::clock() < fieldComesUntil) return;
    if (input != last || fieldComesUntil != 0) {
        const bool hasBegun = input && std::exchange(fieldComesUntil, 0) != 0;
        if (!hasBegun) SDL_StopTextInput(); // also discards the composition of another field
        if (!hasBegun && input) SDL_StartTextInput();
        fieldComesUntil = 0;
        last = input;
        lastPlace = {};
    }
    const auto root = UIRoot::find();
    if (!input || !root) return;
    const Points points;
    const Rect box = input->caretBox();
    const Vec2 low = root->toPixels({box.x0, box.y0}), high = root->toPixels({box.x1, box.y1});
    auto toPoints = [&](float pixels) { return static_cast<int>(std::lround(pixels / points.density)); };
    const SDL_Rect place{toPoints(low.x), points.height - toPoints(high.y), toPoints(high.x - low.x),
                         toPoints(high.y - low.y)};
    if (!SDL_RectEquals(&place, &lastPlace)) SDL_SetTextInputRect(&place);
    lastPlace = place;
}

/// Reports the unfinished text of an input method (composition) to TouchInput, with the caret's position in it. Input methods
/// use `start` and `length` differently: they can mark the caret, the character after it, or the phonetic letters before it.
void compose(const char* text, int start, int length)
{
    const std::u32string letters = toCharacters(text);
    const auto isSound = [](char32_t letter) { return letter < 0x3400 || letter > 0x9FFF; };
    size_t caret = start < 0 ? letters.size() : static_cast<size_t>(start);
    while (length > 0 && caret < letters.size() && isSound(letters[caret])) ++caret;
    TouchInput::composed(text, caret);
}

bool wasMaximized = false; // before full screen mode, because SDL forgets it

void toggleFullScreen()
{
    const auto flags = SDL_GetWindowFlags(window);
    const bool fills = flags & SDL_WINDOW_FULLSCREEN;
    if (!fills) {
        wasMaximized = flags & SDL_WINDOW_MAXIMIZED;
        Window::rememberSize(); // for players who quit in full screen mode
    }
    if (SDL_SetWindowFullscreen(window, fills ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP) != 0) return;
    if (fills && wasMaximized) SDL_MaximizeWindow(window);
    Settings::setInteger(Window::fullScreenKey, !fills);
}

void paste()
{
    char* const text = SDL_GetClipboardText();
    if (*text) TouchInput::text(text); // an empty text would delete the selection
    SDL_free(text);
}

/// Handles the shortcuts for full screen mode, the clipboard and "select all". Returns false for other keys.
bool takeShortcut(const SDL_KeyboardEvent& key)
{
    const bool shift = key.keysym.mod & KMOD_SHIFT, control = key.keysym.mod & KMOD_CTRL,
               alt = key.keysym.mod & KMOD_ALT;
    int sym = key.keysym.sym;
    if (sym > 0x7F && !(sym & SDLK_SCANCODE_MASK)) // non-Latin letter: use the key's position
        sym = key.keysym.scancode - SDL_SCANCODE_A + SDLK_a;
    auto tell = [](int shortcut) {
        TouchInput::key(shortcut, true);
        TouchInput::key(shortcut, false);
    };
    if (sym == SDLK_F11 || (alt && (sym == SDLK_RETURN || sym == SDLK_KP_ENTER))) {
        if (!key.repeat) toggleFullScreen();
    } else if ((control && sym == SDLK_v) || (shift && sym == SDLK_INSERT)) {
        paste();
    } else if (control && sym == SDLK_a) {
        tell(Key::SelectAll);
    } else if (control && sym == SDLK_c) {
        tell(Key::Copy);
    } else if (control && sym == SDLK_x) {
        tell(Key::Cut);
    } else {
        return false;
    }
    return true;
}

void handle(const SDL_Event& event)
{
    if (event.type == SDL_KEYDOWN || event.type == SDL_KEYUP)
        TouchInput::modifiers(event.key.keysym.mod & KMOD_SHIFT, event.key.keysym.mod & KMOD_CTRL);
    if (event.type == SDL_FINGERDOWN || event.type == SDL_FINGERMOTION || event.type == SDL_FINGERUP) useFingers();
    switch (event.type) {
    case SDL_QUIT: Frame::quit(); break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) readSize();
        if (event.window.event == SDL_WINDOWEVENT_EXPOSED) Renderer::redraw();
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
            waitForScreen(true);
            Frame::setFocus(true);
        }
        if (event.window.event == SDL_WINDOWEVENT_LEAVE) TouchInput::hover({});
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
            endTurning();
            TouchInput::hover({});
            TouchInput::left();
            waitForScreen(false);
            Frame::setFocus(false);
        }
        break;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT) TouchInput::down(0, mousePixel(event.button.x, event.button.y));
        if (event.button.button == SDL_BUTTON_RIGHT && !TouchInput::isWorldCovered())
            turnsFrom = {event.button.x, event.button.y};
        break;
    case SDL_MOUSEMOTION: moveMouse(event.motion); break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_RIGHT) endTurning();
        if (event.button.button != SDL_BUTTON_LEFT) break;
        if (hidesPress)
            TouchInput::down(0, mousePixel(event.button.x, event.button.y)); // press and release within one frame
        TouchInput::up(0, mousePixel(event.button.x, event.button.y));
        break;
    case SDL_MOUSEWHEEL:
        TouchInput::wheel(mousePixel(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY);
        break;
    case SDL_FINGERDOWN: TouchInput::down(numberOf(event.tfinger.fingerId), fingerPixel(event.tfinger)); break;
    case SDL_FINGERMOTION: TouchInput::move(numberOf(event.tfinger.fingerId), fingerPixel(event.tfinger)); break;
    case SDL_FINGERUP: {
        const int number = numberOf(event.tfinger.fingerId);
        fingers[static_cast<size_t>(number - 1)] = -1;
        TouchInput::up(number, fingerPixel(event.tfinger));
        break;
    }
    case SDL_KEYDOWN: {
        const bool isShortcut = event.key.keysym.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI);
        if (!takeShortcut(event.key))
            TouchInput::key(event.key.keysym.sym, true, event.key.keysym.scancode, !isShortcut);
        break;
    }
    case SDL_KEYUP: TouchInput::key(event.key.keysym.sym, false, event.key.keysym.scancode); break;
    case SDL_KEYMAPCHANGED: Window::onOtherCaptions(); break;
    case SDL_TEXTINPUT: TouchInput::text(event.text.text); break;
    case SDL_TEXTEDITING: compose(event.edit.text, event.edit.start, event.edit.length); break;
    case SDL_TEXTEDITING_EXT: // a long composition
        compose(event.editExt.text, event.editExt.start, event.editExt.length);
        SDL_free(event.editExt.text);
        break;
    }
}

void readEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) Guard("input", [&] { handle(event); });
    findHiddenPress();
}

void showIcon()
{
    const auto picture = Picture::load(App::contentPath() / "UI/Icon.png");
    if (!picture) return;
    SDL_Surface* const icon =
        SDL_CreateRGBSurfaceWithFormatFrom(picture->pixels().data(), picture->width(), picture->height(), 32,
                                           4 * picture->width(), SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

void check(bool works)
{
    if (!works) throw std::runtime_error(SDL_GetError());
}

// ---- Window size in points

struct WindowSize
{
    int width = 0, height = 0;
    bool isMaximized = false; // width and height then apply after restoring the window

    FIELDS(width, height, isMaximized)
};

WindowSize lastSize()
{
    WindowSize last;
    const std::string saved = Settings::text(Window::settingsKey);
    if (!saved.empty()) Guard("the window's last size", [&] { last = fromJson<WindowSize>(Json::parse(saved)); });
    return last;
}

/// Returns the window's size in the last run, or a default size. A size that is too large for the screen is reduced, and the
/// window is maximized.
WindowSize sizeForScreen()
{
    constexpr int titleBar = 40;
    SDL_Rect room;
    check(SDL_GetDisplayUsableBounds(0, &room) == 0);
    WindowSize size = lastSize();
    if (size.width <= 0 || size.height <= 0) {
        size.width = std::max(1280, room.w / 2);
        size.height = size.width * 9 / 16;
    }
    const int highest = room.h - titleBar;
    size.isMaximized = size.isMaximized || size.width > room.w || size.height > highest;
    size.width = std::min(size.width, room.w);
    size.height = std::min(size.height, highest);
    return size;
}

/// Returns false if SDL found no display, and therefore chose an invisible video driver by itself.
bool isSeen()
{
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return SDL_GetHint(SDL_HINT_VIDEODRIVER) || (driver != "offscreen" && driver != "dummy");
}
} // namespace

Listeners<> Window::onOtherCaptions;

bool Window::open(const std::string& title, int width, int height, bool offscreen)
{
    if (window) return true;
    try {
        if (offscreen) // overrides the environment variable
            SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");       // no simulated mouse events from touch
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the click that activates the window is also handled
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
        setenv("SDL_VIDEO_X11_WMCLASS", title.c_str(), 0); // name in task bars
        check(SDL_Init(SDL_INIT_VIDEO) == 0);
        if (!isSeen()) throw std::runtime_error("there is no display.");
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // widgets need no depth buffer, and are drawn faster without
        constexpr auto anywhere = static_cast<int>(SDL_WINDOWPOS_UNDEFINED);
        const bool isChosen = width > 0;
        const WindowSize size = isChosen    ? WindowSize{width, height}
                                : offscreen ? WindowSize{1280, 720}
                                            : sizeForScreen();
        const bool fills = !isChosen && !offscreen && Settings::integer(Window::fullScreenKey) != 0;
        window = SDL_CreateWindow(title.c_str(), anywhere, anywhere, size.width, size.height,
                                  SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                                      (size.isMaximized ? SDL_WINDOW_MAXIMIZED : 0) |
                                      (fills ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0));
        check(window);
        wasMaximized = size.isMaximized;
        if (!offscreen) showIcon();
        if (!offscreen && !isChosen)
            SDL_SetWindowMinimumSize(window, 640, 360); // smaller controls could not be touched
        const SDL_GLContext context = SDL_GL_CreateContext(window);
        check(context);
        Renderer::start();
        // Ends the driver's threads before the program exits; memory checkers report them otherwise.
        static SDL_GLContext last;
        if (!std::exchange(last, context)) std::atexit([] { SDL_GL_DeleteContext(last); });
    } catch (const std::runtime_error& error) {
        Log::error(std::string("The window cannot be opened: ") + error.what());
        window = nullptr;
        SDL_QuitSubSystem(SDL_INIT_VIDEO); // also destroys the window; allows another driver
        return false;
    }
    onDisplay = !offscreen;
    waitForScreen(SDL_GetWindowFlags(window) & SDL_WINDOW_INPUT_FOCUS);
    readSize();
    SDL_StopTextInput(); // SDL starts it by default
    SDL_AddEventWatch(expectField, nullptr);

    Frame::join(Frame::Phase::Input, Action(readEvents));
    Frame::join(Frame::Phase::Drawing, Action(followTyping));
    Frame::join(Frame::Phase::Drawing, Action([] { hasDrawn = draw(); }));
    return true;
}

void Window::rememberSize()
{
    if (!onDisplay || SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) return;
    WindowSize size = lastSize();
    size.isMaximized = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
    if (!size.isMaximized) SDL_GetWindowSize(window, &size.width, &size.height);
    Settings::setText(settingsKey, toJson(size).text());
}

bool Window::draw()
{
    if (SDL_GetWindowFlags(window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) {
        Renderer::redraw();
        return false;
    }
    int shownWidth = 0, shownHeight = 0;
    SDL_GL_GetDrawableSize(window, &shownWidth, &shownHeight);
    if (!Renderer::drawFrame(shownWidth, shownHeight)) return false;
    SDL_GL_SwapWindow(window);
    return true;
}

bool Window::open(const std::string& title, int width, int height) { return open(title, width, height, false); }
bool Window::openOffscreen(int width, int height) { return open("", width, height, true); }
void Window::tell(const SDL_Event& event) { handle(event); }

std::string Window::captionOfKey(int place)
{
    const auto code = static_cast<SDL_Scancode>(place);
    const bool isDigit = code >= SDL_SCANCODE_1 && code <= SDL_SCANCODE_0; // some layouts need Shift for digits
    const std::string caption = isDigit || !window ? "" : SDL_GetKeyName(SDL_GetKeyFromScancode(code));
    return caption.empty() ? SDL_GetScancodeName(code) : caption;
}

void Window::copy(const std::string& text) { SDL_SetClipboardText(text.c_str()); }
void Window::keepScreenOn(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }
bool Window::isOpen() { return window; }

void Window::holdPointer()
{
    if (turnsFrom && !isPointerHeld) isPointerHeld = SDL_SetRelativeMouseMode(SDL_TRUE) == 0;
}

bool Window::isRightButtonHeld() { return turnsFrom.has_value(); }

bool Window::hasWaitedForScreen() { return synchronized && hasDrawn; }

void Window::openUrl(const std::string& url)
{
    if (!isWebPage(url)) return;
    Log::information("Opens " + url);
    const MemoryLimit::Lifted lifted;
    if (onDisplay && SDL_OpenURL(url.c_str()) != 0)
        Log::warning(std::string("The address was not opened: ") + SDL_GetError());
}
