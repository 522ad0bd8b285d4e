/*
 * Shows the opening hours of one schedule row and the health of its giant. Init() fills in the
 * schedule, shows an empty health bar and sends a request; TakeCreatureHP() then turns the reply
 * into the bar, the picture and the callback. Meanwhile, updated() refreshes the countdown and has
 * the window reload its data when the dungeon opens or closes.
 */
#include "features/quests/UIDungeonSkullInfo.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/quests/InterDungeonSkull.h"
#include "net/protocol/packets/Dungeons.h"
#include "packets/PacketManager.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

LAYOUT_COMPILED_HERE(UIDungeonSkullInfo)

namespace
{
COMPONENT(UIDungeonSkullInfo)

/// Returns the maximum health of the giant in `zone`, or 0 if it is unknown. The giant is the first creature of the zone.
float healthOfGiant(int32_t zone)
{
    const auto tables = TableManager::instance();
    // The position row gives the creature's id, and the id gives its abilities. If either row is
    // missing, the result is 0.
    const auto places = tables->Query("nZone_Number = {0}", tables->mTablePosition, zone);
    const auto* const abilities = places.empty() ? nullptr : tables->mTableCreatureAbility.Find(places.front()->npcID1);
    return abilities ? abilities->info.value[+eABILITY::HEALTH_POINT] : 0;
}
} // namespace

void UIDungeonSkullInfo::created()
{
    // Hidden until OnStateBoard(). Activating the board requests the rankings for its zoneid,
    // which Init() sets.
    uiDungeonStateBoard->object()->setActive(false);
    creatureTexture->Show(creatureID);
}

void UIDungeonSkullInfo::Init(const _TABLE_SCHEDULE* tblSchedule, Callback<void(bool)> retCreatureHP)
{
    constexpr uint32_t closed = 1005, open = 1006, hours = 1007;
    this->tblSchedule = tblSchedule;
    if (!tblSchedule) return;
    maxCreatureHP = healthOfGiant(tblSchedule->dwzoneID);
    // Empty until the reply arrives. The maximum must be known by then, because a giant that is
    // still unhurt is shown with it.
    SetCreatureHP(0, maxCreatureHP);
    uiDungeonStateBoard->zoneid = tblSchedule->dwzoneID;
    this->retCreatureHP = std::move(retCreatureHP);

    // The digits are read as hours, minutes and seconds: 213000 / 10000 % 24 is 21, and 213000 /
    // 100 % 100 is 30. An end at 240000 reads as hour 0.
    const auto hour = [](int32_t time) { return time / 10000 % 24; };
    const auto minute = [](int32_t time) { return time / 100 % 100; };
    const int32_t opens = tblSchedule->dwopentime, closes = tblSchedule->dwendtime;
    labelSchedule->setText(StringMng::Format(text(hours), hour(opens), minute(opens), hour(closes), minute(closes)));
    TimeSpan left;
    // Stored here so that the next updated() sees no change and does not reload the window right
    // after Init().
    prevState = tblSchedule->CheckEnable(left);
    labelExplain->setText(text(prevState ? open : closed));
    labelExplain->setColor(Theme::color(prevState ? "jade" : "ash"));
    labelRemainTime->object()->setActive(prevState);
    ShowRemainTime(left);
    packets().Send_RequestSkullDungeonInfo({this, &UIDungeonSkullInfo::TakeCreatureHP}, tblSchedule->dwzoneID);
}

void UIDungeonSkullInfo::ShowRemainTime(TimeSpan left)
{
    labelRemainTime->setText(StringMng::Format("{0:00}:{1:00}:{2:00}", left.hours(), left.minutes(), left.seconds()));
}

void UIDungeonSkullInfo::updated()
{
    if (!tblSchedule) return;
    TimeSpan left;
    const bool isOpen = tblSchedule->CheckEnable(left);
    if (isOpen) ShowRemainTime(left);
    if (isOpen == prevState) return;
    prevState = isOpen;
    if (const auto window = baseNGUI.as<InterDungeonSkull>()) window->UpdateData();
}

// ---- Health

int32_t UIDungeonSkullInfo::TakeCreatureHP(const Held<_PACKET_RESPONSE_SKULL_DUNGEION_INFO>& reply)
{
    if (reply->nReturnCode <= 0) return reply->nReturnCode;
    constexpr int32_t notFoughtYet = 2, hurt = 3;
    // Stays 0 if the dungeon is closed or the state is above `hurt`, which means that the giant is
    // dead.
    float health = 0;
    if (reply->nOpen != 0 && reply->nState <= notFoughtYet) health = maxCreatureHP;
    if (reply->nOpen != 0 && reply->nState == hurt) health = static_cast<float>(reply->nCreatureHP);
    SetCreatureHP(health, maxCreatureHP);
    // The picture shows a dead giant only in an open dungeon, whereas the callback below gets true
    // for a closed one, too.
    creatureTexture->SetDie(reply->nOpen != 0 && health <= 0);
    retCreatureHP(health <= 0);
    return reply->nReturnCode;
}

void UIDungeonSkullInfo::SetCreatureHP(float hp, float max)
{
    // Keeps the ratio at 1 or below if the health exceeds the maximum from the table. With an
    // unknown maximum of 0, a health of 500 shows as 100%.
    max = std::max(hp, max);
    float ratio = max > 0 ? hp / max : 0;
    if (ratio > 0) ratio = std::max(ratio, 0.01f); // at least 1 % while the giant is alive
    sliderCreatureHP->setValue(ratio);
    // Rounded down: a ratio of 0.996 reads 99%.
    labelCreatureHP->setText(StringMng::Format("{0}%", static_cast<int32_t>(ratio * 100)));
}
