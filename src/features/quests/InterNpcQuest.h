#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "features/quests/QuestInfo.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"

struct _PACKET_RESPONSE_QUEST_REWARD;

/// Dialog that offers a quest, or its reward. Confirms itself after a timeout, which a progress bar on the button shows.
class InterNpcQuest : public NGUIBehaviour
{
public:
    Ref<Label> labelTitle, labelTitleName, labelInfo;
    std::array<Ref<IconSlot>, 2> slotRewards;
    Ref<Table> uiTableAddReward;
    Template<IconSlot> baseReward;
    Ref<Button> btnAccept, btnEnter, btnOk, btnClose; // btnEnter: travels to the quest's zone; btnOk: takes the reward
    Ref<ProgressBar> barTimer;                        // timeout, on the buttons

    using NGUIBehaviour::OnOpen;
    void OnOpen(const Held<QuestInfo>& questdata);
    void OnClose(bool bBack) override;

    void OnAccept();
    void OnEnter();
    void OnOk();
    void OnCloseBack() { OnClose(true); }

    LAYOUT_FIELDS(labelTitle, labelTitleName, labelInfo, slotRewards, uiTableAddReward, baseReward, btnAccept, btnEnter,
                  btnOk, btnClose, barTimer)
    LAYOUT_HANDLERS(On(btnAccept, OnAccept), On(btnEnter, OnEnter), On(btnOk, OnOk), On(btnClose, OnCloseBack))

protected:
    void updated() override;

private:
    void ShowRewards();
    void ShowButtons();
    void Request();
    void Close(const Held<QuestInfo>& quest, bool bBack);
    static void Play(const QuestInfo& quest);
    static void TakeReward(const QuestInfo& quest, const _PACKET_RESPONSE_QUEST_REWARD& reply);

    Held<QuestInfo> questdata;
    double _autoAcceptTime = 0; // game time of the last input, for the timeout
    bool _autoAcceptFlag = false;
};
