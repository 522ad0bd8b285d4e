/*
 * Plays the single arena through its windows and compares labels, open windows and sent packets
 * with the state of the local service. Most tests change the service's records directly, make it
 * tell the client, and run frames until the windows have caught up; a check without these frames
 * would see the old state. open() stores the window in `lobby`, which opponents() and the checks
 * dereference, so a test that reaches the lobby in another way must set it first.
 */
#include "../../SampleIds.h"
#include "../../world/InZone.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/InterArenaList.h"
#include "features/arena/InterArenaSingle.h"
#include "features/arena/InterArenaSingleUI.h"
#include "features/events/InterActivity.h"
#include "hud/InterMainSubMenu.h"
#include "net/protocol/packets/Arena.h"
#include "player/Pets.h"
#include "player/User.h"
#include "server/features/arena/Arenas.h"
#include "server/features/quests/Quests.h"
#include "server/player/Abilities.h"
#include "server/SharedState.h"
#include "ui/UICommon.h"

/// The lobby of the single arena. Lin has level 20. Mei has level 15, and plays through a PlainClient.
class ArenaLobbyTest : public WithMei
{
protected:
    // Null until open() or a test sets it. After the lobby was closed and opened again, it must be
    // fetched anew.
    Ref<InterArenaSingle> lobby;

