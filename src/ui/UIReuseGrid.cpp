#include "ui/UIReuseGrid.h"

#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Unbuilt.h"
#include "ui/RowTemplate.h"

namespace
{
COMPONENT(UIReuseGrid)
}

void UIReuseGrid::buildParts(LayoutBuilder& builder)
{
    m_ReuseScrollView = object()->add<UIReuseScrollView>();
    m_ReuseScrollView->buildParts(builder);
    m_ReuseScrollView->buildFields(builder);
}

void UIReuseGrid::created() { UNBUILT(); }
void UIReuseGrid::updated() { UNBUILT(); }
void UIReuseGrid::AddItem(Data ListData, bool Update) { UNBUILT(); }
void UIReuseGrid::InsertItem(int32_t idx, Data ListData, bool Update) { UNBUILT(); }
void UIReuseGrid::RemoveItem(const Data& ListData, bool Update) { UNBUILT(); }
void UIReuseGrid::ClearItem(bool Update) { UNBUILT(); }
UIReuseGrid::Data UIReuseGrid::GetCellData(int32_t index) const { return nullptr; }
void UIReuseGrid::UpdateAllCellData() { UNBUILT(); }
void UIReuseGrid::UpdateCellData(int32_t idx) { UNBUILT(); }
void UIReuseGrid::UpdateCellData(int32_t idx, const Data& cellData) { UNBUILT(); }
void UIReuseGrid::SetPostion(int32_t idx) { UNBUILT(); }
void UIReuseGrid::InitData(Callback<Ref<GameObject>()> function) { UNBUILT(); }
void UIReuseGrid::RemoveCellAll() { UNBUILT(); }
void UIReuseGrid::SendMessageFromCellList(const std::string& methodName) { UNBUILT(); }
void UIReuseGrid::SendMessageFromCellList(const std::string& methodName, int32_t idx) { UNBUILT(); }
