/*
 * Takes titles through their states, from obtainable to active to worn, and checks the title
 * window, the text over the characters' heads, the abilities and what a second player is sent.
 * `mei`, with the connection `client`, is that second player. `become` sends a state to the client
 * for tests of lists, while `earnTitle` goes through the service where bonuses and expiry count.
 * The window has to be opened before `listOf`, `row` or `press`, which read its current grade.
 */
#include "../../world/InZone.h"
#include "features/growth/InterTitle.h"
#include "features/items/InterInventory.h"
#include "net/protocol/packets/Upgrades.h"
#include "server/features/items/Rewards.h"
#include "server/world/Zone.h"
#include "tables/rows/GrowthRows.h"
#include "ui/BadgeItem.h"
#include "ui/MessageBox.h"
#include "world/overhead/UIEntityText.h"

#include <sstream>

class TitlesTest : public WithMei
{
protected:
    Ref<InterTitle> titles;

    void open()
    {
        Pilot::openWindow("Title");
        titles = window<InterTitle>(NGType::Title);
        run(0.3);
    }
    // Plays the part of the service by sending the state message, so the client can be put into
    // any state without meeting a title's conditions. This helper does not write to
    // `player.record`.
    void become(int32_t title, eTITLE_STATE state)
    {
        player.send(_PACKET_BROADCAST_TITLE_STATE_UPDATE{.TitleData = {.nTitleID = title, .eTitleState = state}});
        run(0.2);
    }
    /// Returns the title ids of `grade`, from the top.
    std::string listOf(size_t grade)
    {
        // Grades count from 1 and the array from 0. The tab is tapped just when it is not selected
        // yet. Each id is followed by a space, hence the one at the end of the expected texts.
        const auto& tab = titles->uiTitleMain->toggleGrade[grade - 1];
        if (!tab->value()) tap(tab);
        std::ostringstream list;
        for (const auto& row : titles->uiTitleMain->uiTable->items()) list << row->get<TitleItem>()->TitleID() << ' ';
        return list.str();
    }
    // Searches the grade shown at the moment, so `listOf` for the title's grade has to come first;
    // otherwise the result is null, which `press` would dereference.
    Ref<TitleItem> row(int32_t title) const
    {
        for (const auto& object : titles->uiTitleMain->uiTable->items())
            if (const auto row = object->get<TitleItem>(); row->TitleID() == title) return row;
        return nullptr;
    }
    /// Taps three times in quick succession at the place of the only visible button in the list item of `title`.
    void press(int32_t title) const
    {
        const auto& states = row(title)->goState;
        // Each state has its own button and one is visible. The assertion also guards the
        // dereference below. The first tap changes the state, and the quick repeats must not
        // trigger the button that then appears in the same place.
        ASSERT_EQ(std::ranges::count_if(states, [](const auto& state) { return state->isActive(); }), 1);
        tapThrice((*std::ranges::find_if(states, [](const auto& state) { return state->isActive(); }))->get<Button>());
        run(0.5);
    }
    std::string overhead() const { return overhead(*own); }
    // A title that is switched off counts as empty text, whatever the label still contains.
    static std::string overhead(const Entity& entity)
    {
        const auto title = entity.entityText->entityInfo->entityTitle;
        return title->object()->isOn() ? title->textTitle->text() : "";
    }
};

