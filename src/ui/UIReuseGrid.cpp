/*
 * Shows a long data list with a small ring of cells that are moved and refilled as the view
 * scrolls. InitData() creates the first cell, takes missing distances from its size and calls
 * UpdateAllCellData(), which adds cells until they cover the view, sets the content bounds from
 * the data count and lets Validate() place and fill the cells. From then on afterUpdated() follows
 * the scroll position, and builds the cells again when the view size changes. A non-empty
 * m_cellList marks the grid as ready: display calls before that do nothing, but data can already
 * be added.
 */
#include "ui/UIReuseGrid.h"

#include "engine/ContentLimits.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/ui/Touch.h"
#include "ui/RowTemplate.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIReuseGrid)

bool isPressed(const Ref<GameObject>& cell)
{
    return std::ranges::any_of(Touch::all(),
                               [&](const auto& touch) { return touch->pressed() && touch->pressed()->isBelow(cell); });
}
} // namespace

void UIReuseGrid::buildParts(LayoutBuilder& builder)
{
    m_ReuseScrollView = object()->add<UIReuseScrollView>();
    m_ReuseScrollView->buildParts(builder);
    m_ReuseScrollView->buildFields(builder);
    // Only the name is kept here; InitData() looks the template up unless m_ScrollViewPrefab is
    // already set.
    if (const Json* name = builder.said("m_ScrollViewPrefab")) templateName = name->toText();
}

void UIReuseGrid::created()
{
    if (!m_ReuseScrollView) return Log::error("m_ReuseScrollView == null");
    if (!IsVertical() && m_ReuseScrollView->movement != UIScrollView::Movement::Horizontal)
        return Log::error("Check... m_ReuseScrollView.movement");
    if (m_InitCreateData) InitData();
}

// ---- Cells

void UIReuseGrid::InitData(Callback<Ref<GameObject>()> function)
{
    if (IsInit()) return;
    create_fn = std::move(function);
    if (!m_ScrollViewPrefab) m_ScrollViewPrefab = RowTemplate::beside(object(), templateName);
    // The first cell is the measure for the distances. If it cannot be created, the list stays
    // empty and the grid counts as not initialised.
    if (!CreateCell()) return;
    const Rect cell = RowTemplate::bounds(m_cellList[0]->object());
    // Validate() subtracts this corner. For a cell of 100 x 40 centred on its object it is (-50,
    // 20), so the cell for place (0, 0) gets the position (50, -20).
    corner = {cell.x0, cell.y1};
    constexpr int32_t gap = 4;
    // A distance that is already set wins, and measuredWidth then stays 0. A template 96.5 wide
    // gives 96 + 4 = 100.
    if (m_cellWidth <= 0) m_cellWidth = measuredWidth = static_cast<int32_t>(cell.width()) + gap;
    if (m_cellHeight <= 0) m_cellHeight = measuredHeight = static_cast<int32_t>(cell.height()) + gap;
    viewSize = m_ReuseScrollView->panel()->viewSize();
    UpdateAllCellData();
}

bool UIReuseGrid::CreateCell()
{
    const auto object = create_fn ? create_fn() : Layouts::copy(m_ScrollViewPrefab, this->object());
    const auto cell = object ? object->get<UIReuseScrollViewCell>() : nullptr;
    if (!cell) {
        Log::error("The grid " + UICommon::GetPath(this->object()) + " has no template of a cell.");
        return false;
    }
    object->setActive(false); // until it has data
    object->setParent(this->object(), false);
    object->setScale({1, 1, 1});
    object->name += ": " + std::to_string(m_cellList.size());
    m_cellList.push_back(cell);
    return true;
}

void UIReuseGrid::Repostion()
{
    const Vec2 view = m_ReuseScrollView->panel()->viewSize();
    const float lines = (IsVertical() ? view.y : view.x) / static_cast<float>(Pitch());
    m_maxLine = static_cast<int32_t>(within(std::ceil(lines), 0, ContentLimits::mostCells / Columns())) + 1;
    while (MaxCellList() < m_maxLine * Columns() && CreateCell()) continue;
}

void UIReuseGrid::RemoveCellAll()
{
    m_listData.clear();
    // The exchange empties the list first, so IsInit() is already false while the cell objects are
    // removed.
    for (const auto& cell : std::exchange(m_cellList, {})) UICommon::HideDestroy(cell->object());
}

void UIReuseGrid::SendMessageFromCellList(const std::string& methodName)
{
    for (int32_t i = 0; i < MaxCellList(); ++i) SendMessageFromCellList(methodName, i);
}

void UIReuseGrid::SendMessageFromCellList(const std::string& methodName, int32_t idx)
{
    if (idx < 0 || idx >= MaxCellList()) return;
    for (const auto& component : m_cellList[static_cast<size_t>(idx)]->object()->getAll<Component>())
        if (const auto handler = component->handler(methodName)) Guard("a cell", [&] { handler({}); });
}

// ---- Data

void UIReuseGrid::AddItem(Data ListData, bool Update) { InsertItem(MaxCellData(), std::move(ListData), Update); }

void UIReuseGrid::InsertItem(int32_t idx, Data ListData, bool Update)
{
    // An index out of range is limited: -5 inserts at the front, and anything above the size
    // appends.
    m_listData.insert(m_listData.begin() + std::clamp(idx, 0, MaxCellData()), std::move(ListData));
    if (Update) UpdateAllCellData();
}

void UIReuseGrid::RemoveItem(const Data& ListData, bool Update)
{
    if (!ListData) return;
    // Only the first match goes. Data that is not in the list changes nothing, but the cells are
    // still refilled if `Update` is set.
    if (const auto found = std::ranges::find(m_listData, ListData); found != m_listData.end()) m_listData.erase(found);
    if (Update) UpdateAllCellData();
}

