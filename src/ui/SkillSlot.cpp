/*
 * Fills a slot's widgets from the skill tables and ties the slot to a cooldown. Init() stores the
 * owner's index and callback, then SetSkillData() looks up the id, sets icon, texts and table
 * pointers, and derives the key under which the cooldown is started and cleared. A click goes to
 * the owner's callback or, without one, to the tooltip.
 */
#include "ui/SkillSlot.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Button.h"
#include "player/GameData.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/InterToolTip.h"
#include "ui/UICommon.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"

namespace
{
PART("UI/Parts/SkillSlot.json", SkillSlot)

constexpr Color darkRed = Color::rgb(0xA00000);
} // namespace

void SkillSlot::buildParts(LayoutBuilder& builder) { buildBody(builder); }

void SkillSlot::created()
{
    // Clears only an untouched slot, so that data set before this call is kept.
    if (index == -1 && nSkillID == 0) Clear();
}

void SkillSlot::Init(int32_t newIndex, int32_t nSkillID, ClickItem newClickItem)
{
    index = newIndex;
    onClickItem = std::move(newClickItem);
    SetSelect(false);
    SetSkillData(nSkillID);
}

void SkillSlot::SetSkillData(int32_t newSkillID)
{
    // Everything is reset first, so that 0 or an unknown id leaves nothing of the previous skill
    // behind.
    nSkillID = 0;
    tblBook = nullptr;
    tblSkill = nullptr;
    tblPassive = nullptr;
    coolTime = 1;
    coolTimeKey.clear();
    labelName->setText("");
    labelLevel->setText("");
    UICommon::Show(labelLog, false);

    // If the lookup fails, nSkillID stays 0 and the requested id appears only in labelLog.
    if (newSkillID != 0 && TableHelper::GetSkillTable(newSkillID, tblBook, tblSkill, tblPassive)) {
        nSkillID = newSkillID;
        if (tblBook) labelLevel->setText(StringMng::Format(TableHelper::GetString(717), tblBook->dwSkillLevel));
    } else if (newSkillID != 0) {
        labelLog->setText(std::to_string(newSkillID));
        UICommon::Show(labelLog, true);
    }
    if (tblSkill) {
        SetSpriteIcon(static_cast<uint32_t>(tblSkill->dwIcon_index));
        labelName->setText(tblSkill->SkillName());
        coolTime = GameData::Inst()->GetCoolTimeValue(tblSkill->dwCoolTime);
        // The key depends on the id alone: skill 1203 gives "Skill_1203" in each slot that shows
        // it. Passive skills leave the key empty.
        coolTimeKey = StringMng::Format("Skill_{0}", nSkillID);
    } else if (tblPassive) {
        SetSpriteIcon(tblPassive->dwIcon_index);
        labelName->setText(tblPassive->PassiveName());
    } else {
        SetSpriteIcon(0);
    }
    // Copied even when empty, so that the item does not keep the previous skill's key.
    cooltime->coolTimeKey = coolTimeKey;
}

void SkillSlot::Clear()
{
    SetSpriteIcon(0);
    SetSelect(false);
    SetAuto(false);
    labelName->setText("");
    labelLevel->setText("");
    UICommon::Show(spriteLock, false);
    UICommon::Show(labelLog, false);
    coolTime = 1;
    coolTimeKey.clear();
}

void SkillSlot::SetSpriteIcon(uint32_t iconIndex)
{
    // Index 0 means no icon and bypasses the atlas.
    if (iconIndex == 0)
        spriteIcon->setSpriteName("none");
    else
        AtlasLink::UISprite(spriteIcon, iconIndex, circleIcon);
}

void SkillSlot::SetSelect(bool select) { UICommon::Show(spriteSelect, select); }
void SkillSlot::SetAuto(bool on) { UICommon::Show(spriteAuto, on); }

void SkillSlot::SetCoolTime()
{
    // Without a key, as for an empty slot or a passive skill, no cooldown starts.
    if (cooltime && !coolTimeKey.empty()) cooltime->SetCoolTime(coolTimeKey, coolTime, coolTime);
}

bool SkillSlot::IsCoolTime() const { return cooltime && cooltime->IsCoolTime(); }

void SkillSlot::ClearCoolTime()
{
    cooltime->Clear();
    GameData::Inst()->AddCoolTime(coolTimeKey, 0, 0);
}

void SkillSlot::UpdateConditiom()
{
    const auto entities = EntityMgr::Get();
    const Ref<EntityPlayer> fighter = entities ? EntityArenaPlayer::Own() : nullptr;
    // An arena fighter takes precedence over _MyChar. If there are no entities, `own` is null and
    // the icon keeps its colour.
    const Ref<EntityPlayer> own = fighter || !entities ? fighter : entities->_MyChar;
    if (tblSkill && own) spriteIcon->setColor(own->curMP >= tblSkill->dwUseMp ? Color{} : darkRed);
}

void SkillSlot::clicked()
{
    if (IsCoolTime()) return;
    // The tooltip is only a fallback: it needs a known skill and no Button on the same object.
    if (onClickItem)
        onClickItem(this);
    else if (nSkillID != 0 && !object()->get<Button>())
        InterToolTip::ShowSkill(nSkillID);
}
