/*
 * Tests the wheel and the board of the event window, with client and service running together. The
 * fixture gives both sides the same points, the tests press the real buttons, and
 * expectSamePoints() finds a price or prize that only one side has counted. A prize is known as
 * soon as the reply arrives but is shown only when the animation ends, so data and display are
 * checked separately. Lag, scripted replies and dropped connections cover what can happen between
 * request and reply.
 */
#include "../../world/InZone.h"
#include "features/events/InterEvent.h"
#include "net/protocol/packets/Events.h"
#include "player/User.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/ItemRows.h"
#include "ui/BadgeItem.h"
#include "ui/Windows.h"

#include <algorithm>

/// Roulettes, with enough tickets and gold.
class RoulettesTest : public InZone
{
protected:
    Ref<InterEvent> events;

    RoulettesTest()
    {
        MessageBox::Inst(); // as the lobby does
        // Written on both sides, as a change to one side's numbers alone would make
        // expectSamePoints() fail.
        for (const ePOINT kind : {ePOINT::ROULETTEPOINT, ePOINT::ROULETTEPOINT2, ePOINT::LUCKYCOIN}) {
            player.point(kind) = 30;
            user().nPoint[+kind] = 30;
        }
        player.point(ePOINT::GOLD) = user().nPoint[+ePOINT::GOLD] = 2000;
    }
    // Must come before events is used. OnOpen() then selects the wanted tab in the window that
    // Pilot has opened.
    void open(int32_t tab)
    {
        Pilot::openWindow("Event");
        events = window<InterEvent>(NGType::Event);
        events->OnOpen(tab);
        run(0.5);
    }
    // Cuts nothing itself: the caller causes the loss, and this waits until the client has
    // reconnected and is back in the zone.
    void dropLine()
    {
        EXPECT_TRUE(waitFor([&] { return player.connection && hasArrived(); }));
        run(3);
    }
    void expectSamePoints() const
    {
        for (const ePOINT kind : {ePOINT::GOLD, ePOINT::RUBY, ePOINT::CASH, ePOINT::ROULETTEPOINT,
                                  ePOINT::ROULETTEDAILYPOINT, ePOINT::ROULETTEPOINT2, ePOINT::LUCKYCOIN})
            EXPECT_EQ(user().nPoint[+kind], player.point(kind)) << +kind;
    }
    // A place on the board holds 1 once its prize has been won.
    static ptrdiff_t prizesWon() { return std::ranges::count(user().nRoulette2, 1); }
};

