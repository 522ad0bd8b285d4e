/*
 * Ties arena zone types to an unlock condition and a window through one small table, and uses it
 * to decide whether an arena may open and where. Badges take a similar path: CheckBadgeTab reports
 * through a callback, and both the menu's display and the yes-or-no answer of CheckBadgePath are
 * built on it. Neither the menu nor an arena window opens from here while the player is in a
 * dungeon.
 */
#include "features/arena/InterArenaList.h"

#include "engine/LayoutBuilder.h"
#include "features/arena/InterArenaSingle.h"
#include "features/guild/InterGuild.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/Windows.h"

namespace
{
using enum eZONETYPE;

TEMPLATE("UI/ScriptPrefab/Window/InterArenaList.prefab", InterArenaList)

struct ArenaKind
{
    eZONETYPE type;
    int32_t contentLimit;
    NGType window;
};
// ZONETYPE_MUNPA_BATTLE has no window here, because OpenArenaUI sends it to the guild window
// before it asks this table.
constexpr ArenaKind arenaKinds[] = {{ZONETYPE_ARENA, 11, NGType::ArenaSingle},
                                    {ZONETYPE_ARENA_3VS3, 30, NGType::ArenaTeam},
                                    {ZONETYPE_FACTION_DUNGEON, 18, NGType::ArenaInfluence},
                                    {ZONETYPE_MUNPA_BATTLE, 25, NGType::None}};

// Returns null for a type outside the table; the callers turn that into 0 or NGType::None.
const ArenaKind* kindOf(eZONETYPE type)
{
    const auto* const found = std::ranges::find(arenaKinds, type, &ArenaKind::type);
    return found == std::end(arenaKinds) ? nullptr : found;
}
} // namespace

int32_t InterArenaList::GetContentLimit(eZONETYPE arenaType)
{
    const ArenaKind* const kind = kindOf(arenaType);
    return kind ? kind->contentLimit : 0;
}

bool InterArenaList::CheckContentLimit(eZONETYPE arenaType, bool showMessage)
{
    return GameData::CheckContentLimit(GetContentLimit(arenaType), showMessage);
}

NGType InterArenaList::GetArenaUI(eZONETYPE arenaType)
{
    const ArenaKind* const kind = kindOf(arenaType);
    return kind ? kind->window : NGType::None;
}

void InterArenaList::OpenArenaUI(eZONETYPE arenaType)
{
    // The limit is checked first, so a locked arena can show its message even inside a dungeon.
    if (!CheckContentLimit(arenaType, true) || GameData::Inst()->isInDungeon()) return;
    if (arenaType == ZONETYPE_MUNPA_BATTLE) {
        if (const auto guild = window<InterGuild>(NGType::Guild)) guild->OpenGuildWar();
    } else if (const NGType type = GetArenaUI(arenaType); type != NGType::None) {
        if (const auto lobby = window<NGUIBehaviour>(type)) lobby->OnOpen();
    }
}

void InterArenaList::started()
{
    constexpr uint32_t arena = 315;
    uiTitlebar->SetTitle(TableHelper::GetString(arena));
}

void InterArenaList::OnOpen()
{
    if (GameData::Inst()->isInDungeon()) return;
    NGUIBehaviour::OnOpen();
    CheckNewContent(false);
}

void InterArenaList::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

// ---- Badges

void InterArenaList::CheckNewContent(bool)
{
    // Start from no badge, since the callback below does not run when there is nothing to report.
    ShowBadgePath(false);
    ClearBadgeTabCurData();
    CheckBadgeTab([this](int32_t tab, uint32_t data) {
        AddBadgeTabCurData(tab, data, {});
        ShowBadgePath(true);
    });
}

void InterArenaList::CheckBadgeTab(const Callback<void(int32_t, uint32_t)>& actionTab)
{
    if (!CheckContentLimit(ZONETYPE_ARENA, false)) return;
    // The tab and data of the single arena's own window are dropped; this menu uses the zone type
    // as the tab number.
    InterArenaSingle::CheckBadgeTab([&](int32_t, uint32_t) { actionTab(+ZONETYPE_ARENA, 1); });
}

BADGE(NGType::ArenaList, InterArenaList, Start)
void InterArenaList::CheckBadgePath(Callback<void(bool)> actionResult)
{
    bool isAny = false;
    // CheckBadgeTab calls back before it returns, so isAny is settled by the next line.
    CheckBadgeTab([&](int32_t, uint32_t) { isAny = true; });
    actionResult(isAny);
}
