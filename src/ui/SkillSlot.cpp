#include "ui/SkillSlot.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

void SkillSlot::SetSkillData(int32_t nSkillID) { UNBUILT(); }
void SkillSlot::Clear() { UNBUILT(); }
void SkillSlot::SetSpriteIcon(uint32_t iconIndex) { UNBUILT(); }
void SkillSlot::SetSelect(bool select) { UNBUILT(); }
void SkillSlot::SetAuto(bool on) { UNBUILT(); }
void SkillSlot::SetCoolTime() { UNBUILT(); }
bool SkillSlot::IsCoolTime() const { UNBUILT(); }
void SkillSlot::ClearCoolTime() { UNBUILT(); }
void SkillSlot::UpdateConditiom() { UNBUILT(); }
void SkillSlot::clicked() { UNBUILT(); }
void SkillSlot::created() { UNBUILT(); }
void SkillSlot::buildParts(LayoutBuilder& builder) { buildBody(builder, 72, 72, Color::rgb(0x1B2530)); }
void SkillSlot::Init(int32_t index, int32_t nSkillID, ClickItem onClickItem) { UNBUILT(); }
