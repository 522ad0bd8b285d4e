#pragma once

#include "../../world/InZone.h"
#include "features/guild/InterManor.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "server/features/guild/Guilds.h"
#include "server/features/guild/Manors.h"
#include "ui/InterMessage.h"
#include "ui/Windows.h"

/// Creates a guild with `master` and `others` as members, and updates their records.
inline server::Guild& addGuild(server::GameService& service, server::Guild guild, const server::Player& master,
                               const std::vector<const server::Player*>& others = {})
{
    using enum eMUNPAGRADE;
    server::Guilds& guilds = server::Guilds::of(service);
    guild.id = ++guilds.last;
    guild.members = {{.player = master.record.dwPlayerID, .grade = eMUNPAGRADE_MASTER}};
    for (const auto* other : others)
        guild.members.push_back({.player = other->record.dwPlayerID, .grade = eMUNPAGRADE_NORMAL});
    guilds.guilds.push_back(std::move(guild));
    server::showGuild(service, guilds.guilds.back());
    return guilds.guilds.back();
}

/// Fixture in which found() creates a guild, with the player as master and Mei as a member. Mei has her own client.
class WithGuild : public WithMei
{
protected:
    uint32_t id = 0; // guild id

    WithGuild() { MessageBox::Inst(); } // as the lobby does

    void found(server::Guild newGuild)
    {
        newGuild.name = "Cranes";
        id = addGuild(service, std::move(newGuild), player, {&mei}).id;
    }
    server::Guild& guild() { return server::Guilds::of(service).get(id); }
    /// Copies the player's guild and manor data from the service to the player's client.
    void know()
    {
        user().MunpaData = player.record.MunpaData;
        user().MunpaMemberData = player.record.MunpaMemberData;
        user().AgitData = player.record.AgitData;
    }
};

/// Fixture for tests of the guild manor. Derived fixtures or tests build the manor.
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
