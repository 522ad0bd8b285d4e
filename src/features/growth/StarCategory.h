#pragma once

#include "engine/ui/Toggle.h"
#include "features/growth/StarAbilities.h"
#include "features/growth/StarData.h"
#include "ui/NameValue.h"

/// A constellation in the list.
class StarCategory : public Component
{
public:
    Ref<Toggle> toggle; // whoever turns it on selects it
    Opt<Label> labelName;
    Opt<Label> labelOpenLevel; // from which level on it opens, as long as it is locked
    Opt<Label> labelCategoryLevel;
    Opt<Sprite> spriteComplete; // in the place of the highest level

    int32_t dwStarCategory = 0;
    int32_t dwOpenLevel = 0;
    Ref<GameObject> transData;               // its drawing
    std::vector<Ref<StarData>> listStarData; // all places of it, also those where no star stands
    StarAbilities abilities;
    int32_t selectStarTblID = 0; // the star that was selected last; 0: none

    void SetData(int32_t dwStarCategory, const Ref<GameObject>& transData);
    /// For a character of this level.
    void UpdateData(int32_t level);
    /// For GetAbility.
    void UpdateCategoryLevel(int32_t categoryLevel);
    void GetAbility(std::span<const Ref<NameValue>> nameValues) const { abilities.Show(nameValues); }

    LAYOUT_FIELDS(toggle, labelName, labelOpenLevel, labelCategoryLevel, spriteComplete)
};
