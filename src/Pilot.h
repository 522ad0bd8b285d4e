#pragma once

#include "engine/GameObject.h"

#include <functional>
#include <string>

/// Simulated player, for example for tests and `./play --until STAGE`. Objects are named by window and field, such as
/// "InterMail.uiMail.OnAllRecive".
class Pilot
{
public:
    /// Runs frames until the condition holds. False after `seconds`, or when the game has ended.
    static bool until(const std::function<bool()>& condition, double seconds = 10);

    /// Creates a user interface object from the template at this path. Returns null for an unknown path.
    static Ref<GameObject> open(const std::string& templatePath);

    /// Opens a window by the name of its NGType, and waits until the window is ready. Throws std::invalid_argument for an
    /// unknown name, and std::runtime_error on a timeout.
    static void openWindow(const std::string& type);

    /// Shows a camera flight through a zone: "WillowFord", or "WillowFord/3" from its third view. False for an unknown zone.
    static bool openZone(const std::string& name);

    /// Starts the change to another zone, as a gate does.
    static void goTo(int32_t zone);

    /// Closes the attendance window, which can open when the player enters the game.
    static void closeGreeting();

    /// Runs frames until no resources are loading, for at most 10 seconds.
    static void finishLoading();

    /// Returns the active object with this name, or null.
    static Ref<GameObject> find(const std::string& name);
    /// Taps an object as soon as it can be touched. Throws std::runtime_error on a timeout, as do type() and text().
    static void press(const std::string& name);
    /// Taps an object if it can be touched now. Returns false otherwise.
    static bool tryPress(const std::string& name);
    static void type(const std::string& name, const std::string& text);
    /// Enters and confirms the name of a new character, and creates it.
    static void nameCharacter(const std::string& name);
    /// Returns the text of a label or of a button's label.
    static std::string text(const std::string& name);

    /// Plays until a stage of the game is reached, and prints each stage. Returns false when Time::real() reaches `seconds`, or
    /// when the game has ended. Throws std::invalid_argument for an unknown stage.
    static bool playUntil(const std::string& stage, double seconds = 120);
    static std::string stageNames();
};
