#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "net/protocol/records/Values.h"
#include "tables/rows/AbilityInfo.h"
#include "ui/NameValue.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UIWidgetChain.h"

#include <string>
#include <vector>

/// The tooltip, beside what the player has touched. A new one takes the place of the one that shows.
///
///     InterToolTip::ShowItem(item.nItemID, item.nLevel, item.nEnchant, item.dtExpireTime);
///     InterToolTip::ShowText(TableHelper::GetString(480), 50, false, {line, line});
class InterToolTip : public NGUIBehaviour
{
public:
    /// Nothing for an unknown item.
    static void ShowItem(int32_t nItemID, int32_t nLevel = 1, int32_t nEnchant = 0, const _DATETIME& dtExpireTime = {});
    static void ShowSkill(int32_t nSkillID);
    static void ShowCreature(int32_t nCreatureID);
    /// Abilities, with what is added to them. A big one has room for eight lines at least, and stands just where the
    /// touched widget is; `center`: in the middle of the screen.
    static void Show(const std::string& title, int32_t grade, const _ABILITY_INFO* baseAbility = nullptr,
                     const _ABILITY_INFO* addAbility = nullptr, bool bigSize = false, bool center = false,
                     const std::string& comment = "");
    /// So far above what was touched, or below it. `bField`: over the field instead of a window.
    static void ShowText(const std::string& title, float offset, bool bField = false,
                         const std::vector<std::string>& listText = {});
    static void ShowTextCenter(const std::string& title, bool bField = false,
                               const std::vector<std::string>& listText = {});
    static void ShowBuff(const std::string& strName, const std::string& strTime, const std::string& text);

    /// Where the next tooltip of abilities stands, in the world: asked once.
    inline static Callback<Vec3()> onPosition;

    /// One ability of the own character, by where it comes from.
    void ShowCalcList(const std::string& title, int32_t ability);
    void SetData(Vec3 worldPosition, const std::string& title, int32_t grade, const _ABILITY_INFO* baseAbility,
                 const _ABILITY_INFO* addAbility, bool bigSize, const std::string& comment);
    void OnClose(bool bBack) override;

    // ---- Line by line
    void ToolTip_Clear(Pivot pivot = Pivot::Bottom, bool bField = false);
    void ToolTip_AddTitle(const std::string& title, std::string_view bbCode = "");
    void ToolTip_AddLine(int32_t siblingIndex = -1);
    /// A text that is higher than that becomes wider.
    void ToolTip_AddText(const std::string& strText, int32_t limitedHeight = 0);
    void ToolTip_AddNameValue(const std::string& strName, const std::string& strValue, bool bTable = false);
    void ToolTip_AddAbility(int32_t abilityType, float fValue, float fAddValue);
    /// Shows it so far from what was touched.
    void ToolTip_Reposition(Vec2 offsetAbs, bool showChain = true);
    void SetChain(Vec3 worldPosition);

    /// It looks different over a window and over the field.
    struct ToolTipStyle
    {
        Ref<Widget> widgetAlpha;  // all of it
        Ref<Widget> widgetBG;     // behind the lines
        Opt<UIWidgetChain> chain; // leads to what was touched
        Ref<Widget> widgetSize;   // around the lines
        Ref<Table> uiTable;       // the lines
        FIELDS(widgetAlpha, widgetBG, chain, widgetSize, uiTable)
    };

    Ref<Button> buttonBG;
    ToolTipStyle styleWindow, styleField;
    Template<Label> baseTitle;
    Template<Sprite> baseLine;
    Template<NameValue> baseNameValue;
    Template<Label> baseText;
    bool SkipCalculateMaxHeight = false;

    LAYOUT_FIELDS(buttonBG, styleWindow, styleField, baseTitle, baseLine, baseNameValue, baseText,
                  SkipCalculateMaxHeight)

protected:
    void created() override;

private:
    static Ref<InterToolTip> Get();
    /// Of the object that the finger is on, or of the middle of the screen.
    static Vec3 TouchedPosition();
    Ref<NameValue> AddNameValue();
    void ShowRows(const std::string& title, const std::vector<std::string>& listText);
    Vec2 ToLocal(Vec3 worldPosition) const;
    void ClearRows(const ToolTipStyle& style);
    /// Lays out the lines and what is around them.
    void Layout();

    ToolTipStyle* toolTipStyle = &styleWindow; // in use
};
