/*
 * Builds one tooltip window out of copied rows and places it near the touched object. Show() hands
 * its data to SetData(), which does everything in one go, while the text variants add rows one by
 * one and finish with ToolTip_Reposition(). Both paths start with ToolTip_Clear(), because it
 * selects the style that receives the rows. Layout() has to run before the place is computed,
 * since the place depends on the final size of the background.
 */
#include "ui/InterToolTip.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRoot.h"
#include "features/items/ItemTexts.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterToolTip.prefab", InterToolTip)

constexpr float above = 50; // distance from the touched object
// Red marker before an id that has no table row; ShowSkill() also puts it before an unknown skill
// id.
constexpr const char* unknown = "[ff0000]AbilityID:";

/// Text ids of the ability sources, in the order of PlayerAbilityTool::GetAbilityValues.
constexpr std::array<uint32_t, 18> sourceNames{294, 292, 220, 202, 206, 204, 215, 225, 217,
                                               314, 233, 293, 332, 332, 573, 851, 591, 1116};

// A negative `reach`, from a tooltip larger than the room for it, counts as 0 and gives the
// middle. std::clamp() must not get a lower bound above the upper one.
float clampTo(float value, float reach) { return std::clamp(value, -std::max(reach, 0.0f), std::max(reach, 0.0f)); }

/// Returns the y coordinate of the top edge of the screen, measured from its middle.
float topOfScreen()
{
    const auto root = UIRoot::find();
    return root ? static_cast<float>(root->activeHeight()) / 2 : 360;
}
} // namespace

Ref<InterToolTip> InterToolTip::Get() { return NGUIManager::instance()->GetUI<InterToolTip>(NGType::ToolTip, true); }

void InterToolTip::created()
{
    for (ToolTipStyle* style : {&styleWindow, &styleField}) style->chain->from = style->widgetBG;
    ToolTip_Clear();
}

void InterToolTip::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    // Only the current style can hold rows, because ToolTip_Clear() empties both before it
    // switches. ShowCalcList() adds rows without clearing, so it relies on this.
    ClearRows(*toolTipStyle);
}

// ---- Items, skills, creatures

void InterToolTip::ShowItem(int32_t nItemID, int32_t nLevel, int32_t nEnchant, const _DATETIME& dtExpireTime)
{
    const _TABLE_ITEM* row = TableManager::instance()->mTableItem.Find(nItemID);
    if (!row) return;
    _ABILITY_INFO base, added;
    // Base value and bonus go into two arrays under the same index, so that SetData() can pair
    // them again.
    TableHelper::GetItemAbility(nItemID, nLevel, nEnchant, [&](int32_t ability, float value, float addedValue) {
        if (ability == +eABILITY::BATTLE_POWER) return;
        base.value[ability] = value;
        added.value[ability] = addedValue;
    });

    std::string title = row->ItemName(), comment = row->ItemComment();
    const bool hasLevel =
        row->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP || row->dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE;
    if (nLevel != 0 && hasLevel) title += " " + StringMng::Format(TableHelper::GetString(717), nLevel);
    if (const std::string left = ItemTexts::TimeLeft(dtExpireTime); !left.empty()) comment += "\n" + left;
    Show(title, static_cast<int32_t>(row->dwGrade), &base, &added, false, false, comment);
}

void InterToolTip::ShowSkill(int32_t nSkillID)
{
    const _TABLE_SKILL_BOOK* book = nullptr;
    const _TABLE_SKILL* skill = nullptr;
    const _TABLE_PASSIVE* passive = nullptr;
    // Without a table row, the tooltip still appears, with the id in place of a name. An active
    // skill shows just its name; passives can also list abilities.
    if (!TableHelper::GetSkillTable(nSkillID, book, skill, passive)) return Show(unknown + std::to_string(nSkillID), 0);

    const int32_t grade = book ? +book->dwReqGrade : 0;
    if (skill) return Show(skill->SkillName(), grade);
    if (!passive) return;
    // Id 0 stands for no abilities. Any other id that is missing from the table appears in red on
    // a second line of the title.
    const auto id = static_cast<int32_t>(passive->dwability_Id1);
    const auto* ability = id != 0 ? TableManager::instance()->mTablePassiveAbility.Find(id) : nullptr;
    const std::string missing = id != 0 && !ability ? "\n" + (unknown + std::to_string(id)) : "";
    Show(passive->PassiveName() + missing, grade, ability ? &ability->info : nullptr);
}

