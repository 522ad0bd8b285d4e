#include "features/social/UIDeathHistory.h"

#include "core/StringMng.h"
#include "engine/Json.h"
#include "engine/LayoutBuilder.h"
#include "features/social/FriendData.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIDeathHistory.json", UIDeathHistory)
}

void UIDeathHistoryItem::SetData(const LogData& data)
{
    labelContent->setText(
        StringMng::Format(TableHelper::GetString(data.munpaname.empty() ? 800 : 801), data.nickname, data.munpaname));
    labelTime->setText(UICommon::GetStringConnectTime(GameData::Inst()->GetServerDateTimeNow() - data.registtime));
}

void UIDeathHistory::created()
{
    labelEmptyMsg->setText(TableHelper::GetString(811));
    labelNoticeMsg->setText(TableHelper::GetString(812));
}

void UIDeathHistory::OnOpenWnd()
{
    const auto onReply = [this](ReturnCode code, const Json& reply) {
        if (code != ReturnCode::OK) return;
        OnOpen();
        UICommon::DestroyActiveChild(uiTable->object());
        const auto& entries = reply["returncode"]["log"].items();
        for (const Json& entry : entries)
            Guard("a defeat", [&] { _item.copy(uiTable->object())->SetData(fromJson<LogData>(entry)); });
        uiTable->repositionLater();
        UICommon::Show(labelEmptyMsg, entries.empty());
    };
    Leaderboard::instance()->Request("enemylogs", Json::object({{"playerid", user().dwPlayerID}}), {this, onReply});
}
