#include "ui/IconSlot.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

void IconSlot::SetItemIcon(const Held<_ITEM_DATA>& item) { UNBUILT(); }
void IconSlot::SetItemIcon(const Held<_STONE_DATA>& stone) { UNBUILT(); }
void IconSlot::SetItemIcon(int32_t nItemID, int32_t nCount, int32_t nNeedCount) { UNBUILT(); }
void IconSlot::Reflesh() { UNBUILT(); }
void IconSlot::Clear() { UNBUILT(); }
void IconSlot::UpdateCount(int32_t count) { UNBUILT(); }
void IconSlot::SetNeedCount(int32_t nNeedCount, bool color) { UNBUILT(); }
void IconSlot::UpdateLock() { UNBUILT(); }
void IconSlot::UpdateCondition() { UNBUILT(); }
void IconSlot::UpdateBetter() { UNBUILT(); }
void IconSlot::UpdateBetter(int32_t targetPower) { UNBUILT(); }
void IconSlot::UpdateBetter(bool show) { UNBUILT(); }
void IconSlot::UpdateGradeFrame() { UNBUILT(); }
void IconSlot::SetName(const std::string& name) { UNBUILT(); }
void IconSlot::SetColor(Color color) { UNBUILT(); }
void IconSlot::SetActive(bool active) { UNBUILT(); }
void IconSlot::SetFX(bool active) { UNBUILT(); }
void IconSlot::SetSelect(bool select) { UNBUILT(); }
void IconSlot::SetSelect(bool select, Color color) { UNBUILT(); }
void IconSlot::SetSelectSwitch(bool select) { UNBUILT(); }
bool IconSlot::IsSelect() const { UNBUILT(); }
void IconSlot::SetBlock(bool block, bool collider) { UNBUILT(); }
bool IconSlot::IsBlock() const { UNBUILT(); }
void IconSlot::SetCoolTime() { UNBUILT(); }
bool IconSlot::IsCondition(const Held<_ITEM_DATA>& item) const { UNBUILT(); }
int32_t IconSlot::GetMaxLevel() const { UNBUILT(); }
void IconSlot::AddFx(const std::string& fileName, int32_t depthOffset) { UNBUILT(); }
void IconSlot::ClearFx() { UNBUILT(); }
void IconSlot::UpdateLog() { UNBUILT(); }
void IconSlot::ShowToolTip() { UNBUILT(); }
void IconSlot::ClearPress() { UNBUILT(); }
void IconSlot::clicked() { UNBUILT(); }
void IconSlot::pressed(bool down) { UNBUILT(); }
void IconSlot::dragged(Vec2 delta) { UNBUILT(); }
void IconSlot::dragEnded() { UNBUILT(); }
void IconSlot::created() { UNBUILT(); }
void IconSlot::disabled() { UNBUILT(); }
void IconSlot::buildParts(LayoutBuilder& builder) { buildBody(builder, 72, 72, Color::rgb(0x1B2530)); }
