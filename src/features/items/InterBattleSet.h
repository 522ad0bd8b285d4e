#pragma once

#include "features/items/BattleSetItem.h"
#include "features/items/UIEquip.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The three presets: each has its own equipment, costumes, skills and companions.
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

    // ---- What else belongs to a preset
    void OnCostume();
    void OnPetBook();
    void OnSkillList();
    void OnInventory();

    // ---- Requests, for every window. The actions hear only of success.
    static void Send_ReqDeckPresetChange(int32_t nPreset, Action responseAction);
    /// This one hears of a refusal, too.
    static void SetPresetName(int32_t nPreset, const std::string& presetName, Action responseAction);
    static void Send_ReqDeckBattlePowerInfo(Action responseAction);
    static void Send_ReqArenaDeckChange(int32_t nPreset);
    /// Nobody changes the preset faster than the figure can follow.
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

    int32_t selectArenaSet = 0; // told to the server when the window closes
    float ownPower_ = 0;        // when the server was asked for those of the presets
};
