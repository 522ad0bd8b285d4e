#pragma once

struct QuestInfo;

/// Conditions for continuing a quest automatically:
///     if (isFree() && goesOnAlone(*quest)) …     // after a dialogue
///     if (goesOnAlone(*quest)) …                 // when the task is done, to go to the reward
///     if (isFree()) …                            // after a tutorial that has interrupted the quest
///     if (isHeldByWords()) return;               // regularly during the quest

/// Whether the character continues the quest without a tap in the tracker. False for the main quest while other party members
/// are online: the character would leave them behind.
bool goesOnAlone(const QuestInfo& quest);

/// Whether the character is neither travelling nor playing automatically. Automatic play that an action of the player has
/// interrupted counts, too.
bool isFree();

/// Whether automatic questing has to pause: because the player is typing in the chat or, in a party, because the result of a
/// quest or zone is displayed or about to be.
bool isHeldByWords();
