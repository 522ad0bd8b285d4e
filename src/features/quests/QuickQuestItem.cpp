/*
 * Shows one quest in the tracker and starts it when tapped. The texts, the count and the
 * completion mark follow the quest's state, while the highlight follows the character's current
 * behaviour, so setQuickItem() has to run again after either changes. A tap passes the checks in
 * OnClick(), then LeaveFor() calls Play(), which chooses the action by quest type. Rows of the
 * event quest show one part of it each and remember its number for the tap.
 */
#include "features/quests/QuickQuestItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Table.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/Tweener.h"
#include "features/quests/Journey.h"
#include "features/quests/MaySetOut.h"
#include "features/quests/QuestManager.h"
#include "features/quests/TutorialManager.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/TempMessage.h"
#include "world/EntityMgr.h"

LAYOUT_COMPILED_HERE(QuickQuestItem)

namespace
{
PART("UI/Parts/QuickQuestItem.json", QuickQuestItem)

using enum eQUESTSTATE;
using enum eQUESTTYPE;
using Behaviour = EntityMyself::CurrentBehaviour;

constexpr uint32_t noMore = 870;

// The behaviour must fit the quest's type: during weekly play, a main quest does not count as
// played. Types without a behaviour of their own give false.
bool isPlayed(const QuestInfo& quest, const EntityMyself& own)
{
    const Behaviour now = own._currentBehaviour();
    return (quest.isType(QUESTTYPE_EPIC) && now == Behaviour::MainQuest) ||
           (quest.isSub() && now == Behaviour::SubQuest) ||
           (quest.isType(QUESTTYPE_WEEKLY) && now == Behaviour::WeeklyQuest);
}

/// Returns the quest's task, or a hint to tap the quest.
std::string whatWaits(const QuestInfo& quest)
{
    constexpr uint32_t touchToStart = 403;
    if (quest.eQuestState == QUESTSTATE_NONE) return TableHelper::GetString(touchToStart);
    // A fulfilled quest that does not go on alone would wait forever without a tap, so the hint
    // replaces its task.
    const bool stays = quest.eQuestState == QUESTSTATE_REWARD && !goesOnAlone(quest);
    return stays ? Localization::text("TouchToGoOn") : quest.szComment;
}

/// Whether the next target is in the current zone.
bool goesOnHere(const QuestInfo& quest)
{
    const int32_t target = quest.GetQuestTarget();
    // A target of 0 means that there is no place to look up, and counts as not here.
    return target != 0 && EntityMgr::instance()->GetQuestPosition(target).nZone == GameData::Inst()->curZoneID;
}
} // namespace

void QuickQuestItem::SetData(const Held<QuestInfo>& data)
{
    labelTitle->setText(data ? data->szTitleName : "");
    labelBrief->setText(data ? data->szComment : "");
    if (!data) return;
    questdata = data;
    // Entries for running dungeons have no count. Returning here keeps CountTextUpdate() from
    // showing the label again.
    if (data->isType(QUESTTYPE_DUNGEON)) return labelCount->object()->setActive(false);
    CountTextUpdate(data->eQuestState);
    // isPlayed() knows no behaviour for these two types, so they have no highlight to update.
    if (!data->isType(QUESTTYPE_DAILY) && !data->isType(QUESTTYPE_MUNPA)) setQuickItem();
}

// ---- Progress

void QuickQuestItem::ShowCount(bool counts, bool isDone)
{
    labelCount->object()->setActive(counts);
    // If the mark stays as it is, the row keeps its height, and the table need not be laid out
    // again for each new count.
    if (objComplete->isOn() == isDone) return;
    objComplete->setActive(isDone);
    if (const auto rows = object()->getAbove<Table>()) rows->repositionLater(); // the mark enlarges the row
}

void QuickQuestItem::CountTextUpdate(eQUESTSTATE state)
{
    if (state != QUESTSTATE_NONE && state != QUESTSTATE_REGIST && state != QUESTSTATE_REWARD) return;
    // The reward state alone does not set the mark: the quest must also report itself as
    // fulfilled. Without a quest, the state decides.
    ShowCount(state == QUESTSTATE_REGIST, state == QUESTSTATE_REWARD && (!questdata || questdata->IsFulfilled()));
    if (state == QUESTSTATE_REGIST && questdata) labelCount->setText(questdata->GetCurrentCountLabel());
}

void QuickQuestItem::setQuickItem()
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (!questdata || !own || !own->info) return;
    const bool playing = isPlayed(*questdata, *own), isMain = questdata->isType(QUESTTYPE_EPIC);
    // Only a main quest that is not being played can show a hint; other quests keep their task as
    // text.
    labelBrief->setText(isMain && !playing ? whatWaits(*questdata) : questdata->szComment);
    if (selectFx) selectFx->setActive(playing);
    // Comes last, because it replaces the text and switches off the highlight set above if the
    // quest is out of reach.
    if (isMain) LevelCheck(own->info->nLevel);
}

