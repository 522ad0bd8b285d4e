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

/// Tooltip, usually beside the object that the player has touched. Only one tooltip is visible at a time. Examples:
///
///     InterToolTip::ShowItem(item.nItemID, item.nLevel, item.nEnchant, item.dtExpireTime);
///     InterToolTip::ShowText(TableHelper::GetString(480), 50, false, {line, line});
class InterToolTip : public NGUIBehaviour
{
public:
    /// Shows the tooltip of an item. Does nothing for an unknown one.
    static void ShowItem(int32_t nItemID, int32_t nLevel = 1, int32_t nEnchant = 0, const _DATETIME& dtExpireTime = {});
    static void ShowSkill(int32_t nSkillID);
    static void ShowCreature(int32_t nCreatureID);
    /// Shows a title, the abilities `baseAbility` with the bonuses `addAbility`, and `comment`. `bigSize`: at least eight
    /// lines. `center`: beside the middle of the screen instead of the touched object.
    static void Show(const std::string& title, int32_t grade, const _ABILITY_INFO* baseAbility = nullptr,
                     const _ABILITY_INFO* addAbility = nullptr, bool bigSize = false, bool center = false,
                     const std::string& comment = "");
    /// Shows a text above the touched object, at the distance `offset`. With a negative `offset`, shows it below the object.
    /// `bField`: in the style of the game field.
    static void ShowText(const std::string& title, float offset, bool bField = false,
                         const std::vector<std::string>& listText = {});
    static void ShowTextCenter(const std::string& title, bool bField = false,
                               const std::vector<std::string>& listText = {});
    static void ShowBuff(const std::string& strName, const std::string& strTime, const std::string& text);

    /// Returns the world position for the next tooltip from Show(), ShowItem(), ShowSkill() or ShowCreature(). Cleared after
    /// one use.
    inline static Callback<Vec3()> onPosition;

    /// Lists the sources of an ability of the player's character.
    void ShowCalcList(const std::string& title, int32_t ability);
    void SetData(Vec3 worldPosition, const std::string& title, int32_t grade, const _ABILITY_INFO* baseAbility,
                 const _ABILITY_INFO* addAbility, bool bigSize, const std::string& comment);
    void OnClose(bool bBack) override;

    // ---- Content, line by line
    void ToolTip_Clear(Pivot pivot = Pivot::Bottom, bool bField = false);
    void ToolTip_AddTitle(const std::string& title, std::string_view bbCode = "");
    void ToolTip_AddLine(int32_t siblingIndex = -1);
    /// Adds a text. Tries to keep the text within the height `limitedHeight` by widening it; 0: no limit.
    void ToolTip_AddText(const std::string& strText, int32_t limitedHeight = 0);
    void ToolTip_AddNameValue(const std::string& strName, const std::string& strValue, bool bTable = false);
    void ToolTip_AddAbility(int32_t abilityType, float fValue, float fAddValue);
    /// Moves the tooltip to the touched object. `offsetAbs`: desired distance between the two.
    void ToolTip_Reposition(Vec2 offsetAbs, bool showChain = true);
    void SetChain(Vec3 worldPosition);

    /// Widgets of a tooltip style. There is one style for windows, and one for the game field.
    struct ToolTipStyle
    {
        Ref<Widget> widgetAlpha;  // the whole tooltip
        Ref<Widget> widgetBG;     // background
        Opt<UIWidgetChain> chain; // connects the tooltip with the touched object
        Ref<Widget> widgetSize;   // area of the lines
        Ref<Table> uiTable;       // layout of the lines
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
    /// Returns the world position of the touched object, or the middle of the screen.
    static Vec3 TouchedPosition();
    Ref<NameValue> AddNameValue();
    void ShowRows(const std::string& title, const std::vector<std::string>& listText);
    Vec2 ToLocal(Vec3 worldPosition) const;
    void ClearRows(const ToolTipStyle& style);
    /// Lays out the lines and their background.
    void Layout();

    ToolTipStyle* toolTipStyle = &styleWindow; // current style
};
