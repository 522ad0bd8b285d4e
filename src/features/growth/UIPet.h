#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "engine/ui/Texture.h"
#include "features/growth/UIPetInfo.h"
#include "features/growth/UIPetListItem.h"
#include "features/growth/UIPetObj.h"
#include "features/items/BattleSetTab.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/Enums.h"
#include "ui/NameValue.h"
#include "ui/SkillSlot.h"
#include "ui/UIInternalBehaviour.h"

class UIPetInventory;
struct _TABLE_Pet;

/// The pets or the mounts, and one of them with all that it can do and wears. The player raises it here.
class UIPet : public UIInternalBehaviour
{
public:
    /// Makes the lists, the first time.
    void SetData();
    /// 1 shows the pets, anything else the mounts.
    void Open(int32_t type);
    /// Draws the one that shows.
    void SetInfoData();
    /// Shows this one, if it is in the list that shows.
    void CallSetInfoData(int32_t id);
    /// In each list, where the one that shows cannot be raised and another one can, that one will show.
    void ChooseOneToRaise();
    /// Its numbers have changed.
    void SetInfoList(const _PET_DATA& petdata);
    void UpdateEquipButton();
    /// Marks those that can be raised.
    void UpdateNewContent();

    /// None when there is no such pet.
    const UIPetInfo* GetUIPetInfo(int32_t id) const;
    const UIPetInfo* CurrentUIPetInfo() const;
    /// The player's record of the one that shows; none when he does not have it.
    Held<_PET_DATA> CurrentPetData() const;
    /// How many of a kind the player has.
    int32_t GetCount(ePETTYPE type) const;
    /// How its model stands, in degrees.
    float GetPetRotationY() const { return _bIsPet ? 180 : 140; }
    void BtnRegistDisable() { btnRegist->setEnabled(false); }

    // ---- What it wears
    /// Marks this slot only; -1: none.
    void SetSelectIcon(ePETEQUIPSLOT equipSlot);
    void UpdateLock();
    /// The action hears only of success.
    static void Send_ReqPetItemEquip(int32_t nPetID, int32_t nSerial, int32_t slot, Action actionSuccess);
    static void Send_ReqPetItemUnequip(int32_t nPetID, int32_t nSerial, int32_t slot, Action actionSuccess);

    // ---- For buttons
    void OnEquip();
    void OnUnEquip();
    void OnRegist();
    void OnLeft() { Turn(-1); }
    void OnRight() { Turn(1); }

    Template<UIPetListItem> uiListItem;
    Ref<Table> uiTable; // of the rows of both kinds, of which one shows
    Ref<BattleSetTab> battleSetTab;

    Ref<UIPetObj> petObj;
    Ref<Texture> texDragArea; // shows the model, which a finger turns
    Opt<Label> labelName, labelLevel;
    std::array<Ref<SkillSlot>, 3> skillSlot;
    std::array<Ref<IconSlot>, +ePETEQUIPSLOT::TOTAL_PETEQUIPSLOT> equipPetItem;
    Opt<Label> labelPowerTitle, labelPowerName, labelPower;
    std::array<Ref<NameValue>, 3> abilityInfo;
    Opt<ProgressBar> sliderJungsuRegist, sliderJungsu; // essences for the next level: with those in the bag, and had
    Opt<Label> labelJungsu;
    Ref<Button> btnRegist, btnEquip, btnUnEquip, btnLeft, btnRight;
    Opt<UIItemInfoNew> uiItemInfo; // of what it wears

    LAYOUT_FIELDS(uiListItem, uiTable, battleSetTab, petObj, texDragArea, labelName, labelLevel, skillSlot,
                  equipPetItem, labelPowerTitle, labelPowerName, labelPower, abilityInfo, sliderJungsuRegist,
                  sliderJungsu, labelJungsu, btnRegist, btnEquip, btnUnEquip, btnLeft, btnRight, uiItemInfo)
    LAYOUT_HANDLERS(On(btnRegist, OnRegist), On(btnEquip, OnEquip), On(btnUnEquip, OnUnEquip), On(btnLeft, OnLeft),
                    On(btnRight, OnRight))

    void OnSafeDisable() override;

protected:
    void created() override;
    void updated() override;

private:
    struct Kind
    {
        std::vector<UIPetInfo> infos; // in the order of the table
        size_t index = 0;             // the one that shows
    };
    Kind& Shown() { return kinds_[_bIsPet ? 0 : 1]; }
    const Kind& Shown() const { return kinds_[_bIsPet ? 0 : 1]; }
    Ref<UIPetInventory> Inventory() const;

    void AddRows(ePETTYPE type);
    void ShowRows();
    void ShowName(const UIPetInfo& info);
    void ShowProgress(const UIPetInfo& info);
    void ShowAbilities(const UIPetInfo& info);
    void ShowSkills(const UIPetInfo& info);
    void ShowEquipment();
    void Redraw();
    void Turn(int32_t step);
    void OnDrag();
    void OnClickItem(const Ref<IconSlot>& iconSlot);
    void WhenAtHome(Action action);
    void ReqPetDeSummon(int32_t petid, Action func);
    void ReqPetEquip(bool comes);
    void ReqPetUnEquip();

    std::array<Kind, 2> kinds_; // pets, mounts
    bool _bIsPet = true;
    int32_t shownEssences_ = 0; // in the bag, of the one that shows
    std::map<int32_t, Ref<UIPetListItem>> _uiListItem;
};