void InterToolTip::ShowCreature(int32_t nCreatureID)
{
    const _TABLE_CREATURE* row = TableManager::instance()->mTableCreature.Find(nCreatureID);
    if (!row) return;
    const auto id = static_cast<int32_t>(row->dwAbility_index);
    const auto* ability = id != 0 ? TableManager::instance()->mTableCreatureAbility.Find(id) : nullptr;
    const std::string missing = id != 0 && !ability ? "\n" + (unknown + std::to_string(id)) : "";
    Show(row->Name() + missing, static_cast<int32_t>(row->dwGrade), ability ? &ability->info : nullptr, nullptr, true);
}

void InterToolTip::Show(const std::string& title, int32_t grade, const _ABILITY_INFO* baseAbility,
                        const _ABILITY_INFO* addAbility, bool bigSize, bool center, const std::string& comment)
{
    // Returns before `onPosition` is used up, so a call with nothing to show leaves it for the
    // next one.
    if (!baseAbility && title.empty()) return;
    Vec3 point = center ? Vec3() : TouchedPosition();
    // Takes precedence over `center` and the touch. It is emptied before it runs, so the callback
    // may set a new one.
    if (onPosition) point = std::exchange(onPosition, nullptr)();
    Get()->SetData(point, title, grade, baseAbility, addAbility, bigSize, comment);
}

void InterToolTip::SetData(Vec3 worldPosition, const std::string& title, int32_t grade,
                           const _ABILITY_INFO* baseAbility, const _ABILITY_INFO* addAbility, bool bigSize,
                           const std::string& comment)
{
    if (!baseAbility && title.empty()) return;
    OnOpen();
    ToolTip_Clear();
    const Vec2 point = ToLocal(worldPosition);
    const float top = topOfScreen();

    int32_t rows = 0;
    if (!title.empty()) {
        ToolTip_AddTitle(title, GameData::gradeColor[grade]);
        ++rows;
    }
    if (baseAbility)
        baseAbility->GetAbility([&](int32_t ability, float value) {
            if (GameData::hideAbility(ability)) return;
            ToolTip_AddAbility(ability, value, addAbility ? addAbility->value[ability] : 0);
            ++rows;
        });
    if (StringMng::IsValid(comment)) {
        // Height left above the object: with top 360, point.y 100 and the normal size, 360 - 40 -
        // 100 - 50 = 170. The minimum is 1, because 0 would mean no limit.
        const float room = top - 40 - std::floor(point.y + 0.5f) - (bigSize ? 0 : above);
        ToolTip_AddLine();
        ToolTip_AddText(comment, SkipCalculateMaxHeight ? 0 : std::max(static_cast<int32_t>(room), 1));
    }
    // `rows` counts the title and the abilities, not the comment. The separator goes to index 1,
    // directly below the title, if abilities follow.
    if (!title.empty() && rows > 1) {
        ToolTip_AddLine(1);
        ++rows;
    }
    // A title, three abilities and the separator make 5, so three empty texts follow.
    if (bigSize)
        for (; rows < 8; ++rows) ToolTip_AddText("");

    Layout();
    // Keeps the tooltip on the screen: below the touched object if there is no room above it.
    const Ref<GameObject> all = toolTipStyle->widgetAlpha->object();
    const auto width = static_cast<float>(toolTipStyle->widgetBG->width());
    const auto height = static_cast<float>(toolTipStyle->widgetBG->height());
    // The big size moves down only as far as its top edge requires: top 360 and height 500 allow
    // at most y = -140. It gets no chain.
    if (bigSize) return all->setPosition({point.x, std::min(point.y, top - height)});
    // y is the bottom edge. With point.y 100, height 300 and top 360, 150 + 300 is too high, so y
    // becomes 100 - 50 - 300 = -250, which puts the top edge 50 below the object.
    float y = point.y + above;
    if (y + height > top) y = std::max(point.y - above - height, -top);
    all->setPosition({clampTo(point.x, 610 - width / 2), y});
    SetChain(worldPosition);
}

