#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/NameValue.h"
#include "ui/SkillSlot.h"
#include "ui/UIInternalBehaviour.h"
#include "world/UIModelTexture.h"

struct _PACKET_RESPONSE_GRADE_UP;
struct _TABLE_GradeUp;

/// The next grade: how the character will look, what it will be able to do, and what that takes. A grade that nobody can
/// reach yet shows as a shadow.
class UIReceiving : public UIInternalBehaviour
{
public:
    void SetData();
    void OnbtnReceiving();
    /// What the player's next grade takes, or none.
    static const _TABLE_GradeUp* NextGrade();
    /// There is a next grade, and the player has all that it takes.
    static bool CanRise();
    Vec3 ModelPlace() const { return uiModelTexture->uiTexture->object()->worldPosition(); } // in the world

    void OnSafeDisable() override;

    Ref<UIModelTexture> uiModelTexture;
    Ref<Label> labelTitle;
    Ref<GameObject> goNext; // all of this; in its place, labelMessage
    std::array<Ref<NameValue>, 4> nameValueBaseAbility;
    Ref<GameObject> goSkills; // a heading for those that it opens:
    std::array<Ref<SkillSlot>, 4> skillicon;
    Ref<Label> labelPlace, labelReqLevel;
    std::array<Ref<IconSlot>, 4> itemicon;
    std::array<Ref<Label>, 4> itemCnt;
    Ref<Label> btnValue; // what it costs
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

    const _TABLE_GradeUp* tblGradeup = nullptr; // none: there is no next grade
    TaskHandle preview;
    bool isHairThere = false;
};
