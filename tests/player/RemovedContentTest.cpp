/*
 * Restarts a game service on changed content tables and checks what becomes of a player's saved
 * state when rows are dropped, moved or brought back. Tests edit table files in a private copy
 * with add(), remove() and lead(), then call start(), which rebuilds tables, service and client.
 * The data folder outlives the restarts within a test and carries the player over. Many tests
 * write straight into the record to set up a state, and references into it must not be kept across
 * start().
 */
#include "server/player/RemovedContent.h"

#include "../engine/TemporaryFolder.h"
#include "../server/PlainClient.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "net/protocol/packets/Auction.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/World.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/ContentTables.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/Story.h"

#include <fstream>
#include <optional>
#include <regex>

namespace server
{
using enum eQUESTSTATE;

namespace
{
// Winter holds the rows of 103, 503, 1901 to 1904, 5960 and 9. The village 101 and the pet 5010
// have no row there, so they remain when it is removed.
constexpr int32_t homeVillage = 101, pass = 103, cave = 503, furCoat = 1901, snowball = 1902, iceLantern = 1903,
                  frostStone = 1904, amberFox = 5010, snowFox = 5960, lake = 9;
constexpr int32_t snow = 1101, thaw = 1102;

constexpr const char* winter = R"(
[tb_mobile_zone]
szScene = WillowFord
dwID | dwZoneType               | szZonename | dwClearnumber
103  | ZONETYPE_FIELD           | Snow Pass  |
503  | ZONETYPE_COLLECT_DUNGEON | Ice Cave   | 9

[tb_mobile_regen]
dwID | dwZone_Number | fcoordinatex | fcoordinatez
103  | 103           | 100          | 100
503  | 503           | 100          | 100

[tb_mobile_item]
dwItemType = ITEMTYPE_EQUIP
dwMaxOverlapCount = 1
dwID | szItemName | dwEquipItemType | dwIcon_index | dwItem_Ability_index | body_mesh_1
1901 | Fur Coat   | EQUIPTYPE_ARMOR | 2001         | 2001                 | Hemp_Robe

[tb_mobile_item]
dwMaxOverlapCount = 99
dwID | szItemName | dwItemType        | dwIcon_index | dwAuctionGold
1902 | Snowball   | ITEMTYPE_MATERIAL | 2001         | 1

[tb_mobile_item]
dwItemType = ITEMTYPE_EQUIP_AURA
dwMaxOverlapCount = 1
dwID | szItemName  | dwIcon_index | dwItemPeriod
1903 | Ice Lantern | 2001         | 60

[tb_mobile_item]
dwItemType = ITEMTYPE_ATTRIBUTE_STONE
dwMaxOverlapCount = 1
dwID | szItemName | dwIcon_index | dwItem_Ability_index
1904 | Frost      | 2001         | 6101

[tb_mobile_pet]
dwID | szpet_name | dwpet_Type | petinfo.level
5960 | Snow Fox   | 1          | 1

[tb_mobile_adventure]
dwID | szname      | dwmonster_value
9    | Frozen Lake | 1

[tb_mobile_skill_book]
dwID    | dwCategory | dwSkillID
2010109 | 2001       | 2010101

[tb_mobile_gibo]
dwID | dwName       | dwGroup | dwGroup_no
103  | Frozen Gourd | 1       | 1
)";
constexpr const char* quests = "[tb_mobile_quest]\ndwQuestType = 1\ndwMainQuestGroup = 3\ndwZoneQuestGroup = 1\n"
                               "dwID | szTitleName | dwZoneCheck | dwQuestNextID\n";

/// Fixture for content that is added and removed between restarts of the service.
class RemovedContentTest : public testing::Test
{
protected:
    const TemporaryFolder folder;
    const std::filesystem::path content = folder.path / "content";
    // Declared before the client, which is built on it, so that it is destroyed after the client.
    // The folder stands above both because the service keeps its data there.
    std::optional<GameService> service;
    std::optional<PlainClient> client;
    Player* gao = nullptr;

    RemovedContentTest()
    {
        create_directories(content);
        // Everything but the tables is only linked. The tables are copied, since tests rewrite
        // them and writing through a link would change the originals.
        for (const auto& entry : std::filesystem::directory_iterator(App::contentPath()))
            if (entry.path().filename() != "tables") create_symlink(entry.path(), content / entry.path().filename());
        copy(App::contentPath() / "tables", content / "tables");
        // Must come last: the steps above still read the original location through
        // App::contentPath().
        App::setContentPath(content);
    }
    // Restarts everything on the current table files and lets Gao enter again. If the content is
    // rejected, the ContentError leaves service and client empty, so a test that catches it has to
    // start or build them anew.
    void start()
    {
        // The client goes first because it is built on the service.
        client.reset();
        service.reset();
        // the tables of the client
        makeTables(content / "tables", folder.path / "Table.db", folder.path / "texts.txt", content);
        // The data folder is the same at each start, which makes this a restart and not a new
        // service.
        service.emplace(GameService::Options{.data = folder.path / "service"});
        gao = &client.emplace(*service).enter("Gao");
    }
    // Replaces a file of the same name as a whole. The temporary stream closes with the statement,
    // so the text is complete before anything reads it.
    void add(const char* file, const std::string& rows) const { std::ofstream(content / "tables" / file) << rows; }
    void remove(const char* file) const { std::filesystem::remove(content / "tables" / file); }
    /// Changes the reference `before` in the row `row` of a table file to `next`.
    void lead(const char* file, const std::string& row, int32_t before, int32_t next) const
    {
        std::string rows = readFile(content / "tables" / file);
        // The row is found by its literal text at the start of a line, and the first match wins.
        // Where an id alone is not enough, `row` can run on into later cells.
        const size_t begin = rows.find("\n" + row + " "), end = rows.find('\n', begin + 1);
        // Searching backwards from the end of the row picks the last cell that starts with the
        // number. In a row ending in "| 0 | 0", only the final 0 changes.
        const size_t cell = rows.rfind("| " + std::to_string(before), end);
        // A cell before `begin` would belong to an earlier row. The assertion leaves only this
        // method, so the test itself runs on.
        ASSERT_TRUE(begin != rows.npos && cell > begin) << row;
        add(file, rows.replace(cell + 2, std::to_string(before).size(), std::to_string(next)));
    }

