/*
 * Offers the two kinds of constellations and holds the shared request that loads the stars. The
 * menu appears only after that request has succeeded, so its buttons can open the constellation
 * window directly with the data already in the user's record. Each button checks its own content
 * limit again before it does so.
 */
#include "features/growth/InterConstellationList.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterConstellation.h"
#include "net/protocol/packets/Books.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/StarSigns.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterConstellationList.prefab", InterConstellationList)

void openStars(int32_t type, const char* event)
{
    Analytics::LogEvent(event);
    NGUIManager::instance()->GetUI<InterConstellation>(NGType::Constellation, true)->OnOpen(type);
}
} // namespace

void InterConstellationList::started() { uiTitlebar->SetTitle(TableHelper::GetString(220)); }

void InterConstellationList::RequestStars(Action done)
{
    if (!GameData::CheckContentLimit(ContentLimit, true)) return;
    const auto take = [done](const auto& reply) {
        // The record must be updated before `done` runs, because `done` may open a window that
        // reads the stars from it.
        UpdaeStarSign(user(), reply->StarSign);
        done();
    };
    // No window is passed as owner, as this function is static; callers bind their window in
    // `done` instead.
    packets().Send_ReqStarOpen(covered(take));
}

void InterConstellationList::OnOpen()
{
    goLock->setActive(!GameData::CheckContentLimit(ContentLimit2));
    RequestStars({this, &InterConstellationList::Open});
}

void InterConstellationList::Open()
{
    NGUIBehaviour::OnOpen();
    CheckNewContent(false);
}

void InterConstellationList::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterConstellationList::CheckNewContent(bool) { BadgeManager::instance()->CheckBadgePath(NGType::Constellation); }

void InterConstellationList::OnConstellation()
{
    if (GameData::CheckContentLimit(ContentLimit, true)) openStars(0, "constellation");
}

void InterConstellationList::OnConstellationRed()
{
    if (GameData::CheckContentLimit(ContentLimit2, true)) openStars(1, "constellation_red");
}

void InterConstellationList::OnConstellationRed_Break()
{
    // The lock was set when the menu opened, so a player who has reached the limit since then can
    // remove it here.
    if (GameData::CheckContentLimit(ContentLimit2, true)) goLock->setActive(false);
}
