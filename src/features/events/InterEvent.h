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

/// Events window: the running events, with a tab for each group.
class InterEvent : public NGUIBehaviour
{
public:
    enum Group : int32_t { Collection = 3, Wheel = 4, Chain = 7, Board = 17 };

    Ref<UITitlebar> uiTitlebar;
    Ref<Table> uiTable;
    Template<Toggle> uiBaseTab;
    Opt<Label> labelNoHave, labelNoHave2; // shown if no event is running
    Ref<UIEventList> uiEventList;
    Ref<::uiEventRoulette> uiEventRoulette;
    Ref<UIEventRouletteSquare> uiEventRouletteSquare;
    Ref<UIEventContinue> uiEventContinue;

    void OnOpen() override { OnOpen(-1); }
    /// Opens the window with the tab of the event group `openTab`. Without such a tab, opens the first one.
    void OnOpen(int32_t openTab);
    void OpenTabContinueEvent() { OnOpen(Chain); }
    void OpenTab(int32_t tab);
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    /// Shows the balance of `currency` in the title bar if it is an event currency: lucky coins or board tickets. Hides the
    /// balances of other event currencies.
    void ShowPurse(eITEMTYPE currency);
    /// Pauses (`holds`) or resumes the regular updates of the balances in the title bar, so that they do not reveal the prize
    /// while the roulette spins.
    void HoldPurse(bool holds);
    /// Updates the window after a change of an event in the player's record.
    void UpdateData(const _EVENT_DATA& eventData);

    void CheckNewContent(bool update) override;
    /// Calls `actionTab` for each reason for a badge, with the event group and an id of the reason.
    static void CheckBadgeTab(const Callback<void(int32_t, uint32_t)>& actionTab);
    /// Reports whether there is a badge to show.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    /// Updates the badges.
    static void MarkNew();

    /// Returns the first event of `group` that the server has activated, or null. Does not check the event's period.
    static const _TABLE_EVENT* FirstOf(int32_t group);
    /// Claims the reward of an event. `actionTaken` receives the record of the next event, or of this event if there is no next
    /// one.
    static void Take(int32_t eventID, Callback<void(const _EVENT_DATA&)> actionTaken);

    void OnClickTab();

    LAYOUT_FIELDS(uiTitlebar, uiTable, uiBaseTab, labelNoHave, labelNoHave2, uiEventList, uiEventRoulette,
                  uiEventRouletteSquare, uiEventContinue)

    inline static bool ShowHideTab = false; // shows all tabs, for developers

protected:
    void created() override;
    void started() override;

private:
    void MakeTabs();
    std::vector<Ref<Toggle>> Tabs() const;

    int32_t curTab = 0;
};
