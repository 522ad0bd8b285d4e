#pragma once

#include "engine/DateTime.h"
#include "engine/text/UserText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "net/protocol/records/Groups.h"
#include "tables/rows/ZoneRows.h"

#include <array>
#include <vector>

/// Guild war widget of the minimap. Stores the state of the war, lets the player enter the battle, and shows the result.
class MunpaArenaAlarm : public Component
{
public:
    Ref<Button> btnEvent;
    Ref<Label> labelText; // time until the battle
    Opt<GameObject> fxObj;
    int32_t scheduleID = 0;

    _TABLE_SCHEDULE arenaSchedule; // schedule of the server; empty before its reply
    _MUNPA_ARENA arenaState;
    /// Called after each update of the state.
    Callback<void(const _MUNPA_ARENA&, const _TABLE_SCHEDULE&)> ReturnArenaState;
    /// Guild marks of the two opponents in the guild war, that of the player's guild first.
    std::array<std::string, 2> MunpaMark;
    /// Names of the two opponents in the guild war, that of the player's guild first.
    std::array<UserText, 2> MunpaName;

    /// Returns this widget of the minimap. Loads the minimap if necessary.
    static Ref<MunpaArenaAlarm> Get();

    /// Returns a duration in seconds: that of the battle while it is running, otherwise that of the entry period.
    int32_t Time() const;
    bool IsInBattle() const { return arenaState.eMunpaArena == eMUNPA_ARENA::eMUNPA_ARENA_START; }
    /// Removes the walls between the sides if the player is on the battlefield and the battle has started.
    void CheckArenaStart();

    void RequestArenaSchedule(Action ret);
    /// Requests the state, at most once a second. Requests the schedule first if it is missing.
    void RequestArenaState();
    void ReceiveArenaState(const _MUNPA_ARENA& munpaArena);
    void RequestMunpaMark(uint32_t munpaID);
    void ReceiveGameResult(int32_t result);
    void EnterArena();

    void OnClickEnter();

    /// Returns the time at which the sign-up for a guild war begins, as "hh:mm".
    std::string GetOpenTime() const;
    /// Returns the time at which the last phase of a guild war ends, as "hh:mm".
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

    std::vector<BossInfo> BossInfoList; // bosses of order and chaos
    DateTime arenaStartTime, sendTime;
    int32_t gameResult = 0;
};
LAYOUT_COMPILED_ONCE(MunpaArenaAlarm)
