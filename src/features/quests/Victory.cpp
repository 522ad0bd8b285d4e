#include "features/quests/Victory.h"

#include "engine/Time.h"
#include "engine/Utf8.h"
#include "features/quests/QuestManager.h"
#include "hud/UIEntityText.h"
#include "player/Forget.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCreature.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"
#include "world/CameraManager.h"
#include "world/EntityMgr.h"
#include "world/GameMain.h"

#include <algorithm>

namespace
{
double momentEnds = 0; // game time

FORGET { momentEnds = 0; }

/// He is the last one that the quest waits for.
bool isLastFor(const QuestInfo& quest, int32_t creature)
{
    const auto isDone = [creature](const QClearCount& count) {
        const bool isHe = count.isHunt() && count._target == creature;
        return count._curValue + (isHe ? 1 : 0) >= count._endValue;
    };
    return quest.eQuestState == eQUESTSTATE::QUESTSTATE_REGIST && quest.GetQuestTarget() == creature &&
           std::ranges::all_of(quest.clearCount, isDone);
}

float secondsToRead(const std::string& words)
{
    constexpr float letters = 15, signs = 5, breath = 2; // in a second; Chinese has fewer and says as much
    float seconds = breath;
    for (const char32_t character : toCharacters(words)) seconds += 1 / (character < 0x2E80 ? letters : signs);
    return seconds;
}
} // namespace

float Victory::Fallen(const Entity& entity)
{
    constexpr float shortest = 5, near = 30;
    auto& tables = *TableManager::instance();
    const auto& quest = QuestManager::instance()->_mainQeust;
    const auto own = ownCharacter();
    const _TABLE_CREATURE* const row = tables.mTableCreature.Find(entity._TblID);
    if (!row || !isBoss(row->dwGrade) || !quest || !isLastFor(*quest, entity._TblID) || !own || own->_bIsDead ||
        GameData::Inst()->isInDungeon() || !entity.entityGO ||
        !own->distanceCheck(entity.entityGO->worldPosition(), near))
        return 0;
    const _TABLE_Quest* const story = tables.mTableQuest.Find(quest->QuestID);
    const std::string words = story ? story->szLastWords.text() : "";
    const float seconds = std::max(shortest, secondsToRead(words));
    momentEnds = Time::game() + seconds;
    if (const auto field = GameData::Inst()->gamemain; field && field->cameramanager)
        field->cameramanager->LookPast(entity.entityGO->worldPosition(), seconds);
    if (!words.empty() && entity.entityText && entity.entityText->balloonText)
        entity.entityText->balloonText->Say(words, seconds);
    return seconds;
}

bool Victory::IsMoment() { return Time::game() < momentEnds; }