    ArenaLobbyTest()
    {
        // The experience lifts the player to level 20, above the level 10 that the single arena
        // requires. The second of running lets the client learn of it.
        player.addExperience(120'000);
        mei.point(ePOINT::LEVEL) = 15;
        run(1);
    }

    static bool isOpen(NGType type) { return NGUIManager::instance()->IsLoadedActive(type); }
    void open()
    {
        Pilot::openWindow("ArenaSingle");
        lobby = window<InterArenaSingle>(NGType::ArenaSingle);
        run(1);
    }
    // Collects the row components in the order of the table. Call it again after a change, since
    // the returned rows are those of the moment.
    template <class Row> static std::vector<Ref<Row>> rows(const Ref<Table>& table)
    {
        std::vector<Ref<Row>> rows;
        for (const auto& item : table->items()) rows.push_back(item->get<Row>());
        return rows;
    }
    auto opponents() const { return rows<UIArenaTabListItem>(lobby->uiArenaTabList->uiTable); }
    /// Sets the number of today's challenges in the single arena, and sends it to the client.
    void haveChallenges(int32_t count)
    {
        // Changes just the service's record. The client learns the number through tellDay() and
        // the frames after it, as it would in the game.
        server::arenaRecord(player, eZONETYPE::ZONETYPE_ARENA).nChallengeCount = count;
        server::Quests(player).tellDay();
        run(1);
    }
    // A tab is marked if the sprite of its badge is enabled; the badge's object itself is not
    // asked.
    static bool isMarked(const NGUIBehaviour& window, int32_t tab)
    {
        return window.GetBadgeTabItem(tab)->object()->get<Sprite>()->isEnabled();
    }
};

TEST_F(ArenaLobbyTest, OpensLobbyFromMenuAndStartsMatch)
{
    Pilot::press("InterMainMenu.uiButtons0");
    run(1);
    // Finds the icon by its object's name, so the test does not depend on the order of the icons
    // in the menu.
    for (const auto& icon : window<InterMainSubMenu>(NGType::MainSubMenu)->object()->getAllBelow<SubMenuIcon>())
        if (icon->object()->name == "ui_icon_battle") tap(icon);
    EXPECT_EQ(Pilot::text("InterArenaList.arenas.Factions.labelExplain"), "Your faction against the other, at 21:00.");
    Pilot::press("InterArenaList.arenas.Factions.OnClick");
    EXPECT_TRUE(isOpen(NGType::ArenaInfluence));
    Finger::key(Key::Escape);
    run(0.5);
    Pilot::press("InterArenaList.arenas.Single.OnClick");
    run(1);
    lobby = window<InterArenaSingle>(NGType::ArenaSingle);
    ASSERT_TRUE(isOpen(NGType::ArenaSingle));
    // The test uses the row with index 2, so it stops here if the list is too short.
    ASSERT_GE(opponents().size(), 7u);
    EXPECT_EQ(lobby->uiArenaTabList->labelCount->text(), "5/5");

    // The list of opponents changes while the reply is pending.
    const auto chosen = opponents()[2]->arenadata;
    service.lag = 1;
    // Taps without the helper tap(), which would run 0.5 s before the list is emptied. With the
    // reply delayed, the list changes between the tap and the answer.
    Finger().tap(opponents()[2]->buttonBattle->object());
    lobby->uiArenaTabList->SetData(std::vector<_ARENA_DATA>{});
    run(0.2);
    service.lag = 0;
    // The request must name the opponent that was tapped, although the list is empty by now.
    EXPECT_EQ(service.last<_PACKET_REQUEST_ENTER_ARENA>()->nDuelPlayerID, static_cast<int32_t>(chosen.nPlayerID));
    ASSERT_TRUE(waitFor([] { return isOpen(NGType::ArenaSingleUI); }));
    EXPECT_FALSE(isOpen(NGType::ArenaSingle));
    // The record on the service has moved to the arena too, so the match is not just a window on
    // the client.
    EXPECT_EQ(player.record.Pos.nZone, ArenaManager::SINGLEZONEID);

    // Leaves the arena only after the arrival, so that the exit does not cut into the change of
    // zone.
    waitFor([this] { return hasArrived(); });
    ArenaManager::instance()->ExitArenaSingle();
    ASSERT_TRUE(waitFor([] { return isOpen(NGType::ArenaSingle); }));
    run(1);
    // The match has closed the old lobby, so the window is looked up again. The fight has used one
    // of the five free challenges.
    lobby = window<InterArenaSingle>(NGType::ArenaSingle);
    EXPECT_EQ(lobby->uiArenaTabList->labelCount->text(), "4/5");
}

// Uses the plain fixture, whose character is below level 10 and has no guild. A locked arena
// answers with a message and opens no window.
TEST_F(InZone, ShowsRequirementsOfLockedArenas)
{
    MessageBox::Inst();
    Pilot::openWindow("ArenaList");
    const auto list = window<InterArenaList>(NGType::ArenaList);
    EXPECT_TRUE(Pilot::find("InterArenaList.arenas.Single.spriteLock")->isActive());
    EXPECT_FALSE(list->GetBadgeTabItem(9)->object()->get<Sprite>()->isEnabled());
    Pilot::press("InterArenaList.arenas.Single.OnClick");
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Opens at level 10.");
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::ArenaSingle));
    // Closes the first message, so that the next text belongs to the tap on the other arena.
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.5);
    Pilot::press("InterArenaList.arenas.Guilds.OnClick");
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "You need a guild for that.");
}

// Follows the quest's button into the lobby and starts a fight there. Starting it is enough to
// fulfil the quest; the test does not play the match.
TEST_F(ArenaLobbyTest, DailyQuestOpensLobby)
{
    constexpr int32_t worthyOpponent = 11016;
    Pilot::openWindow("Activity");
    const auto tasks = rows<UIActivityItem>(window<InterActivity>(NGType::Activity)->uiTable);
    // Searches by the quest's number, as the position of the task in the list may change.
    const auto task = std::ranges::find(tasks, worthyOpponent, [](const auto& row) { return row->quest().nQuestID; });
    ASSERT_NE(task, tasks.end());
    tap((*task)->buttonAct);
    run(1);
    lobby = window<InterArenaSingle>(NGType::ArenaSingle);
    ASSERT_TRUE(isOpen(NGType::ArenaSingle));
    tap(opponents()[0]->buttonBattle);
    const auto quest = std::ranges::find(user().QuestData, worthyOpponent, &_QUEST_DATA::nQuestID);
    EXPECT_EQ(quest->eQuestState, eQUESTSTATE::QUESTSTATE_REWARD);
}

