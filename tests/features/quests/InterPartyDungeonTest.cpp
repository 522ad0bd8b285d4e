/*
 * Covers party dungeons from the list with its badges, through the windows for dungeons and raids,
 * to a dungeon fought by two characters. The player uses the real windows, while Mei takes part by
 * sending packets through `client`. Tests first set level, date and dungeon records, then call
 * open, which goes through the list and returns the panel shared by both kinds of window. Party
 * state lives in the service and reaches the client's PartyManager by packets, so tests wait
 * before they read it.
 */
#include "features/quests/InterPartyDungeon.h"
#include "../../world/InZone.h"
#include "features/quests/InterPartyDungeonList.h"
#include "features/quests/InterRaidDungeon.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/BadgeItem.h"
#include "ui/BadgeManager.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"

namespace
{
using enum eZONETYPE;

constexpr int32_t gallery = 1101, deeperGallery = 1102, deepestGallery = 1103, gate = 1301;

class InterPartyDungeonTest : public WithMei
{
protected:
    const Ref<PartyManager> party = PartyManager::instance();

    InterPartyDungeonTest() { MessageBox::Inst(); }

    void becomeLevel(int32_t level)
    {
        while (player.point(ePOINT::LEVEL) < level) player.addExperience(100'000);
        run(0.5);
    }
    /// Sends `records` as the player's dungeon records.
    void hasDone(std::initializer_list<_DUNGEON_DATA> records)
    {
        // Starts from an empty packet, so records from an earlier call disappear on the client.
        // The service's own records of the player are not changed, and `records` must fit into the
        // array of the packet.
        _PACKET_BROADCAST_DUNGEON_INFO news;
        std::ranges::copy(records, news.DungeonData.begin());
        player.send(news);
        run(0.3);
    }
    /// Sets the date to a day in March 2026. That month begins on a Sunday.
    void isDay(int day)
    {
        // The service and the client keep separate clocks, and both must show the same day. For
        // day 2 the client's date is 20260302.
        service.setNow(DateTime(2026, 3, day, 12, 0));
        GameData::Inst()->SetServerTime({.nDate = 20260300 + day, .nTime = 120000});
    }

    static Ref<InterPartyDungeonList> openList()
    {
        Pilot::openWindow("PartyDungeonList");
        run(0.5);
        return window<InterPartyDungeonList>(NGType::PartyDungeonList);
    }
    static void choose(eZONETYPE type)
    {
        const auto rows = openList()->dungeonInfos;
        // `type` must be in the list, because the result of the search is used without a check.
        const auto row = std::ranges::find(rows, type, [](const auto& info) { return info->dungeonType; });
        tap(Layouts::part((*row)->object(), "OnClick")->get<Button>());
    }
    Ref<UIPartyDungeonInfo> open(eZONETYPE type)
    {
        choose(type);
        // Raids have a window of their own, but both windows contain the same kind of panel.
        return type == ZONETYPE_PARTY_RAID_DUNGEON
                   ? window<InterRaidDungeon>(NGType::RaidDungeon)->uiPartyDungeonInfo
                   : window<InterPartyDungeon>(NGType::PartyDungeon)->uiPartyDungeonInfo;
    }
    // Collects the types whose badge sprite is enabled, so a test can compare all marks at once.
    static std::set<eZONETYPE> marked(const Ref<InterPartyDungeonList>& list)
    {
        std::set<eZONETYPE> marked;
        for (const auto& info : list->dungeonInfos)
            if (list->GetBadgeTabItem(+info->dungeonType)->object()->get<Sprite>()->isEnabled())
                marked.insert(info->dungeonType);
        return marked;
    }
    static bool shows(NGType type) { return NGUIManager::instance()->IsLoadedActive(type); }
};
} // namespace

TEST_F(InterPartyDungeonTest, MarksRemainingRewardsAndLocksDungeons)
{
    const auto list = openList();
    EXPECT_TRUE(marked(list).empty());
    // The answer comes through a callback. It must agree with the list, where nothing is marked
    // yet.
    InterPartyDungeonList::CheckBadgePath([](bool marks) { EXPECT_FALSE(marks) << "no dungeon is unlocked"; });
    choose(ZONETYPE_PARTY_DUNGEON);
    EXPECT_FALSE(shows(NGType::PartyDungeon));
    EXPECT_EQ(MessageBox::top()->labelMessage->text(), "Opens at level 10.");
    Pilot::press("MessagePopup.buttonDatas0.button");

    const auto door = GameObject::create("door")->add<BadgeItem>(); // as in the menu
    // The sprite starts disabled, so it can be enabled later only if the badge system does it.
    door->object()->add<Sprite>()->setEnabled(false);
    door->badgeType = BadgeItem::BadgeType::Path;
    door->listPath = {"PartyDungeonList"};
    BadgeManager::instance()->SetBadgePath(door->object());
    becomeLevel(20);
    isDay(1);
    // Nothing asks for an update here; the badge has to follow the new level by itself within this
    // time.
    run(60);
    EXPECT_TRUE(door->object()->get<Sprite>()->isEnabled()) << "badge updates without a restart";
    openList()->CheckNewContent(false);
    EXPECT_EQ(marked(list), (std::set{ZONETYPE_PARTY_DUNGEON, ZONETYPE_PARTY_RAID_DUNGEON,
                                      ZONETYPE_PARTY_DEFENCE_DUNGEON, ZONETYPE_PARTY_OFFENCE_DUNGEON}));
    // The three clears use up the gallery's rewards, and one clear uses up the raid of this
    // Sunday. Defence and offence have no records and stay marked.
    hasDone({{.nDungeonID = gallery, .nClearCount = 3}, {.nDungeonID = 1261, .nClearCount = 1}});
    list->CheckNewContent(false);
    EXPECT_EQ(marked(list), (std::set{ZONETYPE_PARTY_DEFENCE_DUNGEON, ZONETYPE_PARTY_OFFENCE_DUNGEON}));
    // A different raid is open on Monday. The clear of Sunday's raid does not count for it, so the
    // mark returns.
    isDay(2);
    list->CheckNewContent(false);
    EXPECT_TRUE(marked(list).contains(ZONETYPE_PARTY_RAID_DUNGEON)) << "Monday has its own raid";
}

TEST_F(InterPartyDungeonTest, ShowsRemainingRewards)
{
    struct Case
    {
        const char* what;
        int32_t clears, limit;
        std::string left;
        bool isOpen;
    };
    becomeLevel(20);
    // A record of the gallery is enough to unlock the next difficulty, even with no clears
    // counted. The window then starts with deeperGallery instead of the easiest one.
    hasDone({{.nDungeonID = gallery}});
    const auto panel = open(ZONETYPE_PARTY_DUNGEON);
    const auto window = this->window<InterPartyDungeon>(NGType::PartyDungeon);
    ASSERT_EQ(window->uiDifficultTab.size(), 3u);
    EXPECT_EQ(panel->zoneid, deeperGallery) << "hardest unlocked difficulty";
    tap(window->uiDifficultTab[2]);
    EXPECT_EQ(panel->labelName->text(), "The Flooded Gallery");
    EXPECT_FALSE(panel->btnStart->isEnabled()) << "power too low";

    // The number left is the limit minus the clears, but never below zero: four clears with a
    // limit of three show 0, not -1. A limit of 0 means that there is none, so the text also shows
    // 0 while the buttons stay enabled.
    for (const auto& [what, clears, limit, left, isOpen] :
         {Case{"none yet", 0, 3, "Rewards left: 3", true}, Case{"all", 3, 3, "Rewards left: 0", false},
          Case{"more than there are", 4, 3, "Rewards left: 0", false}, Case{"no limit", 7, 0, "Rewards left: 0", true}})
    {
        auto& zones = TableManager::instance()->mTableZone;
        _TABLE_ZONE row = *zones.Find(deeperGallery);
        // Each case gets its own row, for example 90'003 for three clears, and the original row
        // keeps its limit. This works because no two cases have the same number of clears.
        row.dwID = 90'000 + clears;
        row.dwClearnumber = limit;
        zones.Add(row.dwID, row);
        hasDone({{.nDungeonID = gallery, .nClearCount = clears}}); // dungeons of a group share their clears
        window->ClickDifficult(row.dwID);
        EXPECT_EQ(panel->labelRewardCount->text(), left) << what;
        EXPECT_EQ(panel->btnStart->isEnabled(), isOpen) << what;
        EXPECT_EQ(panel->btnCreateParty->isEnabled(), isOpen) << what;
    }
}

TEST_F(InterPartyDungeonTest, ShowsRaidOfSelectedDay)
{
    becomeLevel(20);
    isDay(1);
    const auto panel = open(ZONETYPE_PARTY_RAID_DUNGEON);
    const auto raids = window<InterRaidDungeon>(NGType::RaidDungeon);
    // The days are counted from Monday as 0, so Sunday has index 6 and Wednesday, tapped below,
    // has index 2.
    EXPECT_TRUE(raids->uiDayOfWeek[6]->value());
    EXPECT_EQ(panel->zoneid, 1261);
    EXPECT_TRUE(panel->btnStart->isEnabled());
    EXPECT_FALSE(panel->imgBlock->isActive());

    // Another day can be looked at, but its raid cannot be started. The panel then names the day
    // on which it opens.
    tap(raids->uiDayOfWeek[2]);
    EXPECT_EQ(panel->zoneid, 1221);
    EXPECT_FALSE(panel->btnStart->isEnabled());
    EXPECT_EQ(panel->labelBlock->text(), "Open on Wednesdays");
    EXPECT_TRUE(raids->uiImageOfDay[2]->isActive());
    EXPECT_FALSE(raids->uiImageOfDay[6]->isActive());

    raids->OnClose(true);
    // Opening again must not jump back to today's raid.
    raids->OnOpen();
    EXPECT_EQ(panel->zoneid, 1221) << "keeps the selected day";
}

TEST_F(InterPartyDungeonTest, ButtonsDependOnParty)
{
    becomeLevel(20);
    const auto panel = open(ZONETYPE_PARTY_RAID_DUNGEON);
    EXPECT_EQ(panel->labelStart->text(), "Find a party");
    // Remembered to compare later: the start button must move down once the player is in a party.
    const float upper = panel->btnStart->object()->position().y;
    // Mei's party has to exist first, so that the match has one which the player can join.
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    service.parties->match(player, 0); // joins a party while the window is open
    ASSERT_TRUE(waitFor([&] { return party->IsParty(); }));
    run(0.2);
    window<NGUIBehaviour>(NGType::Party)->OnClose(true);
    run(0.2);
    EXPECT_EQ(panel->labelStart->text(), "Leave the party");
    EXPECT_EQ(panel->labelCreateParty->text(), "Party");
    EXPECT_LT(panel->btnStart->object()->position().y, upper) << "a second tap must not leave the party";
    // The same button now leaves the party. The count below shows that the tap did not also start
    // a search.
    tap(panel->btnStart);
    EXPECT_FALSE(shows(NGType::RaidDungeon));
    EXPECT_FALSE(party->IsParty());
    EXPECT_EQ(service.count<_PACKET_REQUEST_PARTY_AUTO_MATCH>(), 0);

    tap(open(ZONETYPE_PARTY_DEFENCE_DUNGEON)->btnCreateParty);
    EXPECT_TRUE(party->IsParty());
    // Creating a party from a dungeon's window makes that dungeon its goal.
    EXPECT_EQ(party->_AutoZoneID, gate);
    EXPECT_TRUE(shows(NGType::Party));
    EXPECT_FALSE(shows(NGType::PartyDungeon));
    EXPECT_FALSE(shows(NGType::MainMenu)) << "field windows stay hidden";
    NGUIManager::instance()->CloseFullMode();
    server::Party& both = *service.parties->of(player);
    service.parties->join(both, mei);
    // Gives the party a goal outside the dungeons and tells its members. Only then can the change
    // to the gallery below be put down to the window.
    both.zone = 101; // as for a party created in the field
    service.parties->tell(both);
    run(0.5);
    tap(open(ZONETYPE_PARTY_DUNGEON)->btnCreateParty);
    EXPECT_EQ(both.zone, gallery) << "party gets the dungeon of the window as its goal";
    EXPECT_EQ(Pilot::text("InterParty._uiPartyManagement._labelGoalMng"), "Party dungeons - The Walled-Up Gallery");
}

TEST_F(InterPartyDungeonTest, MatchesPartyAndRemainingMemberWins)
{
    becomeLevel(20);
    mei.point(ePOINT::LEVEL) = 20;
    tap(open(ZONETYPE_PARTY_DUNGEON)->btnStart);
    EXPECT_FALSE(shows(NGType::PartyDungeon)) << "window would cover the dungeon";
    EXPECT_FALSE(shows(NGType::PartyDungeonList));
    EXPECT_TRUE(Pilot::text("InterMessage.labelMessage").starts_with("Looking for a party."));
    // Mei asks for the same dungeon without having a party, so the service can put the two
    // together.
    client.send(_PACKET_REQUEST_PARTY_AUTO_MATCH{.nPartyID = -1, .nZoneID = gallery});
    ASSERT_TRUE(waitFor([&] { return party->IsLeader(); }));
    run(0.5);
    Pilot::press("InterParty._uiPartyManagement._btnStart");
    run(0.5);
    // Mei must be told about the start once, not several times.
    ASSERT_EQ(client.all<_PACKET_RESPONSE_PARTY_START>().size(), 1u);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == gallery && hasArrived(); }));
    // The player's client changes zone by itself after the start. For Mei the test has to send
    // both steps, first the change of zone and then the joining.
    client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = gallery});
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = gallery});
    // Compares addresses: both must be in the same instance, not just in two zones with the same
    // ID.
    EXPECT_EQ(&player.zone(), &mei.zone());
    EXPECT_TRUE(waitFor([&] { return bool(figureOf(mei)); }));

    // The player's character uses automatic play. Mei dies and leaves.
    player.point(ePOINT::HP) = 100'000;
    // The player has been given plenty of health to last through the fight alone, while Mei is
    // dead at once and then goes to the village.
    mei.point(ePOINT::HP) = 0;
    client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = 101});
    EXPECT_TRUE(waitFor([&] { return !figureOf(mei); }));
    ASSERT_TRUE(waitFor([&] { return shows(NGType::StageClear); }, 400));
    EXPECT_EQ(player.dungeon(gallery).nClearCount, 1);
    // The clear counts for the one who stayed until the end, and not for Mei, who had left.
    EXPECT_EQ(mei.dungeon(gallery).nClearCount, 0);
}
