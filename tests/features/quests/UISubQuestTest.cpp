/*
 * Plays the scroll tab of the quest book, where scrolls from the inventory are selected and then
 * started singly or as a sequence. look() hands out the scrolls and opens the tab; after that,
 * row(), number() and the canBegin helpers read the client's widgets, while recordOf() and left()
 * read the server's side. The tests cover a full sequence, a reward that falls into a connection
 * loss, and the daily limit with its reset for rubies.
 */
#include "features/quests/UISubQuest.h"
#include "features/quests/InterSubQuestMsg01.h"
#include "net/protocol/packets/Items.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "ui/MessageBox.h"
#include "WithQuests.h"

namespace
{
using enum eQUESTSLOT;
using enum eQUESTCOUNT;

constexpr int32_t miners = 3421, wolves = 3422, foreman = 3401;
// aboutMiners and deepGallery share the number 2001, but the first is compared with quest IDs and
// the second with zone numbers.
constexpr int32_t aboutMiners = 2001, aboutWolves = 2002, deepGallery = 2001;

/// The scroll quest tab. The player has level 30.
class UISubQuestTest : public WithQuestWindow
{
protected:
    Ref<UISubQuest> scrolls;

    UISubQuestTest()
    {
        MessageBox::Inst();
        reachLevel(player, 30);
        player.point(ePOINT::HP) = 1'000'000; // compensates for missing armour
        // The pet is removed from the server's record and from the client's copy, so that both
        // sides agree.
        for (_USER_DATA* user : {&player.record, GameData::Inst()->_UserData.get()}) CurrentDeck(*user).nEquipPet = {};
        recordOf(QUESTSLOT_ITEM) = {};
        beginWith({.nQuestID = 1004});
    }
    void look(const std::vector<std::pair<int32_t, int32_t>>& things)
    {
        // The items are added on the server first. The client learns of them through the inventory
        // packet, which needs a moment to arrive before the tab is opened.
        for (const auto& [item, count] : things) player.give(item, count);
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        run(0.2);
        openBook(3);
        scrolls = book->uiSubQuest;
    }
    // Finds a row by its item, so the tests do not depend on the order of the table. A missing
    // scroll throws, which ends the test before an empty reference is used.
    Ref<UISubQuestItem> row(int32_t item) const
    {
        for (const auto& row : scrolls->uiTable->object()->getAllBelow<UISubQuestItem>())
            if (row->itemData->nItemID == item) return row;
        throw std::runtime_error("there is no such scroll");
    }
    // An unselected scroll gives an empty text, so joining two numbers also shows whether both are
    // selected.
    std::string number(int32_t item) const
    {
        return row(item)->goCheck->isActive() ? row(item)->labelSelectSeq->text() : "";
    }
    bool canBegin() const { return scrolls->btnQuestStart->isEnabled(); }
    bool canBeginAll() const { return scrolls->btnSequenceStart->isEnabled(); }
};
} // namespace

