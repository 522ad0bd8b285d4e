/*
 * Raises stars in the constellation window and checks levels, costs and the ways in which an
 * attempt or a repetition ends. The fixture lifts the character to the needed level, hands out
 * gold and star pieces, and opens the window by way of the list of constellations. An attempt
 * first fills a progress bar and then sends its request, so a test can cancel in between and prove
 * by the number of requests that nothing was paid. The outcome of the roll is forced, which makes
 * the shown probabilities irrelevant to the results.
 */
#include "../../world/InZone.h"
#include "features/growth/InterCharacterInfoMine.h"
#include "features/growth/InterConstellation.h"
#include "features/growth/InterConstellationList.h"
#include "net/protocol/packets/Books.h"
#include "player/StarSigns.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/CreatureRows.h"
#include "ui/InterMessage.h"
#include "ui/InterProgressBar.h"
#include "ui/MessagePopup.h"

#include <sstream>

class ConstellationsTest : public InZone
{
protected:
    static constexpr int32_t bluePiece = 8;
    Ref<InterConstellationList> kinds;
    Ref<InterConstellation> stars;

    ConstellationsTest()
    {
        MessageBox::Inst();
        // Makes attempts succeed until a test sets it to false.
        service.forcedRoll = true;
    }
    /// Raises the character to `level`, sets the gold, and gives star pieces.
    void grow(int32_t level, int32_t gold, int32_t pieces)
    {
        // The experience limit of the level below is where the wanted level begins: for level 10
        // it is taken from row 9. Only the difference to the present experience is added, so
        // `level` must be above the current one.
        const auto* const before = service.tables.mTableExp.Find(level - 1);
        player.addExperience(static_cast<int32_t>(before->dwExp_max - player.record.llExp));
        // Changes just the service's record; tellCurrencies() below passes the amount on to the
        // client.
        player.point(ePOINT::GOLD) = gold;
        if (pieces > 0) server::Gains(player).tell(std::array{player.give(bluePiece, pieces)});
        player.tellCurrencies();
        run(5); // until the notices have closed
        // A failed assertion leaves this helper only, and the calling test goes on.
        ASSERT_EQ(GameData::Inst()->_UserData->nPoint[+ePOINT::LEVEL], level);
    }
    void openKinds()
    {
        Pilot::openWindow("ConstellationList");
        kinds = window<InterConstellationList>(NGType::ConstellationList);
    }
    void openBlue()
    {
        openKinds();
        tap(kinds->btnConstellation);
        stars = window<InterConstellation>(NGType::Constellation);
        run(1);
    }
    const UIConstellation& panel() const { return *stars->uiConstellation; }
    // The toggle stays on while an attempt or a repetition is under way and goes off by itself
    // when it ends.
    bool isRunning() const { return panel().toggleContinueEnchantStar->value(); }
    int requests() { return service.count<_PACKET_REQUEST_STAR_LEVEL_UP>(); }
    std::string levels() const
    {
        std::ostringstream text;
        // Slots without a table row are unused and left out, so a constellation of three stars
        // gives "0 0 0 ".
        for (const auto& star : panel().listStarItem)
            if (star->tbl) text << star->starLevel << ' ';
        return text.str();
    }
    static bool hasBadge()
    {
        bool has = false;
        // The result is read right after the call, so the callback has to run within it; otherwise
        // this returns false. No window needs to be open.
        InterConstellation::CheckBadgePath([&](bool shows) { has = shows; });
        return has;
    }
};

TEST_F(ConstellationsTest, RaisesStarAndBattlePower)
{
    EXPECT_THROW(openKinds(), std::runtime_error) << "unlocked at level 10";
    // The refused opening leaves a message box, which must be closed before the next steps.
    Pilot::press("MessagePopup.buttonDatas0.button");
    grow(10, 2000, 3);
    openBlue();
    EXPECT_TRUE(kinds->goLock->isOn());
    ASSERT_EQ(levels(), "0 0 0 ");
    EXPECT_EQ(panel().arrayStarCategory[1]->labelOpenLevel->text(), "Lv. 15");
    EXPECT_TRUE(panel().arrayStarCategory[1]->labelOpenLevel->object()->isActive());
    EXPECT_EQ(panel().labelCategoryName->text(), "White Crane");
    EXPECT_EQ(panel().labelProbability->text(), "100%");
    EXPECT_TRUE(hasBadge());

    const float power = player.record.fAbility[+eABILITY::BATTLE_POWER];
    // Three quick taps must count as one: a single request goes out, one of the 3 pieces is used,
    // and the gold falls by 500 from 2000 to 1500.
    tapThrice(panel().toggleContinueEnchantStar);
    ASSERT_TRUE(waitFor([&] { return !isRunning(); }, 20));
    EXPECT_EQ(requests(), 1);
    EXPECT_EQ(levels(), "1 0 0 ");
    EXPECT_EQ(panel().nvSelStarLevel->labelValue->text(), "Lv. 1");
    EXPECT_EQ(stars->uiTitlebar->GetCounter("Star")->value, 2);
    EXPECT_EQ(stars->uiTitlebar->GetCounter("Gold")->value, 1500);
    EXPECT_EQ(player.record.fAbility[+eABILITY::BATTLE_POWER], power + 18);

    // A failed attempt costs a star piece, too.
    service.forcedRoll = false;
    // Another star, whose chance is below 100%. The forced roll decides the outcome, not the 30%.
    tap(panel().listStarItem[2]->toggle);
    EXPECT_EQ(panel().labelProbability->text(), "30%");
    tap(panel().toggleContinueEnchantStar);
    ASSERT_TRUE(waitFor([&] { return !isRunning(); }, 20));
    EXPECT_EQ(levels(), "1 0 0 ");
    EXPECT_EQ(stars->uiTitlebar->GetCounter("Star")->value, 1);

    // The second level of a star needs two pieces.
    tap(panel().listStarItem[0]->toggle);
    // The number is red because one piece is left and two are needed. The window then refuses by
    // itself: the count of requests stays at 2.
    EXPECT_EQ(panel().labelNeedPiece->text(), "[ff0000]2");
    tap(panel().toggleContinueEnchantStar);
    EXPECT_FALSE(isRunning());
    EXPECT_EQ(requests(), 2);
}

