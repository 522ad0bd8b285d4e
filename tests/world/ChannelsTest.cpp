/*
 * Tests how the service spreads players over channels and what channels share or keep apart.
 * Clients talk to a service in the same process, while friendships, guilds and couples are written
 * straight into its shared state. Arrivals are placed by the service, select() asks for a change
 * as a player would, and fill() crowds a channel to reach its limits. A restart builds a new
 * service on the same data folder, so it shows what outlasts the old one.
 */
#include "server/world/Channels.h"
#include "../engine/TemporaryFolder.h"
#include "../SampleIds.h"
#include "../server/PlainClient.h"
#include "engine/Time.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"

#include <optional>

namespace server
{
namespace
{
class ChannelsTest : public testing::Test
{
protected:
    ChannelsTest()
    {
        Time::setFrameStep(0.1);
        start();
    }

    // The folder stays the same, so a service started again finds the data of the one before it.
    void start() { service.emplace(GameService::Options{.data = folder.path}); }
    /// Enters the game with the character `name`, which is created if necessary.
    Player& arrive(const std::string& name)
    {
        clients[name] = std::make_unique<PlainClient>(*service);
        return clients[name]->enter(name);
    }
    /// Adds `count` players without friends to the channel.
    void fill(int32_t channel, int count)
    {
        // The counter runs on across calls and tests, so names do not repeat for 26 * 26 * 26
        // players. Braces evaluate from left to right, so the increment happens before the later
        // letters are computed: 1 gives "Saab" and 27 gives "Sabb". Four letters starting with S
        // match none of the named characters.
        static int last = 0;
        for (int i = 0; i < count; ++i) {
            const std::string name{'S', static_cast<char>('a' + ++last / 676 % 26),
                                   static_cast<char>('a' + last / 26 % 26), static_cast<char>('a' + last % 26)};
            clients[name] = std::make_unique<PlainClient>(*service);
            clients[name]->play(name, name);
            // The channel is set directly, without the request that could refuse a full channel.
            service->player(name)->channel = channel;
        }
    }
    void restart(double seconds)
    {
        // The clients hold on to the service, so they must go first. The time passes while no
        // service exists.
        clients.clear();
        service.reset();
        Time::advance(seconds);
        start();
    }
    uint32_t idOf(const std::string& name) const { return service->character(name)->id; }
    std::vector<int32_t> listed(const std::string& name)
    {
        const auto reply = clients.at(name)->ask<_PACKET_RESPONSE_CHANNEL_LIST>(_PACKET_REQUEST_CHANNEL_LIST{});
        std::vector<int32_t> channels;
        // Only the first nChannelCount entries of the reply are read.
        for (int32_t i = 0; i < reply->nChannelCount; ++i) channels.push_back(reply->Channel[i].nID);
        return channels;
    }
    /// Requests a change to `channel`, and joins the zone again if the request is accepted. Returns the return code of the
    /// request.
    int32_t select(const std::string& name, int32_t channel)
    {
        PlainClient& client = *clients.at(name);
        const int32_t code =
            client.ask<_PACKET_RESPONSE_CHANGE_CHANNEL>(_PACKET_REQUEST_CHANGE_CHANNEL{.nChannelID = channel})
                ->nReturnCode;
        if (code == 1) client.send(_PACKET_REQUEST_JOIN_ZONE{});
        return code;
    }
    void marry(const std::string& one, const std::string& other)
    {
        // The bond is entered directly, without the steps by which players would marry.
        service->sharedState->couples.bonds.push_back(
            {.halves = {{{.player = idOf(one)}, {.player = idOf(other)}}}, .since = service->now()});
    }

