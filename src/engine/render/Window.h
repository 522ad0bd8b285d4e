#pragma once

#include "engine/Callback.h"

#include <string>

union SDL_Event;

/// What the game shows in, and what the player does there: fingers, mouse and keys, resizing, leaving and closing.
class Window
{
public:
    /// Opens it, and starts drawing, until the program ends. Without a size it has the last one, the first time one that
    /// suits the screen. It fills the screen if it did so last. False, with an error in the log, without a display or
    /// without OpenGL ES 3.
    static bool open(const std::string& title, int width = 0, int height = 0);
    /// Puts its size into the settings, for the next time.
    static void rememberSize();
    static constexpr const char* settingsKey = "Window";
    static constexpr const char* fullScreenKey = "FullScreen"; // a number: whether it fills the screen
    /// Draws without any display: screenshots can be taken, and render textures read. Without a size it is 1280x720.
    static bool openOffscreen(int width = 0, int height = 0);

    /// There is something to draw with.
    static bool isOpen();

    /// This frame was drawn, and has waited until the screen showed it. Otherwise somebody else has to set the pace.
    static bool hasWaitedForScreen();

    /// As if the system had told it. Not every SDL takes texts from a program.
    static void tell(const SDL_Event& event);

    /// What is written on the key at this place, SDL's scancode: "W", or "Z" on a French keyboard.
    static std::string captionOfKey(int place);
    /// The player has switched to another layout.
    static Listeners<> onOtherCaptions;

    /// For other programs, and for Ctrl+V here.
    static void copy(const std::string& text);
    /// The pointer is hidden, and stays where it is, until the right button goes up: the mouse can be moved on and on.
    static void holdPointer();
    /// Whether the right button, pressed over the world, is still down.
    static bool isRightButtonHeld();
    /// Or the desktop may turn it off, as it does while nobody touches anything. At first, it stays on.
    static void keepScreenOn(bool on);

    /// A web page, in the player's browser. Nothing else is opened.
    static void openUrl(const std::string& url);

private:
    static bool open(const std::string& title, int width, int height, bool offscreen);
    /// False when there was nothing to draw: the window shows it already, or nobody sees the window.
    static bool draw();
};