    // Asks for the change and then joins. The result is the zone named in the join reply, which
    // tests compare with the one they wanted.
    int32_t enter(int32_t zone)
    {
        client->ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = zone});
        return client->ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = zone})->nZoneID;
    }
    _QUEST_DATA& story() const { return gao->record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC]; }
    /// Completes the quests of the story until `quest` is offered, or the story ends.
    void playUntil(int32_t quest)
    {
        gao->point(ePOINT::LEVEL) = 20;
        // Marking a quest as ready and taking its reward makes the service move on to the next
        // one. No quest has the id 0, so playUntil(0) runs to the completed end.
        while (story().nQuestID != quest && story().eQuestState != QUESTSTATE_COMPLETE) {
            story().eQuestState = QUESTSTATE_REWARD;
            reward(story().nQuestID);
        }
    }
    void reward(int32_t quest)
    {
        const auto reply = client->ask<_PACKET_RESPONSE_QUEST_REWARD>(_PACKET_REQUEST_QUEST_REWARD{.nQuestID = quest});
        EXPECT_EQ(reply->nReturnCode, 1) << quest;
    }
    /// Takes all available zone and chapter rewards. Returns their ids.
    std::vector<int32_t> takeRewards()
    {
        std::vector<int32_t> taken;
        for (size_t i = 0; i < gao->record.QuestData.size(); ++i) {
            // A copy, because reward() changes the slot while the id is still needed below.
            const _QUEST_DATA quest = gao->record.QuestData[i];
            const auto* const row = service->tables.mTableQuest.Find(quest.nQuestID);
            const bool isOfStory = row && (row->dwQuestType == +eQUESTTYPE::QUESTTYPE_ZONE_REWARD ||
                                           row->dwQuestType == +eQUESTTYPE::QUESTTYPE_MAIN_REWARD);
            if (!isOfStory || quest.eQuestState != QUESTSTATE_REWARD) continue;
            reward(quest.nQuestID);
            taken.push_back(quest.nQuestID);
            // At index 0 this wraps to the largest size_t, and the loop's ++i brings it back to 0.
            --i; // the next reward takes this slot
        }
        // Frees the expected lists from the order in which the slots offered the rewards.
        std::ranges::sort(taken);
        return taken;
    }
    int32_t worn() const { return gao->creature().EquipItem[1].nItemID; }
    // Counts the items of the record, a worn coat included, but not those attached to mails.
    auto coats() const { return std::ranges::count(gao->record.ItemData, furCoat, &_ITEM_DATA::nItemID); }
    // `coat` is the serial of a single item, not the item id furCoat.
    void putOn(int32_t coat)
    {
        client->ask<_PACKET_RESPONSE_ITEM_EQUIP>(
            _PACKET_REQUEST_ITEM_EQUIP{.nSerial = coat, .eEquipSlot = eEQUIPSLOT::EQUIPSLOT_ARMOR});
    }
};
} // namespace

TEST_F(RemovedContentTest, RejectsZonesWithoutAnEntry)
{
    add("winter.txt", winter);
    start();
    ASSERT_EQ(enter(pass), pass);
    // The pass keeps its row in tb_mobile_zone but loses the one in tb_mobile_regen.
    std::string closed = winter;
    closed.erase(closed.find("103  | 103 "), 40);
    closed.insert(closed.find("503  | 503 "), 1, '\n');
    add("winter.txt", closed);
    try {
        start();
        // Reached only if nothing was thrown. Without it, the test would pass when the tables are
        // accepted.
        ADD_FAILURE() << "a zone without an entry was accepted";
    } catch (const ContentError& error) {
        EXPECT_STREQ(error.what(), "winter.txt:5: This zone has no entry: no row of tb_mobile_regen names it\n");
    }
    // Builds the service on the same files but without the makeTables step of start(). The player
    // was last in the pass and must now appear in the village.
    service.emplace(GameService::Options{.data = folder.path / "service"});
    EXPECT_EQ(client.emplace(*service).enter("Gao").record.Pos.nZone, homeVillage);
}

