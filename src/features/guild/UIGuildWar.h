/*
 * Declares the guild war page and its list rows. One row type serves both lists, and all rows
 * share uiTable, with typeList selecting the visible ones. The page is driven by CheckArenaState,
 * which takes over a reported state, and by updated, which watches the time of the next step.
 */
#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "net/protocol/records/Groups.h"
#include "ui/UIInternalBase.h"

#include <array>

struct _TABLE_SCHEDULE;
struct MunpaArenaData;
struct MunpaArenaLogData;

/// List item of the guild war ranking, or of a past battle.
class UIGuildWarListData : public Component
{
public:
    // Optional because each kind of row fills only some of them: past battles use the result
    // sprites and the date, the ranking uses mark, rank, record and points.
    Opt<Sprite> spriteMark, spriteWin, spriteLose, spriteDraw;
    Opt<Label> labelRanking, labelName, labelRecord, labelPoint, labelDate;

    void SetData(const MunpaArenaLogData& logData);
    void SetData(const MunpaArenaData& rankingData, int32_t ranking);

    LAYOUT_FIELDS(spriteMark, spriteWin, spriteLose, spriteDraw, labelRanking, labelName, labelRecord, labelPoint,
                  labelDate)
};

/// Guild war page: the state of the war, the ranking and past battles.
class UIGuildWar : public UIInternalBase
{
public:
    struct UIMunpaArenaData
    {
        Ref<Sprite> spriteMark;
        Ref<Label> labelName, labelRecord, labelPoint;

        void SetMunpa(const MunpaArenaData* data);

        FIELDS(spriteMark, labelName, labelRecord, labelPoint)
    };

    // The opponent's entry is cleared on each accepted state report and filled again only for an
    // entry or battle phase.
    std::array<UIMunpaArenaData, 2> uiMunpaArenaData; // own guild, opponent
    Ref<Button> buttonReceipt, buttonCancel, buttonWaiting, buttonEnter, buttonProgress;
    Ref<Label> labelRemainTime, labelGuild, labelEmptyMessage;
    std::array<Ref<Toggle>, 2> toggle; // ranking, past battles
    Ref<Table> uiTable;
    Template<UIGuildWarListData> uiBaseRankingData, uiBaseLogData;
    int32_t typeList = 0;          // selected list
    // Same index as typeList. It separates a list that is really empty from one still awaited.
    std::array<bool, 2> isKnown{}; // lists already received

    /// Returns the phase of today's war: -1 no war today, 0 before the registration, 1 registration, 2 entry, 3 battle, 4 to 6
    /// after it.
    static int32_t GetArenaStep(const _TABLE_SCHEDULE& tblSchedule);
    // Must be called with the page active and a schedule whose id is not 0; otherwise it has no
    // effect.
    void CheckArenaState(const _MUNPA_ARENA& arenaState, const _TABLE_SCHEDULE& arenaSchedule);

    LAYOUT_FIELDS(uiMunpaArenaData, buttonReceipt, buttonCancel, buttonWaiting, buttonEnter, buttonProgress,
                  labelRemainTime, labelGuild, labelEmptyMessage, toggle, uiTable, uiBaseRankingData, uiBaseLogData)
    LAYOUT_HANDLERS(On(buttonReceipt, OnClickReceipt), On(buttonCancel, OnClickCancel), On(buttonEnter, OnClickEnter),
                    On(toggle, OnClickRanking, OnClickLog))

protected:
    void created() override;
    void enabled() override;
    void updated() override;

private:
    void OnClickReceipt();
    void OnClickCancel();
    void OnClickEnter();
    void OnClickRanking();
    void OnClickLog();
    void UpdateList(int32_t type);
    void ButtonDisable();
    void ClearList(int32_t type);
    void RequestRecords();
    void RequestArenaLog();
    void RequestArenaRanking();
    using Return = Callback<void(const MunpaArenaData&)>;
    // Calls ret at most once, and not at all if the request fails.
    void RequestArenaPoint(uint32_t munpaid, Return ret);
    void RequestMunpaInfo(uint32_t munpaid, Return ret);

    // Last accepted state, compared with the next one to notice the end of a battle.
    _MUNPA_ARENA arenaState;
    // DateTime() means that no step is awaited, and updated then does nothing.
    DateTime nextStepTime;
};
