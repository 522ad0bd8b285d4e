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

/// A line of the guilds' ranking, or one of the own guild's battles.
class UIGuildWarListData : public Component
{
public:
    Opt<Sprite> spriteMark, spriteWin, spriteLose, spriteDraw;
    Opt<Label> labelRanking, labelName, labelRecord, labelPoint, labelDate;

    void SetData(const MunpaArenaLogData& logData);
    void SetData(const MunpaArenaData& rankingData, int32_t ranking);

    LAYOUT_FIELDS(spriteMark, spriteWin, spriteLose, spriteDraw, labelRanking, labelName, labelRecord, labelPoint,
                  labelDate)
};

/// The war of the guilds: how it stands for the own one, and how all have fared.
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

    std::array<UIMunpaArenaData, 2> uiMunpaArenaData; // the own guild, and its opponent
    Ref<Button> buttonReceipt, buttonCancel, buttonWaiting, buttonEnter, buttonProgress;
    Ref<Label> labelRemainTime, labelGuild, labelEmptyMessage;
    std::array<Ref<Toggle>, 2> toggle; // the ranking, and the own guild's battles
    Ref<Table> uiTable;
    Template<UIGuildWarListData> uiBaseRankingData, uiBaseLogData;
    int32_t typeList = 0;          // which of them shows
    std::array<bool, 2> isKnown{}; // which of them the server has told

    /// What of the day's war it is now: -1 for none, 0 before guilds sign up, 1 meanwhile, 2 they go in, 3 they fight, and
    /// 4 to 6 afterwards.
    static int32_t GetArenaStep(const _TABLE_SCHEDULE& tblSchedule);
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
    void RequestArenaPoint(uint32_t munpaid, Return ret);
    void RequestMunpaInfo(uint32_t munpaid, Return ret);

    _MUNPA_ARENA arenaState;
    DateTime nextStepTime;
};
