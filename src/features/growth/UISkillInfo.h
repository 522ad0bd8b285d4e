#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "features/growth/UISkillBaseInfo.h"

#include <optional>

struct _TABLE_SKILL_BOOK;

/// List item of a skill: description, requirements of the next level, and whether a quick slot contains it.
class UISkillInfo : public Component, public TouchHandler
{
public:
    using SkillAction = Callback<void(const Ref<UISkillInfo>&)>;
    SkillAction OnEquipSkill, OnUnequipSkill; // assign to a quick slot, remove from it
    SkillAction OnClickSkill;

    SkillManager::SkillGroup skillGroup; // as displayed
    SkillManager::SkillBaseInfo baseInfo{0};
    int32_t skillID() const { return baseInfo.id; }

    void SetSkill(const SkillManager::SkillGroup& group);
    /// Updates the list item. `changeValue`: updates the description even if the skill's level has not changed.
    void UpdateData(bool changeValue);
    void Select(bool select) { goSpriteCheck->setActive(select); }
    void SetEquipValue(bool equipped);
    Rect GetBounds(const Ref<GameObject>& relativeTo);

    // ---- Widget handlers
    void OnClickLevelUp();
    void OnClick() { OnClickSkill(this); }
    void OnChangeToggle();
    void clicked() override { OnClick(); }

    Ref<UISkillBaseInfo> uiBaseInfo;
    Ref<Label> labelLevel;
    Ref<GameObject> goRequiredLevelUp; // for the next level; replaced by labelMaxLevel at the highest one
    Ref<Label> labelRequiredSP, labelRequiredGold, labelRequiredSkillBook;
    Ref<Label> labelRequiredLevel, labelRequiredLevelText, labelRequiredGrade, labelRequiredGradeText;
    Ref<Label> labelMaxLevel;
    Ref<Button> btnLevelUp;
    Ref<Toggle> toggleEquip;
    Ref<GameObject> goSpriteBlock, goLabelNotReady; // not learned; not available yet
    Ref<GameObject> goSpriteCheck;
    Ref<GameObject> iconTr;                  // parent of the level-up effect
    Color crDisable, crEnable, crEnableText; // missing requirements, fulfilled ones, and their captions

    LAYOUT_FIELDS(uiBaseInfo, labelLevel, goRequiredLevelUp, labelRequiredSP, labelRequiredGold, labelRequiredSkillBook,
                  labelRequiredLevel, labelRequiredLevelText, labelRequiredGrade, labelRequiredGradeText, labelMaxLevel,
                  btnLevelUp, toggleEquip, goSpriteBlock, goLabelNotReady, goSpriteCheck, iconTr, crDisable, crEnable,
                  crEnableText)
    LAYOUT_HANDLERS(On(btnLevelUp, OnClickLevelUp), On(toggleEquip, OnChangeToggle))

private:
    void CheckEnableEquip();
    void CheckEnableLevelUp();
    bool ShowRequirements(const _TABLE_SKILL_BOOK& next);
    bool ShowRequirement(const Ref<Label>& value, bool isMet) const;
    bool ShowRequirement(const Ref<Label>& value, bool isMet, const Ref<Label>& caption) const;
    void ShowBook(bool isNeeded, const char* count, bool isMet) const;
    void FxRun();

    std::optional<Rect> bounds; // local coordinates
};
