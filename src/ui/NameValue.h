#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Sprite.h"

/// Table row for an ability: name, value, bonus and change:
///
///     row->SetAbilityAdd(ability, base, added);          // Attack   120 (15)
///     row->SetVariation(ability, before, true);          // … ▲+20, in green
class NameValue : public Control
{
public:
    int32_t abilityType = -1; // eABILITY, or -1
    float fBase = 0, fAdd = 0;
    float fValue() const { return fBase + fAdd; }
    Callback<void(const Ref<NameValue>&)> onClick;

    void Clear();
    void ClearVariation();

    // ---- Texts
    void SetData(const std::string& strName, const std::string& strValue, const std::string& strVariation = "");
    /// Shows a value, an arrow and the next value. No arrow if `strNext` is empty.
    void SetDataStep(const std::string& strName, const std::string& strValue, const std::string& strNext);
    void UpdateValue(const std::string& strValue);

    // ---- Abilities
    /// Shows an ability with the value `fBase`. If `fMaxValue` is not 0, shows the range from `fBase` to `fMaxValue` instead.
    void SetAbility(int32_t abilityType, float fBase, float fMaxValue = 0);
    /// As SetAbility, but with a shorter name: without percent signs and, if there are several words, without the last word.
    void SetAbilitySimpleName(int32_t abilityType, float fBase, float fMaxValue = 0);
    void SetAbilityAdd(int32_t abilityType, float fBase, float fAdd);
    void UpdateAbility(int32_t abilityType, float fBase);

    // ---- Changes; ignored for abilities other than the visible one
    /// Shows the change from `beforeValue` to the current value or, if `beforeBase` is false, from the current value to
    /// `beforeValue`.
    void SetVariation(int32_t abilityType, float beforeValue, bool beforeBase);
    void SetDifference(int32_t abilityType, float difference);
    bool IsVariation(int32_t abilityType, float value) const;

    /// Truncates the values of basic abilities, such as health points, and of battle power to whole numbers. Returns other
    /// values unchanged.
    static float Round(int32_t abilityType, float value);
    void SetColor(Color color); // of all texts

    Ref<Label> labelValue;
    Opt<Label> labelName, labelAdd, labelVariation;
    Opt<Sprite> spriteSelect, spriteNext;

    void clicked() override;

    LAYOUT_FIELDS(labelName, labelValue, labelAdd, labelVariation, spriteSelect, spriteNext)
    void buildParts(LayoutBuilder& builder) override;
};
