/*
 * Keeps the texts and progress labels of a quest and turns taps in the tracker into actions. The
 * quest state selects the target: a creature or person to go to, or the first unfinished
 * condition. Targets that the character can handle by itself start automatic play after
 * CheckTeleport; for the others, LeadOn shows the player the way. Labels compare the last shown
 * values with the goal, so they and GetComplete can lag behind the counts in `clearCount`.
 */
#include "features/quests/QuestInfo.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/Localization.h"
#include "features/arena/ArenaManager.h"
#include "features/guild/InterGuild.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterQuest.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/Journey.h"
#include "features/quests/QuestManager.h"
#include "features/quests/WayToTask.h"
#include "player/GameData.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageOffer.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

#include <algorithm>
#include <ranges>

namespace
{
using enum eQUESTSTATE;
using enum eQUESTTRIGGER;
using Behaviour = EntityMyself::CurrentBehaviour;

// `_type` is a plain number, hence the unary plus on the enumerators. Conditions without a trigger
// and conversations have no count to show.
bool isCounted(const QClearCount& count)
{
    return count._type != +QUESTTRIGGER_NONE && count._type != +QUESTTRIGGER_TALK;
}

QClearCount totalOf(const std::vector<QClearCount>& counts)
{
    QClearCount total;
    // Counts of 3/5 and 2/10 add up to 5/15; a conversation among them changes nothing.
    for (const auto& count : counts | std::views::filter(isCounted)) {
        total._curValue += count._curValue;
        total._endValue += count._endValue;
    }
    return total;
}

std::string progress(const QClearCount& count, int32_t& shown)
{
    constexpr uint32_t done = 118;
    // Tests the value from the previous call, before it is refreshed. With a goal of 5, `shown` at
    // 4 and a count of 5, this call returns "5/5" and stores 5; the next one returns the text for
    // a finished task.
    if (shown == count._endValue) return TableHelper::GetString(done);
    shown = count._curValue;
    return shown == 0 || count._endValue == 0 ? "" : StringMng::Format("{0}/{1}", shown, count._endValue);
}

/// Splits the text of an event quest into one text for each condition.
std::vector<std::string> parts(const std::string& text)
{
    std::vector<std::string> parts;
    for (const auto part : std::views::split(text, ',')) {
        // "Kill 5, Gather 3" gives "Kill 5" and "Gather 3". An empty part between two commas keeps
        // its entry, so that later parts stay at the index of their condition.
        const auto start = std::ranges::find_if(part, [](char c) { return c != ' '; });
        parts.emplace_back(start, part.end());
    }
    return parts;
}

/// Stops the automatic play `play` with a message, and runs the action. Returns false if the character is not in this automatic
/// play.
bool stopsPlaying(Behaviour play, const Action& ret)
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own || own->_currentBehaviour() != play) return false;
    own->SetCurrentBehaviour(Behaviour::Normal);
    QuestManager::instance()->waitingTalk.stop(); // ends a conversation that is about to start
    InterMessage::Set(Localization::text("QuestStopped"));
    ret();
    return true;
}

void travelAndPlay(int32_t target, Behaviour play, const Action& ret)
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own) return;
    // The answer is ignored: whether or not the character has teleported, automatic play takes
    // over from here. `ret` waits for the answer too, so the tracker does not react before it.
    own->CheckTeleport(target, {own, [own, play, ret](int32_t) {
                                    own->SetCurrentBehaviour(play);
                                    ret();
                                }});
}
} // namespace

void QuestInfo::UpdateTexts()
{
    const _TABLE_Quest* const row = TableManager::instance()->mTableQuest.Find(QuestID);
    // Without a table row, the previous texts stay.
    if (!row) return;
    szTitleName = row->TitleName();
    szComment = row->QuestComment();
    szClearComment = row->QuestClearComment();
    if (nZoneID != 0) szZoneName = TableHelper::GetZoneName(nZoneID);
    if (!isType(eQUESTTYPE::QUESTTYPE_EVENT)) return;
    szEventComment = parts(szComment);
    szComment.clear(); // one line for each condition
    for (const std::string& part : szEventComment) szComment += (szComment.empty() ? "" : "\n") + part;
    szEventClearComment = parts(szClearComment);
}

// ---- Progress

std::string QuestInfo::GetCurrentCountLabel()
{
    return std::ranges::any_of(clearCount, isCounted) ? progress(totalOf(clearCount), _curShowValue) : "";
}

std::string QuestInfo::GetCurrentCountLabel(size_t n)
{
    return n < clearCount.size() && isCounted(clearCount[n]) ? progress(clearCount[n], _curValue.at(n)) : "";
}

bool QuestInfo::GetComplete(size_t n) const
{
    // Compares the shown value, not the current count: with a count of 5/5 and 4 still shown, this
    // is false until GetCurrentCountLabel(n) has stored the 5.
    return n < clearCount.size() && _curValue.at(n) == clearCount[n]._endValue;
}

void QuestInfo::UpdateCurValue()
{
    if (std::ranges::any_of(clearCount, isCounted)) _curShowValue = totalOf(clearCount)._curValue;
}

bool QuestInfo::IsFulfilled() const
{
    constexpr float near = 5;
    // Without counted conditions, the reward state alone is not enough if a person gives the
    // reward: the character must also be within 5 units of this person. A person who is not
    // present in the world counts as not reached.
    if (eQuestState != QUESTSTATE_REWARD || rewardTarget == 0 || std::ranges::any_of(clearCount, isCounted))
        return eQuestState == QUESTSTATE_REWARD;
    const auto own = ownCharacter();
    const auto person = EntityMgr::instance()->GetEntityFromNPC_ID(rewardTarget);
    return own && person && person->entityGO && own->distanceCheck(person->entityGO->worldPosition(), near);
}