TEST_F(TitlesTest, ActivatesWearsAndRemovesTitle)
{
    constexpr int32_t letter = 8201, title = 21;
    MessageBox::Inst();
    // Two letters are handed out: the first teaches the title, and the second shows that using it
    // again is prevented.
    for (int i = 0; i < 2; ++i) {
        const std::array found{player.give(letter)};
        server::Gains(player).tell(found);
        run(0.5);
    }
    Pilot::openWindow("Inventory");
    const auto bag = window<InterInventory>(NGType::Inventory)->uiInventory;
    const auto use = [&] {
        // Searched anew on each use, because using the first letter changes the item list.
        const auto item = std::ranges::find(player.record.ItemData, letter, &_ITEM_DATA::nItemID);
        ASSERT_NE(item, player.record.ItemData.end());
        ASSERT_TRUE(waitFor([&] { return bag->GetSlot(item->nSerial) != nullptr; }));
        tap(bag->GetSlot(item->nSerial));
        tap(bag->uiItemInfo->buttons[0]);
    };
    use();
    ASSERT_TRUE(waitFor([&] { return service.count<_PACKET_REQUEST_ITEM_USE>() == 1; }, 5));
    run(1);
    use();
    EXPECT_TRUE(MessageBox::top()) << "the title is known, and the item would be wasted";
    // Still 1: the client stops the second use before anything is sent.
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_USE>(), 1);
    Pilot::press("MessagePopup.buttonDatas0.button");

    open();
    // Badges are addressed by grade, so 4 is the grade of title 21, while `labelCount[3]` below is
    // the same grade counted from 0.
    EXPECT_TRUE(titles->GetBadgeTabItem(4)->object()->get<Sprite>()->isEnabled());
    EXPECT_FALSE(titles->GetBadgeTabItem(5)->object()->get<Sprite>()->isEnabled());
    ASSERT_EQ(listOf(4), "21 2 4 ") << "titles that can be activated come first";
    // Activating the title is enough for its bonus of 24; wearing it is a later step.
    const float power = player.record.fAbility[+eABILITY::BATTLE_POWER];
    press(title);
    EXPECT_EQ(titles->uiTitleInfo->labelPower->text(), "24");
    EXPECT_EQ(titles->uiTitleInfo->titleAbility->uiTable->items().size(), 2u);
    EXPECT_EQ(titles->uiTitleMain->labelCount[3]->text(), "1");
    EXPECT_FALSE(titles->GetBadgeTabItem(4)->object()->get<Sprite>()->isEnabled());
    EXPECT_EQ(player.record.fAbility[+eABILITY::BATTLE_POWER], power + 24);
    // The figure learns of the new power through a message, so it may lag behind the record.
    EXPECT_TRUE(waitFor([&] { return own->nfightingPower() == static_cast<int32_t>(power) + 24; }, 5));

    press(title);
    EXPECT_EQ(overhead(), "Voice of the Market");
    EXPECT_TRUE(titles->uiTitleInfo->titleIcon->object()->isActive());
    EXPECT_EQ(mei.zone().findPlayer(player.sequence)->creature().nTitleID, title);
    // One message despite three taps shows that the repeats were not sent as further selections.
    ASSERT_EQ(client.all<_PACKET_BROADCAST_TITLE_SELECT>().size(), 1u) << "other players are notified";

    // Pressing the button of a worn title takes it off.
    press(title);
    EXPECT_EQ(overhead(), "");
    EXPECT_FALSE(titles->uiTitleInfo->titleIcon->object()->isActive());
    own->entityText->entityInfo->SetEntity(own, own->entityText); // as when the character comes into view
    EXPECT_EQ(overhead(), "");
}

TEST_F(TitlesTest, SortsAndFiltersTitles)
{
    using enum eTITLE_STATE;
    const auto& user = *GameData::Inst()->_UserData;
    ASSERT_EQ(std::ranges::count(user.TitleData, eTITLE_STATE_NONE, &_TITLE_DATA::eTitleState), 150)
        << "the new character has no title";
    become(14, eTITLE_STATE_POSSIBILITY);
    open();
    EXPECT_EQ(listOf(1), "14 7 23 ") << "titles that can be activated come first; the unnamed title is hidden";
    EXPECT_EQ(listOf(5), "1 3 11 ");
    become(3, eTITLE_STATE_ACTIVE);
    become(11, eTITLE_STATE_POSSIBILITY);
    tap(titles->uiTitleMain->toggleSort);
    // The states are now 11 obtainable, 3 active and 1 missing, and this order follows them. The
    // next tap on the toggle keeps 11 in front but lists the others by id.
    EXPECT_EQ(listOf(5), "11 3 1 ");
    tap(titles->uiTitleMain->toggleSort);
    EXPECT_EQ(listOf(5), "11 1 3 ");
    become(11, eTITLE_STATE_SELECT);
    tap(titles->uiTitleMain->toggleSort);
    EXPECT_EQ(listOf(5), "3 11 1 ") << "sorted by id, worn or not";
    // Titles 3 and 11 are owned, one active and one worn.
    EXPECT_EQ(titles->uiTitleMain->labelCount[4]->text(), "2");

    // The player can hide past titles. Limited titles expire by time.
    become(32, eTITLE_STATE_ACTIVE);
    EXPECT_EQ(listOf(6), "32 31 33 ");
    tap(titles->uiTitleMain->toggleExcept);
    EXPECT_EQ(listOf(6), "31 33 ");
    EXPECT_EQ(titles->uiTitleMain->labelCount[5]->text(), "1") << "hidden titles still count";
    // Service and client keep separate clocks, so both are set to one minute past midnight.
    // `nTime` packs hours, minutes and seconds into one number: 100 is 00:01:00.
    service.setNow({2099, 10, 1, 0, 1});
    GameData::Inst()->SetServerTime({.nDate = 20991001, .nTime = 100});
    EXPECT_EQ(listOf(5), "3 11 1 ");
    // Title 33 ended with September, and 32 is still hidden by the toggle.
    EXPECT_EQ(listOf(6), "31 ");
}

