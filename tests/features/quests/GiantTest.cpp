/*
 * Checks the giant's grave, a dungeon whose single giant, opening hours and ranking are shared by
 * all players. The test plays one character through the real windows, while Mei acts through a
 * packet client of her own. Damage is dealt directly on the server's grave, and the clock is moved
 * on server and client together. What one player does there must then show up in the windows or
 * answers of the other.
 */
#include "../../world/InZone.h"
#include "features/quests/DungeonSkullAlarm.h"
#include "features/quests/InterDungeonSkull.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "player/User.h"
#include "server/world/GiantsGrave.h"
#include "ui/MessageBox.h"

namespace
{
constexpr int32_t grave = 1501;

class GiantTest : public WithMei
{
protected:
    const Ref<DungeonSkullAlarm> alarm = DungeonSkullAlarm::Get();
    // Refers to the server's own grave, so damage dealt through it counts for both players.
    server::GiantsGrave& dungeon = server::GiantsGrave::of(service, grave);

    GiantTest()
    {
        MessageBox::Inst();
        // The time lies within the opening hours before the level is raised, so the grave is
        // already offered when a test begins.
        isTime(22, 12); // a Tuesday
        mei.point(ePOINT::LEVEL) = 20;
        while (player.point(ePOINT::LEVEL) < 20) player.addExperience(100'000);
        run(0.5);
    }
    // Sets both clocks. The client's time is packed into digits: 9:59 becomes 95900.
    void isTime(int32_t day, int32_t hour, int32_t minute = 0) // in December 2026
    {
        service.setNow(DateTime(2026, 12, day, hour, minute));
        GameData::Inst()->SetServerTime({.nDate = 20261200 + day, .nTime = hour * 10000 + minute * 100});
    }
    bool isOffered() const { return alarm->btnEnter->object()->isActive(); }
    // `percent` refers to full health, not to what is left. Dividing before multiplying keeps the
    // number small. The giant has to be the first creature of the grave.
    void hurt(server::Player& by, int32_t percent)
    {
        server::Creature& giant = dungeon.creatures.begin()->second;
        dungeon.hurt(giant, static_cast<int32_t>(giant.abilities[+eABILITY::HEALTH_POINT]) / 100 * percent, by);
    }
    Ref<InterDungeonSkull> open()
    {
        Pilot::openWindow("SkullDungeon");
        run(0.5);
        return window<InterDungeonSkull>(NGType::SkullDungeon);
    }
    // Returns one string for each row, with the texts of its filled labels separated by spaces.
    static std::vector<std::string> texts(const Ref<Table>& table)
    {
        std::vector<std::string> rows;
        for (const auto& row : table->items()) {
            std::string& text = rows.emplace_back();
            for (const auto& label : row->getAllBelow<Label>())
                if (!label->text().empty()) text += (text.empty() ? "" : " ") + label->text();
        }
        return rows;
    }
};
} // namespace

TEST_F(GiantTest, OffersGraveDuringOpeningHours)
{
    EXPECT_TRUE(isOffered()) << "required level is reached";
    // The button is checked once at the given time. What happens during `seconds` has to come from
    // the button's own timing.
    const auto isOfferedAfter = [&](int32_t day, int32_t hour, int32_t minute, double seconds) {
        isTime(day, hour, minute);
        alarm->CheckDungeonEnable();
        run(seconds);
        return isOffered();
    };
    // Changes only the client's level, as if another character were in use; the server still knows
    // the real one.
    const int32_t level = std::exchange(user().nPoint[+ePOINT::LEVEL], 1); // another character
    EXPECT_FALSE(isOfferedAfter(22, 12, 0, 0.5));
    user().nPoint[+ePOINT::LEVEL] = level;
    EXPECT_FALSE(isOfferedAfter(22, 9, 59, 30));
    // 30 and 32 seconds after 9:59 make 10:00:02, so the button must appear without another check.
    run(32);
    EXPECT_TRUE(isOffered()) << "opens at 10:00";
    EXPECT_TRUE(isOfferedAfter(22, 23, 59, 55));
    // Goes from 23:59:55 to just after midnight.
    run(8);
    EXPECT_FALSE(isOffered()) << "closes at midnight";
    EXPECT_FALSE(isOfferedAfter(28, 9, 59, 70)) << "closed on Mondays";

    // The button is hidden in other dungeons, to prevent accidental travel.
    isTime(22, 12);
    alarm->CheckDungeonEnable();
    // Only the client's zone type changes. The button must follow it without a new check.
    GameData::Inst()->curZoneType = eZONETYPE::ZONETYPE_GOLD_DUNGEON;
    run(0.2);
    EXPECT_FALSE(isOffered());
    GameData::Inst()->curZoneType = eZONETYPE::ZONETYPE_FIELD;
    run(0.2);
    EXPECT_TRUE(isOffered());

    // The button is hidden after the window was opened, until the next day.
    isTime(22, 12);
    alarm->CheckDungeonEnable();
    run(0.5);
    tap(alarm->btnEnter);
    ASSERT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::SkullDungeon));
    EXPECT_FALSE(isOffered());
    window<InterDungeonSkull>(NGType::SkullDungeon)->OnClose(false);
    // A new check on the same day must not bring the button back.
    alarm->CheckDungeonEnable();
    EXPECT_FALSE(isOffered());
}