// Five challenges are free. After that, the sixth costs 10 rubies and the eighth 30, and the
// client must ask before it sends a request.
TEST_F(ArenaLobbyTest, ChargesRisingPriceAfterFiveChallenges)
{
    MessageBox::Inst();
    open();
    haveChallenges(4);
    EXPECT_EQ(lobby->uiArenaTabList->labelCount->text(), "1/5");
    EXPECT_TRUE(isMarked(*lobby, 1));
    // The next list of opponents never arrives, so the client must take the price from the day's
    // count and not from the list.
    service.script("arenalist", server::drop());
    haveChallenges(5);
    tap(opponents()[0]->buttonBattleEx);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Another fight costs 10 rubies. Fight?")
        << "price is shown before the new list arrives";
    Finger::key(Key::Back);
    run(0.5);
    // With seven challenges used, the free ones are gone: the mark disappears, and the row offers
    // the paid button in place of the free one.
    haveChallenges(7);
    EXPECT_FALSE(isMarked(*lobby, 1));
    EXPECT_EQ(lobby->uiArenaTabList->labelCount->text(), "0/5");
    const auto row = opponents()[0];
    EXPECT_FALSE(row->buttonBattle->object()->isActive());
    EXPECT_EQ(row->labelBattleCost->text(), "30");

    // One ruby less than the price. The value is set on the client, which refuses by itself; no
    // request has been sent when the count is checked below.
    GameData::Inst()->_UserData->nPoint[+ePOINT::RUBY] = 29;
    tap(row->buttonBattleEx);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "You do not have enough rubies.");
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.5);
    GameData::Inst()->_UserData->nPoint[+ePOINT::RUBY] = 30;
    tap(row->buttonBattleEx);
    // Opening the question sends nothing. The request follows after the second button, which
    // confirms the payment.
    EXPECT_EQ(service.count<_PACKET_REQUEST_ENTER_ARENA>(), 0);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_EQ(service.count<_PACKET_REQUEST_ENTER_ARENA>(), 1);
    EXPECT_TRUE(waitFor([] { return user().nPoint[+ePOINT::RUBY] == 0; })) << "paid when the match starts";
}

TEST_F(ArenaLobbyTest, LimitsChallengesToTenPerDay)
{
    open();
    haveChallenges(10);
    tap(opponents()[0]->buttonBattle);
    EXPECT_EQ(service.count<_PACKET_REQUEST_ENTER_ARENA>(), 0);

    // The list can be refreshed every few seconds.
    const auto& list = *lobby->uiArenaTabList;
    // The tap itself runs 0.5 s, so the button is checked while it still waits. The further 4 s
    // are enough for it to work again.
    tap(list.buttonReflesh);
    EXPECT_TRUE(list.labelRefleshTime->object()->isActive());
    EXPECT_FALSE(list.buttonReflesh->isEnabled());
    run(4);
    EXPECT_TRUE(list.buttonReflesh->isEnabled());
}

