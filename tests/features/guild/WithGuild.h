#pragma once

#include "../../world/InZone.h"
#include "features/guild/InterManor.h"
#include "net/protocol/records/User.h"
#include "packets/Windows.h"
#include "server/Guilds.h"
#include "server/Manors.h"
#include "ui/InterMessage.h"

/// The player leads a guild, which the test founds; Mei, at a client of her own, is in it.
class WithGuild : public WithMei
{
protected:
    uint32_t id = 0; // the guild's

    WithGuild() { MessageBox::Inst(); } // the lobby has made it

    void found(server::Guild newGuild)
    {
        using enum eMUNPAGRADE;
        server::Guilds& guilds = server::Guilds::of(service);
        id = newGuild.id = ++guilds.last;
        newGuild.name = "Cranes";
        newGuild.members = {{.player = player.record.dwPlayerID, .grade = eMUNPAGRADE_MASTER},
                            {.player = mei.record.dwPlayerID, .grade = eMUNPAGRADE_NORMAL}};
        guilds.guilds.push_back(std::move(newGuild));
        server::showGuild(service, guild());
    }
    server::Guild& guild() { return server::Guilds::of(service).get(id); }
    /// The client has the guild and its manor as after a login.
    void know()
    {
        user().MunpaData = player.record.MunpaData;
        user().MunpaMemberData = player.record.MunpaMemberData;
        user().AgitData = player.record.AgitData;
    }
};

/// For tests of the guild's manor, which they build.
class WithManor : public WithGuild
{
protected:
    static constexpr int32_t manorZone = 1001;

    server::Manor& manor() { return server::Manor::of(player); }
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