    // Members are destroyed in reverse order: first the clients, then the service they use, and
    // the folder with its data last.
    const TemporaryFolder folder;
    std::optional<GameService> service;
    std::map<std::string, std::unique_ptr<PlainClient>> clients;
};
} // namespace

TEST_F(ChannelsTest, GroupsThatArriveOneByOneShareAChannel)
{
    for (const char* name : {"Lin", "Mei", "Gao", "Hua", "Yun", "Tang"}) arrive(name);
    service->sharedState->friendships.push_back({.players = {idOf("Lin"), idOf("Mei")}, .isMutual = true});
    Guilds& guilds = service->sharedState->guilds;
    guilds.guilds.push_back({.id = ++guilds.last,
                             .name = "Cranes",
                             .members = {{.player = idOf("Gao"), .grade = eMUNPAGRADE::eMUNPAGRADE_MASTER},
                                         {.player = idOf("Hua"), .grade = eMUNPAGRADE::eMUNPAGRADE_NORMAL}}});
    showGuild(*service, guilds.guilds.back());
    marry("Yun", "Tang");

    // The first member of each group finds the previous group's channel full.
    restart(3600);
    // 99 players and Lin make 100, so Gao is sent to channel 2. In the same way Gao fills channel
    // 2 and Tang fills channel 3, which leaves channel 4 for the stranger.
    fill(1, 99);
    EXPECT_EQ(arrive("Lin").channel, 1);
    EXPECT_EQ(arrive("Gao").channel, 2);
    fill(2, 99);
    EXPECT_EQ(arrive("Tang").channel, 3);
    fill(3, 99);
    EXPECT_EQ(arrive("Stranger").channel, 4);
    // Yun, Mei and Hua join spouse, friend and guild in channels that already hold 100 players and
    // are closed to strangers.
    EXPECT_EQ(arrive("Yun").channel, 3);
    EXPECT_EQ(arrive("Mei").channel, 1);
    EXPECT_EQ(arrive("Hua").channel, 2);
    EXPECT_EQ(listed("Lin"), (std::vector{1, 2, 3, 4}));

    // Parties end with the service, but members that return within ten minutes share a channel again.
    service->parties->join(service->parties->create(*service->player("Stranger"), 0), *service->player("Mei"));
    EXPECT_EQ(select("Mei", 4), 1);
    restart(300);
    // All channels are empty after the restart, so the numbers can only come from what was kept.
    // Mei returns to the party's channel 4 and not to channel 1 of her friend Lin.
    for (const auto& [name, channel] : {std::pair("Mei", 4), {"Yun", 3}, {"Stranger", 4}, {"Gao", 2}, {"Lin", 1}})
        EXPECT_EQ(arrive(name).channel, channel) << name;
}

TEST_F(ChannelsTest, PartyMeetsInSharedDungeon)
{
    constexpr int32_t valley = 501;
    for (const char* name : {"Lin", "Mei", "Stranger"}) arrive(name).addExperience(20'000);
    EXPECT_EQ(select("Mei", 2), 1);
    EXPECT_EQ(select("Stranger", 2), 1);
    service->parties->join(service->parties->create(*service->player("Lin"), valley), *service->player("Mei"));
    // Enters a zone in the two steps of a client, change and join, and returns the channel that
    // the join reports.
    const auto enter = [&](const std::string& name, int32_t zone) {
        PlainClient& client = *clients.at(name);
        EXPECT_EQ(client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = zone})->nReturnCode,
                  1);
        return client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = zone})->nChannelID;
    };
    EXPECT_EQ(enter("Lin", valley), 1);
    // Mei was in channel 2, but the party brings her to Lin's. Equal channel numbers alone would
    // not prove a shared dungeon, so the next line compares the zone objects themselves.
    EXPECT_EQ(enter("Mei", valley), 1);
    EXPECT_EQ(&service->player("Lin")->zone(), &service->player("Mei")->zone());
    // Without the party, the stranger keeps channel 2 and gets a separate dungeon.
    EXPECT_EQ(enter("Stranger", valley), 2);
}

TEST_F(ChannelsTest, FullChannelAdmitsOnlyParties)
{
    arrive("Lin");
    arrive("Mei");
    service->sharedState->friendships.push_back({.players = {idOf("Lin"), idOf("Mei")}, .isMutual = true});
    EXPECT_EQ(listed("Lin"), (std::vector{1, 2}));
    EXPECT_EQ(select("Lin", 3), ErrorCode::ERROR_CONDITION) << "empty channels have all monsters";
    EXPECT_EQ(select("Mei", 2), 1);
    // With Lin this makes 199, so Mei is the 200th player and is still admitted.
    fill(1, 198);
    EXPECT_EQ(select("Mei", 1), 1);
    EXPECT_EQ(select("Lin", 1), 1) << "the present channel";
    // Lin's departure leaves 199 players. One more fills the channel again, and Lin cannot return.
    EXPECT_EQ(select("Lin", 2), 1);
    fill(1, 1);
    EXPECT_EQ(select("Lin", 1), ErrorCode::ERROR_CHAT_FULL_CHANNEL);

    clients.erase("Lin");
    Time::advance(70);
    EXPECT_EQ(arrive("Lin").channel, 2) << "the friend's channel is full";
    service->parties->join(service->parties->create(*service->player("Mei"), 0), *service->player("Lin"));
    clients.erase("Lin");
    Time::advance(70);
    // The channel still holds 200 players, but a party member is admitted as the 201st. Friendship
    // alone was not enough above.
    EXPECT_EQ(arrive("Lin").channel, 1);
}

