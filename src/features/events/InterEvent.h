#pragma once

#include "engine/Callback.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/events/UIEventContinue.h"
#include "features/events/UIEventList.h"
#include "features/events/uiEventRoulette.h"
#include "features/events/UIEventRouletteSquare.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

struct _TABLE_EVENT;

/// The events that run at present, in a tab for each of their groups.
class InterEvent : public NGUIBehaviour
{
public:
    enum Group : int32_t { Collection = 3, Wheel = 4, Chain = 7, Board = 17 };

    Ref<UITitlebar> uiTitlebar;
    Ref<Table> uiTable;
    Template<Toggle> uiBaseTab;
    Opt<Label> labelNoHave, labelNoHave2; // there is none at present
    Ref<UIEventList> uiEventList;
    Ref<::uiEventRoulette> uiEventRoulette;
    Ref<UIEventRouletteSquare> uiEventRouletteSquare;
    Ref<UIEventContinue> uiEventContinue;

    void OnOpen() override { OnOpen(-1); }
    /// With this group, if it has a tab; -1: with the first.
    void OnOpen(int32_t openTab);
    void OpenTabContinueEvent() { OnOpen(Chain); }
    void OpenTab(int32_t tab);
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    /// Above it shows how much the player has of what the board costs; none for any other type.
    void ShowPurse(eITEMTYPE currency);
    /// What the wheel or the board has given is no news before it stands still.
    void HoldPurse(bool holds);
    /// The server has told of an event that the player's record has already.
    void UpdateData(const _EVENT_DATA& eventData);

    void CheckNewContent(bool update) override;
    /// Hears of each reason for a red dot: the group, and what it is.
    static void CheckBadgeTab(const Callback<void(int32_t, uint32_t)>& actionTab);
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    /// There may be such a reason now.
    static void MarkNew();

    /// The first event of a group that the present control has; null when it has none.
    static const _TABLE_EVENT* FirstOf(int32_t group);
    /// The reward is asked for. What follows is in the player's record when the action runs.
    static void Take(int32_t eventID, Callback<void(const _EVENT_DATA&)> actionTaken);

    void OnClickTab();

    LAYOUT_FIELDS(uiTitlebar, uiTable, uiBaseTab, labelNoHave, labelNoHave2, uiEventList, uiEventRoulette,
                  uiEventRouletteSquare, uiEventContinue)

    inline static bool ShowHideTab = false; // developers see all of them

protected:
    void created() override;
    void started() override;

private:
    void MakeTabs();
    std::vector<Ref<Toggle>> Tabs() const;

    int32_t curTab = 0;
};
