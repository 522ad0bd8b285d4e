#pragma once

#include "features/social/TeacherItemSearch.h"
#include "ui/UIReuseContainer.h"

#include <vector>

/// Panel for finding a mentor, or for registering as one and accepting disciples.
class UITeacherSearch : public UIInternalBase
{
public:
    std::vector<size_t> listSaje; // indices of the applicants in SajeMembers
    std::vector<size_t> listSabu; // indices of the listed mentors in SabuList

    Ref<UIReuseContainer> uiReuseContainer1, uiReuseContainer2;
    Template<TeacherItemSearch> baseTeacherItemSearch1, baseTeacherItemSearch2;
    Ref<Label> labelNoHave1, labelNoHave2, labelFollower;
    Ref<Button> uiButtonRefresh, uiButtonRegister, uiButtonRegisterCancel;
    Ref<GameObject> goVisible;
    Ref<Button> uiButtonVisible, uiButtonVisibleCancel;

    void OnOpen() override;
    void UpdateData();

    static void Send_ReqRegistSabu(Action done);
    static void Send_ReqUnregistSabu(Action done);
    /// Toggles whether the player is listed as an available mentor.
    static void Send_ReqSabuListVisible(Action done);

    LAYOUT_FIELDS(uiReuseContainer1, baseTeacherItemSearch1, labelNoHave1, uiReuseContainer2, baseTeacherItemSearch2,
                  labelNoHave2, labelFollower, uiButtonRefresh, uiButtonRegister, uiButtonRegisterCancel, goVisible,
                  uiButtonVisible, uiButtonVisibleCancel)
    LAYOUT_HANDLERS(On(uiButtonRefresh, OnButtonRefresh), On(uiButtonRegister, OnButtonRegister),
                    On(uiButtonRegisterCancel, OnButtonRegisterCancel), On(uiButtonVisible, OnButtonSabuVisible),
                    On(uiButtonVisibleCancel, OnButtonSabuVisible))

protected:
    void created() override;

private:
    void UpdateButtonRegister();
    void UpdateVisible();
    void OnButtonRefresh();
    void OnButtonRegister();
    void OnButtonRegisterCancel();
    void OnButtonSabuVisible();
    void OnResetData1(int32_t index, const Ref<GameObject>& row);
    void OnResetData2(int32_t index, const Ref<GameObject>& row);
};