TEST_F(GiantTest, DisabledButtonExplainsWhyGraveIsClosed)
{
    const auto skull = open();
    // The window is refreshed after the clock moves, so the tap meets the state of that hour. The
    // button then gives a reason instead of starting a journey.
    const auto reasonAt = [&](int32_t day, int32_t hour) {
        isTime(day, hour);
        skull->UpdateData();
        run(0.5);
        tap(skull->uiDungeonEnteranceInfo->buttonStart);
        return Pilot::text("InterMessage.labelMessage");
    };
    EXPECT_EQ(reasonAt(28, 12), "He rests today") << "a Monday";
    EXPECT_EQ(reasonAt(23, 9), "Opens at 10:00");
    hurt(player, 100);
    // Noon on a Tuesday rules out the two earlier reasons, so only the giant's death remains.
    EXPECT_EQ(reasonAt(22, 12), "He has fallen today");
}

TEST_F(GiantTest, SharesDamageAndRankingAmongPlayers)
{
    auto skull = open();
    const auto& info = *skull->uiDungeonSkullInfo;
    EXPECT_EQ(info.labelCreatureHP->text(), "100%");
    EXPECT_EQ(info.labelSchedule->text(), "10:00 to 00:00");
    tap(skull->uiDungeonEnteranceInfo->buttonStart);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == grave && hasArrived(); }));
    hurt(player, 40);
    run(2);
    Pilot::press("InterMainMenu.uiButtons6");
    Pilot::press("MessagePopup.buttonDatas1.button");
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != grave && hasArrived(); }));

    // The window is fetched again after the journey, which closed the earlier one.
    skull = open();
    EXPECT_EQ(skull->uiDungeonSkullInfo->labelCreatureHP->text(), "60%");
    EXPECT_TRUE(skull->uiDungeonEnteranceInfo->buttonStart->isEnabled());
    using Travel = _PACKET_REQUEST_CHANGE_ZONE;
    // Returns the server's code: 1 lets Mei in, anything lower refuses her.
    const auto meiEnters = [&] {
        return client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(Travel{.nZoneID = grave})->nReturnCode;
    };
    EXPECT_EQ(meiEnters(), 1);
    client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = grave});
    // Only 60% is left, so Mei gets credit for that much: 180,000 of 300,000, as the ranking below
    // shows. The other player's 40% is 120,000.
    hurt(mei, 100);
    run(2);
    EXPECT_EQ(client.all<_PACKET_BROADCAST_DUNGEON_CLEAR>().size(), 1u);

    // The open window does not hear of Mei's victory by itself, so it asks for the new state.
    skull->UpdateData();
    run(0.5);
    EXPECT_EQ(skull->uiDungeonSkullInfo->labelCreatureHP->text(), "0%");
    EXPECT_FALSE(skull->uiDungeonEnteranceInfo->buttonStart->isEnabled());
    // Mei has to be outside before she can try to enter again; the dead giant is then the reason
    // for the refusal.
    mei.changeZone(101);
    EXPECT_LT(meiEnters(), 1);

    tap(skull->uiDungeonSkullInfo->buttonStateBoard);
    run(0.5);
    const auto& board = *skull->uiDungeonSkullInfo->uiDungeonStateBoard;
    EXPECT_EQ(texts(board.tableDailyRank), (std::vector<std::string>{"1 Mei 180,000", "2 Lin 120,000"}));
    EXPECT_EQ(board.myDailyRankItem->labelRank->text(), "2");
    EXPECT_EQ(board.labelWeeklyEnterance->text(), "Players: 2");

    // The next day, the giant is back. Players who damaged the giant get a reward, and count for the weekly ranking.
    const size_t mails = mei.mails.size();
    isTime(23, 12);
    // The key closes only the board on top; the window below it stays open.
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(board.isActive());
    EXPECT_TRUE(skull->IsOpened());
    skull->UpdateData();
    run(0.5);
    EXPECT_EQ(mei.mails.size(), mails + 2);
    // Clears Mei's own record by hand, so that her earlier victory does not keep her out.
    mei.dungeon(grave).nClearCount = 0;
    EXPECT_EQ(meiEnters(), 1);
    client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = grave});
    EXPECT_TRUE(client.all<_PACKET_BROADCAST_DUNGEON_CLEAR>().empty()) << "result of the previous day";
    EXPECT_EQ(skull->uiDungeonSkullInfo->labelCreatureHP->text(), "100%");
    tap(skull->uiDungeonSkullInfo->buttonStateBoard);
    run(0.5);
    // The daily count starts again with the new day, while the weekly one keeps both players.
    EXPECT_EQ(board.labelDailyEnterance->text(), "Players: 0");
    EXPECT_EQ(board.labelWeeklyEnterance->text(), "Players: 2");
    // The 29th is a Tuesday, so a Monday has passed since the last date and the weekly ranking
    // starts again.
    isTime(29, 12);
    EXPECT_TRUE(dungeon.ranking(true).empty()) << "new week";
}

TEST_F(GiantTest, LeavesGraveWhenTimeIsUp)
{
    own->ChangeZone(grave, {});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == grave && hasArrived(); }));
    // Set after the arrival, so that one second of the 900 remains and the limit is reached during
    // the run.
    player.dungeon(grave).nClearTime = 899;
    run(3);
    const auto revive = window<InterRevive>(NGType::Revive);
    ASSERT_TRUE(revive && revive->IsOpened());
    EXPECT_EQ(revive->_labelText1->text(), "You were too slow this time.");
    // Nothing is tapped here, so the window has to take the player out by itself.
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != grave && hasArrived(); }, 30))
        << "leaves without input";
}
