#pragma once

#include "engine/GameObject.h"

#include <functional>
#include <string>

/// Simulated player for tests and `./play --until STAGE`. Objects are named by window and field:
/// "InterMail.uiMail.OnAllRecive".
class Pilot
{
public:
    /// Runs frames until the condition holds. False after `seconds`, or when the game has ended.
    static bool until(const std::function<bool()>& condition, double seconds = 10);

    /// Creates a registered template in the user interface.
    static Ref<GameObject> open(const std::string& templatePath);

    /// Opens a window by its NGType's name, and waits for its data. Throws a std::runtime_error, or std::invalid_argument for
    /// an unknown name.
    static void openWindow(const std::string& type);

    /// Shows a camera flight through a zone: "WillowFord", or "WillowFord/3" from its third view. False for an unknown zone.
    static bool openZone(const std::string& name);

    /// Enters another zone, as through a gate.
    static void goTo(int32_t zone);

    /// Closes the attendance window, which opens when the player enters the game.
    static void closeGreeting();

    /// Runs frames until nothing is loading.
    static void finishLoading();

    /// Returns a visible object; null if there is none.
    static Ref<GameObject> find(const std::string& name);
    /// Taps an object as soon as possible. press(), type() and text() throw std::runtime_error on a timeout.
    static void press(const std::string& name);
    /// Taps an object if it can be touched now. Returns whether it did.
    static bool tryPress(const std::string& name);
    static void type(const std::string& name, const std::string& text);
    /// Enters and confirms the name of a new character, and creates it.
    static void nameCharacter(const std::string& name);
    /// Returns the text of a label or of a button's label.
    static std::string text(const std::string& name);

    /// Plays until a stage of the game is reached, and prints each stage. After `seconds`, prints the texts on the screen and
    /// returns false. Throws std::invalid_argument for an unknown stage.
    static bool playUntil(const std::string& stage, double seconds = 120);
    static std::string stageNames();
};