// ---- Texts

void InterToolTip::ShowRows(const std::string& title, const std::vector<std::string>& listText)
{
    ToolTip_AddTitle(title);
    if (!listText.empty()) ToolTip_AddLine();
    for (const std::string& text : listText) ToolTip_AddText(text);
}

void InterToolTip::ShowText(const std::string& title, float offset, bool bField,
                            const std::vector<std::string>& listText)
{
    const auto window = Get();
    window->OnOpen();
    // The pivot carries the direction, so that ToolTip_Reposition() needs only the distance: an
    // offset of -50 becomes a top pivot and 50.
    window->ToolTip_Clear(offset > 0 ? Pivot::Bottom : Pivot::Top, bField);
    window->ShowRows(title, listText);
    window->ToolTip_Reposition({0, std::abs(offset)});
}

// Centres the tooltip on the touched object, or on the middle of the screen if there is none, and
// shows no chain.
void InterToolTip::ShowTextCenter(const std::string& title, bool bField, const std::vector<std::string>& listText)
{
    const auto window = Get();
    window->OnOpen();
    window->ToolTip_Clear(Pivot::Center, bField);
    window->ShowRows(title, listText);
    window->ToolTip_Reposition({}, false);
}

void InterToolTip::ShowBuff(const std::string& strName, const std::string& strTime, const std::string& text)
{
    const auto window = Get();
    window->OnOpen();
    window->ToolTip_Clear(Pivot::Top, true);
    window->ToolTip_AddNameValue(strName, strTime, true);
    window->ToolTip_AddLine();
    window->ToolTip_AddText(text);
    window->ToolTip_Reposition({0, above});
}

void InterToolTip::ShowCalcList(const std::string& title, int32_t ability)
{
    if (ability < 0) return;
    OnOpen();
    ToolTip_AddTitle(title);
    ToolTip_AddLine();
    const auto values = PlayerAbilityTool::GetAbilityValues(eABILITY(ability));
    // sourceNames[i] names values[i], so both must keep the same order, and `values` must not be
    // the longer one. Sources that add nothing are left out.
    for (size_t i = 0; i < values.size(); ++i)
        if (values[i] != 0)
            ToolTip_AddNameValue(TableHelper::GetString(sourceNames[i]), GameData::GetAbilityValue(ability, values[i]));

    UICommon::Show(toolTipStyle->chain, false);
    toolTipStyle->uiTable->pivot = Pivot::Center;
    toolTipStyle->widgetSize->setPivot(Pivot::Center);
    toolTipStyle->widgetSize->object()->setPosition({});
    Layout();

    // Places the tooltip beside the window that lists the abilities.
    const auto isOpen = [](NGType a, NGType b) {
        return NGUIManager::instance()->IsLoadedActive(a) || NGUIManager::instance()->IsLoadedActive(b);
    };
    const Widget::Anchors& margins = toolTipStyle->widgetBG->anchors();
    const auto width = static_cast<float>(toolTipStyle->widgetSize->width());
    const auto height = static_cast<float>(toolTipStyle->widgetSize->height());
    // Half the row area plus the left margin of the background: width 300 and offset -20 give 150
    // + 20 = 170. The first pair of windows below uses x, the second -x.
    const float x = width / 2 - static_cast<float>(margins.left.offset);
    const float y = 289 - height - static_cast<float>(margins.top.offset);
    Vec2 place;
    if (isOpen(NGType::Inventory, NGType::CharacterInfoMine))
        place = {x, y};
    else if (isOpen(NGType::CharacterInfoOther, NGType::SkillList))
        place = {-x, y};
    // With top 360, a background 640 high leaves a reach of 360 - 320 = 40, so y = -331 becomes
    // -40. If none of the four windows is open, the tooltip stays in the middle.
    place.y = clampTo(place.y, topOfScreen() - static_cast<float>(toolTipStyle->widgetBG->height()) / 2);
    toolTipStyle->widgetAlpha->object()->setPosition(Vec3(place));
}

