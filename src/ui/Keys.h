#pragma once

#include "engine/Callback.h"
#include "engine/Enum.h"
#include "ui/NGType.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

class GameObject;

/// Actions with a key binding. The default keys are in Keys.cpp, and the input handling is in hud/KeyPresses.cpp.
ENUM(KeyFor, int32_t, Forward, Left, Backward, Right, Strike, GoOn, Skill1, Skill2, Skill3, Skill4, Skill5, HpPotion,
     MpPotion, Mount, Offer, NextEnemy, Auto, Companion, Quest, Bag, Skills, Map, Character, Quests, Enter, Back)

/// Key bindings. Most keys act as a touch on a button.
class Keys
{
public:
    struct Row
    {
        KeyFor use;
        int place, other = 0;       // positions on the keyboard: SDL scancodes; 0: none
        NGType page = NGType::None; // window that the key opens and closes
    };
    /// Returns the bindings, with the player's changes on this computer.
    static std::span<const Row> all();
    /// Entry in the list of keys for the player: the keys, and what they do.
    struct Line
    {
        std::string keys, does;
        std::optional<KeyFor> use; // null if the key cannot be changed
    };
    static std::vector<Line> Lines();
    /// Returns the button that currently belongs to the action `use`, or null.
    static Ref<GameObject> Presses(KeyFor use);
    /// Listeners for Escape, or the back key of a phone. A button or an open tooltip can handle the key first.
    inline static Listeners<> onBack;
    /// Returns the label of the action's first key (`Row::place`) on this keyboard, such as "W". Empty if there is none.
    static std::string Caption(KeyFor use);

    /// Binds the key with the scancode `place` to `use`, and removes the key's earlier binding. False for
    /// Enter and Escape.
    static bool Change(KeyFor use, int place);
    static void Restore();
    static constexpr const char* settingsKey = "KeyPlaces";

    /// Whether the player has played with the keyboard before. Enter, Escape and the key for NextEnemy do not count.
    static bool AreUsed();
    static void NoteUse();
};
