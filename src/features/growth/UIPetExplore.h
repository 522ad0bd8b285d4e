#pragma once

#include "features/growth/MonsterArea.h"
#include "features/growth/UIPetExploreMake.h"
#include "features/growth/UIPetExploreProgress.h"

/// The areas where pets can look for things, and one of them: who could go there, or how those are doing who are there.
class UIPetExplore : public UIInternalBase
{
public:
    /// Makes a row for each area.
    void SetTable();
    /// All of it, from the present records.
    void UpdateData();
    void UpdateMonsterArea();
    /// Shows the chosen area; at first, that is one which is open to the player.
    void UpdateExploreDada();
    void OnClickAreaName();
    void Invoke_UpdateTime();

    Ref<Table> uiTableArea;
    Template<MonsterArea> baseMonsterArea;
    Opt<Label> labelCannot; // while none is open to him
    Ref<UIPetExploreMake> uiPetExploreMake;
    Ref<UIPetExploreProgress> uiPetExploreProgress;
    Ref<MonsterArea> curMonsterArea;

    LAYOUT_FIELDS(uiTableArea, baseMonsterArea, labelCannot, uiPetExploreMake, uiPetExploreProgress)

    void Opening() override;

private:
    std::vector<Ref<MonsterArea>> Rows() const;
    Task KeepTime();
};
