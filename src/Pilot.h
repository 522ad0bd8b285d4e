#pragma once

#include "engine/GameObject.h"

#include <functional>
#include <string>

/// Drives the client the way a person would. Tests play with it, and so does `./play --until STAGE`.
///
/// What is on the screen is named by window and field: "InterMail.uiMail.OnAllRecive", "Login.m_Login.activeObjects3".
class Pilot
{
public:
    /// Plays until the condition holds. False after so many seconds, or when the game has ended.
    static bool until(const std::function<bool()>& condition, double seconds = 10);

    /// Makes a registered template on the interface, as a window system would, and returns it.
    static Ref<GameObject> open(const std::string& templatePath);

    /// Opens a window of the game by the name of its type, and waits for the replies that it asks for. Throws
    /// std::runtime_error when that fails; std::invalid_argument for a name that is no window.
    static void openWindow(const std::string& type);

    /// Flies through a zone: "WillowFord", or "WillowFord/3" to begin at its third view. False when there is no such
    /// zone.
    static bool openZone(const std::string& name);

    /// Asks the server for another zone, and moves there, as through a gate.
    static void goTo(int32_t zone);

    /// What greets the player who enters the game: he looks at it later.
    static void closeGreeting();

    /// Plays until nothing is loading any more.
    static void finishLoading();

    /// None when there is no such field, or no such window in sight.
    static Ref<GameObject> find(const std::string& name);
    /// Taps it as soon as it can be touched. This, type and text throw std::runtime_error when that does not happen.
    static void press(const std::string& name);
    /// Only if it can be touched now.
    static bool tryPress(const std::string& name);
    static void type(const std::string& name, const std::string& text);
    /// Gives the character that is being created this name, confirms the name, and creates the character.
    static void nameCharacter(const std::string& name);
    /// What a label there says, or the label on a button.
    static std::string text(const std::string& name);

    /// Plays by itself until a stage of the game is reached, with a line for each stage on the way. False, with what
    /// shows on the screen, when that takes longer than so many seconds. Throws std::invalid_argument for a name that
    /// is no stage.
    static bool playUntil(const std::string& stage, double seconds = 120);
    static std::string stageNames();
};
