/*
 * Starts a local service with one sample player and takes the client into the game as that player,
 * without login screens. The helpers prepare the player's state on the service side, partly by
 * writing to the record and partly through the same feature classes that handle real play. This
 * happens before the client joins, so that it receives the state with its user data. The
 * constructor then loads the tables, fills in the login data and runs frames until the user data
 * has arrived. Only the chat messages are sent afterwards, because they need a client that is
 * already listening.
 */
#include "local/SampleGame.h"

#include "device/SupportService.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Localization.h"
#include "features/quests/QuestManager.h"
#include "net/ControlService.h"
#include "net/protocol/packets/World.h"
#include "net/SocketMng.h"
#include "net/StartupServices.h"
#include "packets/PacketManager.h"
#include "Pilot.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/MonsterBook.h"
#include "player/Pets.h"
#include "server/accounts/Accounts.h"
#include "server/features/arena/TeamArena.h"
#include "server/features/events/Events.h"
#include "server/features/events/SeasonPass.h"
#include "server/features/growth/Achievements.h"
#include "server/features/growth/Books.h"
#include "server/features/growth/MonsterBooks.h"
#include "server/features/growth/Treasures.h"
#include "server/features/quests/Quests.h"
#include "server/features/shop/Exchange.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "world/EntityMgr.h"
#include "world/PoolManager.h"
#include "world/SceneChanger.h"

#include <ranges>
#include <thread>

