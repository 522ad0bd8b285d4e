#pragma once

#include "engine/ui/Toggle.h"
#include "features/growth/StarAbilities.h"
#include "features/growth/StarData.h"
#include "ui/NameValue.h"

/// List item of a constellation.
class StarCategory : public Component
{
public:
    Ref<Toggle> toggle; // selects the constellation
    Opt<Label> labelName;
    Opt<Label> labelOpenLevel; // required level, while the constellation is locked
    Opt<Label> labelCategoryLevel;
    Opt<Sprite> spriteComplete; // replaces the level at the maximum

    int32_t dwStarCategory = 0;
    int32_t dwOpenLevel = 0;
    Ref<GameObject> transData;               // drawing
    std::vector<Ref<StarData>> listStarData; // all positions, including those without a star
    StarAbilities abilities;
    int32_t selectStarTblID = 0; // last selected star; 0: none

    void SetData(int32_t dwStarCategory, const Ref<GameObject>& transData);
    /// Shows the constellation as locked or, if the player's `level` is high enough, with its progress.
    void UpdateData(int32_t level);
    /// Sets the constellation level for which GetAbility shows the abilities.
    void UpdateCategoryLevel(int32_t categoryLevel);
    void GetAbility(std::span<const Ref<NameValue>> nameValues) const { abilities.Show(nameValues); }

    LAYOUT_FIELDS(toggle, labelName, labelOpenLevel, labelCategoryLevel, spriteComplete)
};
