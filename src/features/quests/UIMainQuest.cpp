/*
 * Shows one chapter of the main quests at a time. Opening() picks the chapter and UpdateData()
 * rebuilds the picture, the zone list, the progress path and the rewards from nCurrentGroupID; the
 * arrows change that number and rebuild in the same way. The rows come from questsOf(), whose
 * story order lets the code recognize a new zone by comparing neighbouring rows. ZoneClearNotify()
 * is static and needs no open tab: it announces a completed zone, waits for a calm moment and
 * opens the result window.
 */
#include "features/quests/UIMainQuest.h"

#include "assets/ResourceManager.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/InterQuestAZMessage.h"
#include "features/quests/InterQuestResult.h"
#include "features/quests/QuestManager.h"
#include "player/GameData.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/Story.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Interruptions.h"
#include "ui/UICommon.h"
#include "ui/UIReposition.h"
#include "ui/Windows.h"

namespace
{
using enum eQUESTTYPE;

std::vector<const _TABLE_Quest*> questsOf(int32_t chapter, eQUESTTYPE type)
{
    TableManager* const tables = TableManager::instance();
    auto quests = tables->Query("dwMainQuestGroup = {0} and dwQuestType = {1}", tables->mTableQuest, chapter, +type);
    // Only epic quests are put in story order. UpdateData() and progressItemSet() rely on it to
    // meet the quests of a zone one after another.
    if (type == QUESTTYPE_EPIC) Story(*tables).sort(quests);
    return quests;
}
} // namespace

void UIMainQuest::created()
{
    uiReposition = uiTable->object()->add<UIReposition>();
    TableManager* const tables = TableManager::instance();
    const auto step = GameData::Inst()->dwServiceStep;
    // The number of rows also serves as the highest chapter id, so the chapters must be numbered
    // from 1 without gaps.
    nMaxGroupCount = static_cast<int32_t>(tables->Query("dwServiceStep <= {0}", tables->mTableOpenZone, step).size());
}

void UIMainQuest::Opening()
{
    SelectCurrentGroup();
    UpdateData();
}

// ---- Chapter

void UIMainQuest::SelectCurrentGroup()
{
    const auto quests = QuestManager::instance();
    // The request is cleared as it is read, so it applies to one opening only. If the quest is not
    // in the table, the chapter stays as it was.
    if (std::exchange(openCurrentClearQuest, false)) {
        const _TABLE_Quest* const row = TableManager::instance()->mTableQuest.Find(quests->_currentClearQuestID);
        if (row) nCurrentGroupID = row->dwMainQuestGroup;
    } else if (quests->_mainQeust) {
        nCurrentGroupID = quests->_mainQeust->dwMainQuestGroup;
        // The player may have followed a badge for a reward of another chapter.
        const auto isDue = [&quests](const _TABLE_Quest* reward) {
            // A reward quest without a record is not due.
            const auto record = quests->_clearQeust.find(reward->dwID);
            return record != quests->_clearQeust.end() && record->second.eQuestState == eQUESTSTATE::QUESTSTATE_REWARD;
        };
        // There is no early exit, so the highest chapter with a due reward wins: rewards due in 2
        // and 4 open chapter 4, even if the current quest is in chapter 5.
        for (int32_t chapter = 1; chapter <= nMaxGroupCount; ++chapter)
            if (std::ranges::any_of(questsOf(chapter, QUESTTYPE_MAIN_REWARD), isDue)) nCurrentGroupID = chapter;
    }
}

void UIMainQuest::OnLeft()
{
    if (nCurrentGroupID <= 1) return;
    --nCurrentGroupID;
    UpdateData();
}

void UIMainQuest::OnRight()
{
    if (nCurrentGroupID >= nMaxGroupCount) return;
    ++nCurrentGroupID;
    UpdateData();
}

void UIMainQuest::UpdateData()
{
    UICommon::Show(btnLeft, nCurrentGroupID > 1);
    UICommon::Show(btnRight, nCurrentGroupID < nMaxGroupCount);
    const _TABLE_OPENZONE* const chapter = TableManager::instance()->mTableOpenZone.Find(nCurrentGroupID);
    const std::string picture = chapter ? chapter->szui_map_img : "";
    // A missing chapter row and an empty picture name are treated alike: the image is hidden and
    // its picture released.
    bgImage->object()->setActive(!picture.empty());
    bgImage->setPicture(picture.empty() ? nullptr : ResourceManager::instance()->Load<Picture>(picture));

    for (const auto& item : _ItemList) UICommon::HideDestroy(item->object());
    _ItemList.clear();
    const auto& own = QuestManager::instance()->_mainQeust;
    for (const _TABLE_Quest* row : questsOf(nCurrentGroupID, QUESTTYPE_EPIC)) {
        labelTitle->setText(row->MainGroupTitle());
        if (row->dwZoneCheck == 0) continue; // the last quest of a zone represents the zone
        // Comparing with the last item is enough because the rows of a zone are adjacent. Zones 1,
        // 1, 2 with checks 0, 1, 1 give two items, the first made from the second row.
        if (!_ItemList.empty() && _ItemList.back()->qData->dwZoneQuestGroup == row->dwZoneQuestGroup) continue;
        const auto& item = _ItemList.emplace_back(Item.copy(uiTable->object()));
        item->SetData(+QUESTTYPE_EPIC, row);
        const bool isHere =
            own && own->dwMainQuestGroup == row->dwMainQuestGroup && own->dwZoneQuestGroup == row->dwZoneQuestGroup;
        // Has to follow SetData(), which switches the toggle off. No notice is needed, as
        // ItemOnClick() runs once for the whole list after the loop.
        item->toggle->setWithoutNotice(isHere);
        item->toggle->onChange.add(this, &UIMainQuest::ItemOnClick);
    }
    ItemOnClick();
    progressItemSet();
    rewardItemSet();
}

