#pragma once

#include "engine/ui/TouchArea.h"
#include "ui/Keys.h"

/// On a button that a key presses. A layout says so, and where the key's letter shows on it, if it does:
///
///     "btnAccept": {"components": {"KeyButton": {"keys": ["Offer", "Enter"]}}}
///     "attack": {"components": {"KeyButton": {"keys": ["Strike"], "letter": [44, 44]}}}
///
/// Enter presses the main button of a window without any of this. One that costs something without asking, or leads away, says
/// that no key does; or the whole window says so:
///
///     "btnUpgrade": {"components": {"KeyButton": {}}}
///
/// Escape presses whatever has the style "close", "cancel" or "done".
class KeyButton : public Component
{
public:
    std::vector<KeyFor> keys; // the first one's letter shows
    Vec2 letter; // from the middle of the button; none: it does not show. Nor while the key presses another

    /// The uppermost one for this key that a finger reaches now, or none.
    static Ref<KeyButton> Reached(KeyFor use);
    /// For a lesson that points to this button: "Or press I." Nothing for who uses only fingers.
    static std::string Hint(const Ref<GameObject>& button);
    /// The player has begun to use keys: all letters show from now on.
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