TEST_F(ConstellationsTest, ShowsServerStateAfterReconnect)
{
    grow(10, 2000, 3);
    openBlue();
    tap(panel().listStarItem[1]->toggle);
    service.dropConnections();
    _STAR_SIGN* sign = nullptr;
    _STAR_PIECE* piece = nullptr;
    // Changes the service's record while the connection is down. The client is not told, so it can
    // learn the new level only from the data it gets on its return.
    GetStarPiece(player.record, panel().listStarItem[1]->tblID, sign, piece);
    piece->nStarPieceLevel = 1;
    // Both waits are needed: without the first, the second could succeed at once, before the lost
    // connection was noticed.
    ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
    ASSERT_TRUE(waitFor([this] { return player.isInZone; }));
    run(2);
    EXPECT_EQ(levels(), "0 1 0 ");
    EXPECT_EQ(panel().nvSelStarLevel->labelValue->text(), "Lv. 1") << "selection is kept";
}

TEST_F(ConstellationsTest, AutoModeRaisesWeakestStarUntilGoldRunsOut)
{
    grow(10, 4200, 50);
    openBlue();
    // The two modes exclude each other: switching the second one on must switch the first one off.
    tap(panel().toggleRepeat);
    tap(panel().toggleLoop);
    EXPECT_FALSE(panel().toggleRepeat->value());
    // Auto mode begins with the selected star and then takes the weakest, going round from there
    // among equals: 1, 2, 0, 1, 2.
    tap(panel().listStarItem[1]->toggle);
    tap(panel().toggleContinueEnchantStar);
    ASSERT_TRUE(waitFor([&] { return levels() == "0 1 0 "; }, 20));
    ASSERT_TRUE(waitFor([&] { return levels() == "0 1 1 "; }, 20)) << "next of equal stars";

    // A notice delays the repetition, but does not end it.
    InterMessage::Set("Somebody is here", 8);
    // Stays below the 8 given to the notice, so the next attempt still has to wait.
    run(7);
    EXPECT_EQ(levels(), "0 1 1 ");
    ASSERT_TRUE(waitFor([&] { return levels() == "1 1 1 "; }, 20));
    // The constellation reaches level 1 as soon as its three stars have.
    ASSERT_TRUE(waitFor([&] { return panel().nvCategoryLevel->labelValue->text() == "Lv. 1"; }, 20));
    EXPECT_EQ(panel().arrayStarCategory[0]->labelCategoryLevel->text(), "1");

    ASSERT_TRUE(waitFor([&] { return !isRunning(); }, 60)) << "not enough gold";
    EXPECT_EQ(levels(), "1 2 2 ");
    // Five raises used 3500 of the 4200 gold. That fits 500 for a first level and 1000 for a
    // second: 3 x 500 + 2 x 1000. The remaining 700 do not pay for another second level.
    EXPECT_EQ(player.point(ePOINT::GOLD), 700);
    EXPECT_EQ(panel().conditionEnchantStar, 2);
    EXPECT_FALSE(hasBadge());
}