TEST_F(ArenaLobbyTest, SelectsAndSortsPets)
{
    // Fills the service's record, and the next line copies the pets to the client. This happens
    // before the lobby opens, so its table is built with them.
    server::SampleGame::fillPets(player);
    user().PetData = player.record.PetData;
    open();
    Pilot::press("InterArenaSingle.pet");
    run(0.5);
    // Reads the table on each call, because sorting changes the order of its rows.
    const auto pets = [&] { return rows<UIArenaTabPetItem>(lobby->uiArenaTabPet->uiTable); };
    ASSERT_EQ(pets().size(), 3u); // without mounts
    const int32_t second = pets()[1]->petId;
    tap(pets()[1]->toggleCheck);
    EXPECT_EQ(ArenaManager::ArenaSingleData().nPet, second);
    EXPECT_TRUE(pets()[1]->toggleCheck->value());

    // The service refuses the next choice. The client must then keep the old pet and put the check
    // mark back, though the tap had moved it.
    service.script<_PACKET_REQUEST_ARENA_PET>(server::refuse(0));
    tap(pets()[0]->toggleCheck);
    EXPECT_EQ(ArenaManager::ArenaSingleData().nPet, second);
    EXPECT_TRUE(pets()[1]->toggleCheck->value());
    EXPECT_FALSE(pets()[0]->toggleCheck->value());
    // Both choices were sent, so the second one was refused by the service and not held back by
    // the client.
    EXPECT_EQ(service.count<_PACKET_REQUEST_ARENA_PET>(), 2);

    // Sorted by power, descending and then ascending.
    const auto isSorted = [&](auto order) {
        return std::ranges::is_sorted(pets(), order, &UIArenaTabPetItem::petPower);
    };
    for (const bool strongestFirst : {true, false}) {
        Pilot::press("InterArenaSingle.uiArenaTabPet.buttonSort");
        // Toggle 0 sorts in descending order and toggle 1 in ascending order. The choice takes
        // effect with the press on OnSort.
        tap(lobby->uiArenaTabPet->goArenaPetSort->toggleOrder[strongestFirst ? 0 : 1]);
        Pilot::press("InterArenaSingle.uiArenaTabPet.goArenaPetSort.OnSort");
        run(0.5);
        EXPECT_TRUE(strongestFirst ? isSorted(std::greater()) : isSorted(std::less()));
    }
}

TEST_F(ArenaLobbyTest, LogsLostDefenceAndShowsRanking)
{
    // Gao takes the first rank, and Mei beats Lin.
    const auto beat = [this](PlainClient& by, const char* name, uint32_t whom) {
        by.challenge(*service.server::GameService::player(name), whom);
        Time::advance(60);
        by.send(_PACKET_REQUEST_ARENA_RESULT{.nWin = 1});
    };
    PlainClient gao(service);
    server::Player& strong = gao.enter("Gao");
    strong.point(ePOINT::LEVEL) = 15;
    strong.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX] = 1000;
    open();
    EXPECT_TRUE(lobby->uiArenaTabLog->labelNoLog->object()->isOn());
    // Asks for the ranking to learn who is first, since that is the opponent Gao has to beat.
    const uint32_t first = static_cast<uint32_t>(
        client.web("arenaranking", {{"playerid", 1}, {"arenatype", 9}})["data"].items()[0]["playerid"].toInt());
    beat(gao, "Gao", first);
    beat(client, "Mei", player.record.dwPlayerID); // unranked
    run(0.5);
    // The lobby was opened before these matches, so it has to fetch its data again.
    lobby->UpdateData();
    run(0.5);
    Pilot::press("InterArenaSingle.log");
    run(0.5);
    const auto log = rows<UIArenaTabLogItem>(lobby->uiArenaTabLog->uiTable);
    ASSERT_EQ(log.size(), 1u); // only the player's own matches
    EXPECT_EQ(log[0]->uiAttackerInfo->labelName->text(), "Mei");
    // Neither rank exists, so both labels show "-", which joins to "--".
    EXPECT_EQ(log[0]->labelRankBefore->text() + log[0]->labelRankAfter->text(), "--");
    // Index 0 is the sign for a victory and index 1 the one for a defeat: Mei has attacked and
    // won, and the player has lost.
    EXPECT_TRUE(log[0]->goAttackerResult[0]->isActive());
    EXPECT_TRUE(log[0]->goDefenderResult[1]->isActive());

    Pilot::press("InterArenaSingle.ranking");
    run(0.5);
    const auto best = rows<UIArenaTabRankingItem>(lobby->uiArenaTabRanking->uiTable);
    ASSERT_EQ(best.size(), 14u);
    EXPECT_EQ(best[0]->uiPlayerInfo->labelName->text(), "Gao");
    EXPECT_EQ(best[0]->uiPlayerInfo->labelLevel->text(), "Lv. 15");
    EXPECT_EQ(best[1]->uiPlayerInfo->labelLevel->text(), "Arena master · Lv. 45");
    EXPECT_EQ(best[0]->spriteRanking->spriteName(), "UI_Ranking_trophy01");
    // The player has no rank and gets a row of their own, separate from the table.
    EXPECT_EQ(lobby->uiArenaTabRanking->uiMyRankingItem->labelRanking->text(), "-");
    tap(best[0]->uiPlayerInfo->object()->find("OnClickInfo")->get<Button>());
    EXPECT_TRUE(waitFor([] { return isOpen(NGType::CharacterInfoOther); }, 5));
}

