#include "net/protocol/packets/Manor.h"
#include "../../world/InZone.h"
#include "features/guild/InterGuild.h"
#include "features/guild/InterManor.h"
#include "features/guild/InterManorMngSetting.h"
#include "features/guild/UIGuildInfo.h"
#include "features/guild/UIManorInfo.h"
#include "features/guild/UIManorManager.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/Windows.h"
#include "server/Guilds.h"
#include "server/Manors.h"
#include "ui/InterMessage.h"
#include "world/ZoneManager.h"

using enum eMUNPAGRADE;

/// The player leads a guild; Mei, at a client of her own, is in it.
class ManorTest : public WithMei
{
protected:
    static constexpr int32_t manorZone = 1001;
    uint32_t id = 0;

    ManorTest()
    {
        MessageBox::Inst();
        player.addExperience(20000);
        server::Guilds& guilds = server::Guilds::of(service);
        id = ++guilds.last;
        guilds.guilds.push_back({.id = id,
                                 .name = "Cranes",
                                 .level = 2,
                                 .points = 1000,
                                 .gold = 20000,
                                 .members = {{.player = player.record.dwPlayerID, .grade = eMUNPAGRADE_MASTER},
                                             {.player = mei.record.dwPlayerID, .grade = eMUNPAGRADE_NORMAL}}});
        server::showGuild(service, guilds.guilds.back());
        know();
        run(1);
    }

    server::Guild& guild() { return server::Guilds::of(service).get(id); }
    server::Manor& manor() { return server::Manor::of(player); }
    /// As after a login.
    void know()
    {
        user().MunpaData = player.record.MunpaData;
        user().MunpaMemberData = player.record.MunpaMemberData;
        user().AgitData = player.record.AgitData;
    }
    void build()
    {
        server::Manors::of(service).build(service, guild());
        know();
    }
    static Ref<UIGuildInfo> openGuild()
    {
        Pilot::openWindow("Guild");
        run(1);
        return window<InterGuild>(NGType::Guild)->uiGuild->info;
    }
    static Ref<UIManor> openManor(size_t tab)
    {
        Pilot::openWindow("Manor");
        run(1);
        const auto pages = window<InterManor>(NGType::Manor)->uiManor;
        if (!pages->toggleTab[tab]->value()) tap(pages->toggleTab[tab]);
        run(1);
        return pages;
    }
    static std::string said()
    {
        const auto message = shownWindow<InterMessage>(NGType::Message);
        return message ? message->labelMessage->text() : "";
    }
};

TEST_F(ManorTest, ItsLeaderBuildsItAndAllMembersComeIn)
{
    auto page = openGuild();
    EXPECT_EQ(page->btnWin->label->text(), "Build a manor");
    guild().members[0].grade = eMUNPAGRADE_NORMAL;
    user().MunpaMemberData.eMunpaGrade = eMUNPAGRADE_NORMAL;
    tap(page->btnWin);
    EXPECT_EQ(said(), "Only the master of your guild can do this.");
    guild().members[0].grade = user().MunpaMemberData.eMunpaGrade = eMUNPAGRADE_MASTER;
    EXPECT_LT(client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = manorZone})->nReturnCode,
              0);

    tap(page->btnWin);
    EXPECT_EQ(page->_popupManor->labelGold->text(), "18000");
    tap(page->_popupManor->btnOK);
    run(1);
    EXPECT_EQ(guild().gold, 2000);
    EXPECT_EQ(user().MunpaData.nGold, 2000);
    EXPECT_EQ(page->btnWin->label->text(), "Manor");
    EXPECT_EQ(page->labelAgitLevel->text(), "Lv. 1");

    EXPECT_GT(client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = manorZone})->nReturnCode,
              0);
    client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = manorZone});
    tap(page->btnWin);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == manorZone && hasArrived(); }));
    EXPECT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));

    EXPECT_EQ(openManor(0)->_info->labelVisitorNow->text(), "2");
    window<InterManor>(NGType::Manor)->OnClose(false);

    // Whoever leaves the guild has no home here any more.
    server::leaveGuild(service, guild(), mei.record.dwPlayerID);
    client.received.clear();
    run(2);
    EXPECT_FALSE(client.all<_PACKET_BROADCAST_AGIT_EXIT>().empty());
}
