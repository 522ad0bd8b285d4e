#pragma once

#include "ui/UIReuseScrollView.h"
#include "ui/UIReuseScrollViewCell.h"

/// Any number of cells of one size in a scroll view: a column, several columns, or one line that scrolls sideways. Only
/// as many exist as show at once:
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
/// A layout file gives it the fields of a scroll view, too: "viewSize", "movement".
class UIReuseGrid : public Component
{
public:
    using Data = Held<IReuseCellData>;

    // ---- Data. With Update, all cells in view are filled again.
    void AddItem(Data ListData, bool Update);
    void InsertItem(int32_t idx, Data ListData, bool Update);
    void RemoveItem(const Data& ListData, bool Update);
    void ClearItem(bool Update);
    /// The cells go on showing the old ones until they are filled again.
    void ChangeItem(std::vector<Data> list) { m_listData = std::move(list); }
    Data GetCellData(int32_t index) const;
    int32_t MaxCellData() const { return static_cast<int32_t>(m_listData.size()); }
    const std::vector<Data>& DataList() const { return m_listData; }

    // ---- What shows
    void UpdateAllCellData();
    /// One, if it is in view: its own data again, or others.
    void UpdateCellData(int32_t idx);
    void UpdateCellData(int32_t idx, const Data& cellData);
    /// Scrolls until this one is the first, or as far as there are any.
    void SetPostion(int32_t idx);

    // ---- Cells
    /// Makes them, once: by the function, or of the template. Without m_InitCreateData the owner has to call it.
    void InitData(Callback<Ref<GameObject>()> function = {});
    bool IsInit() const { return !m_cellList.empty(); }
    const std::vector<Ref<UIReuseScrollViewCell>>& CellListData() const { return m_cellList; }
    int32_t MaxCellList() const { return static_cast<int32_t>(m_cellList.size()); }
    /// With the data.
    void RemoveCellAll();
    /// Calls the handler of this name of all cells that have one, or of one cell.
    void SendMessageFromCellList(const std::string& methodName);
    void SendMessageFromCellList(const std::string& methodName, int32_t idx);

    Ref<UIReuseScrollView> m_ReuseScrollView;
    /// The cell template: what the layout names, "m_ScrollViewPrefab": "baseCell", or what the window has set when it
    /// was created, or the one beside the grid.
    Ref<GameObject> m_ScrollViewPrefab;
    int32_t m_cellWidth = 0, m_cellHeight = 0; // from one cell to the next; 0: by the template's size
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
    int32_t Pitch() const { return std::max(IsVertical() ? m_cellHeight : m_cellWidth, 1); } // from line to line
    int32_t Lines() const { return (MaxCellData() + Columns() - 1) / Columns(); }
    float Scrolled() const;
    void Repostion();
    bool CreateCell();
    void UpdateBounds();
    void Validate(bool RefreshAll);
    void Bind(const Ref<UIReuseScrollViewCell>& cell, int32_t idx, const Data& data);

    std::string templateName; // in the layout
    std::vector<Data> m_listData;
    std::vector<Ref<UIReuseScrollViewCell>> m_cellList;
    Callback<Ref<GameObject>()> create_fn;
    int32_t m_maxLine = 0; // so many are needed to cover the view wherever it is
    Vec2 corner;           // of a cell, from the place of its object
    int32_t measuredWidth = 0, measuredHeight = 0;
    Vec2 viewSize; // for which the cells were made
    float lastPos = -1;
};
