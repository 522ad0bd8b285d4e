#pragma once

#include "engine/Callback.h"
#include "engine/Enum.h"
#include "ui/NGType.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

class GameObject;

/// What the player can do by a key. Which one it usually is stands in the table of Keys.cpp, what it presses on a KeyButton,
/// and how in hud/KeyPresses.cpp.
ENUM(KeyFor, int32_t, Forward, Left, Backward, Right, Strike, GoOn, Skill1, Skill2, Skill3, Skill4, Skill5, HpPotion,
     MpPotion, Mount, Offer, NextEnemy, Auto, Companion, Quest, Bag, Skills, Map, Character, Quests, Enter, Back)

/// A key is a finger: it goes down on a button, and obeys whatever fingers obey. So what is locked, cools, or lies behind a
/// window or a lesson, no key reaches either. Who types in a text field moves nothing.
class Keys
{
public:
    struct Row
    {
        KeyFor use;
        int place, other = 0;       // on the keyboard: SDL's scancodes
        NGType page = NGType::None; // it opens this one, and closes it again
    };
    /// As the player has chosen them on this computer.
    static std::span<const Row> all();
    /// For who wants to know them: "Space", "Strike".
    struct Line
    {
        std::string keys, does;
        std::optional<KeyFor> use; // another key can be chosen for it
    };
    static std::vector<Line> Lines();
    /// The button that it presses now, or none.
    static Ref<GameObject> Presses(KeyFor use);
    /// Escape, or a phone's back key, where no button for it is in reach: the scene leads on.
    inline static Listeners<> onBack;
    /// What is written on it here: "W". Empty: the player has given it to something else.
    static std::string Caption(KeyFor use);

    /// The key at this place is for this from now on, and for nothing else. False for those that text fields and windows know.
    static bool Change(KeyFor use, int place);
    static void Restore();
    static constexpr const char* settingsKey = "KeyPlaces";

    /// The player has pressed one in the field, today or before. Who uses only fingers never reads of them.
    static bool AreUsed();
    static void NoteUse();
};
