#pragma once

#include "engine/ui/TouchArea.h"
#include "ui/Keys.h"

/// Key binding of a button. `keys` lists the actions (KeyFor) whose keys press the button. `letter` is the position of the
/// key's letter, if the button shows it:
///
///     "btnAccept": {"components": {"KeyButton": {"keys": ["Offer", "Enter"]}}}
///     "attack": {"components": {"KeyButton": {"keys": ["Strike"], "letter": [44, 44]}}}
///
/// By default, Enter presses the main button of a window. An empty binding on the button or on the window prevents this, for
/// example if the button costs something without confirmation:
///
///     "btnUpgrade": {"components": {"KeyButton": {}}}
///
/// Escape presses buttons of the styles "close", "cancel" and "done".
class KeyButton : public Component
{
public:
    std::vector<KeyFor> keys; // the letter of the first one is shown
    Vec2 letter;              // position from the middle of the button; 0: hidden, as when another button has the key

    /// Returns the uppermost button for this key that can be touched now, or null.
    static Ref<KeyButton> Reached(KeyFor use);
    /// Returns a text for tutorials with the key for the first action in the button's `keys`, such as "Or press I." For the
    /// joystick, includes the keys for all directions. Empty if there is no key to show, or if Keys::AreUsed() is false.
    static std::string Hint(const Ref<GameObject>& button);
    /// Updates the key letters on the buttons. Letters are visible only if the player has used keys before.
    static void ShowLetters();

    LAYOUT_FIELDS(keys, letter)

protected:
    void enabled() override;
    void disabled() override;

private:
    void ShowLetter();
    bool IsOutranked() const;

    Ref<GameObject> sign_;
};
