/*
 * Checks the message windows that show the player icons, level-up news and pictures, and what
 * comes of the buttons pressed in them. The tests run inside a simulated zone: they change the
 * player on the server's side, let time pass with run, and then read the client's windows. One
 * icon window serves plain messages, received items and level gifts in turn, so several tests
 * follow how one use of it gives way to the next.
 */
#include "features/items/InterIconMessage.h"
#include "../../world/InZone.h"
#include "features/items/UIInventory.h"
#include "hud/InterImageMessage.h"
#include "hud/InterLevelUpMessage.h"
#include "hud/InterMainStatus.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "ui/BadgeItem.h"
#include "ui/InterWait.h"
#include "ui/MessagePopup.h"

namespace
{
class InterIconMessageTest : public InZone
{
protected:
    using enum NGType;
    using Choice = std::optional<std::vector<int32_t>>; // null: cancelled

    static Ref<InterIconMessage> window(NGType type = IconMessage)
    {
        return NGUIManager::instance()->GetUI<InterIconMessage>(type, true);
    }
    static bool isOpen(NGType type) { return NGUIManager::instance()->IsLoadedActive(type); }
    static std::vector<Ref<IconSlot>> icons(NGType type = IconMessage)
    {
        std::vector<Ref<IconSlot>> icons;
        for (const auto& item : window(type)->uiTable->items()) icons.push_back(item->get<IconSlot>());
        return icons;
    }
    static std::string names()
    {
        std::string names;
        for (const auto& icon : icons()) names += icon->tblItem->ItemName() + "; ";
        return names;
    }
    // The callback notes the places, or null when the player cancelled, so one entry in answers
    // stands for one call. Tests compare the size of answers to find calls that are missing or
    // doubled.
    InterIconMessage::Callback note()
    {
        return [this](bool confirmed, const auto& places) {
            answers.push_back(confirmed ? Choice(places) : std::nullopt);
        };
    }

    std::vector<Choice> answers;
};
} // namespace

TEST_F(InterIconMessageTest, ChoosesTwoOfFiveItems)
{
    constexpr int32_t merchantsChest = 6302, oxBroth = 5202;
    const _USER_DATA& user = *GameData::Inst()->_UserData;
    server::Gains(player).tell(std::array{player.give(merchantsChest, 2), player.give(oxBroth, 10)});
    run(0.3);
    const auto openChest = [&] {
        UIInventory::Send_ReqUseItem(GetItemData_ItemID(user, merchantsChest, 1), 1, {});
        run(0.5);
        ASSERT_TRUE(isOpen(IconMessageSelect));
    };
    const auto choice = window(IconMessageSelect);
    const auto icon = [](size_t i) { return icons(IconMessageSelect).at(i); };
    const auto quantity = [] { return Pilot::text("InterIconMessageSelect.labelQuantity"); };
    openChest();
    EXPECT_EQ(quantity(), "0/2");
    tap(choice->buttons[0]);
    tap(icon(0));
    tap(choice->buttons[0]);
    EXPECT_TRUE(isOpen(IconMessageSelect)) << "one choice is missing";
    tap(icon(3));
    // The limit of two is already reached by icons 0 and 3, so choosing icon 2 drops the oldest
    // choice and the count stays at 2/2.
    tap(icon(2));
    EXPECT_EQ(quantity(), "2/2");
    EXPECT_FALSE(icon(0)->IsSelect()) << "first choice is replaced";
    EXPECT_TRUE(icon(2)->IsSelect() && icon(3)->IsSelect());
    tap(choice->buttons[0]);
    EXPECT_FALSE(isOpen(IconMessageSelect));
    EXPECT_EQ(names(), "Turtle Stone; Ox Bone Broth; ");
    EXPECT_EQ(icons().at(1)->labelCount->text(), "3") << "without the ten in the bag";
    EXPECT_EQ(GetItemData_ItemCount(user, merchantsChest), 1);
    tap(window()->buttons[0]);

    openChest();
    EXPECT_EQ(quantity(), "0/2");
    PacketManager::repeatState = PacketManager::RepeatState::Hold;
    EXPECT_TRUE(NGUIManager::instance()->CloseLastUI());
    EXPECT_EQ(PacketManager::repeatState, PacketManager::RepeatState::Break) << "continues the series of item uses";
    EXPECT_EQ(GetItemData_ItemCount(user, merchantsChest), 1);
}

