/*
 * Keeps the on-screen quest list in step with the QuestManager. Each Update method reads one kind
 * of quest, shows or hides its items and hints, and requests a new layout through Reposition. When
 * the table has been laid out, a handler from created adjusts the touch area, the scroll position
 * and the arrows. Dungeon items are copied from a template and tracked in _dicDungeonItem, while
 * the other items are fixed fields that are only switched on and off.
 */
#include "features/quests/UIQuickQuest.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/TouchArea.h"
#include "features/guild/InterGuild.h"
#include "features/quests/InterQuest.h"
#include "features/quests/QuestManager.h"
#include "features/quests/TutorialManager.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
using enum eQUESTSTATE;
using enum eQUESTCOUNT;

// Returns 0 while the user data is not loaded, which is the same as no quests left.
int32_t questsLeft(eQUESTCOUNT kind)
{
    const auto& user = GameData::Inst()->_UserData;
    return user ? user->nQuestCount[+kind] : 0;
}

// Completed quests count as accepted too. A missing quest does not.
bool isAccepted(const Held<QuestInfo>& quest) { return quest && quest->eQuestState != QUESTSTATE_NONE; }

/// Shows a quest, or hides the item if there is none.
void show(const Ref<QuickQuestItem>& item, const Held<QuestInfo>& quest)
{
    item->object()->setActive(quest != nullptr);
    if (quest) item->SetData(quest);
}

/// Shows in each item the quest with the same index, if the quest is accepted and `isOpen` is true. Otherwise, hides the item.
/// Returns the number of shown quests.
template <size_t count>
size_t showAccepted(const std::array<Ref<QuickQuestItem>, count>& items, const QuestMap& quests, bool isOpen)
{
    const auto all = quests.All();
    size_t shown = 0;
    for (size_t i = 0; i < count; ++i) {
        // The index is checked before the access, because there may be fewer quests than items.
        // Quests beyond the last item are not shown.
        const bool shows = isOpen && i < all.size() && isAccepted(all[i]);
        show(items[i], shows ? all[i] : nullptr);
        shown += shows;
    }
    return shown;
}

void showHint(const Ref<GameObject>& hint, const Ref<Label>& label, uint32_t text, int32_t left, bool shows)
{
    hint->setActive(shows);
    if (shows) label->setText(StringMng::Format(TableHelper::GetString(text), left));
}
} // namespace

void UIQuickQuest::created()
{
    UICommon::Show(dungeonItem, false);
    selectFx->setActive(false);
    TouchArea::on(draggable->object())->setEnabled(false);   // touches outside the items reach the world
    const auto amongRows = TouchArea::on(uiTable->object()); // touches between the items do not
    for (const auto& item : {mainQuestItem, subQuestItem, weeklyQuestItem}) {
        item->_CallbackOnClick = {this, &UIQuickQuest::OnClickQuestItem};
        // Each item gets its own copy of the mark, hidden until the item's quest is chosen.
        item->selectFx = selectFx.copy(item->object());
        NGUIManager::SetNguiFx(item->selectFx);
        item->selectFx->setActive(false);
    }
    uiTable->onReposition.add({this, [this, amongRows] {
                                   const auto rows = widgetBounds(uiTable->object(), uiTable->object());
                                   // There are no bounds when the table has no visible rows. The
                                   // touch area is then switched off, so that it does not hold
                                   // back touches meant for the world.
                                   amongRows->setEnabled(rows.has_value());
                                   if (rows) amongRows->setRect(*rows);
                                   draggable->updatePosition(); // the list may now be shorter than its scroll position
                                   IndicatorCalc();
                               }});
}

void UIQuickQuest::Opening() { startTask(RefreshData()); }

Task UIQuickQuest::RefreshData()
{
    // The refresh waits for the end of the frame. It only renews the data of accepted quests and
    // leaves it to the Update methods to decide which items are shown.
    co_await EndOfFrame();
    const auto quests = QuestManager::instance();
    const auto refresh = [](const auto& items, const QuestMap& quests) {
        const auto all = quests.All();
        for (size_t i = 0; i < std::min(items.size(), all.size()); ++i)
            if (isAccepted(all[i])) items[i]->SetData(all[i]);
    };
    refresh(dailyQuestItem, quests->_dailyQeust);
    refresh(guildQuestItem, quests->_guildQeust);
    if (isAccepted(quests->_weeklyQeust)) weeklyQuestItem->SetData(quests->_weeklyQeust);
}

