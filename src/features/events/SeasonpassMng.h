#pragma once

#include "core/MonoSingleton.h"
#include "features/quests/QuestMap.h"

struct _PACKET_RESPONSE_SEASON_PASS_REWARD;
struct _QUEST_DATA;
struct _TABLE_SEASONPASS;

/// Season pass: its quests, and its steps, which the player reaches with season points. A step can have a free reward, and a
/// premium reward for players who have bought the pass.
class SeasonpassMng : public MonoSingleton<SeasonpassMng>
{
public:
    QuestMap dicDailyQuest, dicWeeklyQuest;

    // ---- Steps
    /// Returns the steps of the current season in order. Empty without a season.
    static std::vector<const _TABLE_SEASONPASS*> Steps();
    bool btnActive() const { return !Steps().empty(); }
    /// Returns the first step whose points the player has not exceeded, or else the last step. Null without a season.
    static const _TABLE_SEASONPASS* getTbl();
    static int32_t StepNumber(const _TABLE_SEASONPASS& step);
    static bool IsReached(const _TABLE_SEASONPASS& step);
    /// Whether the reward was claimed. Also true if the step has none.
    static bool IsTaken(const _TABLE_SEASONPASS& step, bool premium);
    void TakeReward(const _PACKET_RESPONSE_SEASON_PASS_REWARD& reply, bool premium);

    // ---- Updates
    void UpdatePoint(int32_t point);
    void AddPoint(int32_t point);
    void UpdateDailyQuest(const _QUEST_DATA& quest);
    void UpdateWeeklyQuest(const _QUEST_DATA& quest);
    /// Marks a quest as completed. It stays in the list.
    void RemoveQuest(int32_t questID);
    /// Reloads the season quests from the player's record.
    void RefreshQuest();
    void ClearQuest();
    void UpdateLanguage();
    /// Updates the window and the badges.
    void Update();
};
