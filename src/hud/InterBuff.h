#pragma once

#include "engine/ui/Table.h"
#include "hud/UIBuffSlot.h"
#include "ui/NGUIBehaviour.h"

#include <array>
#include <vector>

/// Buff list of the HUD: a button with the number of the player's auras and passive skills, and a popup that shows them.
class InterBuff : public NGUIBehaviour
{
public:
    Ref<Button> btnSkill; // opens the popup
    Ref<GameObject> btnEffect;
    Ref<Label> labelNumber;
    Ref<Sprite> spriteSkill; // warning: a buff ends within a minute
    Ref<GameObject> objPopup;
    Ref<Button> btnClose;
    Ref<Table> uiTableTop, uiTable; // contents of the popup; icons
    Ref<Label> labelTitle, labelTime, labelExp;
    Template<UIBuffSlot> slotItem;
    std::array<Ref<GameObject>, 2> pointNormal, pointArena; // positions of button and popup, in the field and in arenas
    Ref<Button> btnCafe;                                    // opens the community page

    /// Recreates all icons from the player's record.
    void SetData();
    /// Adds a buff, or updates its value and time.
    void AddAuraData(const _AURA_DATA& AuraData);
    void DelAuraData(const _AURA_DATA& AuraData);
    /// Returns the buff with this id, or null if it is not in the buff list.
    Held<BuffItemInfo> GetBuffItemInfo(int32_t buffID) const;
    void UpdateLanguage() override { SetData(); }

    void OnBtnSkill();
    void OnBtnClose();
    void OnButtonCafe();

    LAYOUT_FIELDS(btnSkill, btnEffect, labelNumber, spriteSkill, objPopup, btnClose, uiTableTop, uiTable, labelTitle,
                  labelTime, labelExp, slotItem, pointNormal, pointArena, btnCafe)
    LAYOUT_HANDLERS(On(btnSkill, OnBtnSkill), On(btnClose, OnBtnClose), On(btnCafe, OnButtonCafe))

protected:
    void created() override;
    void enabled() override;
    void updated() override;

private:
    std::vector<Ref<UIBuffSlot>> Slots() const;
    Ref<UIBuffSlot> GetBuffSlot(int32_t buffID) const;
    Ref<UIBuffSlot> AddSlot();
    void AddAuraSlot(const _AURA_DATA& aura);
    void Remove(const Ref<UIBuffSlot>& slot);
    void UpdateBuffCount();
    void CheckTimeLimitBuff();
    void InvokeBuff();

    void SelectClick();
    void Select(const BuffItemInfo& buff, int32_t auraId);
    void ClickImg(int32_t id);
    void ClearBuffInfo();

    DateTime showtime; // end of the selected buff
    std::vector<Ref<UIBuffSlot>> checkBuffList;
    int32_t selectAuraId = 0; // 0: none, or a passive skill
    int32_t buffCount = 0;
};
