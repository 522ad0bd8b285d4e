#pragma once

#include "features/growth/MonsterArea.h"
#include "features/growth/UIPetExploreMake.h"
#include "features/growth/UIPetExploreProgress.h"

/// Panel of pet adventures: the list of areas, and for the selected area the choice of pets or the progress of the adventure.
class UIPetExplore : public UIInternalBase
{
public:
    /// Creates the list of areas.
    void SetTable();
    /// Updates the panel from the player's record.
    void UpdateData();
    void UpdateMonsterArea();
    /// Shows the selected area. Without a selection, selects the first unlocked one.
    void UpdateExploreDada();
    void OnClickAreaName();
    void Invoke_UpdateTime();

    Ref<Table> uiTableArea;
    Template<MonsterArea> baseMonsterArea;
    Opt<Label> labelCannot; // shown if all areas are locked
    Ref<UIPetExploreMake> uiPetExploreMake;
    Ref<UIPetExploreProgress> uiPetExploreProgress;
    Ref<MonsterArea> curMonsterArea;

    LAYOUT_FIELDS(uiTableArea, baseMonsterArea, labelCannot, uiPetExploreMake, uiPetExploreProgress)

    void Opening() override;

private:
    std::vector<Ref<MonsterArea>> Rows() const;
    Task KeepTime();
};
