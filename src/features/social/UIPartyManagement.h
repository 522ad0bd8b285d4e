/*
 * Declares the party panel, whose contents come from PartyManager. Besides its widgets it keeps
 * only the member cards and a mark for an edited name, so UpdateData has to run after the party
 * changes. It also runs each time the panel opens. The handlers send requests or open one of the
 * two dialogs, which only the leader may use.
 */
#pragma once

#include "features/social/PartyChar.h"
#include "features/social/UIPartyGoalSetting.h"
#include "features/social/UIPartyMemberSetting.h"

/// Panel with the party's members and goal, and the leader's actions.
class UIPartyManagement : public UIInternalBase
{
public:
    Ref<Label> partyInfoLabel, txt_partyCount;
    Ref<Label> _labelName;
    // Visible only to the leader. It is emptied after each submission, since the valid name is
    // shown in _labelName.
    Ref<Input> _inputName;
    Ref<Toggle> _isAutoAccept;
    Ref<Label> _labelGoalMng;
    Ref<Table> _uiTable;
    Template<PartyChar> _PartyCharItem;
    // _btnEntrust and _btnAssume exclude each other: the leader sees the first, the other members
    // see the second.
    Ref<Button> _btnStart, _btnGoalMng, _btnAutoRequest, _btnMemberSetting, _btnEntrust, _btnAssume, _btnLeave;
    Ref<UIPartyGoalSetting> _uiPartyGoalSetting;
    Ref<UIPartyMemberSetting> _uiPartyMemberSetting;

    /// Updates the panel with the current data of the party.
    void UpdateData();
    /// Updates the cards of the party members.
    void ShowMembers();
    // Also stores the goal in PartyManager, so it changes shared state and not just the label.
    void SetPartyGoalText(int32_t nZoneID, int32_t nTargetID);
    /// Ends the selection of a new leader.
    void endEntrustCallback();
    void Opening() override { UpdateData(); }
    void OnClose() override;

    void OnStart();
    void OnGoalMng();
    void OnAutoRequest();
    void OnMemberSetting();
    void OnEntrust();
    void OnAssume();
    void OnLeave();
    // Sending waits for the submit or the loss of focus, so that typing does not cause a request
    // per character.
    void OnChangeName() { _bInputChange = true; }
    void OnSubmitName();
    void OnChangeAutoAccept();
    void ClickPartyInfo();

    LAYOUT_FIELDS(partyInfoLabel, txt_partyCount, _labelName, _inputName, _isAutoAccept, _labelGoalMng, _uiTable,
                  _PartyCharItem, _btnStart, _btnGoalMng, _btnAutoRequest, _btnMemberSetting, _btnEntrust, _btnAssume,
                  _btnLeave, _uiPartyGoalSetting, _uiPartyMemberSetting)
    LAYOUT_HANDLERS(On(_btnStart, OnStart), On(_btnGoalMng, OnGoalMng), On(_btnAutoRequest, OnAutoRequest),
                    On(_btnMemberSetting, OnMemberSetting), On(_btnEntrust, OnEntrust), On(_btnAssume, OnAssume),
                    On(_btnLeave, OnLeave), On(_isAutoAccept, OnChangeAutoAccept), ClickPartyInfo)

protected:
    void created() override;
    void updated() override;

private:
    // Valid only after ShowMembers() has updated the cards.
    std::ptrdiff_t Members() const;
    bool CheckPartyMemberNum() const;
    // Returns an empty text if the start button may be used.
    std::string WhyNotSetOut() const;
    void StopDeciding();
    void ShowPrey(int32_t monsterID);

    // The card at index i shows entry i of the party's member array.
    std::vector<Ref<PartyChar>> _PartyCharList;
    bool _bInputChange = false; // the name was edited
};
