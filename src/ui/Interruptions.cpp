/*
 * Decides whether something may interrupt the player now. present() collects the current
 * activities as bit flags, and both mayInterrupt() and InterruptionGate remove the flags that the
 * caller tolerates; whatever remains holds the interruption back. The gate also becomes more
 * lenient with time. The other functions start tasks in the current zone, wait for a calm moment
 * and mark a new level.
 */
#include "ui/Interruptions.h"

#include "engine/Task.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/QuestManager.h"
#include "features/social/InterChatting.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/GameMain.h"

namespace
{
double lightEnds = 0; // game time

ON_CHARACTER_LEFT { lightEnds = 0; }

bool isOnItsWay()
{
    const auto game = GameData::Inst();
    return game->isWarpGateEntering || game->isZoneChanging || game->isMyCharZoneEntering ||
           NGUIManager::instance()->IsLoadedActive(NGType::Loading);
}

/// Whether the player is in a dungeon or an arena. The guild manor counts as neither.
bool isInDungeon()
{
    const auto game = GameData::Inst();
    return game->isInDungeon() && game->curZoneType != eZONETYPE::ZONETYPE_MUNPA_TOWN;
}

/// Returns the current activities as flags of PlayerActivity.
uint32_t present()
{
    const auto own = ownCharacter();
    const auto windows = NGUIManager::instance();
    const auto writer = InterChatting::Now();
    const bool talks = QuestManager::instance()->_isNpcTalking; // a conversation does not count as a page
    const bool isBusy =
        own && (own->isTravelling() || own->_currentBehaviour() != EntityMyself::CurrentBehaviour::Normal);
    // Without an own character, the player counts as changing zones.
    const std::pair<PlayerActivity, bool> now[] = {
        {PlayerActivity::Question, windows->IsActiveForceObject()},
        {PlayerActivity::Page, windows->IsFullMode() && !talks && writer != InterChatting::Left},
        {PlayerActivity::Talk, talks},
        {PlayerActivity::Hint, InterTutorial::IsExplaining()},
        {PlayerActivity::Fight, own && own->_BattleMode()},
        {PlayerActivity::Dungeon, isInDungeon()},
        {PlayerActivity::Errand, isBusy},
        {PlayerActivity::ZoneChange, !own || isOnItsWay()},
        {PlayerActivity::NewLevel, Time::game() < lightEnds},
        {PlayerActivity::Writing, writer == InterChatting::Writes}};
    uint32_t all = 0;
    for (const auto& [what, holds] : now) all |= holds ? +what : 0;
    return all;
}
} // namespace

// If the player fights on an open page and `bears` is Fight, Page remains and the answer is no.
JustNow mayInterrupt(PlayerActivity bears) { return {(present() & ~+bears) == 0}; }

bool InterruptionGate::operator()(PlayerActivity alsoBears) const
{
    constexpr double fight = 20, page = 60;
    // The flags in `ends` restart the waiting time whenever a call finds them. After 20 s without
    // them, a fight no longer counts; after 60 s, nothing but `ends` does.
    uint32_t holdsBack = present() & ~+(bears | alsoBears);
    if ((holdsBack & +ends) != 0) start = Time::game();
    const double waited = Time::game() - start;
    if (waited >= fight) holdsBack &= ~+PlayerActivity::Fight;
    if (waited >= page) holdsBack &= +ends;
    return holdsBack == 0;
}

Ref<Component> zoneScope() { return GameData::Inst()->gamemain; }

// Without a zone, the task does not start and the handle is empty.
TaskHandle startInZone(Task task)
{
    const auto stay = zoneScope();
    return stay ? stay->startTask(std::move(task)) : TaskHandle();
}

Task Calm(std::function<bool()> isCalm)
{
    constexpr double seconds = 1;
    // Each frame that is not calm restarts the second, so it has to be calm without a break.
    for (double since = Time::game(); Time::game() - since < seconds;) {
        co_await NextFrame();
        if (!isCalm()) since = Time::game();
    }
}

void ShineForNewLevel()
{
    constexpr double seconds = 3.5;
    // A second call restarts the 3.5 s instead of adding to them.
    lightEnds = Time::game() + seconds;
}
