#include "ui/NameValue.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

void NameValue::Clear() { UNBUILT(); }
void NameValue::ClearVariation() { UNBUILT(); }
void NameValue::SetData(const std::string& strName, const std::string& strValue, const std::string& strVariation)
{
    UNBUILT();
}
void NameValue::SetDataStep(const std::string& strName, const std::string& strValue, const std::string& strNext)
{
    UNBUILT();
}
void NameValue::UpdateValue(const std::string& strValue) { UNBUILT(); }
void NameValue::SetAbility(int32_t abilityType, float fBase, float fMaxValue) { UNBUILT(); }
void NameValue::SetAbilitySimpleName(int32_t abilityType, float fBase, float fMaxValue) { UNBUILT(); }
void NameValue::SetAbilityAdd(int32_t abilityType, float fBase, float fAdd) { UNBUILT(); }
void NameValue::UpdateAbility(int32_t abilityType, float fBase) { UNBUILT(); }
void NameValue::SetVariation(int32_t abilityType, float beforeValue, bool beforeBase) { UNBUILT(); }
void NameValue::SetDifference(int32_t abilityType, float difference) { UNBUILT(); }
bool NameValue::IsVariation(int32_t abilityType, float value) const { UNBUILT(); }
float NameValue::Round(int32_t abilityType, float value) { UNBUILT(); }
void NameValue::SetColor(Color color) { UNBUILT(); }
void NameValue::clicked() { UNBUILT(); }
void NameValue::buildParts(LayoutBuilder& builder) { buildBody(builder, 264, 26, Color::rgb(0x1B2530)); }