// ---- Content, line by line

void InterToolTip::ClearRows(const ToolTipStyle& style) { UICommon::DestroyAllChild(style.uiTable->object()); }

void InterToolTip::ToolTip_Clear(Pivot pivot, bool bField)
{
    for (const ToolTipStyle* style : {&styleWindow, &styleField}) {
        ClearRows(*style);
        UICommon::Show(style->widgetAlpha, false);
        UICommon::Show(style->chain, false);
        style->chain->toWorldPosition = {};
    }
    buttonBG->setColors(buttonBG->color(Control::State::Disabled).withAlpha(bField ? 0.01f : 0.3f));

    toolTipStyle = bField ? &styleField : &styleWindow;
    UICommon::Show(toolTipStyle->widgetAlpha, true);
    // Table and row area need the same pivot, so that the rows and the box around them grow from
    // the same edge. ToolTip_Reposition() reads it from widgetSize.
    toolTipStyle->uiTable->pivot = pivot;
    toolTipStyle->widgetSize->setPivot(pivot);
    toolTipStyle->widgetSize->object()->setPosition({});
}

void InterToolTip::ToolTip_AddTitle(const std::string& title, std::string_view bbCode)
{
    baseTitle.copy(toolTipStyle->uiTable->object())->setText(std::string(bbCode) + title);
}

void InterToolTip::ToolTip_AddLine(int32_t siblingIndex)
{
    // Read before the copy, so that `siblingIndex` counts existing rows only. It is translated
    // into the child index of that row, because children that are being destroyed make the two
    // numbers differ.
    const auto rows = toolTipStyle->uiTable->items(); // without rows that are being destroyed
    const auto line = baseLine.copy(toolTipStyle->uiTable->object());
    if (siblingIndex != -1) line->object()->setSiblingIndex(rows.at(static_cast<size_t>(siblingIndex))->siblingIndex());
}

void InterToolTip::ToolTip_AddText(const std::string& strText, int32_t limitedHeight)
{
    const auto label = baseText.copy(toolTipStyle->uiTable->object());
    label->setText(strText);
    if (limitedHeight <= 0) return;
    // Font size 20 and spacing 4 turn a limit of 170 into 170 / 24 = 7 lines, or 168. The line
    // breaks in the text set the minimum, since widening cannot remove them. After 16 steps, or
    // 640 more in width, the height is accepted as it is.
    const int32_t lineHeight = label->fontSize() + label->spacingY();
    const auto lines = static_cast<int32_t>(std::ranges::count(strText, '\n')) + 1;
    const int32_t allowed = lineHeight * std::max(limitedHeight / lineHeight, lines);
    for (int i = 0; i < 16 && label->height() > allowed; ++i) label->setWidth(label->width() + 40);
}

Ref<NameValue> InterToolTip::AddNameValue()
{
    const auto row = baseNameValue.copy(toolTipStyle->uiTable->object());
    row->onClick = {this, [this](const Ref<NameValue>&) { OnButtonBack(); }}; // a click on any part closes the tooltip
    return row;
}