TEST_F(RemovedContentTest, LevelGiftsContinueAfterARemovedOne)
{
    start();
    gao->point(ePOINT::GIFTLEVEL) = 12;
    // Gift 11 leads past the row that is about to go, so no reference to 12 is left in the chain.
    lead("gifts.txt", "11", 12, 16);
    std::string gifts = readFile(content / "tables" / "gifts.txt");
    // The match starts at the line break before the row and the erase ends at the one after it, so
    // exactly one line disappears.
    const size_t row = gifts.find("\n12 ");
    add("gifts.txt", gifts.erase(row, gifts.find('\n', row + 1) - row));
    start();
    gao->point(ePOINT::LEVEL) = 20;
    // The saved position was 12, which no longer exists. Gift 16 is accepted only if that position
    // has moved on to the next remaining gift.
    const auto gift = client->ask<_PACKET_RESPONSE_LEVEL_GIFT>(_PACKET_REQUEST_LEVEL_GIFT{.nLevel = 16});
    EXPECT_EQ(gift->nReturnCode, 1);
}

TEST_F(RemovedContentTest, PlayersContinueWithoutRemovedContentAndGetItBack)
{
    add("winter.txt", winter);
    start();
    ASSERT_EQ(enter(pass), pass);
    ASSERT_EQ(enter(cave), cave);
    // The serial is kept to show later that the very same coat comes back.
    const int32_t coat = gao->give(furCoat).nSerial;
    putOn(coat);
    ASSERT_EQ(worn(), furCoat);
    gao->sendMail({.itemid = furCoat, .count = 1, .title = "For your sister", .nickname = "Old Bao"});
    gao->sendMail({.itemid = iceLantern, .count = 1, .title = "It melts", .nickname = "Old Bao"});
    for (const int32_t pet : {snowFox, amberFox}) UpdatePetData(gao->record, {.nPetID = pet, .nLevel = 1});
    gao->record.DeckData[0].nEquipPet[0] = gao->record.nSummonPet[0] = snowFox;
    gao->record.DeckData[0].nEquipPet[1] = 0;
    // The amber fox keeps its row, but the lake loses its own. The pet must then return from an
    // exploration that no longer exists.
    client->ask<_PACKET_RESPONSE_PET_ADVENTURE_REGIST>(_PACKET_REQUEST_PET_ADVENTURE_REGIST{
        .nAdventureAreaID = lake, .eTimeType = eADVENTURE_TYPE(1), .nRegistPetID = {amberFox}});
    ASSERT_EQ(GetPet(gao->record, amberFox)->eState, ePET_STATE::ePET_STATE_EXPLORATION);
    // The owned skill and the equipped one share an id from winter. After the removal they must
    // agree again, on another id.
    gao->record.SkillData[0].nSkillID = gao->record.DeckData[0].nEquipSkill[0] = 2010109;
    gao->record.GiboData[0].nID = 103;
    add("story.txt", quests + std::string("1101 | Snow | 0 | 0"));
    // Quest 1017 was the end of the story, with 0 as its successor. Now it leads to 1101.
    lead("chapter2.txt", "1017", 0, snow);
    start();
    const int32_t lastOfTheStory = Story(service->tables).quests().at(16)->dwID;
    playUntil(snow);

    remove("winter.txt");
    remove("story.txt");
    lead("chapter2.txt", "1017", snow, 0);
    start();
    EXPECT_TRUE(gao->isInZone);
    EXPECT_EQ(gao->record.Pos.nZone, homeVillage);
    // Snow had been offered and has no successor, so the player falls back to the completed quest
    // before it.
    EXPECT_EQ(story().nQuestID, lastOfTheStory);
    EXPECT_EQ(story().eQuestState, QUESTSTATE_COMPLETE) << "completed quests stay completed";
    EXPECT_EQ(coats(), 0);
    EXPECT_EQ(std::ranges::count(gao->mails, furCoat, &MailData::itemid), 0) << "the removed item cannot be taken";
    EXPECT_EQ(worn(), 0) << "the client could not show the removed equipment";
    EXPECT_EQ(gao->record.nSummonPet[0], 0);
    EXPECT_EQ(GetPet(gao->record, amberFox)->eState, ePET_STATE::ePET_STATE_WATING);
    // The entry is not emptied: 102 takes the place of the removed 103.
    EXPECT_EQ(gao->record.GiboData[0].nID, 102);
    EXPECT_NE(gao->record.SkillData[0].nSkillID, 2010109);
    EXPECT_EQ(gao->record.SkillData[0].nSkillID, gao->record.DeckData[0].nEquipSkill[0]);

    add("winter.txt", winter);
    start();
    // Works only if the restored coat still has its old serial.
    putOn(coat);
    EXPECT_EQ(worn(), furCoat);
    // One coat was given and one was attached to the mail, which makes two.
    EXPECT_EQ(coats(), 2) << "all items are restored";
    const auto lantern = std::ranges::find(gao->record.ItemData, iceLantern, &_ITEM_DATA::nItemID);
    ASSERT_NE(lantern, gao->record.ItemData.end());
    EXPECT_NE(lantern->dtExpireTime.nDate, 0) << "the item's lifetime starts when it is restored";
    EXPECT_EQ(gao->record.SkillData[0].nSkillID, 2010109);
    EXPECT_TRUE(GetPet(gao->record, snowFox));
    EXPECT_EQ(enter(pass), pass);
}

