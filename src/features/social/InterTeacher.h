#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Groups.h"
#include "ui/NGUIBehaviour.h"

#include <array>
#include <span>

/// Masters and disciples.
class InterTeacher : public NGUIBehaviour
{
public:
    inline static std::array<_SAJE_MEMBER, 5> SajeMembers;

    /// Those of nobody, without members.
    static void UpdateMembers(std::span<const _SAJE_MEMBER> members) { UNBUILT(); }
    void RefreshList(Action actionDone) { UNBUILT(actionDone); }
    void UpdateData() { UNBUILT(); }
    void OnTabTeacherSearch() { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
    /// Asks who belongs to the player's masters and disciples.
    static void GetSajeList(Action actionDone = {}) { UNBUILT(actionDone); }
};
