/*
 * Loads the log of the guild on display and shows it in a grid of reused cells, split over five
 * tabs. Opening the page sends one request, and its reply refills the five lists. An entry goes
 * into the first list and into at most one other. Its texts are finished while the reply is
 * processed, so a change of tab just hands another list to the grid and needs no new request.
 */
#include "features/guild/UIGuildHistory.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/GuildRequests.h"
#include "features/guild/UIGuild.h"
#include "player/GameData.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

#include <charconv>
#include <cstdlib>

namespace
{
PART("UI/Parts/UIGuildHistory.json", UIGuildHistory)
PART("UI/Parts/UIGuildHistoryCell.json", UIGuildHistoryCell)

/// Returns the tab that shows an entry in addition to the "all" tab, or 0 if there is none.
size_t tabOf(int32_t type)
{
    using enum eMUNPA_LOG;
    // These three are constants of MunpaLog and not enumerators of eMUNPA_LOG, so they are
    // compared as plain numbers before the switch.
    if (type == MunpaLog::SpentGold || type == MunpaLog::SpentPoints || type == MunpaLog::RemovedBy) return 1;
    switch (static_cast<eMUNPA_LOG>(type)) {
    case MUNPA_LOG_JOIN:
    case MUNPA_LOG_SECEDE:
    case MUNPA_LOG_LEVEL:
    case MUNPA_LOG_SKILL:
    case MUNPA_LOG_DELEGATE:
    case MUNPA_LOG_AUTO_DELEGATE:
    case MUNPA_LOG_REGIST:
    case MUNPA_LOG_KICKOUT:
    case MUNPA_LOG_MODIFY_NAME:
    case MUNPA_LOG_MODIFY_MARK: return 1;
    case MUNPA_LOG_DONATION_POINT:
    case MUNPA_LOG_DONATION_GOLD: return 2;
    case MUNPA_LOG_DUNGEON:
    case MUNPA_LOG_ATTEND:
    case MUNPA_LOG_QUEST:
    case MUNPA_LOG_BUTCHAR:
    case MUNPA_LOG_MASTER_CHANGE_NORMAL:
    case MUNPA_LOG_NORMAL_CHANGE_MASTER:
    case MUNPA_LOG_DUNGEON_CLEAR: return 3;
    case MUNPA_LOG_GIFT: return 4;
    default: return 0;
    }
}

// Reads the skill id from its text form. `id` stays 0 if the text does not start with a number;
// then, or if the table has no such row, the text is returned unchanged.
std::string skillName(const std::string& value)
{
    uint32_t id = 0;
    std::from_chars(value.data(), value.data() + value.size(), id);
    const auto* const row = id ? TableManager::instance()->mTableGuildPassive.Find(id) : nullptr;
    return row ? row->PassiveName() : value;
}

/// Returns the first value of an entry as a text for the player.
std::string valueOf(const MunpaLog& data)
{
    using enum eMUNPA_LOG;
    // The unary plus turns the enumerators into integers, so that they can share a switch with the
    // constants of MunpaLog.
    switch (data.type) {
    case +MUNPA_LOG_SKILL: return skillName(data.value0);
    case +MUNPA_LOG_DONATION_POINT:
    case +MUNPA_LOG_DONATION_GOLD:
    case MunpaLog::SpentGold:
    case MunpaLog::SpentPoints: return UICommon::GetDigitNumber(std::atoll(data.value0.c_str()));
    default: return UserText(data.value0).ToString();
    }
}
} // namespace

UIGuildHistoryData::UIGuildHistoryData(const MunpaLog& data)
{
    using enum eMUNPA_LOG;
    const auto type = static_cast<eMUNPA_LOG>(data.type);
    // Depends on the order of the enumerators: whatever lies between these two counts as an event
    // of the guild itself, and its line shows no player name.
    const bool isOfGuild = type >= MUNPA_LOG_LEVEL && type <= MUNPA_LOG_AUTO_DELEGATE;
    if (!isOfGuild) szName = data.nickname;
    // The log type doubles as the id of its format text in the string table.
    szText = StringMng::Format(TableHelper::GetString(static_cast<uint32_t>(data.type)), valueOf(data), data.value1,
                               data.value2, data.value3, data.value4);
    // The age is computed once, when the reply arrives; it does not advance while the page stays
    // open.
    szTime = UICommon::GetStringConnectTime(GameData::Inst()->GetServerDateTimeNow() - data.logtime);
}

void UIGuildHistoryCell::UpdateData(const Held<IReuseCellData>& data)
{
    const auto line = std::dynamic_pointer_cast<UIGuildHistoryData>(data);
    if (!line) return;
    labelName->setText(line->szName);
    labelText->setText(line->szText);
    labelTime->setText(line->szTime);
}

void UIGuildHistory::OnOpen()
{
    UIInternalBase::OnOpen();
    // Hidden until UpdateTab has a list to judge, so that waiting for the reply does not look like
    // an empty log.
    labelEmptyMessage->object()->setActive(false);
    toggle[static_cast<size_t>(tab)]->setWithoutNotice(true);
    RequestMunpaHistory();
}

void UIGuildHistory::RequestMunpaHistory()
{
    if (!UIGuild::_sLoadMunpa) return;
    const auto answered = [this](const Json* reply) {
        // An unusable reply leaves the previous lists in place.
        if (!reply || !reply->has("log")) return;
        for (auto& list : listHistorys) list.clear();
        for (const MunpaLog& log : MunpaRows<MunpaLog>((*reply)["log"])) {
            const auto line = std::make_shared<UIGuildHistoryData>(log);
            listHistorys[0].push_back(line);
            // Both lists share the same line object. A gift, for example, is added to lists 0 and
            // 4.
            if (const size_t other = tabOf(log.type)) listHistorys[other].push_back(line);
        }
        UpdateTab();
    };
    RequestMunpa("munpalog", UIGuild::_sLoadMunpa->munpaid, {this, answered});
}

void UIGuildHistory::SetToggleTab(int32_t newTab)
{
    // The handler can also run for the toggle that is being switched off; only the one now on may
    // choose the tab.
    if (!Toggle::current()->value()) return;
    tab = newTab;
    UpdateTab();
    uiGrid->SetPostion(0);
}

void UIGuildHistory::UpdateTab()
{
    const auto& lines = listHistorys[static_cast<size_t>(tab)];
    uiGrid->ChangeItem(lines);
    uiGrid->UpdateAllCellData();
    // Judges the current tab alone: the message can appear here while other tabs have entries.
    labelEmptyMessage->object()->setActive(lines.empty());
}
