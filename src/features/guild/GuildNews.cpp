// Guild notifications from the server: manors, dungeons and wars.

#include "features/guild/FactionAlarm.h"
#include "features/guild/InterGuild.h"
#include "features/guild/InterManor.h"
#include "features/guild/InterMessageFactionKill.h"
#include "features/guild/MunpaArenaAlarm.h"
#include "features/guild/UIGuildDungeon.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "packets/News.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/ZoneManager.h"

RECV(_PACKET_BROADCAST_MUNPAMEMBER_UPDATE)
{
    EntityMgr::instance()->GuildMemberPosUpdate(data->nOnline, data->dwPlayerID, data->Move);
    return 1;
}

// The zone receives the new state before InterManor is told, so that a reaction to the change
// finds the current state.
RECV(_PACKET_BROADCAST_MUNPA_AGIT_FIRE)
{
    ZoneManager::Inst()->SetAgitFire(data->nOnOff > 0);
    InterManor::Changed();
    return 1;
}

RECV(_PACKET_BROADCAST_MUNPA_AGIT_SYMBOL)
{
    ZoneManager::Inst()->SetAgitSymbol(data->nLevel);
    InterManor::Changed();
    return 1;
}

RECV(_PACKET_BROADCAST_AGIT_EXIT)
{
    ZoneManager::Inst()->AgitKickOut();
    return 1;
}

RECV(_PACKET_BROADCAST_MUNPA_DUNGEON_INFO)
{
    constexpr int32_t isOpen = 1, hasFallen = 2; // the next boss has the next level
    const _MUNPA_DUNGEON& dungeon = data->MunpaDungeon;
    // Other states leave the known level alone. After a boss of level 4 has fallen, the packet has
    // level 5; the comparison is then 1 and is subtracted, which gives 4.
    if (dungeon.nState == isOpen || dungeon.nState == hasFallen)
        GameData::Inst()->nMunpaDungeonLevel = dungeon.nDungeonLevel - (dungeon.nState == hasFallen);
    if (const auto guild = shownWindow<InterGuild>(NGType::Guild)) guild->uiGuild->dungeon->Receive(dungeon);
    // Set even if the guild window is closed, unlike the page above, which only a shown window
    // receives.
    UIGuildDungeon::SetDungeonOpenState(dungeon.nState);
    return 0;
}

RECV(_PACKET_BROADCAST_MUNPA_ARENA)
{
    // A failed match is only reported to the player; the alarm does not receive this state.
    if (data->MunpaArena.eMunpaArena == eMUNPA_ARENA::eMUNPA_ARENA_MATCH_FAIL)
        InterMessage::Set(TableHelper::GetString(578), 1, false);
    else if (const auto alarm = MunpaArenaAlarm::Get())
        alarm->ReceiveArenaState(data->MunpaArena);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_DIE_FACTION)
{
    if (const auto message = window<InterMessageFactionKill>(NGType::MessageFactionKill))
        message->SetMessage(data->szAttackName, data->szVictimName, static_cast<eFACTION>(data->nAttackFaction));
    // Runs whether or not the kill message could be shown, because the creature's death has to
    // reach the world in both cases.
    EntityMgr::instance()->revPckCreatureDie(data);
    return 0;
}

// The handler passes on nothing but the result, so the current zone decides which battle it
// belongs to. In zones other than these two it is ignored.
RECV(_PACKET_SEND_ARENA_GAME_RESULT)
{
    const eZONETYPE zone = GameData::Inst()->curZoneType;
    if (zone == eZONETYPE::ZONETYPE_FACTION_DUNGEON) {
        if (const auto alarm = FactionAlarm::Get()) alarm->GameResultNotice(data->nResult);
    } else if (zone == eZONETYPE::ZONETYPE_MUNPA_BATTLE) {
        if (const auto alarm = MunpaArenaAlarm::Get()) alarm->ReceiveGameResult(data->nResult);
    }
    return 0;
}