/// If the bag is full, restored items must be added at a later start of the service, even if the tables have not changed since.
TEST_F(RemovedContentTest, ReturnedItemsWaitForRoomInTheBag)
{
    add("winter.txt", winter);
    start();
    gao->give(furCoat);
    remove("winter.txt");
    start();
    // Swords fill every free slot, including the one the coat left, so there is no room when it
    // returns.
    const int32_t sword = gao->item(CurrentDeck(gao->record).nEquipItem[0]).nItemID;
    while (EmptyInvenSlot(gao->record) >= 0) gao->give(sword);
    add("winter.txt", winter);
    start();
    EXPECT_EQ(coats(), 0);
    // Takes away the one item whose serial is record.nSerial, which frees a single slot.
    gao->take(gao->item(gao->record.nSerial));
    start();
    EXPECT_EQ(coats(), 1);
}

TEST_F(RemovedContentTest, RemovedStonesLeaveTheSocketAndComeBack)
{
    add("winter.txt", winter);
    start();
    const int32_t sword = CurrentDeck(gao->record).nEquipItem[0];
    // The tests write stones directly into the record, so the abilities are recomputed before
    // reading. The lambda reaches gao through the fixture and thus sees the current player after a
    // restart.
    const auto power = [&] {
        gao->updateAbilities();
        return gao->record.fAbility[+eABILITY::BATTLE_POWER];
    };
    const float before = power();
    // One stone sits in the sword and one in a gibo entry. Levels 3 and 1 tell them apart when
    // they return.
    gao->item(sword).StoneData[1] = {.nItemID = frostStone, .nLevel = 3, .nExp = 70};
    gao->record.GiboData[0].StoneData[0] = {.nItemID = frostStone, .nLevel = 1};
    EXPECT_GT(power(), before);
    remove("winter.txt");
    start();
    // Compared for equality, because no part of the stones' power may stay behind.
    EXPECT_EQ(power(), before);

    add("winter.txt", winter);
    start();
    std::vector<int32_t> levels;
    for (const _ITEM_DATA& item : gao->record.ItemData)
        if (item.nItemID == frostStone) levels.push_back(item.nLevel);
    // The stones return as items and not into their sockets. They keep their levels, the sword's
    // stone first.
    EXPECT_EQ(levels, std::vector({3, 1})) << "the stones are in the bag again";
}

TEST_F(RemovedContentTest, RemovedOffersPayForTheItemsSold)
{
    add("winter.txt", winter);
    start();
    constexpr int32_t price = 500;
    // Five snowballs are given and three of them offered, so two stay with the player.
    client->ask<_PACKET_RESPONSE_REGIST_AUCTION_ITEM>(_PACKET_REQUEST_REGIST_AUCTION_ITEM{
        .nSerial = gao->give(snowball, 5).nSerial, .nCount = 3, .nSellPrice = price});
    {
        // The scope ends this client before start() destroys the service it is built on.
        PlainClient buyer(*service);
        buyer.enter("Mei").point(ePOINT::GOLD) = price;
        // This is the service's first auction, hence the id 1. One of three is sold, which leaves
        // two on offer.
        const auto bought = buyer.ask<_PACKET_RESPONSE_BUY_AUCTION_ITEM>(
            _PACKET_REQUEST_BUY_AUCTION_ITEM{.nAuctionID = 1, .nCount = 1});
        ASSERT_EQ(bought->nReturnCode, 1);
    }
    const int32_t gold = gao->point(ePOINT::GOLD);

    remove("winter.txt");
    // The second start proves that the sale is paid once: a repeated payment would give gold +
    // 1000.
    for (int i = 0; i < 2; ++i) {
        start();
        EXPECT_EQ(gao->point(ePOINT::GOLD), gold + price);
    }
    add("winter.txt", winter);
    start();
    // The two that were never offered and the two unsold ones make four.
    EXPECT_EQ(GetItemData_ItemCount(gao->record, snowball), 4);
    EXPECT_EQ(gao->point(ePOINT::GOLD), gold + price);
}

TEST_F(RemovedContentTest, CompletedStoryContinuesWithNewQuests)
{
    start();
    playUntil(0);
    start();
    EXPECT_EQ(story().eQuestState, QUESTSTATE_COMPLETE) << "no quest follows yet";

    add("story.txt", quests + std::string("1101 | Snow | 0 | 1102\n1102 | Thaw | 1 | 0"));
    lead("chapter2.txt", "1017", 0, snow);
    start();
    // The completed 1017 has a successor now, so the story opens again with Snow.
    EXPECT_EQ(story().nQuestID, snow);
    EXPECT_EQ(story().eQuestState, QUESTSTATE_NONE);

    add("story.txt", quests + std::string("1102 | Thaw | 1 | 0")); // without the current quest
    lead("chapter2.txt", "1017", snow, thaw);
    start();
    // Snow was offered but not done. Since 1017 now leads to Thaw, the player moves forward
    // instead of falling back to the completed end.
    EXPECT_EQ(story().nQuestID, thaw);
}

