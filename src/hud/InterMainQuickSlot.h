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

/// What the player has at hand: attack, skills, potions, companion and mount.
class InterMainQuickSlot : public NGUIBehaviour
{
public:
    // ---- Skills
    Opt<Sprite> attackicon;     // of the player's class
    Ref<GameObject> skillSlots; // with the tweens that bring them in and out
    std::array<Ref<SkillSlot>, 5> skillItem;
    Opt<Label> labelBattleSetIndex; // the present preset, from 1 on
    Opt<BattleSetTab> battleSetTab; // to choose another one
    void OnOpenBattleSet();
    void OnOpenBattleSetWindow();
    bool activeSkillSlot = false;
    /// They show while the own character fights.
    void SetActiveSkillSlot(bool on);
    void UpdateEquipSkill();
    /// Marks those that automatic play uses.
    void UpdateSkillAuto(bool arena);
    void ClearCoolTime();
    /// Draws the weapon first. Then it strikes whoever is chosen, or else the nearest enemy.
    void OnAttack();
    /// False when there is no skill.
    bool OnSkillAttack(int32_t index);

    // ---- Potions: 0 for HP, 1 for MP. Each slot chooses one, of those that the player has
    struct PotionData
    {
        std::vector<int32_t> listKeyA, listKeyD; // all that there are, from the weakest on, and from the strongest
        int32_t nForceItemID = -1;               // the player has chosen it himself; -1: none
        int32_t nItemID = 0, nCount = 0;         // what the slot shows

        /// `action` hears what is to be shown, if that has changed; `autoPotionType`: 0 for the weakest first.
        void Updata(int32_t autoPotionType, const Callback<void(int32_t nItemID, int32_t nCount)>& action);
        bool IsCount() const; // the player has one
    };
    std::array<PotionData, 2> lastPotionData;
    /// The character takes this one, also after the next login, as long as there are some. -1: whichever comes first.
    void ChoosePotion(int32_t index, int32_t id);
    std::array<Ref<IconSlot>, 2> potionItem;
    Ref<UIQuickSlotShop> uiQuickSlotShop; // for a slot that is held
    Ref<UIQuickSlotBuff> uiQuickSlotBuff;
    Opt<Button> btnPotionBuff; // shows while the player has an item for it
    void OnPotionBuff() { uiQuickSlotBuff->OnOpen(); }
    /// `bAuto`: the character drinks by itself.
    void OnPotion(int32_t index, bool bAuto);

    // ---- Companion and mount
    Ref<Sprite> summonItem, ridingItem;
    Ref<SkillSlot> summonSkillItem;                     // the companion's own skill
    Opt<GameObject> active_fx_summon, active_fx_riding; // they are out
    bool bShowSummon = false;                           // the player wants the companion, in the next zone too
    void UpdatePet();
    void SetPetIconFX(bool ride, bool active);
    void SetSummonSkillItem(int32_t skillID);
    /// Calls the companion, if the player wants one.
    void SetSummon();
    /// Calls the one of this kind that the preset has, where somebody can come.
    void TakeAlong(ePETSLOT kind);
    /// Another preset is worn: those of the last one go home, and its own come in their place.
    void FollowPreset();
    /// `then` runs once the service has agreed.
    void ReqPetSummon(int32_t petID, const Action& then = {});
    void ReqPetDeSummon(int32_t petID, const Action& then = {});
    std::set<int32_t> leavingPets; // they have been sent away, and the answer is not there yet
    void OnSummon();
    void OnRiding();
    void OnSummonSkill();

    // ---- All of it
    /// The player enters the game.
    void StartSetData();
    /// Draws it anew.
    void UpdateShortcut();
    /// Potions, companion and mount: not in arenas.
    void SetSlotVisible(bool visible);
    Ref<GameObject> goPotionSlot, goPetSlot;
    std::array<Opt<Sprite>, 4> slot_bg; // of empty slots: companion, mount, HP potion, MP potion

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
    /// It had so many points before.
    void Drunk(int32_t index, int32_t before);
};