TEST_F(InterIconMessageTest, CallsBackOncePerQuestion)
{
    // The zero gets no icon but keeps its place: icon 0 stands for place 1 and icon 1 for place 2.
    const std::vector<int32_t> nothing{0, 0}, things{0, 2301, 2401};
    // With nothing but zeros the window stays shut, and the callback is not run either: the
    // comparison of answers below finds a single entry.
    window()->SetItemMessage("Nothing", nothing, 0, note());
    EXPECT_FALSE(isOpen(IconMessage));

    window()->SetItemMessage("One of two", things, 1, note());
    // With a limit of one, icon 1 is chosen, icon 0 replaces it, the next tap on icon 0 takes the
    // choice back, and the last one makes it again.
    tap(icons().at(1));
    tap(icons().at(0));
    tap(icons().at(0));
    tap(icons().at(0));
    tap(window()->buttons[0]);
    EXPECT_EQ(answers, std::vector{Choice(std::vector{1})}) << "index in the original list";

    window()->SetItemMessage("Weapons", std::vector{1103, 1101, 4001}, 0);
    EXPECT_TRUE(icons()[0]->labelBetter.isMade()) << "better than the equipped item";
    EXPECT_FALSE(icons()[1]->labelBetter.isMade() || icons()[2]->labelBetter.isMade());

    // The callback opens the next question.
    window()->SetItemMessage("First", things, 0,
                             {[&](bool, const auto&) { window()->SetItemMessage("Second", things, 0, note()); }});
    tap(icons().at(0)); // no effect
    // Confirming runs the callback, which fills the same window again. The close that belongs to
    // First must not take Second away.
    tap(window()->buttons[0]);
    ASSERT_TRUE(isOpen(IconMessage));
    EXPECT_EQ(window()->title->text(), "Second");
    EXPECT_EQ(icons().size(), 2u);
    // A new message over an open question counts as cancelling it, so Second is answered with null
    // and does not stay waiting.
    window()->SetSkillMessage("Instead", {1010101}, 0, note());
    EXPECT_EQ(answers.size(), 2u);
    EXPECT_EQ(answers.back(), std::nullopt);
    tap(window()->buttons[1]);
    EXPECT_EQ(answers.size(), 3u);
    EXPECT_FALSE(isOpen(IconMessage));
}

TEST_F(InterIconMessageTest, GroupsItemsReceivedWithinOneSecond)
{
    const auto find = [&](int32_t item) {
        _PACKET_BROADCAST_ITEM_PACK_RESULT result;
        result.RecieveItemData[0] = player.give(item);
        service.push(result);
        run(0.3);
    };
    // Packets arrive at 0, 0.3, 0.6 and 0.9 seconds. The first opens the message at once; the
    // others are held back while the wait window shows, and then appear together with it.
    find(4001);
    EXPECT_EQ(icons().size(), 1u);
    for (const int32_t item : {4002, 4003, 4004}) find(item);
    EXPECT_EQ(icons().size(), 1u);
    EXPECT_TRUE(isOpen(Wait));
    run(1);
    EXPECT_EQ(names(), "Boar Bristles; Bandit's Token; Wolf Fang; Copper Ore; ");
    EXPECT_FALSE(isOpen(Wait));

    // A long list can be scrolled, and starts at the top.
    const int least = window()->spriteFrame->height();
    window()->SetItemMessage("Many", std::vector<int32_t>(40, 4001), 0);
    EXPECT_GT(window()->spriteFrame->height(), least + 100);
    EXPECT_TRUE(window()->scrollView->shouldMove());
    const auto isInView = [](const Ref<IconSlot>& icon) {
        return window()->scrollView->panel()->worldClip()->contains(Vec2(icon->object()->worldPosition()));
    };
    EXPECT_TRUE(isInView(icons().front()));
    EXPECT_FALSE(isInView(icons().back()));
}

