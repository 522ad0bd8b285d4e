/*
 * Builds one list item per visible title in the table, then only updates, hides or reorders those
 * items. States come from the player's record in UpdateData(), while the grade tabs and the two
 * option toggles all lead to UpdateFilter(), which decides what is shown and lays the table out
 * again. Items must exist before either runs, which created() ensures.
 */
#include "features/growth/UITitleMain.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/InterTitle.h"
#include "player/Titles.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UITitleMain)
}

void UITitleMain::created()
{
    uiTable->sorting = Container::Sorting::Custom;
    uiTable->compare = {this, &UITitleMain::Sort};
    SetData();
}

void UITitleMain::Opening() { UpdateFilter(); }

// ---- List items

std::vector<Ref<TitleItem>> UITitleMain::Rows() const
{
    std::vector<Ref<TitleItem>> rows;
    for (const auto& object : uiTable->object()->children())
        if (const auto row = object->get<TitleItem>()) rows.push_back(row);
    return rows;
}

void UITitleMain::SetData()
{
    UICommon::DestroyAllChild(uiTable->object());
    const auto tables = TableManager::instance();
    for (const _TABLE_TITLE* title : tables->Query("dwID != 0", tables->mTableTitle)) {
        if (title->dwVisible == 0) continue;
        const auto row = baseTitleItem.copy(uiTable->object());
        // The number is padded to two digits, so title 7 becomes baseTitleItem07.
        row->object()->name = StringMng::Format("baseTitleItem{0:00}", title->dwID);
        row->SetData(*title);
        row->CheckEnable(type, toggleExcept->value());
    }
}

void UITitleMain::UpdateData()
{
    const auto window = baseNGUI.as<InterTitle>();
    // Clears the worn title first, so that it stays empty if no record below is in the selected
    // state.
    window->EquipTitle(0);
    const auto titles = TitlesOf(user());
    std::array<int32_t, std::tuple_size_v<decltype(labelCount)>> held{};
    for (const auto& row : Rows()) {
        const auto title = std::ranges::find(titles, row->TitleID(), &_TITLE_DATA::nTitleID);
        if (title != titles.end()) {
            // Only titles found in the record get a new state; the other items keep the one they
            // have.
            row->UpdateState(title->eTitleState);
            if (title->eTitleState == eTITLE_STATE::eTITLE_STATE_SELECT) window->EquipTitle(title->nTitleID);
        }
        // Grades count from 1 and the array from 0. A grade of 0 turns into a huge unsigned
        // number, which the range check below rejects along with grades above 6.
        const auto grade = static_cast<size_t>(row->tblTitle->dwTitleGrade - 1);
        if (grade < held.size() && row->titleState >= eTITLE_STATE::eTITLE_STATE_ACTIVE) ++held[grade];
    }
    for (size_t i = 0; i < held.size(); ++i) labelCount[i]->setText(std::to_string(held[i]));
}

void UITitleMain::UpdateFilter()
{
    for (const auto& row : Rows()) row->CheckEnable(type, toggleExcept->value());
    uiTable->reposition();
    if (const auto view = uiTable->object()->getAbove<UIScrollView>()) view->resetPosition();
}

// A negative result puts `a` first. Titles in the POSSIBILITY state lead whatever the toggle says;
// with toggleSort on, those in the NONE state go last; the rest follow their IDs. For example,
// title 12 in state NONE and title 30 in state ACTIVE give 1 with the toggle on, so 30 leads, but
// 12 - 30 = -18 with it off, so 12 leads.
int UITitleMain::Sort(const Ref<GameObject>& a, const Ref<GameObject>& b)
{
    using enum eTITLE_STATE;
    const auto first = a->get<TitleItem>(), second = b->get<TitleItem>();
    const auto comesFirst = [&](bool before) { return before ? -1 : 1; };
    if (first->titleState != second->titleState) {
        for (const auto& row : {first, second})
            if (row->titleState == eTITLE_STATE_POSSIBILITY) return comesFirst(row == first);
        for (const auto& row : {first, second})
            if (toggleSort->value() && row->titleState == eTITLE_STATE_NONE) return comesFirst(row == second);
    }
    return first->TitleID() - second->TitleID();
}

// ---- Widget handlers

void UITitleMain::OnClickTab(int32_t newType)
{
    type = newType;
    UpdateFilter();
}

void UITitleMain::OnTurnedOn(int32_t newType)
{
    // A toggle also reports being turned off, so only the one that is now on selects a grade.
    if (Toggle::current()->value()) OnClickTab(newType);
}

void UITitleMain::OnClickExcept()
{
    if (Toggle::current() == toggleExcept) UpdateFilter();
}

void UITitleMain::OnClickSort()
{
    // Sorting has no step of its own: the reposition in UpdateFilter() applies Sort() again.
    if (Toggle::current() == toggleSort) UpdateFilter();
}
