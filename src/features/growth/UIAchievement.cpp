/*
 * Creates one row for each known achievement record of the user, keeps the rows current, and shows
 * those of the selected type. The rows are built once, by the first full update; later updates
 * change them in place, and a tab change only switches them on or off. A jump to a group selects
 * the tab first and then scrolls in a task, because the search considers active rows only.
 */
#include "features/growth/UIAchievement.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIAchievement)
}

void UIAchievement::created()
{
    uiTable->sorting = Container::Sorting::Custom;
    uiTable->compare = {this, &UIAchievement::Sort};
}

// ---- List items

std::vector<Ref<AchievementItem>> UIAchievement::Rows() const
{
    std::vector<Ref<AchievementItem>> rows;
    for (const auto& object : uiTable->object()->children())
        if (const auto row = object->get<AchievementItem>()) rows.push_back(row);
    return rows;
}

void UIAchievement::SetData()
{
    // Set even if no row results, so that a later update does not build the list again and
    // duplicate its rows.
    setData = true;
    int32_t count = 0;
    for (const _ACHIEVE_DATA& record : user().AchieveData) {
        // Skips records with id 0 and ids that the table does not know. `count` does not advance
        // for them, so the row names have no gaps.
        if (record.nAchieveID == 0 || !TableManager::instance()->mTableAchieve.Find(record.nAchieveID)) continue;
        const auto row = baseAchievementItem.copy(uiTable->object());
        row->object()->name = StringMng::Format("baseAchievementItem{0:00}", count++);
        row->SetData(record.nAchieveID);
        row->CheckActive(type);
    }
}

void UIAchievement::UpdateData()
{
    if (!setData) SetData();
    for (const auto& row : Rows()) row->UpdateData();
    uiTable->reposition();
}

void UIAchievement::UpdateData(int32_t id, const _ACHIEVE_DATA& data, bool lateUpdate)
{
    const auto rows = Rows();
    auto row = std::ranges::find(rows, id, [](const auto& row) { return row->AchieveID(); });
    // A late update leaves the old achievement on display and only notes the new id. If the row of
    // 10 has noted 11, an update for 11 finds no row showing 11, but finds this one by its noted
    // id.
    if (row == rows.end()) row = std::ranges::find(rows, id, [](const auto& row) { return row->lateUpdateID; });
    if (row == rows.end()) return;
    // A different id in the record means that another achievement takes over this row.
    if (data.nAchieveID != id) {
        if (lateUpdate) {
            (*row)->lateUpdateID = data.nAchieveID;
            return;
        }
        (*row)->SetData(data.nAchieveID);
    }
    (*row)->UpdateData(data);
    uiTable->repositionLater();
}

void UIAchievement::UpdateFilter()
{
    for (const auto& row : Rows()) row->CheckActive(type);
    uiTable->reposition();
    if (const auto view = uiTable->object()->getAbove<UIScrollView>()) view->resetPosition();
}

int UIAchievement::Sort(const Ref<GameObject>& a, const Ref<GameObject>& b)
{
    return AchievementItem::Compare(*a->get<AchievementItem>(), *b->get<AchievementItem>());
}

// ---- Widget handlers

void UIAchievement::OnClickTab(int32_t newType)
{
    type = newType;
    UpdateFilter();
}

void UIAchievement::OnTurnedOn(int32_t newType)
{
    // Ignores the call for a tab that is being switched off, so only the newly selected tab sets
    // the filter.
    if (Toggle::current()->value()) OnClickTab(newType);
}

// ---- Scrolling to an achievement

void UIAchievement::FindByGroup(int32_t group)
{
    const auto tables = TableManager::instance();
    const auto rows = tables->Query("dwAchieveGroup = {0}", tables->mTableAchieve, group);
    if (rows.empty()) return;
    type = static_cast<int32_t>(rows.front()->dwAchieveType);
    // Types 1 to 5 give the indices 0 to 4. Type 0 wraps around to the largest size_t, so the
    // range check below rejects it too.
    const auto tab = static_cast<size_t>(type) - 1;
    if (tab >= uiTab.size()) return;
    uiTab[tab]->setValue(true);
    startTask(FindItem(group));
}

Task UIAchievement::FindItem(int32_t group)
{
    constexpr float strength = 100;
    co_await EndOfFrame();
    const auto view = uiTable->object()->getAbove<UIScrollView>();
    const auto rows = Rows();
    const auto row = std::ranges::find_if(
        rows, [&](const auto& row) { return row->object()->isActive() && row->AchieveGroup() == group; });
    const auto bounds =
        view && row != rows.end() ? widgetBounds(view->object(), (*row)->object()) : std::optional<Rect>();
    if (!bounds) co_return;
    const float offset = view->panel()->constrainOffset(*bounds).y;
    // Squaring covers both directions: offsets of up to about 0.32 either way are not worth a
    // scroll.
    if (offset * offset <= 0.1f) co_return;
    view->springTo(Vec2(view->object()->position()) + Vec2{0, offset}, strength);
}
