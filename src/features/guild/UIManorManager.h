/*
 * Declares the panel that shows three keepers and lets each be replaced. The picture, grade label,
 * button and grade of one keeper sit at the same index of parallel arrays. The three appoint
 * handlers lead to Appoint and differ in the index they pass.
 */
#pragma once

#include "engine/DateTime.h"
#include "features/guild/UIManorMenu2.h"
#include "world/CreaturePicture.h"

#include <array>

/// Panel of the manor keepers: the NPCs for quests, cooking and potions.
class UIManorManager : public UIInternalBase
{
public:
    static constexpr int32_t maxGroup = 3, maxGrade = 3;
    // Indexes into the arrays below. They start at 0, while UIManorMenu2 adds 1 to its type to get
    // the group.
    static constexpr int32_t mgrQuest = 0, mgrFood = 1, mgrPotion = 2;

    std::array<Ref<CreaturePicture>, maxGroup> sAnim;
    std::array<Ref<Label>, maxGroup> labelGrade;
    std::array<Ref<Button>, maxGroup> btnAppoint;
    Ref<Label> labelRemainTime; // time until the keepers change
    Ref<Button> btnMngSetting, btnMngInfo;
    Ref<UIManorMenu2> _popupAppoint;
    std::array<int32_t, maxGroup> mgrGrade{};
    DateTime resetRemainTime;

    void OnOpen() override;
    void OnClose() override;
    void UpdateData();

    LAYOUT_FIELDS(sAnim, labelGrade, btnAppoint, labelRemainTime, btnMngSetting, btnMngInfo, _popupAppoint)
    LAYOUT_HANDLERS(On(btnAppoint, OnAppointQuest, OnAppointFood, OnAppointPotion), On(btnMngSetting, OnMngSetting),
                    On(btnMngInfo, OnMngInfo))

private:
    void SetRemainTime();
    void ShowRemainTime();
    // The handlers are listed in the order of btnAppoint, so a button and its index must stay
    // paired.
    void OnAppointQuest() { Appoint(mgrQuest); }
    void OnAppointFood() { Appoint(mgrFood); }
    void OnAppointPotion() { Appoint(mgrPotion); }
    void Appoint(int32_t index);
    void OnMngSetting();
    void OnMngInfo();
};