void UIReuseGrid::ClearItem(bool Update)
{
    m_listData.clear();
    if (Update) UpdateAllCellData();
}

UIReuseGrid::Data UIReuseGrid::GetCellData(int32_t index) const
{
    return index >= 0 && index < MaxCellData() ? m_listData[static_cast<size_t>(index)] : nullptr;
}

// ---- Display

float UIReuseGrid::Scrolled() const
{
    const Rect contents = m_ReuseScrollView->bounds(), view = m_ReuseScrollView->panel()->clipRect();
    // Distance from the start of the content to the start of the view: 0 at the start, negative
    // while the content is pulled beyond it.
    return IsVertical() ? contents.y1 - view.y1 : view.x0 - contents.x0;
}

void UIReuseGrid::UpdateBounds()
{
    // The content starts at y = 0 and grows downwards, into negative y. Ten entries in 3 columns
    // make 4 lines; with cells of 100 x 50 the bounds are {0, -200, 300, 0}.
    const int32_t across = IsVertical() ? Columns() : Lines(), down = IsVertical() ? Lines() : 0;
    m_ReuseScrollView->setBounds(
        {0, -static_cast<float>(down * m_cellHeight), static_cast<float>(across * m_cellWidth), 0});
}

void UIReuseGrid::UpdateAllCellData()
{
    if (!IsInit()) return;
    // The order matters: Repostion() sets the m_maxLine that Validate() uses, and new bounds can
    // move the content, which changes the scroll position that Validate() reads.
    Repostion();
    UpdateBounds();
    m_ReuseScrollView->stop();
    Touch::forget(object());
    Validate(true);
}

void UIReuseGrid::SetPostion(int32_t idx)
{
    if (!IsInit()) return;
    UpdateBounds();
    const int32_t top = std::min(Lines() + 1 - m_maxLine, idx / Columns());
    const float move = static_cast<float>(top * Pitch()) - Scrolled();
    m_ReuseScrollView->moveBy(IsVertical() ? Vec2{0, move} : Vec2{-move, 0});
    UpdateAllCellData(); // also limits the scroll position to the content
}

void UIReuseGrid::afterUpdated()
{
    if (!IsInit()) return;
    if (m_ReuseScrollView->panel()->viewSize() != viewSize) { // after a change of the screen size
        // InitData() returns at once while there are cells, so the list must be emptied first.
        // Only measured distances are reset; those set from outside stay.
        for (const auto& cell : std::exchange(m_cellList, {})) UICommon::HideDestroy(cell->object());
        if (measuredWidth > 0) m_cellWidth = 0;
        if (measuredHeight > 0) m_cellHeight = 0;
        InitData(create_fn);
    }
    const float position = Scrolled();
    // The position is stored even if the refill below is skipped, so a skipped pass is not made up
    // for until the position changes again.
    if (std::exchange(lastPos, position) == position) return;
    const bool springsBack = m_ReuseScrollView->dragEffect == UIScrollView::DragEffect::MomentumAndSpring &&
                             m_ReuseScrollView->SpringDirection() == UIReuseScrollView::ESPRING_DIRECTION::Left;
    if (IsVertical() || !springsBack) Validate(false);
}

/// Places the cells in view, and fills the cells whose data index has changed, or all of them with `RefreshAll`. Data index i
/// uses cell i % cells, so that visible data keeps its cell.
void UIReuseGrid::Validate(bool RefreshAll)
{
    const int32_t columns = Columns(), cells = MaxCellList();
    const int32_t first = static_cast<int32_t>(std::max(Scrolled(), 0.0f)) / Pitch() * columns;
    const int32_t end = std::min(MaxCellData(), first + m_maxLine * columns);
    // Consecutive indices visit each cell once. With 18 cells, going from first index 6 to 9 gives
    // cells 6 to 8 the data 24 to 26, and the other cells keep theirs. Without cells the body
    // never runs, so there is no division by zero.
    for (int32_t i = first; i < first + cells; ++i) {
        const auto& cell = m_cellList[static_cast<size_t>(i % cells)];
        if (i >= end) {
            if (!RefreshAll) continue;
            // UpdateCellData() finds cells by this index, so an unused cell must not keep its old
            // one.
            cell->index_ = -1;
            // In a vertical grid, a cell under a touch stays active even though its data is gone.
            if (!IsVertical() || !isPressed(cell->object())) cell->object()->setActive(false);
            continue;
        }
        const int32_t line = i / columns, column = i % columns;
        const Vec2 place =
            IsVertical() ? Vec2{static_cast<float>(column * m_cellWidth), static_cast<float>(-line * m_cellHeight)}
                         : Vec2{static_cast<float>(line * m_cellWidth), 0};
        cell->object()->setActive(true);
        cell->object()->setPosition(Vec3(place - corner));
        if (RefreshAll || cell->index_ != i) Bind(cell, i, GetCellData(i));
    }
}

void UIReuseGrid::Bind(const Ref<UIReuseScrollViewCell>& cell, int32_t idx, const Data& data)
{
    // A null entry leaves the cell with its earlier content and index.
    if (!data) return;
    data->Index = cell->index_ = idx;
    Guard("a cell", [&] { cell->UpdateData(data); });
}

void UIReuseGrid::UpdateCellData(int32_t idx) { UpdateCellData(idx, GetCellData(idx)); }

void UIReuseGrid::UpdateCellData(int32_t idx, const Data& cellData)
{
    const auto cell = std::ranges::find(m_cellList, idx, [](const auto& cell) { return cell->Index(); });
    // Unused cells have the index -1, so a search for -1 could find one; the test of `idx` rules
    // that out.
    if (idx >= 0 && cell != m_cellList.end()) Bind(*cell, idx, cellData);
}