TEST_F(RoulettesTest, WheelStopsAtPrizeAndPaysOnce)
{
    open(InterEvent::Wheel);
    const auto wheel = events->uiEventRoulette;
    EXPECT_EQ(wheel->labelPoint->text(), "30");
    EXPECT_EQ(wheel->uiTitle[0]->labelPoint->text(), "1 point");
    tap(wheel->btnStart);
    // The second tap must cost nothing: 30 - 10 = 20 points are left, not 10.
    tap(wheel->btnStart); // already turning
    EXPECT_EQ(wheel->labelPoint->text(), "20");
    const auto purse = events->uiTitlebar->GetCounter("Gold");
    user().nPoint[+ePOINT::GOLD] = player.point(ePOINT::GOLD) += 300; // simulates a gold prize
    run(0.3);
    EXPECT_EQ(purse->value, 2000) << "gold counter must not reveal the prize early";
    EXPECT_TRUE(waitFor([&] { return wheel->rouletteMessage->isActive(); }, 15));
    run(0.2);
    // Compares with the record instead of 2300, because the real prize may have been gold as well.
    EXPECT_EQ(purse->value, player.point(ePOINT::GOLD));
    // The slots turn with the wheel, so the one with the greatest height in world coordinates is
    // where it stopped. The message must name that slot's item.
    const auto top =
        std::ranges::max(wheel->iconSlot, {}, [](const auto& slot) { return slot->object()->toWorld({}).y; });
    EXPECT_NE(wheel->rouletteMessage->labelMessage->text().find(top->tblItem->ItemName()), std::string::npos);
    EXPECT_EQ(service.count<_PACKET_REQUEST_ROULETTE_REWARD>(), 1);
    expectSamePoints();

    run(3);
    // The scripted reply stands in for the real draw, so the service charges nothing, and the 20
    // points in it match what the player still has.
    service.script<_PACKET_REQUEST_ROULETTE_REWARD>(
        server::send(_PACKET_RESPONSE_ROULETTE_REWARD{.nReturnCode = 1, .nRewardID = 99, .nRoulettePoint = 20}));
    tap(wheel->btnStart);
    run(0.5);
    EXPECT_EQ(wheel->rouletteRotation->state, RouletteRotation::STATE::STOP) << "no such prize on the wheel";

    // This request is lost together with the connection before the service handles it, so the
    // points stay at 20.
    service.script<_PACKET_REQUEST_ROULETTE_REWARD>({.kind = server::ScriptedReply::Kind::Drop});
    tap(wheel->btnStart);
    dropLine();
    EXPECT_EQ(player.point(ePOINT::ROULETTEPOINT), 20);
    open(InterEvent::Wheel);
    // The reply arrives while the board is showing, with no wheel in view to play the animation.
    // The turn still has to be counted on both sides: 20 - 10 = 10.
    service.lag = 1;
    tap(events->uiEventRoulette->btnStart);
    events->OpenTab(InterEvent::Board); // before the reply
    run(2);
    service.lag = 0;
    EXPECT_EQ(player.point(ePOINT::ROULETTEPOINT), 10);
    expectSamePoints();
    events->OpenTab(InterEvent::Wheel);
    tap(events->uiEventRoulette->btnStart);
    run(0.5);
    EXPECT_FALSE(events->uiEventRoulette->btnStart->isEnabled());
}

TEST_F(RoulettesTest, BoardGivesEachPrizeOnceAndResets)
{
    open(InterEvent::Board);
    const auto board = events->uiEventRouletteSquare;
    const auto isWon = [&](size_t place) {
        return board->uiRouletteItem.at(place)->spriteReceive->object()->isActive();
    };
    tap(board->buttonRoulette);
    run(0.3);
    EXPECT_EQ(prizesWon(), 1);
    // Only one place is won so far, so the first 1 marks the prize of this turn.
    const auto won = static_cast<size_t>(std::ranges::find(user().nRoulette2, 1) - user().nRoulette2.begin());
    EXPECT_FALSE(isWon(won)) << "highlight is still moving";
    EXPECT_FALSE(board->buttonRoulette->isEnabled());
    EXPECT_TRUE(waitFor([&] { return isWon(won); }, 20));
    expectSamePoints();

    // Starts at 1 because one place has already been won above.
    for (size_t i = 1; i < user().nRoulette2.size(); ++i) {
        EXPECT_TRUE(waitFor([&] { return board->buttonRoulette->isEnabled(); }, 20));
        tap(board->buttonRoulette);
        run(0.2);
        events->OpenTab(InterEvent::Wheel); // skips the animation
        events->OpenTab(InterEvent::Board);
        run(0.1);
    }
    // Each turn has to win a new place; a place drawn twice would leave the count below 21.
    EXPECT_EQ(prizesWon(), 21);
    EXPECT_FALSE(board->buttonRoulette->isEnabled());
    expectSamePoints();

    // Read only now, since the prizes may have included gold. The reset costs 500 and leads to
    // board 2, where all places are open again.
    const int32_t gold = player.point(ePOINT::GOLD);
    tap(board->buttonInit);
    run(0.3);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_EQ(UIEventRouletteSquare::ROULETTEINDEX(), 2);
    EXPECT_EQ(player.point(ePOINT::GOLD), gold - 500);
    EXPECT_EQ(prizesWon(), 0);
    EXPECT_FALSE(isWon(won));
    EXPECT_TRUE(board->buttonRoulette->isEnabled());
    expectSamePoints();
}