TEST_F(RemovedContentTest, AchievementAndEventChainsSurviveChanges)
{
    using enum eACHIEVESTATE;
    const std::string achievements = readFile(content / "tables/achievements.txt"),
                      events = readFile(content / "tables/events.txt");
    // Removes a row and points references to it at `next`. The pattern needs a space before the
    // id, so ids at the start of a line are left alone.
    const auto without = [](std::string rows, const std::string& id, const std::string& next = "0") {
        const size_t row = rows.find("\n" + id + " ");
        rows.erase(row, rows.find('\n', row + 1) - row);
        return std::regex_replace(rows, std::regex(" " + id + "\\b"), " " + next);
    };
    const auto startWith = [&](const std::string& all, const std::string& path) {
        add("achievements.txt", all);
        add("events.txt", path);
        start();
    };
    constexpr int32_t hunters = 2, road = 700;
    const auto step = [&]() -> _ACHIEVE_DATA& { // Returns the only achievement of its chain.
        _ACHIEVE_DATA* found = nullptr;
        for (_ACHIEVE_DATA& known : gao->record.AchieveData) {
            const auto* const row = known.nAchieveID ? service->tables.mTableAchieve.Find(known.nAchieveID) : nullptr;
            if (!row || row->dwAchieveGroup != hunters) continue;
            // Two entries of one chain would mean that a removed achievement stayed beside its
            // replacement.
            EXPECT_FALSE(found) << known.nAchieveID;
            found = &known;
        }
        return *found;
    };
    const auto milestone = [&]() -> _EVENT_DATA& {
        return *std::ranges::find_if(gao->record.EventData,
                                     [](const _EVENT_DATA& event) { return event.nEventID > road; });
    };
    // Both chains start one link short, with 0 in place of 10013 and 720. The player then
    // completes what is the last link for now.
    startWith(without(achievements, "10013"), without(events, "720"));
    step() = {.nAchieveID = 10012, .eAchieveState = ACHIEVESTATE_COMPLETE, .nCount = 50};
    milestone() = {.nEventID = 719, .eEventState = eEVENTSTATE::EVENTSTATE_COMPLETE};
    startWith(achievements, events);
    EXPECT_EQ(step().nAchieveID, 10013) << "the new achievement continues the chain";
    EXPECT_EQ(step().nCount, 50);
    EXPECT_EQ(milestone().nEventID, 720);

    // Earned rewards come by mail, once.
    constexpr int32_t gold = 10'000;
    step() = {.nAchieveID = 10013, .eAchieveState = ACHIEVESTATE_REWARD, .nCount = 200};
    // 10013 waits for its reward when its row goes. The reward is mailed, and the player steps
    // back to 10012 as completed.
    startWith(without(achievements, "10013"), without(events, "720"));
    EXPECT_EQ(std::ranges::count(gao->mails, gold, &MailData::count), 1);
    EXPECT_EQ(step().nAchieveID, 10012);
    EXPECT_EQ(step().eAchieveState, ACHIEVESTATE_COMPLETE);
    EXPECT_EQ(milestone().nEventID, 719);
    startWith(achievements, events);
    EXPECT_EQ(step().nAchieveID, 10013);
    // Completed and not ready for a reward, because the mail has already paid for it.
    EXPECT_EQ(step().eAchieveState, ACHIEVESTATE_COMPLETE);
    EXPECT_EQ(milestone().nEventID, 720);

    // The next achievement replaces a removed one, and keeps its count.
    step() = {.nAchieveID = 10012, .nCount = 20};
    milestone() = {.nEventID = 715};
    // References to 10012 now read 10013 and those to 715 read 716, so both chains stay whole.
    startWith(without(achievements, "10012", "10013"), without(events, "715", "716"));
    EXPECT_EQ(step().nAchieveID, 10013);
    EXPECT_EQ(step().nCount, 20);
    EXPECT_EQ(milestone().nEventID, 716);

    // A restored achievement is not paid again if the player is already further.
    const size_t begin = achievements.find("\n10013 "), end = achievements.find('\n', begin + 1);
    const std::string third = achievements.substr(begin, end - begin);
    std::string longer = achievements;
    // Makes two rows of one: 10013 gets 10014 as its successor, and a copy renumbered 10014 ends
    // the chain. `third` begins with a line break, so the copies stay on separate lines.
    longer.replace(begin, end - begin,
                   std::regex_replace(third, std::regex(R"(\| 0( *\| 0 *\| 2 *)$)"), "| 10014$1") +
                       std::regex_replace(third, std::regex("\n10013"), "\n10014"));
    startWith(longer, events);
    step() = {.nAchieveID = 10012, .eAchieveState = ACHIEVESTATE_REWARD, .nCount = 50};
    startWith(without(longer, "10012", "10013"), events);
    EXPECT_EQ(step().nAchieveID, 10013);
    step() = {.nAchieveID = 10013, .eAchieveState = ACHIEVESTATE_REWARD, .nCount = 200};
    client->send(_PACKET_REQUEST_ACHIEVE_REWARD{.nAchieveID = 10013});
    EXPECT_EQ(step().nAchieveID, 10014);
    startWith(longer, events);
    EXPECT_EQ(step().nAchieveID, 10014);

    startWith(without(achievements, "10021"), events);
    // With identity as the test, ids other than 0 must all stand before the empty slots.
    EXPECT_TRUE(std::ranges::is_partitioned(gao->record.AchieveData, std::identity(), &_ACHIEVE_DATA::nAchieveID))
        << "clients stop reading at the first gap";
}

