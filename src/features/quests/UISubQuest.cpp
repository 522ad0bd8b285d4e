/*
 * Lists the player's quest scrolls, sends the chosen ones to the server one at a time and shows
 * the resulting quest. A tap on a row reaches UISubQuest through funcselect, which changes the
 * selection and redraws the number and dimming of each row. The start buttons turn the selection
 * into _SequenceItem, a queue of item serials. QuestStart checks the front entry against the daily
 * limit, AskToReplace gets the player's consent, and QuestRun removes the entry and sends it;
 * CheckSequence goes on with the next one. InvenSubQuestRun starts a given scroll without the list
 * and drops the queue.
 */
#include "features/quests/UISubQuest.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/quests/InterSubQuestMsg01.h"
#include "features/quests/QuestManager.h"
#include "features/quests/UIQuestDetails.h"
#include "net/protocol/packets/Quests.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

LAYOUT_COMPILED_HERE(UISubQuest)

namespace
{
PART("UI/Parts/UISubQuestItem.json", UISubQuestItem)
PART("UI/Parts/UISubQuestInfo.json", UISubQuestInfo)
PART("UI/Parts/UISubQuest.json", UISubQuest)

using enum eQUESTCOUNT;

std::string levelText(uint32_t level) { return StringMng::Format(text(717), level); }

/// Whether the scroll counts towards the daily limit.
bool countsToday(const _ITEM_DATA& scroll) { return scroll.nItemID < 3401 || scroll.nItemID > 3419; }
// Item IDs 3401 to 3419, both ends included, are exempt from the limit. With no quests left,
// scroll 3400 is used up, but scroll 3401 can still be started.
bool isUsedUp(const _ITEM_DATA& scroll)
{
    return countsToday(scroll) && UIQuestDetails::QuestsLeft(QUESTCOUNT_ITEM) == 0;
}

// Zone 2001 accepts only kind 1 and zone 2003 only kind 3; other zones accept every kind. Kind 0,
// which a scroll without a table row has, fits neither of the two.
bool fitsZone(int32_t kind)
{
    const int32_t zone = GameData::Inst()->curZoneID;
    return (zone != 2001 || kind == 1) && (zone != 2003 || kind == 3);
}

bool isInQuestDungeon() { return GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_QUEST_DUNGEON; }

void askToLeave()
{
    constexpr uint32_t goOnOutside = 393;
    MessageBox::Ask(text(goOnOutside), [] {
        // Looked up when the player answers, because the character may have gone while the
        // question was open.
        if (const auto own = EntityMgr::instance()->_MyChar) own->ExitDungeon({});
    });
}

void tellNoneIsLeft()
{
    constexpr uint32_t noneLeft = 94;
    MessageBox::Set(text(noneLeft));
}

void playSubQuest()
{
    if (const auto quest = QuestManager::instance()->_subQeust) quest->ItemQuestPlay();
}
} // namespace

// ---- Scroll

int32_t UISubQuestItem::Kind() const { return tblItem ? static_cast<int32_t>(tblItem->dwgender) : 0; }

// Must run before Kind() and SetBlockItem(), which depend on the table row found here. For an item
// without a table row, only the count and the cleared selection mark are set, and SetBlockItem()
// then blocks the scroll.
void UISubQuestItem::SetQuestItemIcon(const Held<_ITEM_DATA>& item)
{
    itemData = item;
    tblItem = TableManager::instance()->mTableItem.Find(item->nItemID);
    SetSelectLabel(0);
    labelCount->setText(StringMng::Format("× {0:N0}", item->nCount));
    // Stands before the early return so that the grade is also hidden for an item without a table
    // row.
    spriteGrade->object()->setActive(tblItem && tblItem->dwGrade != 0);
    if (!tblItem) return;
    AtlasLink::UISprite(spriteIcon, tblItem->dwIcon_index);
    labelName->setText(tblItem->ItemName());
    labelLevel->setText(levelText(tblItem->dwReqgrade));
    spriteGrade->setSpriteName(IconSlot::ItemGradeSpriteName[tblItem->dwGrade]);
}

void UISubQuestItem::SetBlockItem(int32_t chosenKind)
{
    const auto level = user().nPoint[+ePOINT::LEVEL];
    // One reason is enough to block: no table row, a kind other than the chosen one, a zone that
    // does not accept the kind, or too low a level. A chosenKind of 0 switches the kind test off.
    // If the first selected scroll has kind 3, a row of kind 1 is blocked even when zone and level
    // fit.
    isBlock = !tblItem || (chosenKind != 0 && Kind() != chosenKind) || !fitsZone(Kind()) ||
              level < static_cast<int32_t>(tblItem->dwReqgrade);
    const Color shade = isBlock ? Color{0.5f, 0.5f, 0.5f} : Color{1, 1, 1};
    spriteIcon->setColor(shade);
    spriteGrade->setColor(shade);
    labelName->setColor(Theme::color(isBlock ? "ash" : "gold"));
    for (const auto& label : {labelLevel, labelCount}) label->setColor(Theme::color(isBlock ? "ash" : "paper"));
}

