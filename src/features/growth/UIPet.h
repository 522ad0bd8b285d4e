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

/// Panel of the pets or mounts: the list, and the level, abilities, skills and equipment of the selected one.
class UIPet : public UIInternalBehaviour
{
public:
    /// Creates the list of pets and mounts on the first call. Later calls only update the badges.
    void SetData();
    /// Shows the pets (1) or the mounts (any other value).
    void Open(int32_t type);
    /// Shows the details of the selected pet or mount.
    void SetInfoData();
    /// Selects a pet or mount of the displayed list, and shows its details. If the list does not contain `id`, the selection
    /// does not change.
    void CallSetInfoData(int32_t id);
    /// Selects a pet and a mount for which the player can use an essence (item for levelling them up), if there are any.
    void ChooseOneToRaise();
    /// Stores the data to display for a pet or mount. Does not redraw the panel.
    void SetInfoList(const _PET_DATA& petdata);
    void UpdateEquipButton();
    /// Marks the pets and mounts for which the player can use an essence (item for levelling them up).
    void UpdateNewContent();

    /// Returns the data of a pet; null for an unknown id.
    const UIPetInfo* GetUIPetInfo(int32_t id) const;
    const UIPetInfo* CurrentUIPetInfo() const;
    /// Returns the player's record of the selected pet or mount. Null if there is none.
    Held<_PET_DATA> CurrentPetData() const;
    /// Returns how many pets or mounts the player owns.
    int32_t GetCount(ePETTYPE type) const;
    /// Returns the default rotation of the displayed model about the vertical axis, in degrees.
    float GetPetRotationY() const { return _bIsPet ? 180 : 140; }
    void BtnRegistDisable() { btnRegist->setEnabled(false); }

    // ---- Equipment
    /// Marks only the equipment slot `equipSlot`; -1 marks none.
    void SetSelectIcon(ePETEQUIPSLOT equipSlot);
    void UpdateLock();
    /// Asks the server to equip a pet or mount with an item. Runs `actionSuccess` only on success.
    static void Send_ReqPetItemEquip(int32_t nPetID, int32_t nSerial, int32_t slot, Action actionSuccess);
    static void Send_ReqPetItemUnequip(int32_t nPetID, int32_t nSerial, int32_t slot, Action actionSuccess);

    // ---- Widget handlers
    void OnEquip();
    void OnUnEquip();
    void OnRegist();
    void OnLeft() { Turn(-1); }
    void OnRight() { Turn(1); }

    Template<UIPetListItem> uiListItem;
    Ref<Table> uiTable; // pets and mounts; one kind is visible
    Ref<BattleSetTab> battleSetTab;

    Ref<UIPetObj> petObj;
    Ref<Texture> texDragArea; // model; dragging turns it
    Opt<Label> labelName, labelLevel;
    std::array<Ref<SkillSlot>, 3> skillSlot;
    std::array<Ref<IconSlot>, +ePETEQUIPSLOT::TOTAL_PETEQUIPSLOT> equipPetItem;
    Opt<Label> labelPowerTitle, labelPowerName, labelPower;
    std::array<Ref<NameValue>, 3> abilityInfo;
    Opt<ProgressBar> sliderJungsuRegist, sliderJungsu; // progress with and without the essences in the inventory
    Opt<Label> labelJungsu;
    Ref<Button> btnRegist, btnEquip, btnUnEquip, btnLeft, btnRight;
    Opt<UIItemInfoNew> uiItemInfo; // panel of an equipped item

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
        std::vector<UIPetInfo> infos; // in table order
        size_t index = 0;             // selected pet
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
    int32_t shownEssences_ = 0; // essences of the selected pet in the inventory, as displayed
    std::map<int32_t, Ref<UIPetListItem>> _uiListItem;
};
