#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Sprite.h"

/// A line that tells one ability: its name, its value, what is added to it, and by how much it would change.
///
///     row->SetAbilityAdd(ability, base, added);          // Attack   120 (15)
///     row->SetVariation(ability, before, true);          // … ▲+20, in green
class NameValue : public Control
{
public:
    int32_t abilityType = -1; // an eABILITY, or -1
    float fBase = 0, fAdd = 0;
    float fValue() const { return fBase + fAdd; }
    Callback<void(const Ref<NameValue>&)> onClick;

    void Clear();
    void ClearVariation();

    // ---- Any texts
    void SetData(const std::string& strName, const std::string& strValue, const std::string& strVariation = "");
    /// With what comes next, behind an arrow; an empty text is none.
    void SetDataStep(const std::string& strName, const std::string& strValue, const std::string& strNext);
    void UpdateValue(const std::string& strValue);

    // ---- An ability
    /// With a maximum, a range.
    void SetAbility(int32_t abilityType, float fBase, float fMaxValue = 0);
    /// Without the last word of its name, which tells the unit, and without a percent sign.
    void SetAbilitySimpleName(int32_t abilityType, float fBase, float fMaxValue = 0);
    void SetAbilityAdd(int32_t abilityType, float fBase, float fAdd);
    void UpdateAbility(int32_t abilityType, float fBase);

    // ---- By how much it changes; another ability than the one shown changes nothing
    /// From the other value to the one shown, or with `beforeBase` false the other way.
    void SetVariation(int32_t abilityType, float beforeValue, bool beforeBase);
    void SetDifference(int32_t abilityType, float difference);
    bool IsVariation(int32_t abilityType, float value) const;

    /// As it counts: some abilities are whole numbers.
    static float Round(int32_t abilityType, float value);
    void SetColor(Color color); // of all its texts

    Ref<Label> labelValue;
    Opt<Label> labelName, labelAdd, labelVariation;
    Opt<Sprite> spriteSelect, spriteNext;

    void clicked() override;

    LAYOUT_FIELDS(labelName, labelValue, labelAdd, labelVariation, spriteSelect, spriteNext)
    void buildParts(LayoutBuilder& builder) override;
};