void UISubQuestItem::SetSelectLabel(int32_t number)
{
    // The check mark is also the row's memory of being selected: OnClickSelect() reads it back.
    goCheck->setActive(number != 0);
    labelSelectSeq->setText(std::to_string(number));
}

void UISubQuestItem::OnClickSelect()
{
    // Asks for the opposite of the state on show. The row does not change its own mark; the list
    // does so through SetSelectLabel(), so that the numbers of all rows stay consistent.
    if (!isBlock) funcselect(this, !goCheck->isOn());
}

// ---- Current quest

void UISubQuestInfo::SetData()
{
    // Levels from 1001 up are shown as question marks; 1000 is still shown as a number.
    constexpr int32_t unknownLevel = 1001;
    const auto quest = QuestManager::instance()->_subQeust;
    goContent->setActive(quest != nullptr);
    goNoMessage->setActive(!quest);
    if (!quest) return;
    labelContent->setText(quest->szComment);
    labelContentValue->setText(UIQuestDetails::CountOf(*quest));
    labelLevel->setText(quest->dwQuestLevel < unknownLevel ? levelText(quest->dwQuestLevel) : "???");

    // An index past the end yields a default reward, so a quest with a single reward does not read
    // beyond its list.
    const auto reward = [&](size_t i) { return i < quest->listReward.size() ? quest->listReward[i] : QRewardCount{}; };
    for (size_t i = 0; i < slotReward.size(); ++i) {
        slotReward[i]->object()->setActive(reward(i)._itemIndex != 0);
        slotReward[i]->SetItemIcon(reward(i)._itemIndex, 1, 0);
        labelRewardValue[i]->setText(reward(i)._value == 0 ? "" : UICommon::GetDigitNumber(reward(i)._value));
    }
    // The third reward has no value label of its own, so its value goes to the slot as the count.
    // Rewards after the third are not shown.
    slotAddReward->object()->setActive(reward(2)._itemIndex != 0);
    slotAddReward->SetItemIcon(reward(2)._itemIndex, reward(2)._value, 0);
}

// ---- List of scrolls

void UISubQuest::Opening()
{
    Analytics::LogEvent("quest_secondaryquest");
    SetData();
}

void UISubQuest::SetData()
{
    // Cleared before the rows are destroyed, because the selection refers to them. ShowSelection()
    // has to wait until the new rows exist, since it also sets their dimming.
    _selectItem.clear();
    UICommon::DestroyActiveChild(uiTable->object());
    const auto scrolls = GetItemData_ItemTypes(user(), eITEMTYPE::ITEMTYPE_QUESTSCROLL);
    goNoMessage->setActive(scrolls.empty());
    for (const auto& scroll : scrolls) {
        if (scroll->nCount == 0) continue;
        const auto row = questItem.copy(uiTable->object());
        row->SetQuestItemIcon(scroll);
        row->funcselect = {this, &UISubQuest::Select};
    }
    uiTable->repositionLater();
    ShowSelection();
    ResetButtonEnableCheck();
    ShowTodayCount();
    questInfo->SetData();
}

void UISubQuest::ShowTodayCount()
{
    constexpr int32_t scrollsOfADay = 10;
    // Counts down: after seven of ten quests the label reads 3/10. The 10 is only for display;
    // isUsedUp() relies on QuestsLeft() alone.
    labelTodayCount->setText(StringMng::Format("{0}/{1}", UIQuestDetails::QuestsLeft(QUESTCOUNT_ITEM), scrollsOfADay));
}

void UISubQuest::Select(const Ref<UISubQuestItem>& row, bool isSelected)
{
    // Erasing first keeps a row from being entered twice. If the first of three selected rows is
    // deselected, the other two move up from 2 and 3 to 1 and 2.
    std::erase(_selectItem, row);
    if (isSelected) _selectItem.push_back(row);
    ShowSelection();
}

void UISubQuest::ShowSelection()
{
    int32_t count = 0;
    // Counts copies, not rows: a single selected stack of three scrolls is enough to enable the
    // sequence button.
    for (const auto& row : _selectItem) count += row->itemData->nCount;
    UICommon::SetEnable(btnQuestStart, count > 0);
    UICommon::SetEnable(btnSequenceStart, count > 1);

    // The first selected scroll decides which kind can be added. Once the selection is empty, 0
    // lifts this restriction again.
    const int32_t kind = _selectItem.empty() ? 0 : _selectItem[0]->Kind();
    for (const auto& row : uiTable->object()->getAllBelow<UISubQuestItem>()) {
        const auto chosen = std::ranges::find(_selectItem, row);
        row->SetSelectLabel(chosen == _selectItem.end() ? 0 : static_cast<int32_t>(chosen - _selectItem.begin()) + 1);
        row->SetBlockItem(kind);
    }
}

// ---- Starting scrolls

