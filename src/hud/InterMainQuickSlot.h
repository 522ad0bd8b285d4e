#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

#include <array>

class CollectButton;
class SkillSlot;

/// The skills and potions at hand.
class InterMainQuickSlot : public NGUIBehaviour
{
public:
    std::array<Ref<SkillSlot>, 5> skillItem;
    Ref<CollectButton> collectButton;

    /// The player enters the game.
    void StartSetData() { UNBUILT(); }
    /// All of it is drawn anew.
    void UpdateShortcut() { UNBUILT(); }
    void UpdateEquipSkill() { UNBUILT(); }
    /// The skills show while the own character fights.
    void SetActiveSkillSlot(bool on) { UNBUILT(); }
    /// Drinks from slot 0 for HP, 1 for MP; `bAuto`: the character, not the player.
    void OnPotion(int32_t index, bool bAuto) { UNBUILT(); }

    /// Calls the companion, if the player wants one.
    void SetSummon() { UNBUILT(); }
    /// Calls a companion, or a mount.
    void ReqPetSummon(int32_t petID, bool ride) { UNBUILT(); }
    /// Dismisses a companion, or a mount.
    void ReqPetDeSummon(int32_t petID) { UNBUILT(); }
    /// The companion is there, or the mount.
    void SetPetIconFX(bool ride, bool active) { UNBUILT(); }
    Ref<SkillSlot> summonSkillItem; // the companion's own skill
    void SetSummonSkillItem(int32_t skillID) { UNBUILT(); }
};
