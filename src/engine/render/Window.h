#pragma once

#include "engine/Callback.h"

#include <string>

union SDL_Event;

/// The game's window, with its input: touch, mouse, keyboard, resizing and closing.
class Window
{
public:
    /// Opens the window and starts the renderer. By default, restores the last size, or full screen. False, with an error in
    /// the log, without a display or OpenGL ES 3.
    static bool open(const std::string& title, int width = 0, int height = 0);
    /// Stores the window's size in the settings, except in full screen.
    static void rememberSize();
    static constexpr const char* settingsKey = "Window";
    static constexpr const char* fullScreenKey = "FullScreen"; // a number: 1 for full screen
    /// Starts the renderer without a display, for screenshots and render textures. Default size: 1280x720.
    static bool openOffscreen(int width = 0, int height = 0);

    /// Whether the renderer can draw.
    static bool isOpen();

    /// Whether this frame was drawn with vertical synchronisation. Otherwise the caller must limit the frame rate.
    static bool hasWaitedForScreen();

    /// For tests: handles an event as if the system had sent it, because some SDL versions cannot inject text input.
    static void tell(const SDL_Event& event);

    /// Returns the label of the key with SDL scancode `place`: "W", or "Z" on a French keyboard.
    static std::string captionOfKey(int place);
    /// Called after a change of the keyboard layout.
    static Listeners<> onOtherCaptions;

    /// Copies text to the clipboard.
    static void copy(const std::string& text);
    /// Relative mouse mode: hides the pointer and keeps its position until the right button is released.
    static void holdPointer();
    /// Whether the right button is held to turn the camera.
    static bool isRightButtonHeld();
    /// Sets whether the screen saver is prevented. On by default.
    static void keepScreenOn(bool on);

    /// Opens a web page in the player's browser. Ignores other kinds of addresses.
    static void openUrl(const std::string& url);

private:
    static bool open(const std::string& title, int width, int height, bool offscreen);
    /// Draws a frame. False if it was unchanged, or the window is not visible.
    static bool draw();
};
