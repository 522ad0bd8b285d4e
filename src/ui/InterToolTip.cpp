#include "ui/InterToolTip.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"
#include "ui/UIWidgetChain.h"

void InterToolTip::ShowSkill(int32_t nSkillID) { UNBUILT(); }
void InterToolTip::ShowCreature(int32_t nCreatureID) { UNBUILT(); }
void InterToolTip::Show(const std::string& title, int32_t grade, const _ABILITY_INFO* baseAbility,
                        const _ABILITY_INFO* addAbility, bool bigSize, bool center, const std::string& comment)
{
    UNBUILT();
}
void InterToolTip::ShowBuff(const std::string& strName, const std::string& strTime, const std::string& text)
{
    UNBUILT();
}
void InterToolTip::ShowCalcList(const std::string& title, int32_t ability) { UNBUILT(); }
void InterToolTip::SetData(Vec3 worldPosition, const std::string& title, int32_t grade,
                           const _ABILITY_INFO* baseAbility, const _ABILITY_INFO* addAbility, bool bigSize,
                           const std::string& comment)
{
    UNBUILT();
}
void InterToolTip::OnClose(bool bBack) { UNBUILT(); }
void InterToolTip::ToolTip_Clear(Pivot pivot, bool bField) { UNBUILT(); }
void InterToolTip::ToolTip_AddTitle(const std::string& title, std::string_view bbCode) { UNBUILT(); }
void InterToolTip::ToolTip_AddLine(int32_t siblingIndex) { UNBUILT(); }
void InterToolTip::ToolTip_AddText(const std::string& strText, int32_t limitedHeight) { UNBUILT(); }
void InterToolTip::ToolTip_AddNameValue(const std::string& strName, const std::string& strValue, bool bTable)
{
    UNBUILT();
}
void InterToolTip::ToolTip_AddAbility(int32_t abilityType, float fValue, float fAddValue) { UNBUILT(); }
void InterToolTip::ToolTip_Reposition(Vec2 offsetAbs, bool showChain) { UNBUILT(); }
void InterToolTip::SetChain(Vec3 worldPosition) { UNBUILT(); }
void InterToolTip::created() { UNBUILT(); }
void InterToolTip::ShowItem(int32_t nItemID, int32_t nLevel, int32_t nEnchant, const _DATETIME& dtExpireTime)
{
    UNBUILT();
}
void InterToolTip::ShowText(const std::string& title, float offset, bool bField,
                            const std::vector<std::string>& listText)
{
    UNBUILT();
}
void InterToolTip::ShowTextCenter(const std::string& title, bool bField, const std::vector<std::string>& listText)
{
    UNBUILT();
}
