#pragma once

#include "engine/ui/Table.h"
#include "hud/UIBuffSlot.h"
#include "ui/NGUIBehaviour.h"

#include <array>
#include <vector>

/// What strengthens the player for a while, or always.
class InterBuff : public NGUIBehaviour
{
public:
    Ref<Button> btnSkill; // opens the popup
    Ref<GameObject> btnEffect;
    Ref<Label> labelNumber;
    Ref<Sprite> spriteSkill; // something ends within a minute
    Ref<GameObject> objPopup;
    Ref<Button> btnClose;
    Ref<Table> uiTableTop, uiTable; // all in the popup, and the icons
    Ref<Label> labelTitle, labelTime, labelExp;
    Template<UIBuffSlot> slotItem;
    std::array<Ref<GameObject>, 2> pointNormal, pointArena; // where the button stands, and the popup
    Ref<Button> btnCafe;                                    // the players' community

    /// All anew, from the player's record.
    void SetData();
    /// It has begun, or changed.
    void AddAuraData(const _AURA_DATA& AuraData);
    void DelAuraData(const _AURA_DATA& AuraData);
    /// None when the player does not have it.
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

    DateTime showtime; // when the selected one ends
    std::vector<Ref<UIBuffSlot>> checkBuffList;
    int32_t selectAuraId = 0; // 0: none, or a passive skill
    int32_t buffCount = 0;
};