void UIMainQuest::ItemOnClick()
{
    // Goes through all items instead of the clicked one, so UpdateData() can also call it to apply
    // the initial toggle states.
    for (const auto& item : _ItemList) item->subTable->object()->setActive(item->toggle->value());
    uiReposition->bDirty = true;
}

/// Shows the zones of the chapter as points on the progress path, at most ten.
void UIMainQuest::progressItemSet()
{
    if (!QuestManager::instance()->_mainQeust) return;
    size_t count = 0;
    for (int32_t zone = 0; const _TABLE_Quest* row : questsOf(nCurrentGroupID, QUESTTYPE_EPIC)) {
        if (count == progressItem.size()) break;
        // The exchange stores the zone of this row and returns that of the row before, so a point
        // is added only where the zone changes: 1, 1, 2, 2, 3 gives three points.
        if (std::exchange(zone, row->dwZoneQuestGroup) != row->dwZoneQuestGroup) progressItem[count++]->SetData(*row);
    }
    for (size_t i = 0; i < progressItem.size(); ++i) progressItem[i]->object()->setActive(i < count);
    // Three points need two lines. Adding to i rather than subtracting from the unsigned count
    // keeps a count of 0 from wrapping around.
    for (size_t i = 0; i < line.size(); ++i) line[i]->setActive(i + 1 < count);
    if (const auto way = progressItem[0]->object()->getAbove<Table>()) way->repositionLater();
}

void UIMainQuest::rewardItemSet()
{
    const auto rewards = questsOf(nCurrentGroupID, QUESTTYPE_MAIN_REWARD);
    const size_t count = std::min(rewards.size(), rewarditem.size());
    int32_t done = 0, most = 0;
    for (size_t i = 0; i < rewarditem.size(); ++i) {
        rewarditem[i]->object()->setActive(i < count);
        if (i >= count) continue;
        // The callback writes to a local variable, so it must not be called after this method has
        // returned. If both rewards report a value, the later one stays.
        rewarditem[i]->SetData(*rewards[i], [&done](int32_t shown) { done = shown; });
        // The last shown reward sets the full length of the bar: 12 done of 30 fills 0.4 of it.
        most = rewards[i]->QuestMission[0]._dwClearCount;
    }
    sliderReward->object()->setActive(most > 0);
    if (most < 1) return;
    sliderReward->setValue(static_cast<float>(done) / static_cast<float>(most));

    // A second pass, because the scale is known only after all rewards have been read.
    const auto bar = sliderReward->object()->get<Widget>();
    for (size_t i = 0; i < count; ++i) rewarditem[i]->PlaceOn(bar, most);
}

// ---- Completed zone

Task UIMainQuest::ZoneClearNotify()
{
    constexpr uint32_t zoneIsDone = 709;
    std::string name;
    const int32_t id = QuestManager::instance()->_currentClearQuestID;
    // The last matching quest in story order names the zone. If the reward quest is not in the
    // table, the name stays empty.
    if (const _TABLE_Quest* const reward = TableManager::instance()->mTableQuest.Find(id))
        for (const _TABLE_Quest* quest : questsOf(reward->dwMainQuestGroup, QUESTTYPE_EPIC))
            if (quest->dwZoneQuestGroup == reward->dwZoneQuestGroup) name = quest->ZoneQuestTitle();
    InterQuestAZMessage::Set(TableHelper::GetString(zoneIsDone), name, 2, {});
    // Waits until the gate allows an interruption and the message above is gone, so that the
    // result window does not open over it.
    Task calm = Calm([gate = InterruptionGate{PlayerActivity::Errand}] {
        return gate() && !NGUIManager::instance()->IsLoadedActive(NGType::QuestAZMessage);
    });
    co_await calm;
    OpenResultWindow();
}

void UIMainQuest::OpenResultWindow() { window<InterQuestResult>(NGType::QuestResult)->OnOpen(); }
