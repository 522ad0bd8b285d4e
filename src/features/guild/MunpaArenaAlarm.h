#pragma once

#include "engine/DateTime.h"
#include "engine/text/UserText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "net/protocol/records/Groups.h"
#include "tables/rows/ZoneRows.h"

#include <array>
#include <vector>

/// The war of the guilds, beside the small map: it knows how the own guild's stands, leads to it, and shows how it ends.
class MunpaArenaAlarm : public Component
{
public:
    Ref<Button> btnEvent;
    Ref<Label> labelText; // until the battle begins
    Opt<GameObject> fxObj;
    int32_t scheduleID = 0;

    _TABLE_SCHEDULE arenaSchedule; // as the server has it; empty until it has answered
    _MUNPA_ARENA arenaState;
    /// Hears of every change.
    Callback<void(const _MUNPA_ARENA&, const _TABLE_SCHEDULE&)> ReturnArenaState;
    /// Of the two guilds; the own one first.
    std::array<std::string, 2> MunpaMark;
    std::array<UserText, 2> MunpaName;

    /// That of the small map, which is loaded for it.
    static Ref<MunpaArenaAlarm> Get();

    /// How many seconds the battle lasts, or else the time to enter.
    int32_t Time() const;
    bool IsInBattle() const { return arenaState.eMunpaArena == eMUNPA_ARENA::eMUNPA_ARENA_START; }
    /// Opens the gates for who comes, or comes back, when they fight already.
    void CheckArenaStart();

    void RequestArenaSchedule(Action ret);
    /// At most once a second. Without a schedule, it asks for that first.
    void RequestArenaState();
    void ReceiveArenaState(const _MUNPA_ARENA& munpaArena);
    void RequestMunpaMark(uint32_t munpaID);
    void ReceiveGameResult(int32_t result);
    void EnterArena();

    void OnClickEnter();

    /// Of a day of war, as hours and minutes.
    std::string GetOpenTime() const;
    std::string GetEndTime() const;

    LAYOUT_FIELDS(btnEvent, labelText, fxObj, scheduleID)
    LAYOUT_HANDLERS(On(btnEvent, OnClickEnter))

protected:
    void created() override;
    void updated() override;

private:
    struct BossInfo
    {
        int32_t tableID = 0, sequenceID = 0;
        Vec3 position;
    };

    void AskForState();
    void FindBosses();
    void CameraWorking();
    void CameraWorkingEnd();

    std::vector<BossInfo> BossInfoList; // order's, and chaos's
    DateTime arenaStartTime, sendTime;
    int32_t gameResult = 0;
};
LAYOUT_COMPILED_ONCE(MunpaArenaAlarm)