// The player's rank appears in two places, which must agree before and after a change of rank.
TEST_F(ArenaLobbyTest, ShowsSameRankInListAndOwnRow)
{
    open();
    const auto grade = [this] { return lobby->uiArenaUserInfo->labelGrade->text(); };
    EXPECT_EQ(grade(), "Challenger");
    // Being listed as an opponent gives no rank, so the grade must stay the same after the update.
    client.web("arenalist", {{"playerid", mei.record.dwPlayerID}}); // adds the player to the list of opponents
    server::Quests(player).tellDay();
    run(1);
    EXPECT_EQ(grade(), "Challenger");

    Pilot::press("InterArenaSingle.ranking");
    run(1);
    const auto& own = lobby->uiArenaTabRanking->uiMyRankingItem->uiPlayerInfo->labelRanking;
    // A copy, because the label's text changes with the update.
    const std::string before = own->text();
    // The rank is kept both in the common ranking and in the player's arena record, so the test
    // changes both. The player is added at the end, and so the last row of the table is compared.
    service.sharedState->arenas.ranking.push_back(player.record.dwPlayerID);
    server::arenaRecord(player, eZONETYPE::ZONETYPE_ARENA).nRanking = 13;
    server::Quests(player).tellDay();
    run(1);
    EXPECT_NE(own->text(), before);
    EXPECT_EQ(
        own->text(),
        rows<UIArenaTabRankingItem>(lobby->uiArenaTabRanking->uiTable).back()->uiPlayerInfo->labelRanking->text());
}

TEST_F(ArenaLobbyTest, LogsRankChangeOnlyForLowerChallenger)
{
    struct Case
    {
        // The ranks of the challenger and of the player before the fight. 0 means unranked and
        // counts as lower than any rank.
        int32_t his, own;
        bool hasWon;
        std::string ranks;
    };
    // The player drops from 5 to 6 if a challenger with rank 8 or without a rank wins. A lost
    // challenge, or a victory by someone already at rank 2, leaves the 5.
    const Case cases[] = {{0, 5, true, "5 6"}, {8, 5, true, "5 6"}, {8, 5, false, "5 5"}, {2, 5, true, "5 5"}};
    // The times fall from 100 to 97. The log shows the newest fight first, so its rows have the
    // same order as the cases.
    for (int32_t time = 100; const auto& [his, own, hasWon, ranks] : cases)
        service.sharedState->arenas.singleFights.push_back(
            {.time = time--,
             .playerid = 7,
             .ranking = his,
             .duelplayerid = static_cast<int32_t>(player.record.dwPlayerID),
             .duelranking = own,
             .win = hasWon});
    open();
    Pilot::press("InterArenaSingle.log");
    run(0.5);
    const auto log = rows<UIArenaTabLogItem>(lobby->uiArenaTabLog->uiTable);
    ASSERT_EQ(log.size(), std::size(cases));
    for (size_t i = 0; i < log.size(); ++i)
        EXPECT_EQ(log[i]->labelRankBefore->text() + " " + log[i]->labelRankAfter->text(), cases[i].ranks) << i;
}

TEST_F(ArenaLobbyTest, ShowsPowerOfArenaPreset)
{
    // Set on the service and on the client alike, as both sides use the number and no packet
    // carries the change here.
    player.record.nArenaDeckPreset = user().nArenaDeckPreset = 1; // empty preset
    open();
    // The expected value comes from the service's own calculation, rounded to a whole number and
    // formatted like the label.
    EXPECT_EQ(lobby->uiArenaUserInfo->labelBattlePower->text(),
              UICommon::GetDigitNumber(std::lrint(server::abilitiesInArena(player)[+eABILITY::BATTLE_POWER])));
}