TEST_F(UISubQuestTest, RunsSelectedScrollsInOrder)
{
    look({{miners, 1}, {wolves, 2}});
    EXPECT_FALSE(canBegin() || canBeginAll());
    tap(row(miners)->goSubQuestItem);
    EXPECT_TRUE(canBegin());
    EXPECT_FALSE(canBeginAll()) << "needs two scrolls";
    tap(row(wolves)->goSubQuestItem);
    // The first tap takes the miners out and the second puts them back at the end. Wolves move
    // from 2 to 1 and miners become 2, which gives "12".
    tap(row(miners)->goSubQuestItem);
    tap(row(miners)->goSubQuestItem);
    EXPECT_EQ(number(wolves) + number(miners), "12") << "order of selection";

    // The test completes the first quests, and each reward starts the next one. The last quest is played.
    tap(scrolls->btnSequenceStart);
    EXPECT_FALSE(shows(NGType::Quest));
    std::vector<int32_t> done;
    // A reference to the server's slot, so the loop sees each following quest as it replaces the
    // last.
    const _QUEST_DATA& quest = recordOf(QUESTSLOT_ITEM);
    while (done.size() < 3) {
        // The ID is noted only after the quest is accepted and the character has arrived, because
        // the slot may still hold the previous quest until then.
        ASSERT_TRUE(waitFor([&] {
            return quest.eQuestState == QUESTSTATE_REGIST && player.record.Pos.nZone == deepGallery && hasArrived();
        }));
        done.push_back(quest.nQuestID);
        if (done.size() == 3)
            ASSERT_TRUE(waitFor([&] { return quest.eQuestState == QUESTSTATE_REWARD; }, 180)) << quest.nCount[0];
        else
            server::Quests(player).finish(quest.nQuestID);
        ASSERT_TRUE(waitFor([&] { return quest.eQuestState != QUESTSTATE_REWARD; }, 30));
    }
    EXPECT_EQ(done, (std::vector{aboutWolves, aboutWolves, aboutMiners}));
    // Three quests of a daily limit of ten leave seven. The stack of two wolf scrolls counts as
    // two quests.
    EXPECT_EQ(left(QUESTCOUNT_ITEM), 7);
    EXPECT_EQ(GetItemData_ItemCount(player.record, wolves) + GetItemData_ItemCount(player.record, miners), 0);
    ASSERT_TRUE(waitFor([] { return bool(MessageBox::top()); }, 5)) << "asks to leave the dungeon";
    Pilot::press("MessagePopup.buttonDatas1.button");
    EXPECT_TRUE(waitFor([&] { return player.record.Pos.nZone != deepGallery; }));
}

TEST_F(UISubQuestTest, RewardsQuestCompletedDuringConnectionLoss)
{
    look({{miners, 1}});
    tap(row(miners)->goSubQuestItem);
    tap(scrolls->btnQuestStart);
    const _QUEST_DATA& quest = recordOf(QUESTSLOT_ITEM);
    ASSERT_TRUE(waitFor([&] {
        return quest.eQuestState == QUESTSTATE_REGIST && player.record.Pos.nZone == deepGallery && hasArrived();
    }));
    run(1);
    // The connection is cut before the quest is finished, so the client cannot hear of it at that
    // moment. It has to find the waiting reward after reconnecting and claim it.
    service.dropConnections();
    server::Quests(player).finish(quest.nQuestID);
    EXPECT_TRUE(waitFor([&] { return quest.eQuestState != QUESTSTATE_REWARD; }, 60));
}

TEST_F(UISubQuestTest, ResetsDailyLimitForRubies)
{
    left(QUESTCOUNT_ITEM) = 0;
    quests->SetQuestCount(0);
    // The explicit reference type is needed: without it the lambda would return a copy and could
    // not be assigned to.
    const auto point = [](ePOINT kind) -> int32_t& { return GameData::Inst()->_UserData->nPoint[+kind]; };
    player.point(ePOINT::RUBY) = 200;
    // The reset costs 200 rubies. With 199 the client is one short and must disable the button,
    // although the server's player could pay.
    point(ePOINT::RUBY) = 199;
    look({{wolves, 1}, {foreman, 1}});
    EXPECT_EQ(scrolls->labelTodayCount->text(), "0/10");
    tap(row(wolves)->goSubQuestItem);
    tap(scrolls->btnQuestStart);
    EXPECT_TRUE(MessageBox::top()) << "explains the limit";
    MessageBox::Clear();
    run(0.3);
    EXPECT_EQ(service.count<_PACKET_REQUEST_QUEST_ITEM>(), 0);
    tap(scrolls->btnResetCount);
    const auto question = window<InterSubQuestMsg01>(NGType::SubQuestMsg01);
    EXPECT_FALSE(question->btnReset->isEnabled());
    tap(question->btnCancel);
    // Now both sides hold exactly the price, so the purchase leaves 0.
    point(ePOINT::RUBY) = 200;
    tap(scrolls->btnResetCount);
    tap(question->btnReset);
    EXPECT_FALSE(question->isActive());
    EXPECT_EQ(point(ePOINT::RUBY), 0);
    EXPECT_EQ(scrolls->labelTodayCount->text(), "10/10");
    EXPECT_FALSE(scrolls->btnResetCount->isEnabled());
    EXPECT_EQ(left(QUESTCOUNT_ITEM), 10);
}
