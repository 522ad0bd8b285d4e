#pragma once

#include "engine/Callback.h"

class Entity;

/// A boss has fallen, and for some seconds there is nothing but that: he lies there and has the last word. What he has left
/// shows afterwards, and then the way goes on.
namespace Victory
{
/// Somebody falls. It is a moment for those whose story has asked for him, as its own news tell.
void Fallen(const Entity& entity);
/// These news: this quest is done.
void Won(int32_t questID);
/// A dungeon is done: does this once the player has seen its boss lie there. At once, if none has fallen just now.
void Then(Action action);
/// In either case, he first writes what he has to say.
void AfterWords(Action action);

bool IsMoment();
/// He stays there until it is over.
bool Keeps(const Entity& entity);
} // namespace Victory