TEST_F(RemovedContentTest, EventsRepeatAndFutureStepsWait)
{
    using enum eEVENTSTATE;
    constexpr int32_t festival = 601, firstStep = 701, forEntering = 300, gold = 100;
    const std::string events = readFile(content / "tables/events.txt");
    // Moves the festival and the clock to the same year. The old service is gone before the clock
    // jumps, so only the new one meets the new date.
    const auto celebrate = [&](int year) {
        client.reset();
        service.reset();
        Time::setUtcNow(DateTime(year, 1, 15));
        // The group is written $01 because the year follows directly: "$12030" could be read as
        // group 12.
        add("events.txt", std::regex_replace(events, std::regex("2020(01..\ndwEventEndData = )2020(0131)"),
                                             std::to_string(year) + "$01" + std::to_string(year) + "$2"));
        start();
    };
    const auto find = [&](int32_t id) -> _EVENT_DATA& {
        return *std::ranges::find(gao->record.EventData, id, &_EVENT_DATA::nEventID);
    };
    celebrate(2030);
    find(festival) = {festival, EVENTSTATE_REWARD, {10}};
    const int32_t before = gao->point(ePOINT::GOLD);
    celebrate(2031);
    // Entering gives 300 and the untaken reward 100, so the gold rises by 400.
    EXPECT_EQ(gao->point(ePOINT::GOLD), before + forEntering + gold)
        << "the reward of the last event was not taken in time";
    EXPECT_EQ(find(festival).eEventState, EVENTSTATE_REGIST);
    EXPECT_EQ(find(festival).nCount[0], 0);
    find(festival).eEventState = EVENTSTATE_COMPLETE;
    start();
    EXPECT_EQ(find(festival).eEventState, EVENTSTATE_COMPLETE) << "the event has not restarted";

    // The second step starts later than the others.
    const size_t row = events.find("\n702 ");
    add("events.txt", std::string(events).erase(row, events.find('\n', row + 1) - row));
    // The clock stands in 2031 and step 702 begins in 2032, so nothing can follow 701 yet.
    add("later.txt", "[tb_mobile_event]\ndwMainEventGroup = 7\ndwEventStartData = 20320101\ndwEventEndData = 20991231\n"
                     "dwID | eventInfo.dwEventClearType | eventInfo.dwEventClearCount | dwEventNextID\n"
                     "702 | 11 | 5 | 703");
    find(firstStep).eEventState = EVENTSTATE_REWARD;
    start();
    client->send(_PACKET_REQUEST_EVENT_REWARD{.nEventID = firstStep});
    start();
    EXPECT_EQ(std::ranges::count(gao->record.EventData, firstStep, &_EVENT_DATA::nEventID), 0)
        << "the completed step does not come back";
}

/// The reward in a reply has room for ten items only.
TEST_F(RemovedContentTest, AdventureRewardsExceedingAReplyAreGivenOnce)
{
    // Reuses the ids 1901 and 1902 for materials. The pack lists twelve items, two more than a
    // reply can hold, and the snowball is the eleventh.
    add("winter.txt", R"(
[tb_mobile_adventure]
dwID | szname      | dwmonster_value | dwtime1rewardid
9    | Frozen Lake | 1               | 59

[tb_mobile_item_pack_class_02]
dwID | dwItemIndex                                                | dwItemcount
59   | 10001 11001 4001 4002 4003 4005 36 10002 11002 1901 1902 2 | 1 1 1 1 1 1 1 1 1 1 1 1

[tb_mobile_item]
dwID | szItemName | dwItemType        | dwMaxOverlapCount
1901 | Icicle     | ITEMTYPE_MATERIAL | 99
1902 | Snowball   | ITEMTYPE_MATERIAL | 99
)");
    start();
    service->forcedRoll = true;
    UpdatePetData(gao->record, {.nPetID = amberFox, .nLevel = 1});
    gao->record.DeckData[0].nEquipPet = {};
    client->ask<_PACKET_RESPONSE_PET_ADVENTURE_REGIST>(_PACKET_REQUEST_PET_ADVENTURE_REGIST{
        .nAdventureAreaID = lake, .eTimeType = eADVENTURE_TYPE(1), .nRegistPetID = {amberFox}});
    // The clock is a day ahead before update(), so that the service sees the adventure as
    // finished.
    Time::setUtcNow(service->now() + TimeSpan::days(1));
    service->update();
    for (int times = 0; times < 2; ++times) { // a repeated request after a lost reply
        const auto reply = client->ask<_PACKET_RESPONSE_PET_ADVENTURE_REWARD>(
            _PACKET_REQUEST_PET_ADVENTURE_REWARD{.nAdventureAreaID = lake});
        EXPECT_EQ(reply->nReturnCode, 1);
        // No slot of the reply is empty, in the first answer or in the repeated one.
        EXPECT_EQ(std::ranges::count(reply->RewardData.ItemData, 0, &_ITEM_DATA::nItemID), 0);
    }
    // The snowball lies beyond the tenth entry of the pack, so its count covers the overflow. A
    // second payout would raise it.
    EXPECT_EQ(GetItemData_ItemCount(gao->record, snowball), 3);
}

