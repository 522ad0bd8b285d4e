/*
 * Fills one list entry from a title row, switches on the widget for its state, and sends the
 * requests to activate or wear the title. SetData has to run first, because the abilities, the
 * visibility check and the jump to the achievement dereference the stored row without testing it.
 * Both requests end in takeTitles, which copies the titles of the reply into the user record
 * before the titles window refreshes from it.
 */
#include "features/growth/TitleItem.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterAchievement.h"
#include "features/growth/InterTitle.h"
#include "features/growth/UIAchievement.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"
#include "ui/FilterComponent.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(TitleItem)

/// Stores the titles of a reply, and updates the titles window.
template <class Reply> void takeTitles(const Reply& reply, bool updateInfo)
{
    user().TitleData = reply.TitleData;
    NGUIManager::instance()->GetUI<InterTitle>(NGType::Title, true)->UpdateData(updateInfo);
}

/// Whether the title has expired. A title expires at the beginning of its end date.
bool hasExpired(const _TABLE_TITLE& title)
{
    constexpr int32_t isLimited = 1;
    if (title.dwTitleTerm != isLimited) return false;
    // The digits of the number are read as year, month and day. If they do not form a date, there
    // is no end to compare with, and the title counts as not expired.
    const auto end = DateTime::parse(std::to_string(title.dwTitleEndData), "yyyyMMdd");
    return end && GameData::Inst()->GetServerDateTimeNow() > *end;
}
} // namespace

int32_t TitleItem::TitleID() const { return tblTitle ? tblTitle->dwID : 0; }

void TitleItem::SetData(const _TABLE_TITLE& title)
{
    // Only the address is kept, so the row must outlive this item. It is set before ShowAbilities
    // and UpdateState, which read it.
    tblTitle = &title;
    labelComment->setText(title.TitleComment());
    titleIcon->SetTitle(title);
    ShowAbilities();
    UpdateState(eTITLE_STATE::eTITLE_STATE_NONE);
    filterComponent = object()->getOrAdd<FilterComponent>();
    filterComponent->filter = title.dwTitleGrade;
}

void TitleItem::ShowAbilities()
{
    size_t used = 0;
    if (const auto* const row = TableManager::instance()->mTableTitleAbility.Find(tblTitle->dwTitleAbility))
        row->info.GetAbility([&](int32_t ability, float value) {
            if (ability == +eABILITY::BATTLE_POWER || used == nameValue.size()) return;
            nameValue[used++]->SetAbility(ability, value);
        });
    for (size_t i = 0; i < nameValue.size(); ++i) UICommon::Show(nameValue[i], i < used);
}

void TitleItem::UpdateState(eTITLE_STATE state)
{
    titleState = state;
    const bool byAchievement = tblTitle && tblTitle->dwTitleGetType == +eTITLE_GET_TYPE::eTITLE_GET_TYPE_ACHIEVE &&
                               tblTitle->dwTitleValue == +eTITLE_GET_VALUE::eTITLE_GET_VALUE_ACHIEVE;
    // States 1, 2 and 3 select widgets 2, 3 and 4, behind the two widgets for a title that is not
    // earned. No widget has index -1, so that value switches all of them off.
    const int32_t ofHeld = +state > 0 ? +state + 1 : -1;
    const int32_t shown = state == eTITLE_STATE::eTITLE_STATE_NONE ? byAchievement : ofHeld;
    for (int32_t i = 0; i < std::ssize(goState); ++i) goState[i]->setActive(i == shown);
}

void TitleItem::CheckEnable(int32_t type, bool except)
{
    const bool isOver = except && tblTitle->dwTitleGetEnd == 1;
    object()->setActive(tblTitle->dwTitleGrade == type && !isOver && !hasExpired(*tblTitle));
}

// ---- Widget handlers

void TitleItem::OnClickActive()
{
    Analytics::LogEvent("title_activity");
    // Captures the icon instead of `this`, so the handler uses no member of this item when the
    // reply arrives.
    const PacketListener<_PACKET_RESPONSE_TITLE_LEARN> listener = [icon = titleIcon](const auto& reply) {
        if (reply->nReturnCode > 0) {
            takeTitles(*reply, true);
            if (icon) NGUIManager::AddFx("FX_UI_Dungeonend_01", icon, 0);
        }
        return reply->nReturnCode;
    };
    packets().Send_ReqTitleLearn(listener, TitleID());
}

void TitleItem::OnClickEquip()
{
    packets().Send_ReqTitleSelect(covered([](const auto& reply) { takeTitles(*reply, false); }), TitleID());
}

void TitleItem::OnClickMove()
{
    const auto achievements = NGUIManager::instance()->GetUI<InterAchievement>(NGType::Achievement, true);
    if (!achievements) return;
    achievements->OnOpen();
    // OnOpen may leave the window inactive, and then there is no list to search.
    if (achievements->IsActive()) achievements->uiAchievement->FindByGroup(tblTitle->dwMoveTarget);
}
