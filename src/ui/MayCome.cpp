/*
 * Decides whether something may appear by itself, from the present state of the character,
 * windows, quests, tutorial, chat and zone. mayCome() evaluates this afresh on each call, while a
 * Moment is polled and tolerates more the longer it has waited. The only state kept here is the
 * end of the level-up effect.
 */
#include "ui/MayCome.h"

#include "engine/Task.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/QuestManager.h"
#include "features/social/InterChatting.h"
#include "player/Forget.h"
#include "player/GameData.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/GameMain.h"

namespace
{
double lightEnds = 0; // game time

FORGET { lightEnds = 0; }

bool isOnItsWay()
{
    const auto game = GameData::Inst();
    return game->isWarpGateEntering || game->isZoneChanging || game->isMyCharZoneEntering ||
           NGUIManager::instance()->IsLoadedActive(NGType::Loading);
}

/// The town of a guild is as quiet as the field.
bool isInDungeon()
{
    const auto game = GameData::Inst();
    return game->isInDungeon() && game->curZoneType != eZONETYPE::ZONETYPE_MUNPA_TOWN;
}
} // namespace

// Refuses if any current activity has no bit in `bears`. With Fight | Errand (16 + 64 = 80), a
// fight passes, but a talk does not, since 80 & 4 is 0. Without an own character, the zone counts
// as changing.
JustNow mayCome(During bears)
{
    const auto own = ownCharacter();
    const auto windows = NGUIManager::instance();
    const bool talks = QuestManager::instance()->_isNpcTalking; // on a page of its own
    const bool isBusy =
        own && (own->isTravelling() || own->_currentBehaviour() != EntityMyself::CurrentBehaviour::Normal);
    // A talk also fills the screen, so it is excluded from Page; otherwise, bearing Talk alone
    // would not be enough.
    const std::pair<During, bool> now[] = {
        {During::Question, windows->IsActiveForceObject()},
        {During::Page, windows->IsFullMode() && !talks && InterChatting::Now() != InterChatting::Left},
        {During::Talk, talks},
        {During::Hint, InterTutorial::IsExplaining()},
        {During::Fight, own && own->_BattleMode()},
        {During::Dungeon, isInDungeon()},
        {During::Errand, isBusy},
        {During::ZoneChange, !own || isOnItsWay()},
        {During::NewLevel, Time::game() < lightEnds},
        {During::Writing, InterChatting::Now() == InterChatting::Writes}};
    return {
        std::ranges::none_of(now, [bears](const auto& each) { return each.second && (+bears & +each.first) == 0; })};
}

bool Moment::operator()(During alsoBears) const
{
    constexpr double fight = 20, page = 60;
    During now = bears | alsoBears;
    // Restarts the clock while an activity from `ends` is in the way; the others are masked out
    // here. If a dungeon ends at 100, a fight holds the Moment back until 120 at most, and a page
    // until 160. The clock is only updated by calls, so the Moment has to be polled.
    if (!mayCome(now | anythingBut(ends))) start = Time::game();
    const double waited = Time::game() - start;
    if (waited >= fight) now = now | During::Fight;
    if (waited >= page) now = now | anythingBut(ends);
    return mayCome(now).itMay;
}

Ref<Component> thisStay() { return GameData::Inst()->gamemain; }

TaskHandle StartHere(Task task)
{
    const auto stay = thisStay();
    // Without a stay, the task does not start and the handle is empty.
    return stay ? stay->startTask(std::move(task)) : TaskHandle();
}

// `isCalm` is taken by value, so that the coroutine keeps its own copy across frames. One false
// result restarts the full second.
Task Calm(std::function<bool()> isCalm)
{
    constexpr double seconds = 1;
    for (double since = Time::game(); Time::game() - since < seconds;) {
        co_await NextFrame();
        if (!isCalm()) since = Time::game();
    }
}

void ShineForNewLevel()
{
    constexpr double seconds = 3.5;
    lightEnds = Time::game() + seconds;
}
