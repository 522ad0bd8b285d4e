#pragma once

#include "engine/Enum.h"
#include "ui/NGType.h"

#include <span>
#include <string>
#include <vector>

/// What the player can do by a key. Which one it is stands in the table of Keys.cpp, what it presses on a KeyButton,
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
    static std::span<const Row> all();
    /// For who wants to know them: "W A S D", "Walk".
    struct Line
    {
        std::string keys, use;
    };
    static std::vector<Line> Lines();
    /// What is written on it here: "W".
    static std::string Caption(KeyFor use);

    /// The player has pressed one in the field, today or before. Who uses only fingers never reads of them.
    static bool AreUsed();
    static void NoteUse();
};
