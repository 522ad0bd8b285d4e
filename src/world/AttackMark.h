#pragma once

class GameObject;
struct _TABLE_SKILL;

/// Scales an area mark on the ground to the range of a skill. Does nothing for a skill without a range.
void FitToRange(const GameObject& mark, const _TABLE_SKILL& skill);
