// Checks whether servers and features are available to the player.

#include "core/StringMng.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/records/Creatures.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"

bool GameData::ServerInChecker(int32_t _serverid) const
{
    constexpr int32_t full = 100;
    const auto server = std::ranges::find(GameServerList, _serverid, &SERVER2::serverid);
    // An id that is not in GameServerList is refused without a message.
    if (server == GameServerList.end()) return false;
    const bool open = server->traffic != full && server->active != 0;
    // Being full takes precedence over being closed: a server with traffic 100 and active 0 shows
    // text 382, not 381.
    if (!open) MessageBox::Set(TableHelper::GetString(server->traffic == full ? 382 : 381));
    return open;
}

// Id 0 and ids without a row in the table count as unrestricted. A missing player creature or a
// service step that is too low gives false without a message, even with showMessage; only a
// condition that fails in isOpen shows one.
bool GameData::CheckContentLimit(int32_t tableid, bool showMessage)
{
    if (tableid == 0) return true;
    const auto own = PlayerAbilityTool::playerAbilityInfo.creaturePC();
    if (!own) return false;
    const _TABLE_CONTENT_LIMIT* limit = TableManager::instance()->mTableContentLimit.Find(tableid);
    if (!limit) return true;
    if (Inst()->dwServiceStep < limit->dwServiceStep) return false;

    const auto isOpen = [&] {
        if (own->nLevel < limit->dwReqLevel) return false;
        // The quest need not be finished: any state other than QUESTSTATE_NONE is enough.
        if (limit->dwReqQuest != 0 &&
            QuestManager::instance()->GetQuestState(limit->dwReqQuest) == eQUESTSTATE::QUESTSTATE_NONE)
            return false;
        const bool inGuild = own->dwMunpaID != 0;
        // A dwReqGuild of 1 demands a player without a guild, 2 demands a guild member, and other
        // values pass for both.
        return limit->dwReqGuild == 1 ? !inGuild : limit->dwReqGuild != 2 || inGuild;
    };
    if (isOpen()) return true;
    if (showMessage) MessageBox::Set(GetContentLimitText(tableid));
    return false;
}

std::string GameData::GetContentLimitText(int32_t tableid)
{
    // Applies the same service step test as CheckContentLimit(), so content that is still held
    // back yields no text. The text receives the required level as its argument.
    const _TABLE_CONTENT_LIMIT* limit = TableManager::instance()->mTableContentLimit.Find(tableid);
    if (!limit || Inst()->dwServiceStep < limit->dwServiceStep) return "";
    return StringMng::Format(limit->ErrorText(), limit->dwReqLevel);
}
