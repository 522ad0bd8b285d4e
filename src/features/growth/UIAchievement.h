#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/growth/AchievementItem.h"
#include "ui/UIInternalBase.h"

/// List of the player's achievements, filtered by type.
class UIAchievement : public UIInternalBase
{
public:
    int32_t type = 1; // displayed type, 1 to 5

    /// Updates the list from the player's records.
    void UpdateData();
    /// Updates the list item of achievement `id`. `lateUpdate`: a follow-up achievement only appears with the next
    /// refresh of the list.
    void UpdateData(int32_t id, const _ACHIEVE_DATA& data, bool lateUpdate);
    /// Selects the tab of an achievement group, and scrolls to the group's current achievement.
    void FindByGroup(int32_t group);

    // ---- Widget handlers
    void OnClickTab(int32_t type);
    void OnClickBattle() { OnTurnedOn(1); }
    void OnClickGrowth() { OnTurnedOn(2); }
    void OnClickEquip() { OnTurnedOn(3); }
    void OnClickSocial() { OnTurnedOn(4); }
    void OnClickMaterial() { OnTurnedOn(5); }

    std::array<Ref<Toggle>, 5> uiTab; // index: type - 1
    Ref<Table> uiTable;
    Template<AchievementItem> baseAchievementItem;

    LAYOUT_FIELDS(uiTab, uiTable, baseAchievementItem)
    LAYOUT_HANDLERS(On(uiTab, OnClickBattle, OnClickGrowth, OnClickEquip, OnClickSocial, OnClickMaterial))

protected:
    void created() override;

private:
    void SetData(); // creates the list items
    void UpdateFilter();
    void OnTurnedOn(int32_t type);
    Task FindItem(int32_t group);
    int Sort(const Ref<GameObject>& a, const Ref<GameObject>& b);
    std::vector<Ref<AchievementItem>> Rows() const; // including hidden ones

    bool setData = false;
};
