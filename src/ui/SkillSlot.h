#pragma once

#include "engine/ui/Control.h"
#include "ui/CooltimeItem.h"

struct _TABLE_PASSIVE;
struct _TABLE_SKILL;
struct _TABLE_SKILL_BOOK;

/// Shows a skill, active or passive, and how long it cools. All slots of one skill share its cool time.
///
///     skillSlots[i]->Init(i, deck.nEquipSkill[i], {this, &UISkillPreset::OnClickSlot});
///
/// Without a click handler, a click opens the tooltip of the skill. Any widget may be left out of a layout.
class SkillSlot : public Control
{
public:
    using ClickItem = Callback<void(const Ref<SkillSlot>&)>;

    int32_t nSkillID = 0;                       // 0: none
    int32_t index = -1;                         // given by its owner
    const _TABLE_SKILL_BOOK* tblBook = nullptr; // what is known of the skill: its book,
    const _TABLE_SKILL* tblSkill = nullptr;     // and this if it is active,
    const _TABLE_PASSIVE* tblPassive = nullptr; // or this if it is passive
    bool circleIcon = true;                     // by the layout
    int32_t coolTime = 1;                       // seconds
    std::string coolTimeKey;                    // none: it never cools
    ClickItem onClickItem;                      // not while it cools

    void Init(int32_t index, int32_t nSkillID, ClickItem onClickItem = {});
    /// 0: none.
    void SetSkillData(int32_t nSkillID);
    void Clear();
    void SetSpriteIcon(uint32_t iconIndex);
    void SetSelect(bool select);
    void SetAuto(bool on);

    /// The skill has been used.
    void SetCoolTime();
    bool IsCoolTime() const;
    void ClearCoolTime();
    /// Dark red when the own character has too little MP for it.
    void UpdateConditiom();

    Opt<Sprite> spriteIcon, spriteLock, spriteSelect;
    Opt<Label> labelName, labelLevel;
    Opt<CooltimeItem> cooltime;
    Opt<Sprite> spriteAuto;
    Opt<Label> labelLog; // the id of an unknown skill

    void clicked() override;

    LAYOUT_FIELDS(spriteIcon, spriteLock, spriteSelect, labelName, labelLevel, cooltime, spriteAuto, labelLog,
                  circleIcon)
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
};
