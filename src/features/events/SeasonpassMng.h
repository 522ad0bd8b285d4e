#pragma once

#include "core/MonoSingleton.h"
#include "features/quests/QuestMap.h"

struct _PACKET_RESPONSE_SEASON_PASS_REWARD;
struct _QUEST_DATA;
struct _TABLE_SEASONPASS;

/// The season pass: its steps, which the player's season points reach one after the other, and its quests. Each step has
/// a reward for everybody, and one for those who have the pass.
class SeasonpassMng : public MonoSingleton<SeasonpassMng>
{
public:
    QuestMap dicDailyQuest, dicWeeklyQuest;

    // ---- The steps
    /// Of the present season, in their order. None when there is no season.
    static std::vector<const _TABLE_SEASONPASS*> Steps();
    bool btnActive() const { return !Steps().empty(); }
    /// The first one that is not passed yet, or the last one. Null without a season.
    static const _TABLE_SEASONPASS* getTbl();
    static int32_t StepNumber(const _TABLE_SEASONPASS& step);
    static bool IsReached(const _TABLE_SEASONPASS& step);
    /// Also when there is none to take.
    static bool IsTaken(const _TABLE_SEASONPASS& step, bool premium);
    void TakeReward(const _PACKET_RESPONSE_SEASON_PASS_REWARD& reply, bool premium);

    // ---- News
    void UpdatePoint(int32_t point);
    void AddPoint(int32_t point);
    void UpdateDailyQuest(const _QUEST_DATA& quest);
    void UpdateWeeklyQuest(const _QUEST_DATA& quest);
    /// It stays in the list, as a done one.
    void RemoveQuest(int32_t questID);
    /// The player's record is a new one.
    void RefreshQuest();
    void ClearQuest();
    void UpdateLanguage();
    /// The window shows all that has changed, and so do the marks on the way to it.
    void Update();
};