TEST_F(ConstellationsTest, SelectingAnotherStarCancelsWithoutCost)
{
    // Level 15 opens the second constellation, which the second round selects.
    grow(15, 100'000, 50);
    openBlue();
    tap(panel().toggleRepeat);
    for (const bool isOfAnother : {false, true}) { // another constellation
        tap(panel().toggleContinueEnchantStar);
        // Waits for the bar, so that the selection changes in the middle of an attempt and not
        // before it.
        ASSERT_TRUE(waitFor([] { return InterProgressBar::isBarActive(); }, 5));
        tap(isOfAnother ? panel().arrayStarCategory[1]->toggle : panel().listStarItem[1]->toggle);
        EXPECT_FALSE(isRunning());
        Pilot::press("MessagePopup.buttonDatas0.button"); // a message box reports the cancellation
        // Long enough for a request to show up if the attempt or its repetition had gone on.
        run(10);
        EXPECT_EQ(requests(), 0);
    }
}

TEST_F(ConstellationsTest, PlayerCanCancelAutoMode)
{
    grow(10, 100'000, 50);
    openBlue();
    tap(panel().toggleRepeat);
    // Three ways to cancel, which must have the same result. The last one is no path to a widget
    // and is told apart below.
    for (const char* way :
         {"InterProgressBar.buttonCancel", "InterConstellation.uiConstellation.toggleContinueEnchantStar", "the key"})
    {
        if (!isRunning()) tap(panel().toggleContinueEnchantStar);
        ASSERT_TRUE(waitFor([] { return InterProgressBar::isBarActive(); }, 5));
        way == std::string("the key") ? Finger::key(Key::Back) : Pilot::press(way);
        run(0.5);
        ASSERT_TRUE(MessageBox::top());
        Pilot::press("MessagePopup.buttonDatas0.button");
        run(0.5);
        EXPECT_FALSE(MessageBox::top());
        EXPECT_FALSE(isRunning());
        EXPECT_FALSE(InterProgressBar::isBarActive());
    }
    run(10);
    EXPECT_EQ(requests(), 0);

    // A refused request ends the repetition, too.
    player.point(ePOINT::GOLD) = 0;
    // The gold was taken away on the service only. The client still counts on its old amount and
    // sends the request, so the refusal comes from the service and not from the window.
    tap(panel().toggleContinueEnchantStar);
    ASSERT_TRUE(waitFor([&] { return requests() == 1; }, 5));
    ASSERT_TRUE(waitFor([&] { return !isRunning(); }, 5));
    EXPECT_EQ(levels(), "0 0 0 ");
}

TEST_F(ConstellationsTest, DisablesRaisingAtMaximumLevel)
{
    grow(10, 100'000, 50);
    openBlue();
    _STAR_SIGN* sign = nullptr;
    _STAR_PIECE* piece = nullptr;
    GetStarPiece(player.record, panel().listStarItem[0]->tblID, sign, piece);
    // One below the maximum, so that a single raise takes the star from 4 to 5.
    piece->nStarPieceLevel = 4;
    stars->OnClose(false);
    openBlue();
    tap(panel().toggleContinueEnchantStar);
    ASSERT_TRUE(waitFor([&] { return !isRunning(); }, 20));
    EXPECT_EQ(levels(), "5 0 0 ");
    EXPECT_FALSE(panel().toggleContinueEnchantStar->isEnabled());
    EXPECT_TRUE(panel().labelHighest->object()->isActive());
    // The limit belongs to the star and not to the window: another star can be raised again.
    tap(panel().listStarItem[1]->toggle);
    EXPECT_TRUE(panel().toggleContinueEnchantStar->isEnabled());
    EXPECT_FALSE(panel().labelHighest->object()->isActive());
}

TEST_F(ConstellationsTest, CharacterWindowOpensBlueConstellations)
{
    Pilot::openWindow("CharacterInfoMine");
    Pilot::press("InterCharacterInfoMine.uiInforMine.tabGrowth");
    Pilot::press("InterCharacterInfoMine.uiInforMine.growth.pageCharacter");
    run(0.5);
    const auto& info = *window<InterCharacterInfoMine>(NGType::CharacterInfoMine)->uiInforMine;
    // Follows the link in the character window. It is used twice, below the required level and
    // after reaching it.
    const auto open = [&] { tap(info.spriteConstellationPoint->object()->find("way")->get<Button>()); };
    open();
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedOpened(NGType::Constellation)) << "unlocked at level 10";
    Pilot::press("MessagePopup.buttonDatas0.button");
    grow(10, 0, 0);
    open();
    run(1);
    stars = window<InterConstellation>(NGType::Constellation);
    ASSERT_TRUE(stars->IsOpened());
    EXPECT_EQ(panel().labelCategoryName->text(), "White Crane");
    EXPECT_TRUE(panel().goStarTypeBG[0]->isActive());
    EXPECT_FALSE(panel().goStarTypeBG[1]->isActive());

    // The character has reached a higher level, but the service has not sent the red constellations yet.
    stars->OnClose(false);
    grow(20, 100'000, 50);
    // Service and client keep separate copies of the constellations, and both are emptied. The
    // client's copy goes last, just before the tap, so that the window meets missing data.
    player.record.StarSign = {};
    openKinds();
    GameData::Inst()->_UserData->StarSign = {};
    tap(kinds->btnConstellationRed);
    run(1);
    EXPECT_EQ(panel().labelCategoryName->text(), "Red Dragon");
    // Without data the window must fall back to level 0, hide the next level and send no request,
    // although level, gold and pieces would allow one.
    EXPECT_EQ(panel().nvSelStarLevel->labelValue->text(), "Lv. 0");
    EXPECT_FALSE(panel().goSelNextInfo->isActive());
    tap(panel().toggleContinueEnchantStar);
    EXPECT_FALSE(isRunning());
    EXPECT_EQ(requests(), 0);
}
