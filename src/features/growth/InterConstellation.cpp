/*
 * Opens the constellation panel for one kind of star, loads two particle effects for it, and works
 * out the badge. The plain OnOpen first requests the stars and then continues in the overload with
 * a type, which needs the stars to be in the user's record already. The badge check is static and
 * reads just the tables and that record, so it does not depend on the window.
 */
#include "features/growth/InterConstellation.h"

#include "engine/LayoutBuilder.h"
#include "features/growth/InterConstellationList.h"
#include "player/GameData.h"
#include "player/StarSigns.h"
#include "player/UserItems.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterConstellation.prefab", InterConstellation)
}

void InterConstellation::started()
{
    uiTitlebar->SetTitle(TableHelper::GetString(220));
    LoadEffect("fx/5_ui/FX_UI_Constellation_small_01.prefab", &InterConstellation::particleSmall);
    LoadEffect("fx/5_ui/FX_UI_Constellation_big_01.prefab", &InterConstellation::particleBig);
}

void InterConstellation::LoadEffect(const std::string& fileName, Ref<ParticleSystem> InterConstellation::*effect)
{
    const auto holder = GameObject::create("effect", object());
    NGUIManager::instance()->LoadAsync<ParticleSystem>(
        holder, fileName, {this, [this, effect](const Ref<ParticleSystem>& loaded) {
                               // Every particle system in the effect must lose its automatic
                               // start, or parts could play as soon as they load. The member is
                               // set last, so it stays null until the effect has been stopped.
                               for (const auto& part : loaded->object()->getAllBelow<ParticleSystem>(true))
                                   part->playsAtOnce = false;
                               loaded->stop();
                               this->*effect = loaded;
                           }});
}

void InterConstellation::OnOpen()
{
    InterConstellationList::RequestStars({this, [this] { OnOpen(0); }});
}

void InterConstellation::OnOpen(int32_t type)
{
    NGUIBehaviour::OnOpen();
    uiConstellation->StarType = type;
    uiConstellation->UpdateData();
}

void InterConstellation::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    BadgeManager::instance()->CheckBadgePath(NGType::Constellation);
}

// ---- Badges

std::vector<InterConstellation::OpenLevelData> InterConstellation::listOpenLevel;

BADGE(NGType::Constellation, InterConstellation, Repeat)
void InterConstellation::CheckBadgePath(Callback<void(bool)> actionResult) { actionResult(CanRaiseWeakest()); }

bool InterConstellation::CanRaiseWeakest()
{
    if (!GameData::CheckContentLimit(InterConstellationList::ContentLimit)) return false;
    const auto tables = TableManager::instance();
    // Built on the first call and then kept for the session. Only the last entry is compared, so
    // rows of one category must be adjacent: categories 1, 1, 2 give two entries, each with the
    // open level of its first row.
    if (listOpenLevel.empty())
        for (const _TABLE_STAR* star : tables->Query("dwType == 2", tables->mTableStar))
            if (listOpenLevel.empty() || listOpenLevel.back().dwStarCategory != star->dwStarCategory)
                listOpenLevel.push_back({star->dwStarCategory, star->dwOpenLevel});
    if (listOpenLevel.empty()) return false;

    const _USER_DATA& user = *GameData::Inst()->_UserData;
    // Falls back to the first category if the player is below every open level. Otherwise the last
    // match wins, which relies on ascending levels: with 1, 20 and 40, a level 25 player gets the
    // second category.
    const OpenLevelData* last = &listOpenLevel.front();
    for (const OpenLevelData& each : listOpenLevel)
        if (std::cmp_less_equal(each.dwOpenLevel, user.nPoint[+ePOINT::LEVEL])) last = &each;
    const _STAR_PIECE* const weakest = GetLowStarPieceLevel(user.StarSign, last->dwStarCategory);
    const _TABLE_STAR* const star = weakest ? tables->mTableStar.Find(weakest->nStarID) : nullptr;
    // A piece level equal to the number of entries means that nothing is left to raise; the check
    // also keeps the index below in range.
    if (!star || std::cmp_greater_equal(weakest->nStarPieceLevel, star->level.size())) return false;

    // Entry n holds the cost of going from level n to n + 1, so a star at level 0 uses the first
    // entry.
    const auto& needed = star->level[static_cast<size_t>(weakest->nStarPieceLevel)];
    return std::cmp_greater_equal(user.nPoint[+ePOINT::GOLD], needed.gold) &&
           std::cmp_greater_equal(CountUsable(user, star->dwStarType == 1 ? starID : starIDRed), needed.star);
}
