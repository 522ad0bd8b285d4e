#include "ui/BaseIconSlot.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

void BaseIconSlot::SetDataItem(int32_t nItemID, int32_t count, int32_t needCount) { UNBUILT(); }
void BaseIconSlot::SetDataItem(uint32_t iconIndex, const std::string& name, int32_t count, int32_t needCount)
{
    UNBUILT();
}
void BaseIconSlot::clicked() { UNBUILT(); }
void BaseIconSlot::buildParts(LayoutBuilder& builder) { buildBody(builder, 72, 72, Color::rgb(0x1B2530)); }
