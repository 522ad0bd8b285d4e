#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/growth/AchievementItem.h"
#include "ui/UIInternalBase.h"

/// The list of the player's achievements, one type at a time.
class UIAchievement : public UIInternalBase
{
public:
    int32_t type = 1; // that it shows, from 1 to 5

    /// Shows the player's records.
    void UpdateData();
    /// One record: what has become of the achievement `id`. With `lateUpdate`, its row shows the one that follows only
    /// when the whole list is shown again.
    void UpdateData(int32_t id, const _ACHIEVE_DATA& data, bool lateUpdate);
    /// Leads to the achievement of a group: of each chain, there is one.
    void FindByGroup(int32_t group);

    // ---- For toggles
    void OnClickTab(int32_t type);
    void OnClickBattle() { OnTurnedOn(1); }
    void OnClickGrowth() { OnTurnedOn(2); }
    void OnClickEquip() { OnTurnedOn(3); }
    void OnClickSocial() { OnTurnedOn(4); }
    void OnClickMaterial() { OnTurnedOn(5); }

    std::array<Ref<Toggle>, 5> uiTab; // that of a type stands at the place before
    Ref<Table> uiTable;
    Template<AchievementItem> baseAchievementItem;

    LAYOUT_FIELDS(uiTab, uiTable, baseAchievementItem)
    LAYOUT_HANDLERS(On(uiTab, OnClickBattle, OnClickGrowth, OnClickEquip, OnClickSocial, OnClickMaterial))

protected:
    void created() override;

private:
    void SetData(); // makes the rows
    void UpdateFilter();
    void OnTurnedOn(int32_t type);
    Task FindItem(int32_t group);
    int Sort(const Ref<GameObject>& a, const Ref<GameObject>& b);
    std::vector<Ref<AchievementItem>> Rows() const; // hidden ones, too

    bool setData = false;
};
