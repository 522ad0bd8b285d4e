#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "ui/UIInternalBase.h"
#include "world/CreaturePicture.h"

#include <array>

/// The guardian bell: it makes all members stronger, and the guild's leaders raise it.
class UIManorSymbol : public UIInternalBase
{
public:
    static constexpr int32_t maxAura = 7;

    std::array<Ref<Label>, 3> labelLevel; // its name, its level, and the next one
    Ref<Sprite> spriteLevelInc;
    std::array<Ref<Label>, maxAura> labelAuraName, labelAuraCur, labelAuraNext;
    std::array<Ref<Sprite>, maxAura> spriteAuraInc;
    std::array<Ref<Label>, 2> labelGuildPoint; // what the next level costs: points, and gold
    Ref<Label> labelManor;                     // the manor is too small for the next level
    Ref<Button> btnLevelup;
    std::array<Ref<Label>, 2> lableLevepup; // the second one: there is nothing higher
    Ref<CreaturePicture> go3DObj;

    void UpdateSymbol();

    LAYOUT_FIELDS(labelLevel, spriteLevelInc, labelAuraName, labelAuraCur, labelAuraNext, spriteAuraInc,
                  labelGuildPoint, labelManor, btnLevelup, lableLevepup, go3DObj)
    LAYOUT_HANDLERS(On(btnLevelup, OnLevelup))

private:
    void SetMaxLevel(bool isHighest);
    void OnLevelup();
};