namespace server
{
namespace
{
// Deletes everything in `folder`, so it must not hold anything worth keeping. Being called in the
// argument of the base class constructor, it runs before the service uses the folder. A folder
// that doesn't exist is no error.
const std::filesystem::path& emptied(const std::filesystem::path& folder)
{
    remove_all(folder);
    return folder;
}

/// Returns a ScriptedReply with one banner for each picture.
ScriptedReply banners(const std::vector<std::string>& pictures)
{
    // The name of a picture serves as version, title and file name: "Snow" refers to Snow.jpg. The
    // dates span the years 2000 to 2100, so the banners count as current.
    Json list = Json::array();
    for (const std::string& picture : pictures)
        list.add(toJson(SupportService::Popup{.version = picture,
                                              .flag = SupportService::Flag::All,
                                              .datestart = "20000101000000",
                                              .dateend = "21000101000000",
                                              .title = picture,
                                              .image = "http://sample/banners/" + picture + ".jpg",
                                              .link = "https://example.com/"}));
    return send(Json::object({{"popup", list}}).text());
}

/// Accepts story, daily and weekly quests, and completes one of them.
void beginQuests(Player& player)
{
    using enum eQUESTSLOT;
    using enum eQUESTCOUNT;
    constexpr int32_t herbs = 1005, secondZone = 1902;
    for (const int32_t scroll : {3401, 3421, 3422}) player.give(scroll, 2);
    auto& quests = player.record.QuestData;
    // The loop below accepts whatever id a slot holds, so the story quest has to be entered first.
    // The zone quest is not in that loop and gets its state directly.
    quests[+QUESTSLOT_EPIC].nQuestID = herbs;
    quests[+QUESTSLOT_ZONE_CLEAR] = {.nQuestID = secondZone, .eQuestState = eQUESTSTATE::QUESTSTATE_REGIST};
    Quests book(player);
    book.renew();
    player.record.nQuestCount[+QUESTCOUNT_DAILY] -= 5;
    // Evaluated from right to left: the weekly count drops by 22, and the total then takes over
    // the result. If the weekly count was 70, both are 48 afterwards, whatever the total was
    // before.
    player.record.nQuestCount[+QUESTCOUNT_WEEKLY_TOTAL] = player.record.nQuestCount[+QUESTCOUNT_WEEKLY] -= 22;
    for (const eQUESTSLOT slot : {QUESTSLOT_EPIC, QUESTSLOT_DAILY_1, QUESTSLOT_DAILY_2, QUESTSLOT_WEEKLY})
        book.accept(quests[+slot].nQuestID);
    // Must follow the loop, which accepts this quest. Its reward is not claimed, so the player
    // still has one to collect.
    book.finish(quests[+QUESTSLOT_DAILY_2].nQuestID);
    book.renew();
}

/// Advances the season pass, and claims some of the rewards.
void beginSeason(Player& player)
{
    constexpr int32_t firstHunt = 16001, boars = 16003;
    Quests book(player);
    // Both quests are finished, but only the second is rewarded, which leaves one reward open in
    // the season pass.
    for (const int32_t quest : {firstHunt, boars}) book.finish(quest);
    book.reward(boars);
    // An assignment, not an addition: the total is 650 whatever the quests above have added. It
    // comes before take(), which claims a reward of the pass.
    player.point(ePOINT::SEASONPASS) = 650;
    SeasonPass(player).take(1, false);
}

/// Completes some activities, and claims the rewards of all but one. Also advances some events.
void beginActivities(Player& player)
{
    constexpr int32_t potions = 11001, customer = 11002, mine = 11009;
    Quests book(player);
    for (const int32_t quest : {potions, customer, mine}) book.finish(quest);
    for (const int32_t quest : {potions, customer}) book.reward(quest);
    Events events(player);
    events.count(eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ALL, 0, 12);
    events.count(eQUESTTRIGGER::QUESTTRIGGER_PLAYTIME, 0, 60);
}

/// Completes some achievements, without claiming their rewards.
void beginAchievements(Player& player)
{
    constexpr int32_t boar = 3001, bandit = 3002;
    player.point(ePOINT::ACHIEVEPOINT) = 60;
    Achievements achievements(player);
    achievements.renew();
    // Each kill is reported twice, once for the total and once for the kind of creature, one at a
    // time. This adds 60 boars, 42 bandits and 102 kills in all.
    for (const auto& [creature, count] : {std::pair(boar, 60), std::pair(bandit, 42)})
        for (int i = 0; i < count; ++i) {
            achievements.count(eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ALL, 0);
            achievements.count(eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID, creature);
        }
}

/// Creates a party with two other members and an invited player.
void foundParty(Player& player)
{
    GameService& service = player.service;
    Party& party = service.parties->create(player, 1101);
    for (const auto& [name, wclass] : {std::pair("Mei", eCLASS::CLASS_2), {"Old Gao", eCLASS::CLASS_3}}) {
        // The order matters beyond the party: fillExchange derives the ids of these two from the
        // order in which they are added here.
        Player& other = service.addPlayer(service.accounts->of(AuthType::Device, name), name, wclass);
        other.point(ePOINT::LEVEL) = 28;
        service.parties->join(party, other);
    }
    Player& guest = service.addPlayer(service.accounts->of(AuthType::Device, "Xun"), "Xun", eCLASS::CLASS_5,
                                      eFACTION::FACTION_CHAOS);
    guest.point(ePOINT::LEVEL) = 24;
    // The guest is added as a player but does not join. The invitation comes from the party's
    // leader and, with an infinite end, never runs out.
    service.sharedState->invitationGuard.invitations.push_back(
        {.from = party.leader(), .to = guest.record.dwPlayerID, .group = party.id, .until = INFINITY});
}

/// Fills the exchange with sample offers of the character and of other players.
void fillExchange(Player& player)
{
    const DateTime now = player.service.now();
    Exchange& exchange = Exchange::of(player.service);
    // Relies on foundParty having added Mei and Old Gao directly after the sample player. With a
    // player id of 1, they are 2 and 3. A player added in between would shift the sellers of the
    // offers.
    const uint32_t own = player.record.dwPlayerID, mei = own + 1, gao = own + 2;
    struct Sample
    {
        uint32_t seller;
        int32_t item, count, price, sold;
        double hours; // remaining hours
    };
    // Every offer lasts 24 hours, and `hours` places it in time. With 23.5 it began half an hour
    // ago. With -1 it expired an hour ago, but has no end date yet. Below -24 it also gets an end,
    // 20 hours after its expiry: -30 means that it expired 30 hours ago and ended 10 hours ago. A
    // count of 0 together with a sold number is an offer that has sold out.
    for (const auto& [seller, item, count, price, sold, hours] : {Sample{mei, 4001, 20, 9, 0, 23.5},
                                                                  {gao, 4001, 5, 12, 15, 3.2},
                                                                  {gao, 1103, 1, 5200, 0, 14},
                                                                  {mei, 2002, 1, 650, 0, 9},
                                                                  {gao, 4005, 99, 110, 0, 22},
                                                                  {mei, 10002, 40, 25, 10, 0.4},
                                                                  {mei, 8507, 1, 1'250'000, 0, 20},
                                                                  {own, 4003, 6, 30, 4, 12},
                                                                  {own, 4002, 0, 25, 8, 7},
                                                                  {own, 5201, 2, 90, 0, -1},
                                                                  {own, 4001, 0, 10, 20, -30},
                                                                  {own, 1102, 0, 800, 1, -50}})
        exchange.offers.push_back({.id = ++exchange.lastOffer,
                                   .seller = seller,
                                   .item = {.nSerial = 1, .nItemID = item, .nCount = count, .nLevel = 1},
                                   .price = price,
                                   .sold = sold,
                                   .begin = now + TimeSpan::hours(hours - 24),
                                   .expiry = now + TimeSpan::hours(hours),
                                   .end = hours < -24 ? now + TimeSpan::hours(hours + 20) : DateTime()});
}

void fillMonsterBook(Player& player)
{
    // Replaces whole entries. The result of FindBookData is dereferenced unchecked, so only use
    // ids here for which it returns an entry.
    for (const _MONSTER_BOOK_DATA& known :
         {_MONSTER_BOOK_DATA{3001, 10, 0}, {3002, 1, 12}, {3003, 3, 31}, {3006, 0, 1}})
        *FindBookData(player.record.MonsterBook, known.nMonsterID) = known;
    addMissingMonsters(player); // adds the rewards for them
}

/// Completes some dungeons that unlock others, and adds items that are useful in dungeons.
void knowDungeons(Player& player)
{
    constexpr int32_t basket = 8901, permit = 8902, broom = 8911;
    for (const int32_t help : {basket, permit, broom}) player.give(help, 2);
    constexpr int32_t mine = 401, firstBoss = 2401, firstFloor = 701, nextFloor = 705;
    // These two zones count as cleared once. The floors in the next loop, 701 to 704, get no clear
    // count here, and 705 is excluded.
    for (const int32_t zone : {mine, firstBoss}) player.dungeon(zone).nClearCount = 1;
    for (int32_t floor = firstFloor; floor < nextFloor; ++floor) player.dungeon(floor);
}
} // namespace

namespace
{
/// Sends sample chat messages to the player.
void talk(Player& player)
{
    using enum eCHATTYPE;
    // A message counts as the player's own if `name` equals the nickname, and then carries the
    // player's sequence number. Other names get -1, even those of players who exist on the
    // service, such as Mei.
    const auto say = [&player](eCHATTYPE type, eCLASS wclass, std::string_view name, std::string_view text) {
        player.send(
            _PACKET_BROADCAST_PLAYER_CHAT{.eChatType = type,
                                          .nSenderID = name == player.record.szNickName.view() ? player.sequence : -1,
                                          .eClass = wclass,
                                          .szNickName = name,
                                          .szMessage = text});
    };
    say(CHATTYPE_REGION, eCLASS::CLASS_2, "Mei", "Does anybody know the way to the bamboo forest?");
    say(CHATTYPE_REGION, eCLASS::CLASS_1, player.record.szNickName.view(),
        "Through the east gate, and then along the river.");
    // This message and the next two vary the text to be laid out: a single symbol, Chinese with an
    // emoji, and a passage of several sentences.
    say(CHATTYPE_REGION, eCLASS::CLASS_2, "Mei", "⚂");
    say(CHATTYPE_MUNPA, eCLASS::CLASS_4, "Feng", "今晚一起打野豬王嗎？ 😄");
    say(CHATTYPE_WHISPER, eCLASS::CLASS_5, "Qing",
        "I have found two jade rings in the old gold mine, and I need only one of them. Do you want the other one? "
        "I am at the smithy until the sun goes down.");
}

/// Adds team arena results for all players, with their league rewards claimed.
void fightInTeams(Player& player)
{
    using enum eGAME_RESULT;
    // `wins` runs through 5, 1, 4, 0, 3, 6, 2 and then repeats, so seven players in a row have
    // different results. Characters that are not persons are skipped without using up a value.
    for (int32_t wins = 5; const Character* each : player.service.everybody()) {
        if (!each->isPerson) continue;
        Player* const other = player.service.player(each->id);
        teamRecord(*other).nCheckReward = INT32_MAX;
        // Each player has seven fights, the won ones first. With `wins` = 5, fights 0 to 4 are won
        // and 5 and 6 lost. Damage dealt is the same in each, 3500, while damage taken grows from
        // 0 to 2520.
        for (int32_t fight = 0; fight < 7; ++fight)
            countTeamFight(*other, fight < wins ? eGAME_WIN : eGAME_LOSE, 0,
                           {.killcount = wins, .diecount = fight, .givedamage = 700 * wins, .getdamage = 420 * fight});
        wins = (wins + 3) % 7;
    }
    // The fights were all counted at practically the same moment. Going backwards, the last one
    // moves back by 1, the one before by 2 and so on, which spreads the times and keeps their
    // order.
    for (int32_t seconds = 0; auto& fight : player.service.sharedState->arenas.teamMatches | std::views::reverse)
        fight.time -= ++seconds;
    // Ranks only after all results are in, since each player's fights change the standings.
    TeamArena::of(player.service).rank();
}
} // namespace

// Adds equipment and supplies, then a sword and a costume with stones set into them. Stones are
// written straight into StoneData, so they don't use up the loose ones from the list.
void SampleGame::fillBag(Player& player)
{
    for (const auto& [id, count] : std::initializer_list<std::pair<int32_t, int32_t>>{
             {1102, 1}, {1202, 1}, {2002, 1}, {2003, 1}, {2102, 1}, {2103, 1},  {2202, 1},   {2203, 1},
             {2301, 1}, {2302, 1}, {2401, 1}, {2501, 1}, {2601, 1}, {2902, 1},  {4001, 7},   {4005, 3},
             {5005, 2}, {5101, 1}, {5201, 4}, {5202, 5}, {6101, 1}, {6101, 1},  {6111, 1},   {6121, 1},
             {6201, 1}, {6202, 1}, {6203, 1}, {6301, 9}, {6302, 2}, {6303, 25}, {10002, 40}, {11002, 40},
             {6501, 1}, {6502, 1}, {5111, 7}, {5131, 3}, {4003, 12}})
        player.give(id, count);
    // Finish all changes to `sword` before the next call of give(). Nothing here guarantees that
    // the reference stays valid when another item is added.
    _ITEM_DATA& sword = player.give(1103);
    sword.nLevel = 12;
    sword.nEnchant = 7;
    sword.nPropertyLevel = 2;
    sword.nRandomAbility = {21, 23};
    sword.StoneData[0] = {.nItemID = 6101, .nLevel = 3};
    _ITEM_DATA& costume = player.give(2901);
    costume.StoneData[0] = {.nItemID = 6201, .nLevel = 1};
    costume.nLock = 1;
    player.give(6601);
    // Comes last, because the levels, enchantments and stones above were written directly to the
    // items.
    player.updateAbilities();
}

void SampleGame::fillSmithy(Player& player)
{
    // Adds to the gold that the player already has, unlike the points in the constructor, which
    // are set to fixed values.
    player.point(ePOINT::GOLD) += 1'000'000;
    for (const auto& [id, count] : std::initializer_list<std::pair<int32_t, int32_t>>{{4001, 20},
                                                                                      {4002, 9},
                                                                                      {4005, 60},
                                                                                      {7001, 40},
                                                                                      {7002, 20},
                                                                                      {7003, 20},
                                                                                      {7004, 200},
                                                                                      {7005, 100},
                                                                                      {7006, 100},
                                                                                      {7007, 20},
                                                                                      {7008, 9},
                                                                                      {7009, 9},
                                                                                      {7010, 30},
                                                                                      {10001, 30},
                                                                                      {1106, 1},
                                                                                      {1106, 1},
                                                                                      {2001, 1}})
        player.give(id, count);
    // For items that need a level and experience of their own, which give() does not take.
    const auto add = [&player](int32_t id, int32_t level, int32_t exp) {
        _ITEM_DATA& item = player.give(id);
        item.nLevel = level;
        item.nExp = exp;
    };
    for (int i = 0; i < 2; ++i) add(1102, 30, 9800); // materials for combining
    add(6101, 5, 610);                               // can be evolved
    for (int i = 0; i < 3; ++i) player.give(6101);
}

void SampleGame::fillPets(Player& player)
{
    for (const auto& [id, count] : std::initializer_list<std::pair<int32_t, int32_t>>{
             {5010, 6}, {5030, 2}, {5050, 1}, {8600, 1}, {8610, 1}, {8611, 1}, {8630, 1}, {8650, 1}})
        player.give(id, count);
    // Writes pet data directly, independently of the items above: 5030 is in both lists, whereas
    // 5040 has pet data but no item from here.
    for (const auto& [id, level] : {std::pair(5030, 3), {5040, 2}})
        UpdatePetData(player.record, {.nPetID = id, .nLevel = level});
}

// Blocks until the client is in the game, and throws if the tables don't load or the user data
// doesn't arrive. The base class comes first, as `player` needs its accounts. The nickname is
// "Lin" for both kinds of character.
SampleGame::SampleGame(const std::filesystem::path& folder, Character character)
    : LocalService(emptied(folder)), player(addPlayer(accounts->of(AuthType::Device, "sample"), "Lin"))
{
    if (character == Character::Rich) {
        player.point(ePOINT::LEVEL) = 30;
        player.point(ePOINT::SKILLPOINT) = 30;
        player.point(ePOINT::RUBY) = 200;
        for (const ePOINT turns : {ePOINT::ROULETTEPOINT, ePOINT::ROULETTEPOINT2, ePOINT::LUCKYCOIN})
            player.point(turns) = 30;
        player.record.nBuySlot[+eBUYSLOT::BUYSLOT_INVENTORY] = 120; // unlocked inventory slots
        fillMonsterBook(player);
        fillBag(player);
        beginQuests(player);
        beginSeason(player);
        beginActivities(player);
        fillSmithy(player);
        // Has to precede fillExchange, which uses the members as sellers, and fightInTeams, which
        // gives results to each person on the service.
        foundParty(player);
        fillExchange(player);
        meetOthers(player);
        findPartner(player);
        leadGuild(player);
        findMentor(player);
        fillTreasures(player);
        addMissingSets(player);
        fillPets(player);
        knowDungeons(player);
        beginAchievements(player);
        fightInTeams(player);
        player.record.ChatBlock[0].szNickName = "GoldForYou";
        for (const int32_t starPiece : {8, 14}) player.give(starPiece, 300);
        // Earns five titles and then wears three of them. Titles 7 and 31 stay earned but unworn.
        for (const int32_t title : {7, 2, 5, 14, 31}) player.earnTitle(title);
        for (const int32_t title : {2, 5, 14}) player.wearTitle(title); // the last one remains selected
    }
    // From here on, the steps apply to the new character as well.
    player.record.nTutorial.fill(1); // all tutorials are finished
    player.record.HonorData.nQuestcount = 1;
    bool hasTables = false;
    const auto tables = TableManager::instance();
    tables->PreLoadTables();
    // The folder was emptied at the start, so Table.db and texts.txt must have been written since
    // then. The callback refers to a local variable, which the loop below checks.
    tables->ThreadOpen(folder / "Table.db", {}, [&] { hasTables = true; });
    // Another thread loads them in real time, independently of the simulated clock.
    for (int waits = 0; !hasTables && waits < 30'000; ++waits) {
        // Allows 30,000 waits of at least a millisecond, so at least 30 seconds. Running out of
        // time is not reported here, but through `plays` below.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        tables->Update();
    }
    Localization::load(folder / "texts.txt");

    // Asks the service directly instead of sending a web request, so neither the transport nor the
    // lag is involved.
    StartupServices::instance()->DataParse(answer({.path = "/zub/Startup/startup.bson", .host = "sample"}).body);
    // The client's web requests then carry the session of this account, and toWebRequest hands the
    // cookie on to the service.
    SessionService().SetSessionCookie(accounts->sessionOf(player.account));
    ControlService::instance()->Setup("http://sample/");
    const auto game = GameData::Inst();
    // These lines stand in for the login and the choice of a character: account, character, a
    // fresh login token and the server's address. All of it must be set before the state changes
    // to OpenGame.
    game->mainAccount = player.account;
    game->SELECTEDCHARINDEX = player.record.dwPlayerID;
    game->szOTP = accounts->newLoginToken(player.account);
    game->SetGameServer({.serverid = 1, .name = "Sample", .gameaddr = "sample", .gameport = 1, .webaddr = "sample"});
    SocketMng::Inst()->SetBehaviorState(SocketMng::BehaviorState::OpenGame);
    // If the tables are missing, the wait is skipped and the exception follows at once.
    const bool plays = hasTables && Pilot::until([&] { return static_cast<bool>(game->_UserData); });
    if (!plays) throw std::runtime_error("The sample character could not enter the game.");
    SceneChanger::Inst()->destroy(); // prevents the change into the zone
    PoolManager::instance()->ClearPoolMng();
    Frame::run();
    // The new character stops here, with user data but without an entity in the world or chat
    // messages.
    if (character == Character::New) return;
    const auto entities = EntityMgr::instance();
    // The character enters no zone, so its entity is created by hand from the service's data.
    entities->InsertPlayer(std::make_shared<_CREATURE_PC>(player.creature()), false);
    // Unlike the wait for the user data, this one may run out without an exception.
    Pilot::until([&] { return entities->_MyChar && QuestManager::instance()->_mainQeust; });
    // Normally activated in the first zone, which this character never enters.
    if (!std::exchange(game->_bAddBroadcastPck, true)) SocketMng::Inst()->PacketManager->AddBroadcastPck();
    // Must follow AddBroadcastPck, because the messages are broadcast packets.
    talk(player);
}

// Lets the client fetch its banners from this service. Call it once per sample game: creating the
// link a second time throws, because it already exists.
void SampleGame::publishBanners()
{
    // The link in the patch folder points to the loading pictures of the content folder, so the
    // banner names have to match files there.
    create_directory_symlink(App::contentPath() / "UI/Loading", options.patch / "banners");
    // Both scripted replies have to be in place before the requests at the end of this method.
    script("introbanner", banners({"Snow", "Bamboo"}));
    script("exitbanner", banners({"Bridge", "Snow", "Bamboo"}));
    const auto support = SupportService::Inst();
    support->Setup("http://sample");
    support->RequestPopups();
    support->RequestEnds();
}
} // namespace server
