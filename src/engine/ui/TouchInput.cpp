#include "engine/ui/TouchInput.h"

void TouchInput::down(int, Vec2) {}
void TouchInput::move(int, Vec2) {}
void TouchInput::up(int, Vec2) {}
void TouchInput::wheel(Vec2, float) {}
void TouchInput::key(int, bool) {}
void TouchInput::text(const std::string&) {}
