#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "ui/UIInternalBase.h"
#include "world/CreaturePicture.h"

#include <array>

/// Panel of the guardian bell, which gives all members a buff. The leaders raise its level.
class UIManorSymbol : public UIInternalBase
{
public:
    static constexpr int32_t maxAura = 7;

    std::array<Ref<Label>, 3> labelLevel; // name, current level, next level
    Ref<Sprite> spriteLevelInc;
    std::array<Ref<Label>, maxAura> labelAuraName, labelAuraCur, labelAuraNext;
    std::array<Ref<Sprite>, maxAura> spriteAuraInc;
    std::array<Ref<Label>, 2> labelGuildPoint; // price of the next level in points and in gold
    Ref<Label> labelManor;                     // the manor level is too low for the next level
    Ref<Button> btnLevelup;
    std::array<Ref<Label>, 2> lableLevepup; // caption of the button; caption at the highest level
    Ref<CreaturePicture> go3DObj;

    void UpdateSymbol();

    LAYOUT_FIELDS(labelLevel, spriteLevelInc, labelAuraName, labelAuraCur, labelAuraNext, spriteAuraInc,
                  labelGuildPoint, labelManor, btnLevelup, lableLevepup, go3DObj)
    LAYOUT_HANDLERS(On(btnLevelup, OnLevelup))

private:
    void SetMaxLevel(bool isHighest);
    void OnLevelup();
};
