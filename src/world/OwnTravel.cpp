#include "world/EntityMyself.h"

// The own character travels to a place, also through other zones.

void EntityMyself::AutoMove(int32_t destZone, const Vec3& destPos, Callback<void(eAutoMove)> stateAction,
                            Action startAction, const std::string& moveText, float destNear, CurrentBehaviour behaviour)
{
    UNBUILT(stateAction);
}
