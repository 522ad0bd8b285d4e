#include "world/NavMove.h"

void NavMove::Move(const Vec3& pos, Callback<void(const WalkPath&)> listener) { UNBUILT(); }
void NavMove::Stop() { UNBUILT(); }
void NavMove::Warp(const Vec3& pos) { UNBUILT(); }
void NavMove::SetSpeed(float speed) { UNBUILT(); }
void NavMove::SetNavEnable(bool enable) { UNBUILT(); }
void NavMove::created() { UNBUILT(); }
