#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "features/growth/UISkillBaseInfo.h"

#include <optional>

struct _TABLE_SKILL_BOOK;

/// A skill in a list: what it does, what its next level takes, and whether it lies in a quick slot.
class UISkillInfo : public Component, public TouchHandler
{
public:
    using SkillAction = Callback<void(const Ref<UISkillInfo>&)>;
    SkillAction OnEquipSkill, OnUnequipSkill; // the player wants it in a quick slot, or out of it
    SkillAction OnClickSkill;

    SkillManager::SkillGroup skillGroup; // as it shows
    SkillManager::SkillBaseInfo baseInfo{0};
    int32_t skillID() const { return baseInfo.id; }

    void SetSkill(const SkillManager::SkillGroup& group);
    /// Shows what has changed; with `changeValue`, all of it.
    void UpdateData(bool changeValue);
    void Select(bool select) { goSpriteCheck->setActive(select); }
    void SetEquipValue(bool equipped);
    Rect GetBounds(const Ref<GameObject>& relativeTo);

    // ---- For its controls
    void OnClickLevelUp();
    void OnClick() { OnClickSkill(this); }
    void OnChangeToggle();
    void clicked() override { OnClick(); }

    Ref<UISkillBaseInfo> uiBaseInfo;
    Ref<Label> labelLevel;
    Ref<GameObject> goRequiredLevelUp; // what the next level takes; in its place, labelMaxLevel
    Ref<Label> labelRequiredSP, labelRequiredGold, labelRequiredSkillBook;
    Ref<Label> labelRequiredLevel, labelRequiredLevelText, labelRequiredGrade, labelRequiredGradeText;
    Ref<Label> labelMaxLevel;
    Ref<Button> btnLevelUp;
    Ref<Toggle> toggleEquip;
    Ref<GameObject> goSpriteBlock, goLabelNotReady; // not learned yet; and cannot be
    Ref<GameObject> goSpriteCheck;
    Ref<GameObject> iconTr;                  // where the effect of a new level plays
    Color crDisable, crEnable, crEnableText; // of what is missing, and of what is there with its caption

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

    std::optional<Rect> bounds; // in its own space
};
