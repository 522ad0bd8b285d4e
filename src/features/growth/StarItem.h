#pragma once

#include "engine/ui/Toggle.h"
#include "features/growth/StarAbilities.h"
#include "features/growth/StarData.h"
#include "ui/NameValue.h"

/// A star of the constellation that shows.
class StarItem : public Component
{
public:
    Opt<Sprite> spriteLine; // to another one
    Opt<Sprite> spriteStarSel;
    Ref<Sprite> spriteStar;
    Ref<Toggle> toggle; // whoever turns it on selects it

    Ref<StarData> starData;
    const _TABLE_STAR* tbl = nullptr; // none: no star stands here
    int32_t tblID = 0;
    int32_t starIndex = 0;
    int32_t starLevel = 0;
    StarAbilities abilities;

    void SetStarData(const Ref<StarData>& starData);
    void UpdateStarLevel(int32_t starLevel);
    /// It shines once all stars of the constellation are complete.
    void SetLineColor(bool fullLevel);
    void GetAbility(std::span<const Ref<NameValue>> nameValues) const { abilities.Show(nameValues); }
    void OnSelect(); // for its toggle

    LAYOUT_FIELDS(spriteLine, spriteStarSel, spriteStar, toggle)
    LAYOUT_HANDLERS(On(toggle, OnSelect))
};
