/*
 * Searches guilds on the leaderboard server and lists the answers. Open, the update button, a
 * reload and a typed search all go through RequestFindMunpa, which remembers the text and numbers
 * the request. Only the answer to the latest request fills the table and reports to the caller.
 */
#include "features/guild/UIGuildSearch.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/guild/GuildRequests.h"
#include "net/Leaderboard.h"
#include "packets/Covered.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIGuildSearch.json", UIGuildSearch)
}

void UIGuildSearch::created()
{
    uiInput->characterLimit = 8;
    labelEmptyMsg->object()->setActive(false);
    ReloadOnRefusal::loadWhenRefused(this, &UIGuildSearch::LoadAgain);
}

/// Opens the search, then requests its results.
void UIGuildSearch::Open(Action actCreate)
{
    _ActionCreate = std::move(actCreate);
    uiInput->setPlaceholder(Localization::text("UIGuildSearch.FindHint"));
    OnOpen();
    RequestFindMunpa("");
}

void UIGuildSearch::RequestFindMunpa(const std::string& name, Callback<void(bool)> actionDone)
{
    name_ = name;
    // If requests 1 and 2 are both under way, asked_ is 2 and the answer to 1 is dropped, even
    // when it arrives last.
    const auto answered = [this, actionDone, request = ++asked_](ReturnCode code, const Json& reply) {
        if (code != ReturnCode::OK || request != asked_) return;
        const Json& found = reply["munpas"];
        if (reply.has("munpas")) {
            UICommon::DestroyActiveChild(uiTable->object());
            for (Munpa& munpa : MunpaRows<Munpa>(found)) uiGuildItem.copy(uiTable->object())->SetData(std::move(munpa));
            uiTable->repositionLater();
        }
        // A text in place of the list means that no guild was found.
        actionDone(!found.isText());
    };
    Leaderboard::instance()->Request("findmunpas", Json::object({{"munpaname", name}}), {this, answered});
}

// Repeats the last text but passes no callback, so a reload shows no message.
void UIGuildSearch::LoadAgain() { RequestFindMunpa(name_); }
void UIGuildSearch::OnUpdate() { RequestFindMunpa(""); }

void UIGuildSearch::OnGuildSearch()
{
    const auto searched = [this](bool hasFound) {
        if (hasFound) return;
        MessageBox::Set(TableHelper::GetString(710));
        // OnUpdate passes no callback, so this second request cannot show the message again.
        OnUpdate();
    };
    RequestFindMunpa(uiInput->text(), {this, searched});
}

void UIGuildSearch::OnGuildCreate()
{
    Analytics::LogEvent("guild_craete");
    OnClose();
    _ActionCreate();
}
