#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/SkillSlot.h"
#include "ui/UIInternalBase.h"

struct _PET_DATA;
struct _TABLE_Pet;

/// List item of a pet that can fight in the single arena.
class UIArenaTabPetItem : public Component
{
public:
    Callback<void(int32_t petid)> cbClick;
    int32_t petId = 0;
    Ref<Label> labelLevel, labelName, labelPower;
    Ref<Sprite> spritePet;
    std::array<Ref<SkillSlot>, 3> skillSlot;
    Ref<Toggle> toggleCheck; // on: selected for the arena
    int32_t petPower = 0, petLevel = 0;

    void SetData(const _PET_DATA& data, const _TABLE_Pet& tblPet, const Callback<void(int32_t)>& click);
    void OnCheck();

    LAYOUT_FIELDS(labelLevel, labelName, labelPower, spritePet, skillSlot, toggleCheck)
    LAYOUT_HANDLERS(On(toggleCheck, OnCheck))

private:
    void ShowSkills();
    void ShowSkill(const Ref<SkillSlot>& slot);
};

/// Dialog for the sort order of the pets.
class UIArenaPetSort : public UIInternalBase
{
public:
    std::array<Ref<Toggle>, 2> toggleType;  // by power, by level
    std::array<Ref<Toggle>, 2> toggleOrder; // descending, ascending
    Action onExecute;

    void OnSort();

    LAYOUT_FIELDS(toggleType, toggleOrder)
    LAYOUT_HANDLERS(OnSort, OnClose)
};

/// Panel for choosing the pet that fights beside the player in the single arena.
class UIArenaTabPet : public UIInternalBase
{
public:
    Template<UIArenaTabPetItem> basePetItem;
    Ref<Table> uiTable;
    Ref<Button> buttonSort;
    Ref<UIArenaPetSort> goArenaPetSort;

    void SetData();
    void OnEquip(int32_t petid);
    void OnClickSort();

    LAYOUT_FIELDS(basePetItem, uiTable, buttonSort, goArenaPetSort)
    LAYOUT_HANDLERS(On(buttonSort, OnClickSort))

protected:
    void created() override;
    void enabled() override;

private:
    void Sort();
};
