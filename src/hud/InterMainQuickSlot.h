#pragma once

#include "features/items/BattleSetTab.h"
#include "hud/UIQuickSlotBuff.h"
#include "hud/UIQuickSlotShop.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"
#include "ui/SkillSlot.h"
#include "world/CollectButton.h"

#include <array>
#include <set>
#include <vector>

/// Quick slots: attack, skills, potions, companion and mount.
class InterMainQuickSlot : public NGUIBehaviour
{
public:
    // ---- Skills
    Opt<Sprite> attackicon;     // icon for the player's class
    Ref<GameObject> skillSlots; // parent with the tweens that show and hide the skills
    std::array<Ref<SkillSlot>, 5> skillItem;
    Opt<Label> labelBattleSetIndex; // number of the current preset, from 1
    Opt<BattleSetTab> battleSetTab; // preset selection
    void OnOpenBattleSet();
    void OnOpenBattleSetWindow();
    bool activeSkillSlot = false;
    /// Shows the skill slots if `on` is true, otherwise hides them.
    void SetActiveSkillSlot(bool on);
    void UpdateEquipSkill();
    /// Marks the skills that automatic play uses.
    void UpdateSkillAuto(bool arena);
    void ClearCoolTime();
    /// Turns on battle mode. If battle mode is already on, attacks an enemy, preferably the current target. In duels, basic
    /// attacks are automatic.
    void OnAttack();
    /// Uses a skill. False if the slot is empty.
    bool OnSkillAttack(int32_t index);

    // ---- Potions: 0 for HP, 1 for MP. Each slot selects one of the player's potions
    struct PotionData
    {
        std::vector<int32_t> listKeyA, listKeyD; // all potion ids, weakest first; strongest first
        int32_t nForceItemID = -1;               // selected by the player; -1: automatic
        int32_t nItemID = 0, nCount = 0;         // displayed item and count

        /// Updates the potion of the slot. If the player has not selected one, or has used it up, `autoPotionType` 0 prefers
        /// weak potions, other values strong ones. Calls `action` if the item or its count has changed.
        void Updata(int32_t autoPotionType, const Callback<void(int32_t nItemID, int32_t nCount)>& action);
        bool IsCount() const; // whether any potion is left
    };
    std::array<PotionData, 2> lastPotionData;
    /// Selects the potion `id` for a slot until this potion is used up, and saves the selection. `id` -1: automatic selection.
    void ChoosePotion(int32_t index, int32_t id);
    std::array<Ref<IconSlot>, 2> potionItem;
    Ref<UIQuickSlotShop> uiQuickSlotShop; // opens at a long press on a potion slot
    Ref<UIQuickSlotBuff> uiQuickSlotBuff;
    Opt<Button> btnPotionBuff; // visible while the player has a buff item
    void OnPotionBuff() { uiQuickSlotBuff->OnOpen(); }
    /// Drinks a potion. If none is left, opens the shop, but not for an automatic attempt (`bAuto`).
    void OnPotion(int32_t index, bool bAuto);

    // ---- Companion and mount
    Ref<Sprite> summonItem, ridingItem;
    Ref<SkillSlot> summonSkillItem;                     // skill of the companion
    Opt<GameObject> active_fx_summon, active_fx_riding; // effects for a summoned companion or mount
    bool bShowSummon = false;                           // the player wants the companion, also after a change of zone
    void UpdatePet();
    void SetPetIconFX(bool ride, bool active);
    void SetSummonSkillItem(int32_t skillID);
    /// Summons the companion if the player wants it; otherwise dismisses it.
    void SetSummon();
    /// Summons the companion or mount of the current preset, except in the team arena, or if one of this `kind` is already
    /// summoned.
    void TakeAlong(ePETSLOT kind);
    /// Adapts the summoned companion and mount to the current preset.
    void FollowPreset();
    /// Summons a pet. `then` runs after success.
    void ReqPetSummon(int32_t petID, const Action& then = {});
    /// Dismisses a pet. `then` runs after success. Does nothing if the pet is not summoned, or if its dismissal is already
    /// pending.
    void ReqPetDeSummon(int32_t petID, const Action& then = {});
    std::set<int32_t> leavingPets; // pets with a pending dismissal
    void OnSummon();
    void OnRiding();
    void OnSummonSkill();

    // ---- All slots
    /// Initialises the slots when the player enters the game.
    void StartSetData();
    /// Updates the slots for skills, potions, companion and mount.
    void UpdateShortcut();
    /// Shows or hides the slots for potions, companion and mount.
    void SetSlotVisible(bool visible);
    Ref<GameObject> goPotionSlot, goPetSlot;
    std::array<Opt<Sprite>, 4> slot_bg; // backgrounds of empty slots: companion, mount, HP potion, MP potion

    Ref<CollectButton> collectButton;

    LAYOUT_FIELDS(skillSlots, goPotionSlot, goPetSlot, attackicon, skillItem, potionItem, summonItem, ridingItem,
                  summonSkillItem, active_fx_summon, active_fx_riding, collectButton, slot_bg, labelBattleSetIndex,
                  battleSetTab, uiQuickSlotShop, uiQuickSlotBuff, btnPotionBuff)
    LAYOUT_HANDLERS(OnAttack, OnSummon, OnRiding, On(btnPotionBuff, OnPotionBuff), OnOpenBattleSet,
                    OnOpenBattleSetWindow)

    void ClearUI() override;

protected:
    void created() override;
    void started() override;
    void enabled() override;

private:
    void InvokeUpdateInfo();
    void UpdatePotion();
    /// Updates the potion slot after the character has drunk a potion, and shows the gained HP or MP. `before`: HP or MP before
    /// drinking.
    void Drunk(int32_t index, int32_t before);
};