void QuickQuestItem::LevelCheck(int32_t level)
{
    constexpr uint32_t fromLevel = 448;
    const bool isTooYoung = level < questdata->dwQuestLevel;
    // A level that is too low takes precedence over the end of the story. At level 29, a quest of
    // level 30 shows the required level; from level 30 on, the end of the story can show instead.
    const bool isOver = !isTooYoung && QuestManager::instance()->_mainQeustEndComplete;
    // OnClick() reads this flag to answer a tap with an explanation instead of starting the quest.
    bLimitQuest = isTooYoung || isOver;
    if (!bLimitQuest) return;
    if (selectFx) selectFx->setActive(false);
    labelBrief->setText(isOver ? TableHelper::GetString(noMore)
                               : StringMng::Format(TableHelper::GetString(fromLevel), questdata->dwQuestLevel));
    if (!isOver) return;
    labelTitle->setText("");
    labelCount->setText("");
    objComplete->setActive(false);
}

void QuickQuestItem::selectFxActive(bool _active)
{
    if (!selectFx) return;
    selectFx->setActive(_active);
    if (_active)
        Tweener::replay(selectFx);
    else
        setQuickItem(); // the text may now ask for a tap
}

// ---- Event quest

void QuickQuestItem::SetEventTitle()
{
    const auto& event = QuestManager::instance()->_eventQeust;
    if (event) questdata = event;
    labelTitle->setText(event ? event->szTitleName : "");
}

void QuickQuestItem::SetEventData(size_t n)
{
    // Play() passes this number on, so that a tap acts on the part shown in this row.
    part_ = n;
    const auto& event = QuestManager::instance()->_eventQeust;
    // Parts count from 0: with three comments, 2 is the last valid number, and 3 leaves the title
    // empty.
    const bool hasText = event && n < event->szEventComment.size();
    labelTitle->setText(hasText ? event->szEventComment[n] : "");
    if (!event) return labelBrief->setText("");
    questdata = event;
    CountEventTextUpdate(n);
}

// Looks at one part rather than at the state of the whole quest, so one row can have its mark
// while the next still counts. Needs questdata, which SetEventData() sets first.
void QuickQuestItem::CountEventTextUpdate(size_t n)
{
    const bool isDone = questdata->GetComplete(n);
    ShowCount(!isDone, isDone);
    if (!isDone) labelCount->setText(questdata->GetCurrentCountLabel(n));
}

// ---- Taps

void QuickQuestItem::OnClick()
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (own && own->_bIsDead) return;
    constexpr int32_t whyNot = 2600, atOnce = 2;
    // bLimitQuest is also set for a level that is too low, so the end of the story has to be
    // checked before the general case below.
    if (bLimitQuest && QuestManager::instance()->_mainQeustEndComplete)
        return TempMessage::AddMessage(TableHelper::GetString(noMore));
    if (bLimitQuest) return TutorialManager::CheckTutorialButtonClick(whyNot, atOnce, nullptr);
    if (!questdata) return;

    const auto type = static_cast<eQUESTTYPE>(questdata->QuestType);
    const bool asksItself = type == QUESTTYPE_EVENT; // asks about travelling itself, or opens a window
    const bool isForDungeons = type == QUESTTYPE_ITEM || type == QUESTTYPE_DAILY || type == QUESTTYPE_MUNPA;
    TouchArea::takeDoubleTapAsOne();
    // Decides whether the player can stay in the current zone. A main quest with its target in
    // zone 12 does not begin here if the player is in zone 40, unless it is a quest for the player
    // to do.
    const bool beginsHere = asksItself || isForDungeons || questdata->IsForPlayer() || goesOnHere(*questdata);
    const bool leavesAlready = type == QUESTTYPE_EPIC && own && isPlayed(*questdata, *own);
    // In a dungeon, a tap on a main quest that is already being played would only take the
    // character out, so it has no effect.
    if (!beginsHere && GameData::Inst()->isInDungeon() && leavesAlready) return;
    // Play() is a callback because the player may have to leave a dungeon first.
    LeaveFor(beginsHere ? Begins::Here : Begins::InTheField, {this, &QuickQuestItem::Play});
}

void QuickQuestItem::Play()
{
    if (!questdata) return; // the quest may have ended while the player left a dungeon
    switch (static_cast<eQUESTTYPE>(questdata->QuestType)) {
    case QUESTTYPE_EPIC: return questdata->QuickItemClick1(_CallbackOnClick);
    case QUESTTYPE_ITEM:
    case QUESTTYPE_SECONDARY_MISSION: return questdata->QuickSubItemClick(_CallbackOnClick);
    case QUESTTYPE_DAILY: return QuestInfo::QuickItemClick2(questdata->QuestType);
    case QUESTTYPE_WEEKLY: return questdata->QuickWeeklyItemClick(_CallbackOnClick);
    case QUESTTYPE_MUNPA: return QuestInfo::QuickGuildItemClick();
    case QUESTTYPE_EVENT: return questdata->QuickEventItemClick(part_);
    case QUESTTYPE_DUNGEON: return questdata->QuickDungeonItemClick();
    default: return;
    }
}

void QuickQuestItem::subQuestStart()
{
    constexpr int32_t zoneOfItems = 2001, zoneOfMissions = 2003;
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own || !questdata || !questdata->isSub()) return;
    // The zone depends on the type: a quest from an item leads to 2001, other secondary quests to
    // 2003.
    const int32_t zone = questdata->isType(QUESTTYPE_ITEM) ? zoneOfItems : zoneOfMissions;
    const auto play = [own] { own->SetCurrentBehaviour(Behaviour::SubQuest); };
    if (GameData::Inst()->curZoneID == zone)
        play();
    else
        own->ChangeZone(zone, {own, play});
}
