#pragma once

#include "engine/ui/Control.h"
#include "ui/CooltimeItem.h"

struct _TABLE_PASSIVE;
struct _TABLE_SKILL;
struct _TABLE_SKILL_BOOK;

/// Skill slot: icon, level and cooldown of an active or passive skill:
///
///     skillSlots[i]->Init(i, deck.nEquipSkill[i], {this, &UISkillPreset::OnClickSlot});
///
/// Slots with the same skill share its cooldown. By default, a click opens the tooltip of the skill. A layout may omit any
/// widget.
class SkillSlot : public Control
{
public:
    using ClickItem = Callback<void(const Ref<SkillSlot>&)>;

    int32_t nSkillID = 0;                       // 0: none
    int32_t index = -1;                         // set by the owner
    const _TABLE_SKILL_BOOK* tblBook = nullptr; // null if unknown
    const _TABLE_SKILL* tblSkill = nullptr;     // null unless the skill is active
    const _TABLE_PASSIVE* tblPassive = nullptr; // null unless the skill is passive
    bool circleIcon = true;                     // set by the layout
    int32_t coolTime = 1;                       // seconds
    std::string coolTimeKey;                    // empty: no cooldown
    ClickItem onClickItem;                      // ignored during the cooldown

    void Init(int32_t index, int32_t nSkillID, ClickItem onClickItem = {});
    /// Shows a skill; 0: an empty slot.
    void SetSkillData(int32_t nSkillID);
    void Clear();
    void SetSpriteIcon(uint32_t iconIndex);
    void SetSelect(bool select);
    void SetAuto(bool on);

    /// Starts the cooldown.
    void SetCoolTime();
    bool IsCoolTime() const;
    void ClearCoolTime();
    /// Colours the icon dark red if the player's character has too little MP.
    void UpdateConditiom();

    Opt<Sprite> spriteIcon, spriteLock, spriteSelect;
    Opt<Label> labelName, labelLevel;
    Opt<CooltimeItem> cooltime;
    Opt<Sprite> spriteAuto;
    Opt<Label> labelLog; // id of an unknown skill

    void clicked() override;

    LAYOUT_FIELDS(spriteIcon, spriteLock, spriteSelect, labelName, labelLevel, cooltime, spriteAuto, labelLog,
                  circleIcon)
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
};
