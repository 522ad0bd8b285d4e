#pragma once

#include "engine/Callback.h"

#include <string>

union SDL_Event;

/// The game's window, with its input: touch, mouse, keyboard, resizing and closing.
class Window
{
public:
    /// Opens the window and starts the renderer. Without `width`, restores the window size or the full screen mode of the last
    /// run. On failure, logs an error and returns false.
    static bool open(const std::string& title, int width = 0, int height = 0);
    /// Stores in the settings whether the window is maximized and, if not, its size. Ignores full screen and offscreen windows.
    static void rememberSize();
    static constexpr const char* settingsKey = "Window";
    static constexpr const char* fullScreenKey = "FullScreen"; // a number: 1 for full screen
    /// Starts the renderer without a display, for screenshots and render textures. Default size: 1280x720.
    static bool openOffscreen(int width = 0, int height = 0);

    /// Whether the renderer can draw.
    static bool isOpen();

    /// Whether this frame was drawn with vertical synchronisation. Otherwise the caller must limit the frame rate.
    static bool hasWaitedForScreen();

    /// For tests: handles an input event directly, without SDL's event queue.
    static void tell(const SDL_Event& event);

    /// Returns the label of a key in the current keyboard layout. `place` is the key's SDL scancode: for SDL_SCANCODE_W, the
    /// label is "Z" on a French keyboard.
    static std::string captionOfKey(int place);
    /// Called after a change of the keyboard layout.
    static Listeners<> onOtherCaptions;

    /// Copies text to the clipboard.
    static void copy(const std::string& text);
    /// Hides the pointer and keeps its position while the right button is held to turn the camera (SDL's relative mouse mode).
    static void holdPointer();
    /// Whether the right button is held to turn the camera.
    static bool isRightButtonHeld();
    /// Prevents the screen saver if `on` is true, and allows it otherwise. By default, it is prevented.
    static void keepScreenOn(bool on);

    /// Opens a web page in the player's browser. Ignores other kinds of addresses.
    static void openUrl(const std::string& url);

private:
    static bool open(const std::string& title, int width, int height, bool offscreen);
    /// Draws a frame. Returns false if nothing has changed, or the window is hidden or minimized.
    static bool draw();
};
