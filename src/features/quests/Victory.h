#pragma once

class Entity;

/// A boss whom the story asks for has fallen in the field. For some seconds there is nothing but that: he lies there and has
/// the last word. What he has left shows afterwards, and then the way goes on.
namespace Victory
{
/// Somebody falls. Says how many seconds he stays there; 0: no longer than all others.
float Fallen(const Entity& entity);
bool IsMoment();
} // namespace Victory