void UISubQuest::OnQuestStart()
{
    Analytics::LogEvent("quest_secondary_start");
    if (_selectItem.empty()) return;
    // Takes one copy of the first selected scroll, even if more are selected, and replaces
    // whatever an earlier sequence left behind.
    _SequenceItem = {_selectItem[0]->itemData->nSerial};
    QuestStart();
}

void UISubQuest::OnSequenceStart()
{
    Analytics::LogEvent("quest_secondary_auto");
    _SequenceItem.clear();
    // Repeats the serial for each copy in the stack. Stacks A with two scrolls and B with one give
    // the queue A, A, B.
    for (const auto& row : _selectItem)
        _SequenceItem.insert(_SequenceItem.end(), static_cast<size_t>(row->itemData->nCount), row->itemData->nSerial);
    QuestStart();
}

void UISubQuest::CheckSequence()
{
    // Checks the whole queue, not just its front, so that one missing scroll does not hide later
    // ones that can still be started.
    std::erase_if(_SequenceItem, [](int32_t serial) { return !GetItemData(user(), serial); }); // sold meanwhile
    if (!_SequenceItem.empty())
        QuestStart();
    else if (isInQuestDungeon())
        askToLeave();
}

void UISubQuest::QuestStart()
{
    // Only looks at the front entry. It stays in the queue until QuestRun(), so nothing is lost
    // while the question of AskToReplace() is open.
    const auto scroll = _SequenceItem.empty() ? nullptr : GetItemData(user(), _SequenceItem[0]);
    if (!scroll) return;
    if (isUsedUp(*scroll)) return isInQuestDungeon() ? askToLeave() : tellNoneIsLeft();
    AskToReplace({this, &UISubQuest::QuestRun});
}

void UISubQuest::QuestRun()
{
    const auto scroll = _SequenceItem.empty() ? nullptr : GetItemData(user(), _SequenceItem[0]);
    // The scroll is looked up again because the inventory may have changed while the question was
    // open. The test for a pending request must come before the erase: Send_ReqQuestItem() would
    // ignore the call, and the entry would be gone without having been sent.
    if (!scroll || beginning_) return;
    _SequenceItem.erase(_SequenceItem.begin());
    Send_ReqQuestItem(scroll, {this, [this] {
                                   ResetButtonEnableCheck();
                                   if (baseNGUI->IsOpened()) baseNGUI->OnClose(false);
                                   playSubQuest();
                               }});
}

void UISubQuest::InvenSubQuestRun(const Held<_ITEM_DATA>& item, Action actionStarted)
{
    if (!item) return;
    if (isUsedUp(*item)) return tellNoneIsLeft();
    AskToReplace({this, [this, item, actionStarted] {
                      // Cleared inside the action, so an older sequence survives until the player
                      // has agreed to the replacement.
                      _SequenceItem.clear();
                      Send_ReqQuestItem(item, [actionStarted] {
                          actionStarted();
                          playSubQuest();
                      });
                  }});
}

void UISubQuest::AskToReplace(Action action)
{
    constexpr uint32_t giveUpTheOther = 495;
    if (QuestManager::instance()->hasSubQuest())
        MessageBox::Ask(text(giveUpTheOther), action);
    else
        action();
}

/// Asks the server to start the quest of a scroll, and runs `action` after success. Does nothing while an earlier request is
/// pending, because each request uses up a scroll.
void UISubQuest::Send_ReqQuestItem(const Held<_ITEM_DATA>& item, Action action)
{
    if (beginning_) return;
    const auto onReply = [action, mark = beginning_.begin()](const Held<_PACKET_RESPONSE_QUEST_ITEM>& reply) {
        // A code of 0 or less is a failure: inventory, count and quest stay as they are, and the
        // action does not run.
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        const auto quests = QuestManager::instance();
        // These updates precede the action because it works with their results: QuestRun() passes
        // one that checks the quests left and then plays the current sub quest.
        UpdateItemData(user(), reply->ItemData);
        quests->SetQuestCount(reply->nQuestCount[+QUESTCOUNT_ITEM]);
        quests->AddSubQuest(reply->QuestData);
        action();
        return reply->nReturnCode;
    };
    packets().Send_ReqQuestItem(onReply, item->nSerial);
}

// ---- Daily limit

void UISubQuest::ResetButtonEnableCheck()
{
    // A reset is offered only when nothing is left of the daily limit.
    UICommon::SetEnable(btnResetCount, UIQuestDetails::QuestsLeft(QUESTCOUNT_ITEM) == 0);
}

void UISubQuest::OnResetCount()
{
    Analytics::LogEvent("quest_secondary_reset");
    const auto question = NGUIManager::instance()->GetUI<InterSubQuestMsg01>(NGType::SubQuestMsg01, true);
    // Refreshing just the label leaves the list and its selection alone, whereas SetData() would
    // clear both.
    if (question) question->Open({this, &UISubQuest::ShowTodayCount});
}