TEST_F(InterIconMessageTest, GivesLevelRewardsInOrder)
{
    const auto status = NGUIManager::instance()->GetUI<InterMainStatus>(MainStatus, false);
    const auto gift = [] { return Pilot::text("InterIconMessage.subTitle") + ": " + names(); };
    // Gives just the experience that is lacking: level(5) reads the upper limit of row 4 and
    // subtracts what the player already has.
    const auto level = [&](int32_t level) {
        player.addExperience(static_cast<int32_t>(service.tables.mTableExp.Find(level - 1)->dwExp_max) -
                             static_cast<int32_t>(player.record.llExp));
        run(0.5);
    };
    const auto hasDot = [&] {
        return status->goLevelupBox->getBelow<BadgeItem>()->object()->get<Sprite>()->isEnabled();
    };
    EXPECT_EQ(status->uiSpriteBox->spriteName(), "ui_LevelupReward02");
    EXPECT_FALSE(hasDot());
    level(5);
    EXPECT_EQ(status->uiSpriteBox->spriteName(), "ui_LevelupReward01");
    EXPECT_TRUE(hasDot());
    tap(status->goLevelupBox->get<Button>());
    EXPECT_EQ(gift(), "For reaching level 3: Small Herb Tea; ");

    const auto user = GameData::Inst()->_UserData;
    const auto teas = [&] { return GetItemData_ItemCount(*user, 10001); };
    // Returns true if the button led to no message. Otherwise dismisses the message, so the next
    // call starts with none open.
    const auto take = [&] {
        tap(window()->buttons[0]);
        if (!MessageBox::top()) return true;
        tap(MessageBox::top()->buttonDatas[0].button);
        return false;
    };
    MessageBox::Inst();
    const int64_t before = teas();
    // Without bag slots, only items that fit onto an existing stack can be received. The old value
    // is kept to be put back below.
    const auto places = std::exchange(user->nBuySlot, {});
    service.script<_PACKET_REQUEST_LEVEL_GIFT>(server::refuse(ErrorCode::ERROR_CONDITION));
    EXPECT_FALSE(take());
    EXPECT_EQ(teas(), before);
    EXPECT_TRUE(take()) << "items join existing stacks in a full bag";
    EXPECT_EQ(teas(), before + 20);
    EXPECT_EQ(gift(), "For reaching level 5: Travel Scroll; ");
    EXPECT_TRUE(take());
    EXPECT_EQ(gift(), "For reaching level 8: Coral Ring; ");
    // Level 8 is shown as the next goal, but at level 5 the client itself holds the request back,
    // so this count must not change.
    const int sent = service.count<_PACKET_REQUEST_LEVEL_GIFT>();
    take();
    EXPECT_EQ(service.count<_PACKET_REQUEST_LEVEL_GIFT>(), sent) << "level not reached";
    tap(window()->buttons[1]);
    EXPECT_FALSE(isOpen(IconMessage));
    EXPECT_EQ(status->uiSpriteBox->spriteName(), "ui_LevelupReward02");
    EXPECT_FALSE(hasDot());

    level(8);
    tap(status->goLevelupBox->get<Button>());
    EXPECT_FALSE(take()) << "a sword needs a free slot";
    EXPECT_EQ(service.count<_PACKET_REQUEST_LEVEL_GIFT>(), sent);
    user->nBuySlot = places;
    EXPECT_TRUE(take());
    tap(window()->buttons[1]);

    // Set on both sides, so that client and server agree on the gifts already taken. A single gift
    // is then left, and taking it hides the box.
    player.point(ePOINT::GIFTLEVEL) = user->nPoint[+ePOINT::GIFTLEVEL] = 40;
    level(45);
    tap(status->goLevelupBox->get<Button>());
    EXPECT_TRUE(take());
    EXPECT_FALSE(isOpen(IconMessage));
    EXPECT_FALSE(status->goLevelupBox->isActive());
    // An ordinary message in the window that last showed gifts must close on its button and not go
    // on with gifts.
    window()->SetItemMessage("Later", std::vector<int32_t>{4001}, 0);
    tap(window()->buttons[0]);
    EXPECT_FALSE(isOpen(IconMessage));
}

TEST_F(InterIconMessageTest, LevelUpMessageClosesAfterThreeSeconds)
{
    const auto banner = NGUIManager::instance()->GetUI<InterLevelUpMessage>(LevelUpMessage, true);
    int closed = 0;
    const auto count = [&] { ++closed; };
    InterLevelUpMessage::Set("The first", 2, 0, count);
    EXPECT_EQ(banner->scrollSprite->width(), 56);
    run(0.4);
    EXPECT_EQ(banner->scrollSprite->width(), 356);
    // Replacing runs the callback of the first message at once and starts the time anew: the
    // second is still open after 1.9 seconds and gone after 2.9.
    InterLevelUpMessage::Set("The second", 3, 2, count);
    EXPECT_EQ(closed, 1) << "replaced by the next message";
    run(1.9);
    EXPECT_EQ(Pilot::text("InterLevelUpMessage.labelLevelNum"), "3");
    EXPECT_EQ(closed, 1);
    run(1);
    EXPECT_EQ(closed, 2);
    EXPECT_FALSE(isOpen(LevelUpMessage));
}

TEST_F(InterIconMessageTest, ImageMessageReportsConfirmation)
{
    const auto message = NGUIManager::instance()->GetUI<InterImageMessage>(ImageMessage, true);
    int confirmed = 0;
    // Uses the same window for both answers, so a cancelled question that still ran its callback
    // would show in the count.
    const auto ask = [&](bool yes) {
        message->SetImageMessage(std::make_shared<Picture>(1600, 720), [&] { ++confirmed; });
        run(0.1);
        Pilot::press(yes ? "InterImageMessage.OnClickOK" : "InterImageMessage.OnClickCancel");
        run(0.1);
        EXPECT_FALSE(isOpen(ImageMessage));
    };
    ask(false);
    EXPECT_EQ(confirmed, 0);
    ask(true);
    EXPECT_EQ(confirmed, 1);
}
