/*
 * Loads up to 100 entries of the guild storage log and lists them in reusable rows.
 * GetMunpaStorageLog only stores the entries, so UpdateData or SetFilter has to run afterwards to
 * show them. SetFilter copies the matching entries to listFilter, from which OnResetData fills
 * each row the container asks for.
 */
#include "features/guild/UIGuildStorageLog.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/GuildRequests.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

namespace
{
COMPONENT(UIGuildStorageLog)
PART("UI/Parts/UIGuildStorageLogItem.json", UIGuildStorageLogItem)
} // namespace

void UIGuildStorageLogItem::SetTestLog(const MunpaStorageLog& log)
{
    labelWhen->setText(log.logtime.text("yyyy.MM.dd"));
    if (log.type == +eMUNPA_STORAGE_LOG::eMUNPA_STORAGE_LOG_REWARD) {
        labelWhere->setText(log.nickname);
        labelHow->setText(TableHelper::GetString(179));
    } else if (log.type == +eMUNPA_STORAGE_LOG::eMUNPA_STORAGE_LOG_GET) {
        labelWhere->setText(TableHelper::GetString(static_cast<uint32_t>(log.getstring)));
        labelHow->setText(TableHelper::GetString(535));
    }
    // An item id without a table row leaves the item text blank; the other labels are still
    // filled.
    const _TABLE_ITEM* const item = tables().mTableItem.Find(log.itemid);
    labelWhat->setText(item ? StringMng::Format("{0} × {1:N0}", item->ItemName(), log.count) : "");
}

void UIGuildStorageLog::created() { uiReuseContainer->onResetData = {this, &UIGuildStorageLog::OnResetData}; }

void UIGuildStorageLog::GetMunpaStorageLog(Action actionResponse)
{
    constexpr int32_t most = 100;
    const auto answered = [self = Ref(this), actionResponse](ReturnCode code, const Json& reply) {
        // A failed request keeps the previous entries. The action runs even if the panel is gone,
        // because the caller counts the answers.
        if (self && code == ReturnCode::OK) self->listMunpaStorageLog = MunpaRows<MunpaStorageLog>(reply["log"]);
        actionResponse();
    };
    Leaderboard::instance()->Request(
        "munpastoragelog", Json::object({{"munpaid", user().MunpaData.dwMunpaID}, {"count", most}}), answered);
}

void UIGuildStorageLog::SetFilter(int32_t type)
{
    // Filtering works on the stored entries and sends no request. Row indices refer to listFilter,
    // so it must be complete before the container is resized.
    listFilter.clear();
    for (const MunpaStorageLog& log : listMunpaStorageLog)
        if (type == 0 || log.type == type) listFilter.push_back(log);
    uiReuseContainer->Clear();
    uiReuseContainer->Resize(1, static_cast<int32_t>(listFilter.size()), false);
}

void UIGuildStorageLog::OnResetData(int32_t index, const Ref<GameObject>& row)
{
    if (index < std::ssize(listFilter)) row->get<UIGuildStorageLogItem>()->SetTestLog(listFilter[index]);
}