TEST_F(RemovedContentTest, InitialItemsThatCannotBeEquippedAreInTheBag)
{
    const std::string rows = readFile(content / "tables/characters.txt");
    // Puts 4001 in front of the starting items. It must land in the bag without keeping 2001 from
    // being worn.
    add("characters.txt", std::regex_replace(rows, std::regex("1201 2001"), "4001 1201 2001"));
    start();
    EXPECT_EQ(service->players(gao->account).size(), 1u);
    EXPECT_EQ(GetItemData_ItemCount(gao->record, 4001), 1);
    EXPECT_EQ(worn(), 2001);
}

/// Given: a host's own quests follow the first chapter, before the second one is added.
TEST_F(RemovedContentTest, CustomQuestsCanStandBetweenTheChapters)
{
    const std::string rewards = "\n[tb_mobile_quest]\ndwMainQuestGroup = 3\n"
                                "dwID | dwQuestType | dwZoneQuestGroup | QuestMission._dwClearCount\n"
                                "1850 | 8 | 0 | 1\n1950 | 9 | 1 | 1\n";
    const std::string secondChapter = readFile(content / "tables" / "chapter2.txt");
    remove("chapter2.txt");
    add("story.txt", quests + std::string("1101 | Snow | 0 | 1102\n1102 | Thaw | 1 | 0") + rewards);
    lead("quests.txt", "1007", 1008, snow);
    lead("quests.txt", "25  ", 2072, 0); // removes references to the second chapter
    lead("zones.txt", "3    | 101          | 2003 ", 2073, 0);
    start();
    // Thaw is offered but not done, so the custom rewards 1850 and 1950 are not due yet.
    playUntil(thaw);
    EXPECT_EQ(takeRewards(), std::vector({1801, 1802, 1901, 1902}));

    add("chapter2.txt", secondChapter);
    try {
        start();
        ADD_FAILURE() << "the second chapter cannot be reached";
    } catch (const ContentError& error) {
        // Points at the row of 1008, the quest named in the error. The line breaks before it plus
        // one give its line number.
        const auto first = secondChapter.begin() + static_cast<ptrdiff_t>(secondChapter.find("\n1008 ") + 1);
        EXPECT_EQ(error.what(), "chapter2.txt:" + std::to_string(std::count(secondChapter.begin(), first, '\n') + 1) +
                                    ": The story never reaches this quest: no earlier 'dwQuestNextID' names it\n");
    }
    // Thaw now leads to 1008, which joins the second chapter to the story.
    add("story.txt", quests + std::string("1101 | Snow | 0 | 1102\n1102 | Thaw | 1 | 1008") + rewards);
    start();
    EXPECT_EQ(story().nQuestID, thaw);
    EXPECT_EQ(takeRewards(), std::vector<int32_t>()) << "the quests are not done yet";
    // Quest 1011 lies ahead of Thaw although its id is lower: the state follows the links, not the
    // numbers.
    EXPECT_EQ(Story(service->tables).stateOf(1011, story()), QUESTSTATE_NONE);
    playUntil(1008);
    EXPECT_EQ(takeRewards(), std::vector({1850, 1950}));

    playUntil(1012);
    EXPECT_EQ(takeRewards(), std::vector({1803, 1903}));
    EXPECT_EQ(Story(service->tables).stateOf(thaw, story()), QUESTSTATE_COMPLETE);

    // The host removes the custom quests.
    story() = {.nQuestID = thaw, .eQuestState = QUESTSTATE_REGIST};
    remove("story.txt");
    lead("quests.txt", "1007", snow, 1008);
    start();
    playUntil(0);
    // 1803 and 1903 were taken above and must not be offered again, although the story was set
    // back to Thaw.
    EXPECT_EQ(takeRewards(), std::vector({1804, 1904, 1905}));
}

/// Fixture with custom quests in the middle and at the end of the story. Their ids are lower than those of all other quests.
class SmallNumbersTest : public RemovedContentTest
{
protected:
    static constexpr int32_t frost = 901, moon = 911, dusk = 912, frostReward = 951;

    // Frost always leads to 1008 here, while the caller supplies the quests after 1017. Reward 951
    // gives 50 of item 1 and 700 of item 2.
    static std::string rows(const std::string& lastOnes)
    {
        return quests + std::string("901 | Frost | 1 | 1008\n") + lastOnes +
               "\n[tb_mobile_quest]\ndwMainQuestGroup = 3\ndwZoneQuestGroup = 1\n"
               "dwID | dwQuestType | QuestMission._dwClearCount | Reward._dwReardID | Reward._dwCount\n"
               "951 | 9 | 1 | 1 2 | 50 700\n";
    }
    // Expects 1007 to lead to 1008 and 1017 to 0, as removeQuests() leaves them. The story then
    // runs 1007, 901, 1008 and, at its end, 1017, 911, 912.
    void addQuests()
    {
        add("story.txt", rows("911 | Moon | 0 | 912\n912 | Dusk | 1 | 0"));
        lead("quests.txt", "1007", 1008, frost);
        lead("chapter2.txt", "1017", 0, moon);
        start();
    }
    // With `comesBack` false only the files change, so that the service can run without the player
    // first.
    void removeQuests(bool comesBack = true)
    {
        remove("story.txt");
        lead("quests.txt", "1007", frost, 1008);
        lead("chapter2.txt", "1017", moon, 0);
        if (comesBack) start();
    }
};