// ---- Running dungeons that the player can join

void UIQuickQuest::UpdateDungeonItem()
{
    const QuestMap& quests = QuestManager::instance()->_dungeonEnter;
    // The loop runs over a copy of the map, because deleteDungeonItem erases entries from the
    // original.
    for (const auto& [id, item] : std::map(_dicDungeonItem))
        if (!quests.Find(id)) deleteDungeonItem(id); // removed while the player was offline
    for (const auto& quest : quests.All()) {
        // The lookup adds an empty entry for a new quest, which is then filled with a copy of the
        // template. Known quests keep their item and only get new data.
        auto& item = _dicDungeonItem[quest->QuestID];
        if (!item) {
            item = dungeonItem.copy(uiTable->object());
            item->object()->name = StringMng::Format("0_dungeon_{0}", quest->QuestID);
        }
        item->SetData(quest);
    }
    UpdateDungeonItemEnable();
}

void UIQuickQuest::UpdateDungeonItemEnable()
{
    // Inside a dungeon the items are hidden but kept, so they can return when the player is back
    // in the field.
    const bool inField = !GameData::Inst()->isInDungeon();
    for (const auto& [id, item] : _dicDungeonItem) item->object()->setActive(inField);
    Reposition();
}

void UIQuickQuest::deleteDungeonItem(int32_t questid)
{
    const auto found = _dicDungeonItem.find(questid);
    if (found == _dicDungeonItem.end()) return;
    // The object is reached through the map entry, so it must be removed before the entry is
    // erased.
    UICommon::HideDestroy(found->second->object());
    _dicDungeonItem.erase(found);
    Reposition();
}

// ---- Other quests

void UIQuickQuest::UpdateMainItem()
{
    const auto quests = QuestManager::instance();
    show(mainQuestItem, quests->_mainQeust);
    // This must follow show, which makes the item visible whenever there is a main quest.
    if (quests->_mainQeustEndComplete) mainQuestItem->object()->setActive(false);
    Reposition();
    if (quests->_mainQeust) TutorialManager::CheckTutorialMainQuest();
}

void UIQuickQuest::UpdateSubItem()
{
    constexpr int32_t leastLevel = 30;
    constexpr uint32_t scrollsLeft = 445, moreScrolls = 507;
    const auto own = EntityMgr::instance()->_MyChar;
    const bool isOpen = own && own->info && own->info->nLevel >= leastLevel;
    // Below the required level the quest is treated as missing, which hides the item and, through
    // isOpen, the hint.
    const auto quest = isOpen ? QuestManager::instance()->_subQeust : nullptr;
    const int32_t left = questsLeft(QUESTCOUNT_ITEM);
    show(subQuestItem, quest);
    // The hint appears only without a current quest. With 2 left it shows the first text with the
    // number 2. With none left it shows the second text, but only if the reset counter is 0 too;
    // otherwise there is no hint.
    showHint(subQuestItemInfo, subQuestInfoTitle, left > 0 ? scrollsLeft : moreScrolls, left,
             isOpen && !quest && (left > 0 || questsLeft(QUESTCOUNT_ITEM_RESET) == 0));
    Reposition();
}

void UIQuickQuest::UpdateDailyItem()
{
    constexpr uint32_t questsWait = 502;
    const bool isOpen = GameData::CheckContentLimit(InterQuest::DailyContent);
    const size_t shown = showAccepted(dailyQuestItem, QuestManager::instance()->_dailyQeust, isOpen);
    const int32_t left = questsLeft(QUESTCOUNT_DAILY);
    // One visible daily quest is enough to suppress the hint. It also needs a quest left for
    // today.
    showHint(dailyQuestItemInfo, dailyQuestInfoTitle, questsWait, left, isOpen && shown == 0 && left > 0);
    Reposition();
}

void UIQuickQuest::UpdateWeeklyItem()
{
    constexpr uint32_t questsWait = 503;
    const bool isOpen = GameData::CheckContentLimit(InterQuest::WeeklyContent);
    const auto quest = isOpen ? QuestManager::instance()->_weeklyQeust : nullptr;
    const int32_t left = questsLeft(QUESTCOUNT_WEEKLY);
    show(weeklyQuestItem, isAccepted(quest) ? quest : nullptr);
    // The hint needs a weekly quest that exists but is not accepted yet. While the content is
    // locked, quest is null, so both the item and the hint are hidden.
    showHint(weeklyQuestItemInfo, weeklyQuestInfoTitle, questsWait, left, quest && !isAccepted(quest) && left > 0);
    Reposition();
}

