/*
 * Runs a short camera scene after a boss dies near the player, and delays follow-up actions until
 * it is over. The death and the fulfilled main quest are reported separately, in either order;
 * each is stored with its time, and beginForStory() starts the scene once both are recent and
 * match. Then() needs just the death, and shows the scene without last words. The scene itself is
 * little more than the end time momentEnds, which IsMoment() compares with the clock.
 */
#include "features/quests/Victory.h"

#include "engine/Time.h"
#include "engine/Utf8.h"
#include "features/quests/QuestManager.h"
#include "features/social/InterChatting.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCreature.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"
#include "ui/Interruptions.h"
#include "world/CameraManager.h"
#include "world/EntityMgr.h"
#include "world/GameMain.h"
#include "world/overhead/UIEntityText.h"

#include <algorithm>

namespace
{
constexpr double together = 1; // seconds between notifications that belong together
constexpr float shortest = 5;

// Times are game time.
struct
{
    Ref<const Entity> boss;
    // One full interval in the past, so that an empty record does not count as recent even at game
    // time 0: 0 - (-1) is not less than 1.
    double at = -together;
} fallen;
struct
{
    int32_t quest = 0;
    double at = -together;
} won;
double momentEnds = 0;
TaskHandle afterMoment;

ON_CHARACTER_LEFT
{
    fallen = {};
    won = {};
    momentEnds = 0;
}

bool isJustNow(double at) { return Time::game() - at < together; }

bool asksFor(const _TABLE_Quest& quest, int32_t creature)
{
    return std::ranges::any_of(quest.QuestMission, [creature](const auto& mission) {
        return mission._dwClearType == +eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID && mission._dwValue == creature;
    });
}

float secondsToRead(const std::string& words)
{
    constexpr float letters = 15, signs = 5, breath = 2; // letters and Chinese characters per second; more seconds
    float seconds = breath;
    // Characters from U+2E80 up count as signs. Thirty letters take 2 + 30 / 15 = 4 seconds,
    // thirty signs 2 + 30 / 5 = 8. The text is split into characters first, because a sign has
    // several bytes in UTF-8.
    for (const char32_t character : toCharacters(words)) seconds += 1 / (character < 0x2E80 ? letters : signs);
    return seconds;
}

void begin(const std::string& words)
{
    // Callers must have checked that fallen.boss is set.
    const Entity& boss = *fallen.boss;
    const float seconds = std::max(shortest, secondsToRead(words));
    momentEnds = Time::game() + seconds;
    if (const auto field = GameData::Inst()->gamemain; field && field->cameramanager)
        field->cameramanager->LookPast(boss.entityGO->worldPosition(), seconds);
    if (!words.empty() && boss.entityText && boss.entityText->balloonText)
        boss.entityText->balloonText->Say(words, seconds);
}

/// Starts the victory scene if Fallen() and Won() have just recorded the death of a boss and a main quest that asks for this
/// boss. Does nothing outside the field.
void beginForStory()
{
    const _TABLE_Quest* const story = TableManager::instance()->mTableQuest.Find(won.quest);
    if (!story || !fallen.boss || !isJustNow(won.at) || !isJustNow(fallen.at) || GameData::Inst()->isInDungeon() ||
        !asksFor(*story, fallen.boss->_TblID))
        return;
    // Cleared so that another boss falling within the same second does not start the scene again
    // for this quest. `story` remains usable, since it points to the table row.
    won = {};
    begin(story->szLastWords.text());
}

Task later(Action action)
{
    co_await Until([] {
        return !Victory::IsMoment() && InterChatting::Now() != InterChatting::Writes &&
               !GameData::Inst()->isZoneChanging;
    });
    action();
}
} // namespace

void Victory::Fallen(const Entity& entity)
{
    constexpr float near = 30;
    const auto own = ownCharacter();
    const _TABLE_CREATURE* const row = TableManager::instance()->mTableCreature.Find(entity._TblID);
    if (!row || !isBoss(row->dwGrade) || !own || own->_bIsDead || !entity.entityGO ||
        !own->distanceCheck(entity.entityGO->worldPosition(), near))
        return;
    fallen = {&entity, Time::game()};
    beginForStory();
    const auto& quest = QuestManager::instance()->_mainQeust;
    // The report of the quest may arrive shortly after the death. Until then, one second of
    // IsMoment() bridges the gap; the maximum keeps a longer scene that has already begun.
    const bool mayBeWon = quest && quest->GetQuestTarget() == entity._TblID && !GameData::Inst()->isInDungeon();
    if (mayBeWon) momentEnds = std::max(momentEnds, Time::game() + together); // do not ride off before
}

void Victory::Won(int32_t questID)
{
    won = {questID, Time::game()};
    beginForStory();
}

void Victory::Then(Action action)
{
    const auto own = ownCharacter();
    // Without a recent boss there is no scene to wait for, so the action may run within this call.
    if (!fallen.boss || !isJustNow(fallen.at) || !own || own->_bIsDead) return AfterWords(std::move(action));
    begin("");
    afterMoment.stop();
    afterMoment = startInZone(later(std::move(action)));
}

void Victory::AfterWords(Action action)
{
    afterMoment.stop();
    if (InterChatting::Now() != InterChatting::Writes) return action();
    afterMoment = startInZone(later(std::move(action)));
}

bool Victory::IsMoment() { return Time::game() < momentEnds; }
bool Victory::Keeps(const Entity& entity) { return IsMoment() && fallen.boss == &entity; }