TEST_F(RoulettesTest, KeepsResultsAfterLostReply)
{
    // The lag holds the reply back and the connection is cut before it can arrive: the service has
    // acted, but the client has not heard of it. After reconnecting, the client must show the
    // result from the record.
    const auto loseReply = [this](const Ref<Button>& button) {
        service.lag = 1;
        tap(button);
        service.lag = 0;
        service.dropConnections();
        // Gives both sides time to notice the loss. Otherwise dropLine() could still see the old
        // connection and return too soon.
        run(1);
        dropLine();
        expectSamePoints();
    };
    open(InterEvent::Wheel);
    loseReply(events->uiEventRoulette->btnStart);
    EXPECT_EQ(events->uiEventRoulette->labelPoint->text(), "20");
    events->OpenTab(InterEvent::Board);
    const auto board = events->uiEventRouletteSquare;
    run(0.3);
    loseReply(board->buttonRoulette);
    EXPECT_EQ(prizesWon(), 1);
    const auto won = static_cast<size_t>(std::ranges::find(user().nRoulette2, 1) - user().nRoulette2.begin());
    EXPECT_TRUE(board->uiRouletteItem.at(won)->spriteReceive->object()->isActive());
    tap(board->buttonInit);
    run(0.3);
    // The confirming tap is the one that sends the request, so its button goes to loseReply()
    // instead of being pressed by Pilot.
    loseReply(Pilot::find("MessagePopup.buttonDatas1.button")->get<Button>());
    EXPECT_EQ(UIEventRouletteSquare::ROULETTEINDEX(), 2);
    EXPECT_FALSE(board->uiRouletteItem.at(won)->spriteReceive->object()->isActive());
    // The new board must be playable at once, and hold just the prize of this turn.
    tap(board->buttonRoulette);
    run(0.5);
    EXPECT_EQ(prizesWon(), 1);
}

/// Checks the badges on the menu button and on the tab.
TEST_F(RoulettesTest, EarnedCoinShowsBadge)
{
    constexpr int32_t luckyCoin = 82, boardTicket = 24; // the currencies of the first and second board
    // Replaces the 30 points from the fixture, which would be enough to show a badge from the
    // start.
    for (const ePOINT kind : {ePOINT::ROULETTEPOINT, ePOINT::ROULETTEPOINT2, ePOINT::LUCKYCOIN})
        player.point(kind) = user().nPoint[+kind] = 0;
    for (_EVENT_DATA& event : user().EventData) event = {}; // events have badges of their own
    // The lines above wrote to the data directly, so the badge has to be worked out again.
    checkBadge(NGType::Event);
    const auto isMarked = [] {
        for (const auto& badge : window<NGUIBehaviour>(NGType::MainMenu)->object()->getAllBelow<BadgeItem>(true))
            if (badge->IsBadgePath(NGType::Event)) return true;
        return false;
    };
    // Pays on the service only; the client has to learn of the coin, and update its badges, from
    // what the service sends.
    const auto earn = [this](int32_t coin) {
        server::payOut(player, std::array{server::Reward{coin, 1}});
        run(0.5);
    };
    ASSERT_FALSE(isMarked());
    earn(luckyCoin);
    EXPECT_TRUE(isMarked());

    // Switches both sides to the second board. The lucky coin earned above belongs to the first,
    // so the tab stays unmarked until a board ticket arrives.
    user().nPoint[+ePOINT::ROULETTEPOINT2INDEX] = player.point(ePOINT::ROULETTEPOINT2INDEX) = 2;
    open(InterEvent::Wheel);
    const auto tab = [this] {
        return events->GetBadgeTabItem(InterEvent::Board)->object()->get<Sprite>()->isEnabled();
    };
    EXPECT_FALSE(tab()) << "current board needs the other currency";
    earn(boardTicket);
    EXPECT_TRUE(tab());
}
