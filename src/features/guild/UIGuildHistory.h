/*
 * Declares the guild log page, the cell of its grid and the finished texts of one line. The page
 * keeps one list for each tab, and the cell copies the texts of the line it is given.
 */
#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "features/guild/GuildData.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReuseGrid.h"

#include <array>

struct UIGuildHistoryData : IReuseCellData
{
    // Stays empty for events that concern the guild itself.
    UserText szName;
    std::string szText, szTime;

    explicit UIGuildHistoryData(const MunpaLog& data);
};

class UIGuildHistoryCell : public UIReuseScrollViewCell
{
public:
    Ref<Label> labelName, labelText, labelTime;

    void UpdateData(const Held<IReuseCellData>& data) override;

    LAYOUT_FIELDS(labelName, labelText, labelTime)
};

class UIGuildHistory : public UIInternalBase
{
public:
    std::array<Ref<Toggle>, 5> toggle; // all, members, donations, achievements, storage
    Ref<UIReuseGrid> uiGrid;
    Template<UIGuildHistoryCell> baseCell;
    Ref<Label> labelEmptyMessage;
    // Index into both `toggle` and `listHistorys`. It is kept after closing, so the page reopens
    // on the same tab.
    int32_t tab = 0;

    void OnOpen() override;

    LAYOUT_FIELDS(toggle, uiGrid, baseCell, labelEmptyMessage)
    LAYOUT_HANDLERS(On(toggle, OnTab1, OnTab2, OnTab3, OnTab4, OnTab5))

private:
    void OnTab1() { SetToggleTab(0); }
    void OnTab2() { SetToggleTab(1); }
    void OnTab3() { SetToggleTab(2); }
    void OnTab4() { SetToggleTab(3); }
    void OnTab5() { SetToggleTab(4); }
    void SetToggleTab(int32_t newTab);
    void RequestMunpaHistory();
    void UpdateTab();

    // In the order of `toggle`. List 0 holds all entries; the others hold shared references to
    // some of them.
    std::array<std::vector<UIReuseGrid::Data>, 5> listHistorys;
};
