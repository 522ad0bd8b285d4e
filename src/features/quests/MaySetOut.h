#pragma once

struct QuestInfo;

/// Rules for automatic quest progress:
///
///     if (isFree() && goesOnAlone(*quest)) …     // after a dialogue
///     if (goesOnAlone(*quest)) …                 // after a victory, to the reward; else the tracker shows that it waits
///     if (isFree()) …                            // after a tutorial, with the interrupted quest
///     if (isHeldByWords()) return;               // on the way, at each step

/// Whether the character continues the quest without a tap in the tracker. False for the main quest in a party: the character
/// would leave the other members.
bool goesOnAlone(const QuestInfo& quest);

/// Whether the character is not doing anything automatically, such as travelling.
bool isFree();

/// Whether the character has to wait: the player is typing in the chat, or, in a party, is about to see the result of a zone.
bool isHeldByWords();
