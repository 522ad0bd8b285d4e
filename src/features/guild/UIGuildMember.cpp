/*
 * Fills one table with either the members or the applicants of the loaded guild, depending on the
 * tab. A tab change, the update button and most openings lead to OnUpdate(), which sends a
 * numbered request; the reply to the latest one goes to Fill(), which rebuilds the rows. Fill()
 * also records the guild, the kind of list, the player's grade and the time, and OnOpen() compares
 * these to decide whether an applicant list can be shown again without a request. Sorting only
 * reorders the existing rows.
 */
#include "features/guild/UIGuildMember.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Time.h"
#include "engine/ui/UIScrollView.h"
#include "features/guild/GuildRequests.h"
#include "features/guild/UIGuild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
PART("UI/Parts/UIGuildMember.json", UIGuildMember)
}

void UIGuildMember::created()
{
    labelEmptyMessage->setText(TableHelper::GetString(45));
    labelEmptyMessage->object()->setActive(false);
    uiTable->onReposition.add(this, &UIGuildMember::ScrollToStart);
    ReloadOnRefusal::loadWhenRefused(this, &UIGuildMember::OnUpdate);
}

void UIGuildMember::ScrollToStart() { uiTable->object()->getAbove<UIScrollView>()->resetPosition(); }

void UIGuildMember::OnOpen()
{
    constexpr double freshSeconds = 180; // maximum age of the applicant list
    if (!UIGuild::_sLoadMunpa) return;
    UIInternalBase::OnOpen();
    // Selects the tab without a notice, because the code below decides whether a request is needed
    // at all.
    toggle[static_cast<size_t>(tab)]->setWithoutNotice(true);
    // Only an applicant list is reused, and only for the same guild and an unchanged grade of the
    // player. A list that arrived at second 1000 still counts as fresh at 1179, but is requested
    // again at 1180.
    const bool isFresh = tab == 1 && _isOfAwaiters && _munpaid == UIGuild::_sLoadMunpa->munpaid &&
                         GameData::Inst()->bIsGuildGrade(_grade) &&
                         Time::game() < fUpdateWaitorMemberTime + freshSeconds;
    if (!isFresh) OnUpdate();
}

void UIGuildMember::SetToggleTab(int32_t newTab)
{
    // Ignores the notice of a toggle that is now off, so that only the selected tab causes a
    // request.
    if (!Toggle::current()->value()) return;
    tab = newTab;
    OnUpdate();
}

void UIGuildMember::OnUpdate()
{
    if (!UIGuild::_sLoadMunpa) return;
    const uint32_t munpaid = UIGuild::_sLoadMunpa->munpaid;
    const bool isAwaiter = tab == 1;
    // The lambda keeps the number of its request, and a reply is dropped once a later request
    // exists: if request 4 is sent before reply 3 arrives, reply 3 is ignored. Guild and tab are
    // captured too, since both may change before the reply.
    const auto answered = [this, munpaid, isAwaiter, request = ++_asked](const Json* reply) {
        if (request != _asked) return;
        if (reply) return Fill(*reply, munpaid, isAwaiter);
        // Without a reply, rows of the same kind remain useful. Rows of the other tab would
        // contradict the selected one, so they are removed, and the zero in _munpaid makes the
        // next OnOpen() ask again.
        if (_isOfAwaiters == isAwaiter) return; // keep the old list
        UICommon::DestroyActiveChild(uiTable->object());
        labelCount->setText("");
        _munpaid = 0;
    };
    RequestMunpa(isAwaiter ? "munpaawaitors" : "munpamembers", munpaid, {this, answered});
}

void UIGuildMember::Decided()
{
    _munpaid = 0;
    // Decided rows stay in the table with disabled buttons, so an enabled approve button marks an
    // open application. With five rows and one decided, the label shows 4.
    const auto wait = [](const Ref<UIGuildMemberItem>& row) { return row->btnApprove->isEnabled(); };
    const auto rows = uiTable->object()->getAllBelow<UIGuildMemberItem>();
    labelCount->setText(std::to_string(std::ranges::count_if(rows, wait)));
}

void UIGuildMember::Fill(const Json& reply, uint32_t munpaid, bool isAwaiter)
{
    _munpaid = munpaid;
    _isOfAwaiters = isAwaiter;
    if (isAwaiter) fUpdateWaitorMemberTime = Time::game();
    _grade = user().MunpaMemberData.eMunpaGrade;
    UICommon::DestroyActiveChild(uiTable->object());
    if (!reply.has("munpamembers")) return;
    const auto members = MunpaRows<MunpaMember>(reply["munpamembers"]);
    // The player's own guild passes its list to UpdateMyGrade() before any row is made; if that
    // returns false, the table stays empty.
    if (!isAwaiter && munpaid == user().MunpaData.dwMunpaID && !UIGuild::UpdateMyGrade(members)) return;
    int32_t count = 0;
    for (const MunpaMember& member : members) {
        // The member list can contain applicants, which must neither get a row nor be counted.
        if (!isAwaiter && member.munpagrade == eMUNPAGRADE::eMUNPAGRADE_AWAITER) continue;
        memberItem.copy(uiTable->object())->SetMemberData(member, {this, &UIGuildMember::OnUpdate}, isAwaiter);
        ++count;
    }
    uiTable->reposition();
    labelText->setText(isAwaiter ? Localization::text("UIGuildMember.Awaiters") : TableHelper::GetString(722));
    labelCount->setText(StringMng::Format(isAwaiter ? "{0}" : "{0}/{1}", count, mostMunpaMembers));
    labelEmptyMessage->object()->setActive(count == 0);
}

void UIGuildMember::Sort(Order order, bool& isDescending)
{
    // std::exchange stores the new order and returns the previous one, so only a repeated tap on
    // the same button flips the direction. Both flags start as true: the first tap on the level
    // button shows the highest level first, the second one the lowest.
    if (std::exchange(_order, order) == order) isDescending = !isDescending;
    const auto compare = [order, isDescending](const Ref<GameObject>& one, const Ref<GameObject>& other) {
        const auto rank = [order](const Ref<GameObject>& row) {
            const MunpaMember& member = row->get<UIGuildMemberItem>()->info();
            return order == Order::Level ? member.level : member.attendtime.ticks;
        };
        const int64_t first = rank(one), second = rank(other);
        // A negative result puts `one` first. For levels 50 and 30 in descending order, (50 > 30)
        // == true gives -1, so level 50 comes first; in ascending order the result is 1.
        return first == second ? 0 : (first > second) == isDescending ? -1 : 1;
    };
    uiTable->sorting = Container::Sorting::Custom;
    uiTable->compare = compare;
    uiTable->repositionLater();
}
