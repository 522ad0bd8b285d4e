/*
 * Tracks in one static flag whether the player has a partner, and runs the window that shows
 * either the couple or the search for a partner. The flag follows the server: a reply with exactly
 * two partners sets it, another size clears it, and the breakup and agreement notifications write
 * it directly. Background checks and window updates number their requests separately, so that in
 * each sequence only the reply to the latest request counts.
 */
#include "features/social/InterCouple.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/social/InterChattingMini.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/News.h"
#include "player/CharacterScope.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterCouple.prefab", InterCouple)

int32_t checks = 0; // number of the last check; earlier replies are ignored

// Dereferences the list at once, so callers must rule out a failed (null) reply first.
bool areTwo(const Couple::Leaderboard::Partners& partners) { return partners->size() == 2; }

// Raising the counter also drops a check that is still under way for the character that left.
ON_CHARACTER_LEFT
{
    InterCouple::isCouple = false;
    ++checks;
}
} // namespace

void InterCouple::Know(bool hasPartner)
{
    // Outdates a running CheckCouple: if check 4 is pending and a breakup raises the counter to 5,
    // reply 4 can't restore the old state.
    isCouple = hasPartner;
    ++checks;
}

void InterCouple::CheckCouple()
{
    // A failed reply leaves the flag as it was.
    Couple::Leaderboard::RequestCoupleInfo([check = ++checks](const Couple::Leaderboard::Partners& partners) {
        if (partners && check == checks) isCouple = areTwo(partners);
    });
    NotifyRequests();
}

void InterCouple::NotifyRequests()
{
    Couple::Leaderboard::RequestCoupleList(Couple::Tab::Receive, [](const Couple::Leaderboard::Couples* askers) {
        if (askers) InterChattingMini::NotifyRequests("InterCouple.Asks", *askers);
    });
}

void InterCouple::created() { ReloadOnRefusal::loadWhenRefused(this, &InterCouple::LoadAgain); }

void InterCouple::OnOpen()
{
    // With both panels hidden, UpdateData can tell that nothing has been displayed yet and reports
    // a failed request.
    UICommon::Show(uiCoupleInfo, false);
    UICommon::Show(uiCoupleMatch, false);
    uiTitlebar->SetTitle("");
    NGUIBehaviour::OnOpen();
    UpdateData();
}

void InterCouple::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

/// Updates the window, without an error message if the request fails.
void InterCouple::LoadAgain() { UpdateData(false); }

void InterCouple::UpdateData(bool tellsFailure)
{
    const auto answered = [this, tellsFailure, request = ++asked_](const Couple::Leaderboard::Partners& partners) {
        if (request != asked_) return;
        // Must be read before the panels are switched below. If a panel is already visible, a
        // failed update keeps its content without a message.
        const bool showsNothing = !uiCoupleInfo->object()->isActive() && !uiCoupleMatch->object()->isActive();
        if (!partners && showsNothing && tellsFailure) InterMessage::Set(Localization::text("ErrorConnect"));
        if (!partners) return;
        constexpr uint32_t ofTwo = 1131, ofOne = 1120;
        // Sets `isCouple`, which the title and the choice of panel below depend on.
        Know(areTwo(partners));
        uiTitlebar->SetTitle(TableHelper::GetString(isCouple ? ofTwo : ofOne));
        UICommon::Show(uiCoupleInfo, isCouple);
        UICommon::Show(uiCoupleMatch, !isCouple);
        if (isCouple) uiCoupleInfo->SetData(*partners);
    };
    Couple::Leaderboard::RequestCoupleInfo({this, answered});
}

// ---- Notifications from the server

static void showCouple()
{
    const auto couple = window<InterCouple>(NGType::Couple);
    if (couple && couple->IsActive()) couple->UpdateData();
}

RECV(_PACKET_SEND_COUPLE_BREAKUP)
{
    // The flag still holds the state before this packet, so the text must be chosen before
    // Breakup() clears it.
    InterChattingMini::AddNotice(
        Localization::text(InterCouple::isCouple ? "InterCouple.Parted" : "InterCouple.Refused"));
    showCouple();
    InterCouple::Breakup();
    return 0;
}

RECV(_PACKET_SEND_COUPLE_ALLOW)
{
    showCouple();
    InterCouple::MakeCouple();
    // The notice needs the partner's name, which is taken from the list by skipping the player's
    // own entry.
    Couple::Leaderboard::RequestCoupleInfo([](const Couple::Leaderboard::Partners& partners) {
        if (!partners) return;
        for (const Couple::CoupleInfo& each : *partners)
            if (each.playerid != user().dwPlayerID)
                InterChattingMini::AddNotice(
                    StringMng::Format(Localization::text("InterCouple.Agrees"), each.nickname));
    });
    return 0;
}
