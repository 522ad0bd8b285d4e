#pragma once

#include "ui/UIReuseScrollView.h"
#include "ui/UIReuseScrollViewCell.h"

/// Virtualised grid (recycled cells) in a scroll view: a column, several columns, or a line that scrolls sideways. All cells
/// have equal sizes:
///
///     struct Line : IReuseCellData { std::string text; };
///     class LineCell : public UIReuseScrollViewCell { … void UpdateData(const Held<IReuseCellData>& data) override; };
///
///     Template<LineCell> baseCell;                  // in the window: the grid finds its template beside it
///     Ref<UIReuseGrid> uiGrid;
///
///     uiGrid->ClearItem(false);
///     for (…) uiGrid->AddItem(std::make_shared<Line>(…), false);
///     uiGrid->UpdateAllCellData();
///
/// The layout also accepts the fields of a scroll view: "viewSize", "movement".
class UIReuseGrid : public Component
{
public:
    using Data = Held<IReuseCellData>;

    // ---- Data. `Update`: fills all visible cells again
    void AddItem(Data ListData, bool Update);
    void InsertItem(int32_t idx, Data ListData, bool Update);
    void RemoveItem(const Data& ListData, bool Update);
    void ClearItem(bool Update);
    /// Replaces the data. Cells show the old data until they are filled again.
    void ChangeItem(std::vector<Data> list) { m_listData = std::move(list); }
    Data GetCellData(int32_t index) const;
    int32_t MaxCellData() const { return static_cast<int32_t>(m_listData.size()); }
    const std::vector<Data>& DataList() const { return m_listData; }

    // ---- Display
    void UpdateAllCellData();
    /// Refills the cell that shows the data at index `idx`, if there is one.
    void UpdateCellData(int32_t idx);
    /// Shows `cellData` in the cell for the data index `idx`, if there is one. The grid's data list does not change.
    void UpdateCellData(int32_t idx, const Data& cellData);
    /// Scrolls so that the line with the data index `idx` is the first visible one, unless too few lines follow to fill the
    /// view.
    void SetPostion(int32_t idx);

    // ---- Cells
    /// Creates the cells, by `function` or from the template. The owner must call this if m_InitCreateData is false.
    void InitData(Callback<Ref<GameObject>()> function = {});
    bool IsInit() const { return !m_cellList.empty(); }
    const std::vector<Ref<UIReuseScrollViewCell>>& CellListData() const { return m_cellList; }
    int32_t MaxCellList() const { return static_cast<int32_t>(m_cellList.size()); }
    /// Removes all cells and data.
    void RemoveCellAll();
    /// Calls the handler `methodName` of all cells that have it.
    void SendMessageFromCellList(const std::string& methodName);
    void SendMessageFromCellList(const std::string& methodName, int32_t idx);

    Ref<UIReuseScrollView> m_ReuseScrollView;
    /// Cell template. If it is null, InitData() searches for one with RowTemplate::beside(). The layout can give the name of
    /// the template: "m_ScrollViewPrefab": "baseCell".
    Ref<GameObject> m_ScrollViewPrefab;
    int32_t m_cellWidth = 0, m_cellHeight = 0; // distance between cells; 0: size of the template
    int32_t m_Column = 1;                      // cells in a line
    bool m_InitCreateData = true;

    void buildParts(LayoutBuilder& builder) override;
    LAYOUT_FIELDS(m_cellWidth, m_cellHeight, m_Column, m_InitCreateData)

protected:
    void created() override;
    void afterUpdated() override;

private:
    bool IsVertical() const { return m_ReuseScrollView->movement == UIScrollView::Movement::Vertical; }
    int32_t Columns() const { return IsVertical() ? std::clamp(m_Column, 1, 100) : 1; }
    int32_t Pitch() const { return std::max(IsVertical() ? m_cellHeight : m_cellWidth, 1); } // distance between lines
    int32_t Lines() const { return (MaxCellData() + Columns() - 1) / Columns(); }
    float Scrolled() const;
    void Repostion();
    bool CreateCell();
    void UpdateBounds();
    void Validate(bool RefreshAll);
    void Bind(const Ref<UIReuseScrollViewCell>& cell, int32_t idx, const Data& data);

    std::string templateName; // set by the layout
    std::vector<Data> m_listData;
    std::vector<Ref<UIReuseScrollViewCell>> m_cellList;
    Callback<Ref<GameObject>()> create_fn;
    int32_t m_maxLine = 0; // lines needed to cover the view at any scroll position
    Vec2 corner;           // top left corner of a cell, relative to its object
    int32_t measuredWidth = 0, measuredHeight = 0;
    Vec2 viewSize; // view size when the cells were created
    float lastPos = -1;
};
