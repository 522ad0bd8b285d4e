#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "features/quests/FieldBossItem.h"
#include "ui/BaseIconSlot.h"

/// List of the field and world bosses, with the details of the selected one.
class UIFieldBoss : public UIInternalBase
{
public:
    std::array<Ref<Toggle>, 2> toggle; // field bosses; world bosses
    Ref<Table> uiTableBoss;
    Template<FieldBossItem> baseFieldBossItem;
    Ref<Sprite> spriteIcon;
    Ref<Label> labelName, labelPosition, labelAllowPow;
    std::array<Ref<GameObject>, 2> goEmersion; // spawned; not spawned
    Ref<Table> uiTableWeek, uiTableTime, uiTableItem;
    std::array<Ref<Label>, 7> dayOfWeek; // from Monday to Sunday
    std::array<Ref<Label>, 8> labelTime;
    std::array<Ref<BaseIconSlot>, 4> goDropItem;

    void Opening() override;
    /// Returns the id of a boss in the table of advent monsters, by its creature id. 0 if the boss is not in the list.
    int32_t GetAdventTableIndex(int32_t monsterID) const;
    /// Selects a boss by its creature id, if it is in the list.
    void Choose(int32_t monsterID);

    void OnToggleBoss1() { OnToggleBoss(1); }
    void OnToggleBoss2() { OnToggleBoss(2); }
    void OnClickFieldBoss();
    void OnClickWarp();

    LAYOUT_FIELDS(toggle, uiTableBoss, baseFieldBossItem, spriteIcon, labelName, labelPosition, labelAllowPow,
                  goEmersion, uiTableWeek, uiTableTime, uiTableItem, dayOfWeek, labelTime, goDropItem)
    LAYOUT_HANDLERS(On(toggle, OnToggleBoss1, OnToggleBoss2), OnClickWarp)

protected:
    void created() override;

private:
    std::vector<Ref<FieldBossItem>>::const_iterator find(int32_t monsterID) const;
    void OnToggleBoss(int32_t type);
    void UpdateBossList(int32_t bossType);
    void SetData(const Ref<FieldBossItem>& item);
    void ShowDetails(const FieldBossItem& item);
    void AskWhetherHere();

    std::vector<Ref<FieldBossItem>> fieldBossList;
    Ref<FieldBossItem> selectedFieldBossItem;
    std::array<Ref<FieldBossItem>, 2> last_; // last selected boss of each tab
};