/// At midnight, the title's bonuses end, too, and other players are notified.
TEST_F(TitlesTest, LimitedTitleExpiresAtMidnight)
{
    constexpr int32_t moonRabbit = 33;
    // Starts 20 seconds before midnight, which leaves time to earn, activate and wear the title;
    // `run(30)` then crosses the date change with the window open.
    service.setNow({2099, 9, 30, 23, 59, 40});
    GameData::Inst()->SetServerTime({.nDate = 20990930, .nTime = 235940});
    run(2);
    const float power = player.record.fAbility[+eABILITY::BATTLE_POWER];
    // Goes through the service, unlike `become`, because the abilities in its record are checked.
    player.earnTitle(moonRabbit);
    run(0.2);
    open();
    EXPECT_EQ(listOf(6), "33 31 32 ");
    // The first press activates the title, the second puts it on.
    press(moonRabbit);
    press(moonRabbit);
    EXPECT_EQ(overhead(), "Moon Rabbit");
    EXPECT_EQ(player.record.fAbility[+eABILITY::BATTLE_POWER], power + 16);

    // Drops the message sent when the title was put on, so that the count below covers just the
    // one sent at midnight.
    client.received.clear();
    run(30);
    EXPECT_EQ(overhead(), "");
    EXPECT_EQ(client.all<_PACKET_BROADCAST_TITLE_SELECT>().size(), 1u) << "other players are notified";
    EXPECT_EQ(player.record.fAbility[+eABILITY::BATTLE_POWER], power);
    EXPECT_EQ(titles->uiTitleInfo->labelPower->text(), "0");
    EXPECT_EQ(listOf(5), "1 3 11 ");
    EXPECT_EQ(listOf(6), "31 32 ");
    // Once the period is over, the service refuses to grant the title again.
    EXPECT_THROW(player.earnTitle(moonRabbit), server::Refusal);
}

TEST_F(TitlesTest, ShowsTitlesAndColorsOfOtherPlayers)
{
    constexpr int32_t title = 21, dyes = 8211;
    // Mei's figure and its text must exist before references to them are taken; they are used to
    // the end of the test.
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(mei)->entityText; }));
    const auto& figure = *figureOf(mei);
    const auto& name = figure.entityText->entityInfo->textName;
    mei.earnTitle(title);
    // Activated first, as a title has to be active before it can be worn.
    client.send(_PACKET_REQUEST_TITLE_LEARN{.nTitleID = title});
    client.send(_PACKET_REQUEST_TITLE_SELECT{.nTitleID = title});
    // Colors travel as hexadecimal text without a prefix. The second one is the outline, which the
    // label holds as its effect color.
    client.send(_PACKET_REQUEST_NICKNAME_COLOR_CHANGE{.nItemSerial = mei.give(dyes).nSerial,
                                                      .nCount = 1,
                                                      .szNickNameColor = "3fcf8e",
                                                      .szNickNameLineColor = "14532d"});
    EXPECT_TRUE(waitFor([&] { return name->color() == Color::rgb(0x3FCF8E); }, 5));
    EXPECT_EQ(name->effectColor(), Color::rgb(0x14532D));
    EXPECT_EQ(overhead(figure), "Voice of the Market");
    // The same request for a title already worn takes it off.
    client.send(_PACKET_REQUEST_TITLE_SELECT{.nTitleID = title});
    EXPECT_TRUE(waitFor([&] { return overhead(figure).empty(); }, 5));
}