int32_t QuestInfo::GetQuestTarget() const
{
    if (eQuestState == QUESTSTATE_NONE) return Target;
    if (eQuestState == QUESTSTATE_REWARD) return rewardTarget;
    if (eQuestState != QUESTSTATE_REGIST) return 0;
    // Skips unfinished tasks of other kinds, so the result can differ from the target of
    // NextTask().
    const QClearCount* const next = NextHunt();
    return next ? next->_target : 0;
}

const QClearCount* QuestInfo::NextHunt() const
{
    const auto next =
        std::ranges::find_if(clearCount, [](const QClearCount& count) { return count.isHunt() && !count.isDone(); });
    // Points into `clearCount`; do not keep it across a change of the vector.
    return next == clearCount.end() ? nullptr : &*next;
}

const QClearCount* QuestInfo::NextTask() const
{
    const auto next =
        std::ranges::find_if(clearCount, [](const QClearCount& count) { return isCounted(count) && !count.isDone(); });
    return eQuestState != QUESTSTATE_REGIST || next == clearCount.end() ? nullptr : &*next;
}

const std::vector<uint32_t>& QuestInfo::Offer() const
{
    // Also true for a quest without conditions, which thus offers `listTalkDone` unless that is
    // empty.
    const bool isDone = std::ranges::all_of(clearCount, &QClearCount::isDone);
    return isDone && !listTalkDone.empty() ? listTalkDone : listTalk;
}

bool QuestInfo::IsForPlayer() const
{
    const QClearCount* const task = NextTask();
    // With a gathering task before a hunt, both unfinished, the gathering decides: the quest is
    // for the player, although GetQuestTarget() already names the hunted creature.
    return (task && !task->isHunt()) || !GoesByItself(GetQuestTarget());
}

void QuestInfo::LeadOn() const
{
    // Null outside the registered state, so the way to `Target` or `rewardTarget` takes the second
    // branch, as for a hunt.
    const QClearCount* const task = NextTask();
    if (task && !task->isHunt())
        LeadTo(static_cast<eQUESTTRIGGER>(task->_type), task->_target);
    else
        LeadTo(QUESTTRIGGER_KILL_MONSTER_ID, GetQuestTarget());
}

// ---- Taps in the tracker

void QuestInfo::QuickItemClick1(const Action& ret) const
{
    // A second tap stops the play that the first one started. This comes before the log entry, so
    // that only taps to continue are logged.
    if (stopsPlaying(Behaviour::MainQuest, ret)) return;
    Analytics::LogEvent("quest_select");
    if (!IsForPlayer()) return travelAndPlay(GetQuestTarget(), Behaviour::MainQuest, ret);
    if (!InterTutorial::IsExplaining()) LeadOn();
}

void QuestInfo::QuickWeeklyItemClick(const Action& ret) const
{
    if (stopsPlaying(Behaviour::WeeklyQuest, ret)) return;
    if (IsForPlayer()) return LeadOn();
    travelAndPlay(GetQuestTarget(), Behaviour::WeeklyQuest, ret);
}

void QuestInfo::QuickSubItemClick(const Action& ret)
{
    if (stopsPlaying(Behaviour::SubQuest, ret)) return;
    ItemQuestPlay();
    ret();
}

void QuestInfo::QuickItemClick2(int32_t questType)
{
    const auto quests = NGUIManager::instance()->GetUI<InterQuest>(NGType::Quest, true);
    quests->OnOpen();
    quests->SelectTab(questType - 2);
}

void QuestInfo::QuickGuildItemClick()
{
    NGUIManager::instance()->GetUI<InterGuild>(NGType::Guild, true)->OpenGuildQuest();
}

void QuestInfo::QuickEventItemClick(size_t n)
{
    if (eQuestState == QUESTSTATE_REWARD) {
        const Action take(this, [this] { ChangeEventReward({}); });
        const auto setOut = [this, take](int32_t) {
            ownCharacter()->SetCurrentBehaviour(Behaviour::Normal);
            Travel(false, rewardTarget, take);
        };
        // Without a person to visit, the reward is taken on the spot. Otherwise `take` is handed
        // to Travel after the choice of teleport or walk.
        return rewardTargetType == 0 ? take() : TravelTo(rewardTarget, {}, {this, setOut});
    }
    // A tap on a finished line, or an index out of range, falls back to the first unfinished task.
    const bool isLeft = n < clearCount.size() && isCounted(clearCount[n]) && !clearCount[n].isDone();
    const QClearCount* const task = isLeft ? &clearCount[n] : NextTask();
    if (!task) return;
    if (task->isHunt() && GoesByItself(task->_target))
        GoHunting(task->_target, {}, [quest = Ref(this), at = static_cast<size_t>(task - clearCount.data())] {
            return !quest || at >= quest->clearCount.size() || quest->clearCount[at].isDone();
        });
    else
        LeadTo(static_cast<eQUESTTRIGGER>(task->_type), task->_target);
}

void QuestInfo::QuickDungeonItemClick() const
{
    constexpr int32_t teamArena = 902;
    constexpr uint32_t goThere = 635;
    if (GameData::Inst()->isInDungeon()) return InterDungeonList::ExitDungeonMessageBox();
    MessageOffer::Ask(StringMng::Format(TableHelper::GetString(goThere), szZoneName), [zone = nZoneID] {
        const auto own = EntityMgr::instance()->_MyChar;
        if (!own) return;
        if (zone == teamArena)
            ArenaManager::instance()->ReEnterArena();
        else
            own->ChangeZone(zone, {});
    });
}
