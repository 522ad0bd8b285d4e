#pragma once

#include "engine/ui/Toggle.h"
#include "features/growth/StarAbilities.h"
#include "features/growth/StarData.h"
#include "ui/NameValue.h"

/// Widget of a star in the displayed constellation.
class StarItem : public Component
{
public:
    Opt<Sprite> spriteLine; // to its parent star
    Opt<Sprite> spriteStarSel;
    Ref<Sprite> spriteStar;
    Ref<Toggle> toggle; // selects the star

    Ref<StarData> starData;
    const _TABLE_STAR* tbl = nullptr; // null: no star at this position
    int32_t tblID = 0;
    int32_t starIndex = 0;
    int32_t starLevel = 0;
    StarAbilities abilities;

    void SetStarData(const Ref<StarData>& starData);
    void UpdateStarLevel(int32_t starLevel);
    /// Highlights or darkens the line to the parent star. `fullLevel`: whether all stars of the constellation have the highest
    /// level.
    void SetLineColor(bool fullLevel);
    void GetAbility(std::span<const Ref<NameValue>> nameValues) const { abilities.Show(nameValues); }
    void OnSelect(); // handler of `toggle`

    LAYOUT_FIELDS(spriteLine, spriteStarSel, spriteStar, toggle)
    LAYOUT_HANDLERS(On(toggle, OnSelect))
};