TEST_F(SmallNumbersTest, RemovedQuestLeavesThoseBeforeItCompleted)
{
    addQuests();
    playUntil(0);
    EXPECT_EQ(story().nQuestID, dusk);
    // These are 1801 to 1804, 1901 to 1905 and the custom 951.
    EXPECT_EQ(takeRewards().size(), 10u);
    add("story.txt", rows("911 | Moon | 0 | 0"));
    start();
    EXPECT_EQ(story().nQuestID, moon) << "the previous quest";
    EXPECT_EQ(story().eQuestState, QUESTSTATE_COMPLETE);
    removeQuests();
    EXPECT_EQ(story().nQuestID, Story(service->tables).quests().back()->dwID);
    EXPECT_EQ(story().eQuestState, QUESTSTATE_COMPLETE);
    EXPECT_EQ(takeRewards(), std::vector<int32_t>()) << "rewards are given once";
    addQuests();
    EXPECT_EQ(story().nQuestID, dusk) << "the restored quests are completed";
    EXPECT_EQ(story().eQuestState, QUESTSTATE_COMPLETE);
    EXPECT_EQ(takeRewards(), std::vector<int32_t>());
    removeQuests();

    // Without the tables of the previous start, the position of a removed quest is unknown.
    story() = {.nQuestID = dusk, .eQuestState = QUESTSTATE_REGIST};
    // This is the file in the service's own data folder, not the Table.db that start() makes for
    // the client.
    std::filesystem::remove(folder.path / "service/Table.db");
    start();
    EXPECT_EQ(takeRewards(), std::vector<int32_t>());
    EXPECT_EQ(story().eQuestState, QUESTSTATE_COMPLETE) << "the reward of the last zone was taken";
}

TEST_F(SmallNumbersTest, MovedQuestsAreNotRepeated)
{
    addQuests();
    playUntil(1012);
    story().eQuestState = QUESTSTATE_REGIST;
    EXPECT_EQ(takeRewards(), std::vector({frostReward, 1801, 1802, 1803, 1901, 1902, 1903}));
    removeQuests();
    EXPECT_EQ(story().nQuestID, 1012);
    std::string other = rows("911 | Moon | 0 | 912\n912 | Dusk | 1 | 1008");
    // The first match is in the row of Frost, which becomes the end of the story. Dusk keeps its
    // link to 1008, so the two custom parts have changed places.
    other.replace(other.find("1 | 1008"), 8, "1 | 0"); // after the first quest of the group
    add("story.txt", other);
    lead("quests.txt", "1007", 1008, moon);
    lead("chapter2.txt", "1017", 0, frost);
    start();
    EXPECT_EQ(story().nQuestID, 1012);
    playUntil(0);
    EXPECT_EQ(story().nQuestID, frost) << "the last quest, which is completed";
    // Frost is now played a second time at the end, but its reward 951 is not given again.
    EXPECT_EQ(takeRewards(), std::vector({1804, 1904, 1905}));
}

/// The player comes back after several changes of the tables.
TEST_F(SmallNumbersTest, EarnedRewardComesByMailWhenItsRowIsRemoved)
{
    constexpr int32_t gold = 2;
    addQuests();
    playUntil(1012);
    for (const int32_t zone : {1901, 1902}) reward(zone);
    // Chapter rewards share this slot one after another, so 951 appears once 1901 and 1902 are
    // taken. The reference is used only before the service is reset.
    const _QUEST_DATA& next = gao->record.QuestData[+eQUESTSLOT::QUESTSLOT_ZONE_CLEAR];
    ASSERT_EQ(next.nQuestID, frostReward);
    ASSERT_EQ(next.eQuestState, QUESTSTATE_REWARD);
    client.reset();
    service.reset();
    removeQuests(false);
    // Starts and ends a service without the player. This happens twice, with another change of the
    // tables in between.
    GameService({.data = folder.path / "service"});
    add("winter.txt", winter);
    GameService({.data = folder.path / "service"});
    // The second start checks that the mail is not sent again.
    for (int i = 0; i < 2; ++i) start();
    EXPECT_EQ(std::ranges::count(gao->mails, 700, &MailData::count), 1);
    EXPECT_EQ(std::ranges::find(gao->mails, 700, &MailData::count)->itemid, gold);
    EXPECT_EQ(story().nQuestID, 1012);
    const auto left = takeRewards();
    EXPECT_EQ(std::ranges::count(left, 1903), 1) << "the next reward was blocked by the removed one";
}

TEST_F(SmallNumbersTest, RejectsQuestsThatTheStoryDoesNotReach)
{
    add("story.txt", quests + std::string("901 | Frost | 1 | 0"));
    try {
        start();
        ADD_FAILURE() << "an unreachable quest was accepted";
    } catch (const ContentError& error) {
        EXPECT_TRUE(std::string_view(error.what()).starts_with("story.txt:6: The story never reaches this quest"))
            << error.what();
    }
}
} // namespace server
