#pragma once

struct QuestInfo;

/// Conditions for continuing a quest automatically:
///
///     if (isFree() && goesOnAlone(*quest)) …     // after a dialogue
///     if (goesOnAlone(*quest)) …                 // when the task is done, to go to the reward
///     if (isFree()) …                            // after a tutorial that has interrupted the quest
///     if (isHeldByWords()) return;               // regularly during the quest

/// Whether the character may continue the quest without a tap in the tracker. False for the main quest while other party
/// members are online: the character would leave them behind.
bool goesOnAlone(const QuestInfo& quest);

/// Whether the character is free to continue a quest. False during automatic travel and automatic play, also while an action of
/// the player interrupts the automatic play.
bool isFree();

/// Whether automatic questing has to pause, for example while the player is typing in the chat.
bool isHeldByWords();
