/*
 * Writes names and values into the labels of a table row and marks changes with an arrow and a
 * colour. SetAbility() goes through SetData(), which empties the bonus and the change, so these
 * have to be set after it. The row remembers its ability, base and bonus, and later changes are
 * measured against their sum.
 */
#include "ui/NameValue.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/NameValue.json", NameValue)
}

void NameValue::buildParts(LayoutBuilder& builder)
{
    if (!object()->get<Widget>()) { // area without a picture
        const auto line = object()->add<Widget>();
        line->setSize(328, 26);
        line->buildFields(builder);
    }
    buildBody(builder);
}

void NameValue::Clear()
{
    // SetData() changes only what is visible, so the remembered numbers are reset separately. With
    // the type -1, changes for real abilities are ignored.
    SetData("", "");
    fBase = fAdd = 0;
    abilityType = -1;
}

void NameValue::ClearVariation() { labelVariation->setText(""); }

void NameValue::SetData(const std::string& strName, const std::string& strValue, const std::string& strVariation)
{
    labelName->setText(strName);
    labelValue->setText(strValue);
    labelVariation->setText(strVariation);
    labelAdd->setText("");
    UICommon::Show(spriteSelect, false);
    UICommon::Show(spriteNext, false);
}

void NameValue::SetDataStep(const std::string& strName, const std::string& strValue, const std::string& strNext)
{
    labelName->setText(strName);
    labelValue->setText(strValue);
    // The next value shares the label with the change, so each replaces the other.
    labelVariation->setText(strNext);
    UICommon::Show(spriteNext, !strNext.empty());
}

void NameValue::UpdateValue(const std::string& strValue) { labelValue->setText(strValue); }

void NameValue::SetAbility(int32_t newType, float newBase, float fMaxValue)
{
    abilityType = newType;
    fBase = newBase;
    fAdd = 0;
    std::string value = GameData::GetAbilityValue(newType, newBase);
    if (fMaxValue != 0) value += "~" + GameData::GetAbilityValue(newType, fMaxValue);
    SetData(GameData::GetAbilityName(newType), value);
}

void NameValue::SetAbilitySimpleName(int32_t newType, float newBase, float fMaxValue)
{
    SetAbility(newType, newBase, fMaxValue);
    std::string name = GameData::GetAbilityName(newType);
    // "Critical Rate%" becomes "Critical". For a single word rfind() returns npos, and substr()
    // then keeps the whole name.
    name = name.substr(0, name.rfind(' '));
    std::erase(name, '%');
    labelName->setText(name);
}

void NameValue::SetAbilityAdd(int32_t newType, float newBase, float newAdd)
{
    SetAbility(newType, newBase);
    // Must follow SetAbility(), which sets fAdd to 0. Only the text is rounded: a bonus of 15.7 on
    // a basic ability appears as 15, but fValue() includes 15.7.
    fAdd = newAdd;
    if (fAdd != 0)
        labelAdd->setText(StringMng::Format("({0})", GameData::GetAbilityValue(newType, Round(newType, fAdd))));
}

void NameValue::UpdateAbility(int32_t newType, float newBase)
{
    // fAdd is kept and still counts in fValue().
    fBase = newBase;
    labelValue->setText(GameData::GetAbilityValue(newType, newBase));
}

void NameValue::SetVariation(int32_t ofType, float beforeValue, bool beforeBase)
{
    // With a current value of 135 and a `beforeValue` of 115, the difference is 20 if `beforeBase`
    // is true, otherwise -20.
    SetDifference(ofType, beforeBase ? fValue() - beforeValue : beforeValue - fValue());
}

void NameValue::SetDifference(int32_t ofType, float difference)
{
    if (ofType != abilityType) return;
    const std::string value = GameData::GetAbilityValue(ofType, Round(ofType, difference));
    labelVariation->setText(difference > 0 ? "[6BDF55]▲+" + value : difference < 0 ? "[DF6B55]▼" + value : "");
}

bool NameValue::IsVariation(int32_t ofType, float value) const { return ofType == abilityType && value != fValue(); }

float NameValue::Round(int32_t ofType, float value)
{
    const bool isWhole = (ofType >= 0 && ofType <= 7) || ofType == +eABILITY::BATTLE_POWER;
    // Truncates towards zero, so a change of -2.7 becomes -2, not -3.
    return isWhole ? std::trunc(value) : value;
}

void NameValue::SetColor(Color color)
{
    for (const auto& text : object()->getAllBelow<Label>(true)) text->setColor(color);
}

void NameValue::clicked() { onClick(this); }
