#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/NameValue.h"
#include "ui/SkillSlot.h"
#include "ui/UIInternalBehaviour.h"
#include "world/UIModelTexture.h"

struct _PACKET_RESPONSE_GRADE_UP;
struct _TABLE_GradeUp;

/// Promotion panel: preview, abilities and requirements of the next grade.
class UIReceiving : public UIInternalBehaviour
{
public:
    void SetData();
    void OnbtnReceiving();
    /// Returns the requirements of the next grade. Null if there is none.
    static const _TABLE_GradeUp* NextGrade();
    /// Whether there is a next grade, and the player meets its requirements.
    static bool CanRise();
    Vec3 ModelPlace() const { return uiModelTexture->uiTexture->object()->worldPosition(); } // world position

    void OnSafeDisable() override;

    Ref<UIModelTexture> uiModelTexture;
    Ref<Label> labelTitle;
    Ref<GameObject> goNext; // contains the widgets below; replaced by labelMessage if there is no next grade
    std::array<Ref<NameValue>, 4> nameValueBaseAbility;
    Ref<GameObject> goSkills; // heading of the skills that the grade unlocks
    std::array<Ref<SkillSlot>, 4> skillicon;
    Ref<Label> labelPlace, labelReqLevel;
    std::array<Ref<IconSlot>, 4> itemicon;
    std::array<Ref<Label>, 4> itemCnt;
    Ref<Label> btnValue; // price
    Ref<Button> btnReceiving;
    Ref<Label> labelMessage;

    LAYOUT_FIELDS(uiModelTexture, labelTitle, goNext, nameValueBaseAbility, goSkills, skillicon, labelPlace,
                  labelReqLevel, itemicon, itemCnt, btnValue, btnReceiving, labelMessage)
    LAYOUT_HANDLERS(On(btnReceiving, OnbtnReceiving))

private:
    void CharacterView(int32_t grade);
    Task ShowFigure(std::string hair);
    void NextGradeAbility();
    void SetItemIcon();
    void onGradeUp(const _PACKET_RESPONSE_GRADE_UP& reply, int32_t reqGrade, int32_t gradeGold);

    const _TABLE_GradeUp* tblGradeup = nullptr; // null: no next grade
    TaskHandle preview;
    bool isHairThere = false;
};