TEST_F(ChannelsTest, PartySharesExperienceAcrossChannels)
{
    Player &lin = arrive("Lin"), &mei = arrive("Mei"), &gao = arrive("Gao");
    service->parties->join(service->parties->create(lin, 0), mei);
    service->parties->join(*service->parties->of(lin), gao);
    // Gao stays behind, as the member who is in another zone.
    for (const char* name : {"Lin", "Mei"}) {
        clients.at(name)->send(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = forest});
        clients.at(name)->send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = forest});
    }
    EXPECT_EQ(select("Mei", 2), 1);
    const int64_t meis = mei.record.llExp, gaos = gao.record.llExp;
    auto& creatures = lin.zone().creatures;
    // The monster must be alive and worth experience, or nobody could gain anything from its
    // death.
    const auto monster = std::ranges::find_if(
        creatures, [](const auto& each) { return each.second.isAlive() && each.second.row->dwExp > 0; });
    ASSERT_NE(monster, creatures.end());
    lin.zone().hurt(monster->second, 1'000'000, lin);
    EXPECT_GT(mei.record.llExp, meis);
    EXPECT_EQ(gao.record.llExp, gaos) << "another zone";
}

TEST_F(ChannelsTest, HunterReadsChannelOfWantedPlayer)
{
    Player &lin = arrive("Lin"), &mei = arrive("Mei");
    Guilds& guilds = service->sharedState->guilds;
    guilds.guilds.push_back({.id = ++guilds.last,
                             .name = "Cranes",
                             .members = {{.player = idOf("Lin"), .grade = eMUNPAGRADE::eMUNPAGRADE_MASTER}},
                             .wanted = {{.player = idOf("Mei"), .isHunted = true}}});
    showGuild(*service, guilds.guilds.back());
    PlainClient& hunter = *clients.at("Lin");
    // Mei starts in Lin's channel, where the reply comes without a notice. The order matters:
    // after channel 2, one notice has arrived, and it names that channel.
    for (const int32_t channel : {1, 2}) {
        EXPECT_EQ(select("Mei", channel), 1);
        const auto reply = hunter.ask<_PACKET_RESPONSE_FIND_MUNPA_WANTED_PLAYER>(
            _PACKET_REQUEST_FIND_MUNPA_WANTED_PLAYER{.dwEnemyID = mei.record.dwPlayerID});
        EXPECT_EQ(reply->nZoneID, mei.record.Pos.nZone);
        const auto notices = hunter.all<_PACKET_BROADCAST_NOTICE>();
        ASSERT_EQ(notices.size(), channel == lin.channel ? 0u : 1u);
        for (const auto& notice : notices) EXPECT_EQ(notice->szParam[1], "2");
    }
}

TEST_F(ChannelsTest, EachChannelHasItsOwnFieldBosses)
{
    constexpr int32_t frostfur = 3005;
    service->setNow(DateTime(2026, 3, 2, 11, 0));
    Player &lin = arrive("Lin"), &mei = arrive("Mei");
    for (Player* player : {&lin, &mei}) player->changeZone(forest);
    EXPECT_EQ(select("Mei", 2), 1);
    // select() has already made Mei join the forest, while Lin has to do so here.
    clients.at("Lin")->send(_PACKET_REQUEST_JOIN_ZONE{});
    // The clock moves from eleven to twelve before the update, and the bosses appear in both
    // channels.
    service->setNow(DateTime(2026, 3, 2, 12, 0));
    Time::advance(1);
    service->update();
    for (auto& [sequence, creature] : lin.zone().creatures)
        if (creature.row->dwID == frostfur) lin.zone().hurt(creature, 1'000'000, lin);
    const auto isThere = [&](const char* name) {
        return clients.at(name)
            ->ask<_PACKET_RESPONSE_FIELD_BOSS>(_PACKET_REQUEST_FIELD_BOSS{.nBossID = frostfur})
            ->nExist;
    };
    EXPECT_EQ(isThere("Lin"), 0);
    // This also proves that the boss had appeared at all; Lin's result alone would be the same
    // without it.
    EXPECT_EQ(isThere("Mei"), 1);
}
} // namespace server
