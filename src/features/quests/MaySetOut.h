#pragma once

struct QuestInfo;

/// Quests lead the character on by themselves. Whoever would send it on its way asks here whether it may go, and nothing else
/// decides that:
///
///     if (isFree() && goesOnAlone(*quest)) …     // after a talk
///     if (goesOnAlone(*quest)) …                 // after a victory, to the reward; the row says if it does not
///     if (isFree()) …                            // after a hint, with what that has interrupted
///     if (isHeldByWords()) return;               // on the way, at each step

/// From one part of it to the next, without a touch on its row. With friends, the story does not: it would carry the player
/// off from them, and the row says that it waits.
bool goesOnAlone(const QuestInfo& quest);

/// The player has not sent his character anywhere else.
bool isFree();

/// The player writes to somebody. Or he is about to hear how he has done: with friends he may have touched the row before.
bool isHeldByWords();