void InterToolTip::ToolTip_AddNameValue(const std::string& strName, const std::string& strValue, bool bTable)
{
    const auto row = AddNameValue();
    row->SetData(strName, strValue);
    if (!bTable) return;
    // Name and value side by side in the middle, each as wide as its text.
    row->body()->setPivot(Pivot::Top);
    UICommon::Show(row->labelAdd, false);
    UICommon::Show(row->labelVariation, false);
    // Has to happen before table->reposition(), which arranges the labels by their size.
    for (const Opt<Label>& label : {row->labelName, Opt<Label>(row->labelValue)})
        label->setOverflow(Label::Overflow::Free);
    // Layout() recognises these rows by their Table and leaves their values where they are.
    const auto table = row->object()->add<Table>();
    table->columns = 0;
    table->padding = {12, 0};
    table->pivot = table->cellAlignment = Pivot::Top;
    table->reposition();
}

void InterToolTip::ToolTip_AddAbility(int32_t abilityType, float fValue, float fAddValue)
{
    AddNameValue()->SetAbilityAdd(abilityType, fValue, fAddValue);
}

// ---- Position

Vec3 InterToolTip::TouchedPosition()
{
    // Uses the place of the pressed object, not of the finger. Callers have to run while that
    // touch is current.
    const auto touch = Touch::current();
    return touch && touch->pressed() ? touch->pressed()->worldPosition() : Vec3();
}

Vec2 InterToolTip::ToLocal(Vec3 worldPosition) const
{
    return Vec2(toolTipStyle->widgetAlpha->object()->parent()->fromWorld(worldPosition));
}

void InterToolTip::Layout()
{
    // Without bonuses, aligns the values to the right edge.
    const auto lines = toolTipStyle->uiTable->object()->getAllBelow<NameValue>();
    // A single row with a bonus keeps all values in their column.
    if (std::ranges::all_of(lines, [](const auto& line) { return line->labelAdd->text().empty(); }))
        for (const auto& line : lines)
            if (!line->object()->get<Table>())
                line->labelValue->object()->setPosition({line->body()->localRect().x1, 0});
    // The order matters: the placed rows give the size of the row area, and the anchors then fit
    // the background to it. Read the size of widgetBG only afterwards. Without rows, the old size
    // stays.
    toolTipStyle->uiTable->reposition();
    if (const auto rows = widgetBounds(toolTipStyle->uiTable->object(), toolTipStyle->uiTable->object()))
        toolTipStyle->widgetSize->setSize(static_cast<int>(rows->width()), static_cast<int>(rows->height()));
    UICommon::UpdateAnchors(toolTipStyle->widgetAlpha->object());
}

void InterToolTip::ToolTip_Reposition(Vec2 offsetAbs, bool showChain)
{
    const Vec3 point = TouchedPosition();
    const Pivot pivot = toolTipStyle->widgetSize->pivot();
    const Vec2 side = Widget::pivotOffset(pivot);
    // 1 marks a right or top pivot: the tooltip then lies to the left of the object or below it,
    // so the distance becomes negative. A centre pivot changes nothing.
    if (side.x == 1) offsetAbs.x = -offsetAbs.x;
    if (side.y == 1) offsetAbs.y = -offsetAbs.y;
    Layout();
    const Vec2 place = ToLocal(point) + offsetAbs;
    // Width 300 gives 610 - 150 = 460; width 200 would give 510 and is capped at 500.
    const float reach =
        std::min(500.0f, 610 - static_cast<float>(toolTipStyle->widgetBG->width()) / 2); // keeps it on screen
    toolTipStyle->widgetAlpha->object()->setPosition({clampTo(place.x, reach), place.y});
    if (showChain) SetChain(point);
}

// Call this once the tooltip has its final place, because the chain is laid out at once.
void InterToolTip::SetChain(Vec3 worldPosition)
{
    UICommon::Show(toolTipStyle->chain, true);
    toolTipStyle->chain->toWorldPosition = worldPosition;
    toolTipStyle->chain->Reposition();
}