void UIQuickQuest::UpdateGuildItem()
{
    const auto& user = GameData::Inst()->_UserData;
    // A guild id of 0 means that the player has no guild, and then all guild items are hidden.
    showAccepted(guildQuestItem, QuestManager::instance()->_guildQeust, user && user->MunpaData.dwMunpaID != 0);
    Reposition();
}

void UIQuickQuest::ClearGuildItem()
{
    for (const auto& item : guildQuestItem) item->object()->setActive(false);
    Reposition();
}

void UIQuickQuest::UpdateEventItem()
{
    const auto& quest = QuestManager::instance()->_eventQeust;
    // Unlike the daily and guild quests, a completed event quest disappears from the list.
    const bool shows = isAccepted(quest) && quest->eQuestState != QUESTSTATE_COMPLETE;
    eventQuestTitle->object()->setActive(shows);
    if (shows) eventQuestTitle->SetEventTitle();
    for (size_t i = 0; i < eventQuestSubItem.size(); ++i) {
        // Each sub-item stands for the condition with the same index. Conditions with no positive
        // type are unused, and their items are hidden.
        const bool asks = shows && i < quest->clearCount.size() && quest->clearCount[i]._type > 0;
        eventQuestSubItem[i]->object()->setActive(asks);
        if (asks) eventQuestSubItem[i]->SetEventData(i);
    }
    Reposition();
}

void UIQuickQuest::UpdateQuickQuest()
{
    UpdateDungeonItem();
    UpdateMainItem();
    UpdateSubItem();
    UpdateDailyItem();
    UpdateWeeklyItem();
    UpdateGuildItem();
    UpdateEventItem();
}

void UIQuickQuest::Clear()
{
    // Again a copy, since each call erases from the map. The dungeon items are destroyed here, and
    // the loop below handles the remaining rows.
    for (const auto& [id, item] : std::map(_dicDungeonItem)) deleteDungeonItem(id);
    for (const auto& row : uiTable->object()->children()) {
        row->setActive(false);
        // Rows without a QuickQuestItem are only hidden, since they hold no quest.
        if (const auto item = row->get<QuickQuestItem>()) item->questdata = nullptr;
    }
}

// ---- List

void UIQuickQuest::Reposition() { uiTable->repositionLater(); }

void UIQuickQuest::updated()
{
    const float place = draggable->object()->position().y;
    // The exchange stores the new position and returns the old one, so the arrows are computed
    // only in frames in which the list has moved.
    if (std::exchange(fViewPos, place) != place) IndicatorCalc();
}

void UIQuickQuest::IndicatorCalc()
{
    const Rect view = draggable->panel()->clipRect(), rows = draggable->bounds();
    // The margin of 1 keeps the arrows from reacting to tiny differences: rows that end at 200.5
    // in a view that ends at 200 show no arrow.
    indicatorUP->setActive(rows.y1 > view.y1 + 1);
    indicatorDOWN->setActive(rows.y0 < view.y0 - 1);
}

// ---- Taps

void UIQuickQuest::OnClickQuestItem()
{
    // Every item checks its own mark, so the previously chosen one loses it when another is
    // tapped.
    for (const auto& item : {mainQuestItem, subQuestItem, weeklyQuestItem}) item->setQuickItem();
}

void UIQuickQuest::OnClickDailyQuestInfo() { QuestInfo::QuickItemClick2(+eQUESTTYPE::QUESTTYPE_DAILY); }
void UIQuickQuest::OnClickWeeklyQuestInfo() { QuestInfo::QuickItemClick2(+eQUESTTYPE::QUESTTYPE_WEEKLY); }
void UIQuickQuest::OnClickguildQuestInfo() { QuestInfo::QuickGuildItemClick(); }
void UIQuickQuest::OnClickSubQuestInfo()
{
    NGUIManager::instance()->GetUI<InterQuest>(NGType::Quest, true)->OpenSubTab();
}

void UIQuickQuest::OnClickEventCheck() { eventQuestTitle->OnClick(); }
