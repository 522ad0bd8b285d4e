#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

class SkillSlot;

/// The skills and potions at hand.
class InterMainQuickSlot : public NGUIBehaviour
{
public:
    /// Calls the companion, if the player wants one.
    void SetSummon() { UNBUILT(); }
    void UpdateEquipSkill() { UNBUILT(); }
    /// The skills show while the own character fights.
    void SetActiveSkillSlot(bool on) { UNBUILT(); }
    /// The player enters the game.
    void StartSetData() { UNBUILT(); }
    /// Dismisses a companion, or a mount.
    void ReqPetDeSummon(int32_t petID) { UNBUILT(); }
    /// The companion is there, or the mount.
    void SetPetIconFX(bool ride, bool active) { UNBUILT(); }
    Ref<SkillSlot> summonSkillItem; // the companion's own skill
    void SetSummonSkillItem(int32_t skillID) { UNBUILT(); }
};
