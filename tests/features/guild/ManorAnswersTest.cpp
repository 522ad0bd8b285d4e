/*
 * Checks that a manor belongs to one guild and outlives the service. Two plain clients build
 * manors and enter the same zone number, yet each gets an own instance. A second service then
 * loads the same folder, and must find the experience again and drop the manor of a dissolved
 * guild.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../server/PlainClient.h"
#include "net/protocol/packets/Manor.h"
#include "server/features/guild/Guilds.h"
#include "server/features/guild/Manors.h"
#include "server/world/Zone.h"

namespace server
{
TEST(ManorAnswersTest, EachGuildHasItsOwnSavedManor)
{
    constexpr int32_t manorZone = 1001;
    const TemporaryFolder folder;
    // Each guild takes its player's name, so byName("Mei") finds Mei's guild later. The id comes
    // from the running counter, which keeps ids distinct.
    const auto leads = [](Player& player, int32_t gold) {
        Guilds& guilds = Guilds::of(player.service);
        guilds.guilds.push_back(
            {.id = ++guilds.last,
             .name = player.record.szNickName.str(),
             .gold = gold,
             .members = {{.player = player.record.dwPlayerID, .grade = eMUNPAGRADE::eMUNPAGRADE_MASTER}}});
        showGuild(player);
    };
    const auto build = [](PlainClient& client) {
        return client.ask<_PACKET_RESPONSE_MUNPA_AGIT_CREATE>(_PACKET_REQUEST_MUNPA_AGIT_CREATE())->nReturnCode;
    };
    const auto go = [](PlainClient& client) {
        client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = manorZone});
        client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = manorZone});
    };
    {
        GameService service({.data = folder.path});
        PlainClient hers(service), his(service);
        Player &mei = hers.enter("Mei"), &lin = his.enter("Lin");
        EXPECT_EQ(build(hers), ErrorCode::ERROR_NOT_MUNPA_MEMBER);
        leads(mei, 18000);
        leads(lin, 50000);
        EXPECT_EQ(build(hers), 1);
        EXPECT_EQ(build(hers), ErrorCode::ERROR_MUNPA_ALREADY_DONE) << "one manor per guild";
        EXPECT_EQ(build(his), 1);
        go(hers);
        go(his);
        EXPECT_EQ(mei.record.Pos.nZone, manorZone);
        EXPECT_EQ(lin.record.Pos.nZone, manorZone);
        EXPECT_EQ(mei.zone().players(), std::vector{&mei}) << "each guild has its own instance";
        Manor::of(mei).addExperience(service, 70);
    }
    // The first service has ended with its block, so this one can know the manor only from the
    // folder.
    GameService service({.data = folder.path});
    PlainClient hers(service);
    EXPECT_EQ(hers.play("Mei", "Mei")->UserData.AgitData.nExp, 70);
    // Mei was inside the manor when the service ended, but must not start there again.
    EXPECT_NE(service.player("Mei")->record.Pos.nZone, manorZone);
    Guilds& guilds = Guilds::of(service);
    guilds.dissolve(service, *guilds.byName("Mei"));
    Manors::update(service);
    // Two manors were built. The update removes that of the dissolved guild, so Lin's remains: 2 -
    // 1 = 1.
    EXPECT_EQ(Manors::of(service).manors.size(), 1u);
    EXPECT_EQ(service.player("Mei")->record.AgitData.nLevel, 0);
}
} // namespace server
