#pragma once

#include "engine/text/UserText.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/UIArenaMessageKill.h"
#include "features/arena/UIArenaMessageRevival.h"
#include "features/arena/UIArenaStatusItem.h"
#include "ui/UIInternalBase.h"

/// Status of both teams during a match, blue first.
class UIArenaStatusTeam : public UIInternalBase
{
public:
    using TeamColor = ArenaManager::TeamColor;
    struct ArenaStatusTeamData
    {
        Ref<Label> labelName, labelPoint;
        std::array<Ref<UIArenaStatusItem>, 3> arenaStatusItems;

        FIELDS(labelName, labelPoint, arenaStatusItems)
    };

    Ref<UIArenaStatusItem> arenaMyStatus;
    Ref<UIArenaMessageRevival> uiArenaMessageRevival;
    Ref<UIArenaMessageKill> uiArenaMessageKill;
    std::array<Ref<Label>, 2> labelMessage; // events of the match, next buff
    Ref<Label> labelRemainTime;             // time until the next buff
    std::array<ArenaStatusTeamData, 2> arenaStatusTeamDatas;

    /// Shows the members of both teams.
    void SetData();
    /// Updates the countdown of the match. `time`: seconds since the fight began.
    void SetLapsedTime(float time);
    void ResetPoints();
    void SetPoint(int32_t index, int32_t point, bool tween);
    void ReceiveKillInfo(const UserText& attacker, const UserText& dead, int32_t blue, int32_t red, TeamColor color);
    void SetPlayerLeave(const std::array<uint32_t, 6>& playerid);
    void UpdatePlayerHP(uint32_t playerID, int32_t hp);
    void CreateBuff();
    /// Announces which team got the buff `id`, and starts the countdown to the next buff. `id` 0 announces nothing. `time`:
    /// seconds until the next buff.
    void GetBuff(int32_t id, TeamColor teamColor, int32_t time);
    void StartCountToRevive();
    void StopCountToRevive();

    void Opening() override;
    void Closing() override;

    LAYOUT_FIELDS(arenaMyStatus, uiArenaMessageRevival, uiArenaMessageKill, labelMessage, labelRemainTime,
                  arenaStatusTeamDatas)

protected:
    void afterUpdated() override;

private:
    void SetMessage(int32_t index, const std::string& message);
    void SetPlayers(int32_t index, const _PARTY_ARENA& party);
    Task CountToCreateBuff(int32_t time);
    template <class Action> void forEachPlayer(Action action) const;

    float deltaTimeServer = 0; // seconds since the last time from the server
    double lastUpdate = 0;
    TaskHandle untilBuff_, untilRevival_;
};
