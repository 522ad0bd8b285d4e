#pragma once

#include "engine/ui/TouchArea.h"
#include "ui/Keys.h"

/// Key binding of a button. A layout names the keys, and optionally where the key's letter is shown:
///
///     "btnAccept": {"components": {"KeyButton": {"keys": ["Offer", "Enter"]}}}
///     "attack": {"components": {"KeyButton": {"keys": ["Strike"], "letter": [44, 44]}}}
///
/// Enter presses the main button of a window by default. Buttons that cost something without confirmation, or lead elsewhere,
/// have an empty binding instead; a whole window can have one, too:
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
    /// Returns a text for tutorials about this button: "Or press I." Empty if the player does not use keys.
    static std::string Hint(const Ref<GameObject>& button);
    /// Updates the letters on all buttons. They are visible once the player has used a key.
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
