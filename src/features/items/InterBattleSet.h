#pragma once

#include "features/items/BattleSetItem.h"
#include "features/items/UIEquip.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Window of the three presets, each with its own equipment, costumes, skills and pets.
class InterBattleSet : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIEquip> uiEquip;
    std::array<Ref<BattleSetItem>, 3> battleSetItems;

    InterBattleSet();
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own) override { uiEquip->SetCreaturePC(own); }
    void UpdateData();

    // ---- Buttons to the other parts of a preset
    void OnCostume();
    void OnPetBook();
    void OnSkillList();
    void OnInventory();

    // ---- Requests, also used by other windows. The actions run only on success
    static void Send_ReqDeckPresetChange(int32_t nPreset, Action responseAction);
    /// Renames a preset. `responseAction` also runs if the server rejects the name.
    static void SetPresetName(int32_t nPreset, const std::string& presetName, Action responseAction);
    static void Send_ReqDeckBattlePowerInfo(Action responseAction);
    static void Send_ReqArenaDeckChange(int32_t nPreset);
    /// Disables the preset buttons for a moment, to give the character model time to change.
    static void PauseButtons(const std::array<Ref<BattleSetItem>, 3>& items);

    LAYOUT_FIELDS(uiTitlebar, uiEquip, battleSetItems)
    LAYOUT_HANDLERS(OnCostume, OnPetBook, OnSkillList, OnInventory)

protected:
    void created() override;
    void started() override;
    void updated() override;

private:
    void AskPowers();
    void SendChanges();
    void SendNames();
    void OnSetPreset(int32_t nSet);
    void OnSetArenaPreset(int32_t nPreset);

    int32_t selectArenaSet = 0; // arena preset, sent when the window closes
    float ownPower_ = 0;        // battle power at the last request for the presets' battle power
};
