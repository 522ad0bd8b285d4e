/*
 * Turns a quest condition into the player's next step, such as opening a window, choosing a
 * dungeon or switching automatic play. LeadTo() gets a Way from wayTo() and passes its action and
 * starting place to LeaveFor(). GoHunting() acts in the world instead: after TravelTo(), walkTo()
 * moves the character to the creature and fight() hunts until the caller's condition is met.
 * GoesByItself() tells whether a creature can be reached and handled automatically.
 */
#include "features/quests/WayToTask.h"

#include "core/StringMng.h"
#include "engine/Localization.h"
#include "features/arena/InterArenaList.h"
#include "features/guild/InterGuild.h"
#include "features/items/InterInventory.h"
#include "features/items/InterItemUpgrade.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterPartyDungeonList.h"
#include "features/quests/InterQuest.h"
#include "features/quests/Journey.h"
#include "features/shop/InterShop.h"
#include "hud/InterAreaName.h"
#include "hud/InterMainJoystick.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/TempMessage.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/ShortestWarp.h"

#include <algorithm>

namespace
{
using enum eQUESTTRIGGER;
using enum eZONETYPE;

/// Way to fulfil a quest condition: the action `go`, such as opening a window, and the place where the action can run. `go` is
/// empty if there is no way.
struct Way
{
    Action go;
    Begins place = Begins::Here;
};

const _TABLE_ZONE* zoneRow(int32_t zone) { return TableManager::instance()->mTableZone.Find(zone); }

bool isPerson(int32_t creature)
{
    // A creature without a table row does not count as a person.
    const _TABLE_CREATURE* const row = TableManager::instance()->mTableCreature.Find(creature);
    return row && row->dwType == eCREATURETYPE::NPC;
}

/// Whether to treat zones of this type as dungeons with waves of monsters. There, automatic questing would wait for a monster
/// of a later wave, which only appears after the earlier waves are defeated.
bool hasWaves(eZONETYPE type)
{
    // Names the types without waves, so a zone type added later counts as having waves until it is
    // listed here.
    return type != ZONETYPE_FIELD && type != ZONETYPE_COLLECT_DUNGEON && type != ZONETYPE_QUEST_DUNGEON &&
           type != ZONETYPE_MUNPA_TOWN;
}

// ---- Windows

Way to(NGType type)
{
    // The window is fetched when the action runs, so building a way does not load anything.
    return {[type] {
        if (const auto its = window<NGUIBehaviour>(type)) its->OnOpen();
    }};
}

/// Returns a way that loads a window, and calls `use` to open it.
template <class Window> Way to(NGType type, void (*use)(Window&))
{
    // `use` is a plain function pointer, so callers can pass only lambdas without captures. They
    // name the window type explicitly, because it cannot be deduced from a lambda.
    return {[type, use] {
        if (const auto its = window<Window>(type)) use(*its);
    }};
}

Way toSmithy(int32_t tab)
{
    return {[tab] {
        constexpr int32_t smithy = 6;
        // Tested when the action runs. The way itself exists even if the smithy is still locked,
        // so LeadTo() does not report that there is none.
        if (!GameData::CheckContentLimit(smithy, true)) return;
        if (const auto upgrades = window<InterItemUpgrade>(NGType::ItemUpgrade)) upgrades->OnOpen(nullptr, tab);
    }};
}

Way toQuestsOf(eQUESTTYPE type)
{
    const auto open = type == eQUESTTYPE::QUESTTYPE_WEEKLY  ? &InterQuest::OpenWeeklyTab
                      : type == eQUESTTYPE::QUESTTYPE_DAILY ? &InterQuest::OpenDailyTab
                                                            : nullptr;
    // Only weekly and daily quests have a tab to open here. For other types the way stays empty,
    // and LeadTo() shows its message.
    if (!open) return {};
    return {[open] {
        if (const auto quests = window<InterQuest>(NGType::Quest)) (quests.get()->*open)();
    }};
}

// ---- Dungeons, battles and arenas

void openPage(eZONETYPE kind)
{
    if (isForParties(kind) || kind == ZONETYPE_SKULL_DUNGEON) {
        if (const auto dungeons = window<InterPartyDungeonList>(NGType::PartyDungeonList))
            dungeons->OpenPartyDungeonUI(kind);
    } else if (isWar(kind) || kind == ZONETYPE_ARENA || kind == ZONETYPE_ARENA_3VS3) {
        if (const auto arenas = window<InterArenaList>(NGType::ArenaList)) arenas->OpenArenaUI(kind);
    } else {
        // Takes every kind that the branches above do not claim, including kinds added later.
        InterDungeonList::OpenDungeonUI(kind);
    }
}

/// Returns a way that opens the window for a zone type. A dungeon window also selects `zone` if possible.
Way to(eZONETYPE kind, int32_t zone = 0)
{
    if (kind == ZONETYPE_QUEST_DUNGEON) return to<InterQuest>(NGType::Quest, [](auto& quests) { quests.OpenSubTab(); });
    // With a dwMunpaID of 0 this branch is skipped, and the next line opens the general guild
    // window instead of the dungeon page.
    if (kind == ZONETYPE_MUNPA_DUNGEON && user().MunpaData.dwMunpaID != 0)
        return to<InterGuild>(NGType::Guild, [](auto& guild) { guild.OpenGuildDungeon(); });
    if (kind == ZONETYPE_MUNPA_DUNGEON || kind == ZONETYPE_MUNPA_TOWN) return to(NGType::Guild);
    const auto open = [kind, zone] {
        // The page must be opened first, because the selection below works on the window that is
        // then on show.
        openPage(kind);
        const NGType page =
            isForParties(kind) ? InterPartyDungeonList::GetNGUIType(kind) : InterDungeonList::GetNGUIType(kind);
        if (page == NGType::None) return;
        if (const auto dungeons = shownWindow<DungeonWindow>(page)) dungeons->Choose(zone);
    };
    // Unlike the ways that just open a window, this one has to begin in the field.
    return {open, Begins::InTheField};
}

// ---- Creatures

/// Returns the zone where the creature spawns, or null. Creatures without a position may belong to the guild dungeon.
const _TABLE_ZONE* homeOf(int32_t creature)
{
    const auto tables = TableManager::instance();
    if (const _TABLE_ZONE* const zone = zoneRow(EntityMgr::instance()->GetHomePosition(creature).nZone)) return zone;
    if (tables->Query("dwCreatureID = {0}", tables->mTableGuildDungeon, creature).empty()) return nullptr;
    // The guild dungeon table confirms that the creature belongs there, but the zone is then found
    // by type. The first such zone stands for all of them.
    const auto ofGuilds = tables->Query("dwZoneType = {0}", tables->mTableZone, +ZONETYPE_MUNPA_DUNGEON);
    return ofGuilds.empty() ? nullptr : ofGuilds.front();
}

/// Whether `zone` is the current zone, or a floor of the endless tower while the player is in the tower.
bool isOnTheWay(const _TABLE_ZONE& zone)
{
    const auto game = GameData::Inst();
    // Floors of the tower can be different zones, so comparing IDs alone would miss a monster on
    // another floor.
    return zone.dwID == game->curZoneID ||
           (zone.dwZoneType == ZONETYPE_ENDLESS_DUNGEON && game->curZoneType == ZONETYPE_ENDLESS_DUNGEON);
}

void switchAuto()
{
    // Flips the current state, so leading to a nearby creature a second time turns automatic play
    // off again.
    if (const auto stick = window<InterMainJoystick>(NGType::MainJoystick)) stick->SetAuto(!stick->GetAuto());
}

Way toCreature(int32_t creature)
{
    const _TABLE_ZONE* const home = homeOf(creature);
    if (!home) return {};
    // Must precede the choice of a window. Otherwise a monster in the current zone would open the
    // map or the dungeon list, although the player is already there.
    if (isOnTheWay(*home)) return {switchAuto};
    return home->dwZoneType == ZONETYPE_FIELD ? to(NGType::Map) : to(home->dwZoneType, home->dwID);
}

void fight(int32_t monster, const std::function<bool()>& isDone)
{
    const auto entities = EntityMgr::instance();
    // Serves both branches below: it runs on arrival at the nearest monster, or at once if none is
    // found. The character is looked up again because the walk takes time.
    const auto playAlone = [isDone](const Vec3&) {
        if (const auto own = ownCharacter()) own->HuntUntil(isDone);
    };
    const auto enemy = entities->FindNearEnemyEntity(monster, false);
    if (enemy)
        entities->_MyChar->MoveToTarget(enemy, EntityPlayer::eActType::_None, playAlone);
    else
        playAlone({});
}

/// Walks to a creature, and then hunts until `isDone`. Does not hunt if the creature is a herb.
void walkTo(const _TABLE_CREATURE& creature, const std::function<bool()>& isDone)
{
    using enum EntityMyself::eAutoMove;
    const auto entities = EntityMgr::instance();
    const _POS place = entities->GetQuestPosition(creature.dwID);
    // Zone 0 means that no position is known for the creature, so the character stays where it is.
    if (place.nZone == 0) return;
    const bool isHerb = creature.dwType == eCREATURETYPE::COLLECT;
    const auto onStart = [text = StringMng::Format(TableHelper::GetString(30), creature.Name())] {
        if (const auto sign = window<InterAreaName>(NGType::AreaName)) sign->OnStart(text, 2);
    };
    const auto onEnd = [id = creature.dwID, isHerb, isDone](EntityMyself::eAutoMove end) {
        // A walk that ends in another way does not lead to a hunt.
        if (!isHerb && (end == _Near || end == _Done)) fight(id, isDone);
    };
    // In the current zone, stopping within 10 of a monster's position is enough, since fight()
    // then approaches an actual monster. Herbs and targets in other zones need the exact place, so
    // the distance is 1.
    const float near = place.nZone == GameData::Inst()->curZoneID && !isHerb ? 10 : 1;
    entities->_MyChar->AutoMove(place.nZone, Vector3(place.vPos), onEnd, onStart, "", near,
                                EntityMyself::CurrentBehaviour::Normal);
}

// What `value` means depends on the task: a creature ID for killing a certain monster, a quest
// type for clearing quests, a zone type for entering dungeons and winning battles. The other tasks
// ignore it. A task that is not listed gets an empty way.
Way wayTo(eQUESTTRIGGER task, int32_t value)
{
    switch (task) {
    case QUESTTRIGGER_KILL_MONSTER_ID: return toCreature(value);
    case QUESTTRIGGER_KILL_MONSTER_ALL:
    case QUESTTRIGGER_KILL_MONSTER_GRADE:
    case QUESTTRIGGER_LEVELUP_PC: return to(NGType::Map);
    case QUESTTRIGGER_ACHIEVEMENT_REWARD: return to(NGType::Achievement);
    case QUESTTRIGGER_MUNPA:
    case eQUESTTRIGGER_MUNPA_POINT_DONATE:
    case eQUESTTRIGGER_MUNPA_GOLD_DONATE: return to(NGType::Guild);
    case QUESTTRIGGER_BUY: return {&InterShop::OnOpenRandomBox};
    case QUESTTRIGGER_CLEAR_QUEST_TYPE: return toQuestsOf(static_cast<eQUESTTYPE>(value));
    case QUESTTRIGGER_GRADEUP: return to(NGType::Receiving);
    case QUESTTRIGGER_LEARN_SKILL:
    case QUESTTRIGGER_LEVELUP_SKILL: return to(NGType::SkillList);
    case QUESTTRIGGER_ITEM_LEVELUP: return toSmithy(InterItemUpgrade::LevelUp);
    case QUESTTRIGGER_ITEM_ENCHANT: return toSmithy(InterItemUpgrade::Enchant);
    case QUESTTRIGGER_SOCIALPOINT_SEND:
    case QUESTTRIGGER_SOCIALPOINT_RECV: return to(NGType::Friend);
    case QUESTTRIGGER_DRINK_POTION:
        return to<InterInventory>(NGType::Inventory, [](auto& bag) {
            constexpr int32_t supplies = 4;
            bag.OnOpen();
            bag.uiInventory->SetTab(supplies);
        });
    case QUESTTRIGGER_CLEAR_PET_ADVENTURE: return to(NGType::PetExplore);
    case QUESTTRIGGER_ENTER_DUNGEON:
    case QUESTTRIGGER_WIN_BATTLEFIELD: return to(static_cast<eZONETYPE>(value));
    case QUESTTRIGGER_ARENA_3VS3_END: return to(ZONETYPE_ARENA_3VS3);
    case QUESTTRIGGER_CLEAR_DUNGEON_SCHEDULE: return to(ZONETYPE_SCHEDULE_DUNGEON);
    case QUESTTRIGGER_CLEAR_DUNGEON_ENDLESS: return to(ZONETYPE_ENDLESS_DUNGEON);
    case QUESTTRIGGER_CLEAR_DUNGEON_GOLD: return to(ZONETYPE_GOLD_DUNGEON);
    case QUESTTRIGGER_CLEAR_DUNGEON_EXP: return to(ZONETYPE_EXP_DUNGEON);
    case QUESTTRIGGER_CLEAR_DUNGEON_ELITE: return to(ZONETYPE_ELITE_DUNGEON);
    case QUESTTRIGGER_COLLECT_ITEM_ID:
    case QUESTTRIGGER_COUNT_DUNGEON_COLLECT: return to(ZONETYPE_COLLECT_DUNGEON);
    case QUESTTRIGGER_CLEAR_PARTY_DUNGEON: return to(ZONETYPE_PARTY_DUNGEON);
    case QUESTTRIGGER_CLEAR_PARTY_RAID_DUNGEON: return to(ZONETYPE_PARTY_RAID_DUNGEON);
    case QUESTTRIGGER_CLEAR_PARTY_DEFENCE_DUNGEON: return to(ZONETYPE_PARTY_DEFENCE_DUNGEON);
    case QUESTTRIGGER_CLEAR_PARTY_OFFENCE_DUNGEON: return to(ZONETYPE_PARTY_OFFENCE_DUNGEON);
    default: return {};
    }
}
} // namespace

bool GoesByItself(int32_t creature)
{
    // Creature 0 stands for a task without a creature, so there is nothing that could be out of
    // reach.
    if (creature == 0) return true;
    const auto game = GameData::Inst();
    const int32_t zone = EntityMgr::instance()->GetQuestPosition(creature).nZone;
    // For another zone, only the warp route decides; the type of the current zone does not matter
    // then.
    if (zone != game->curZoneID) return ShortestWarp::Inst()->LeadsTo(zone);
    // In a dungeon with waves, a person can still be visited, while a monster may not have
    // appeared yet.
    return isPerson(creature) || !hasWaves(game->curZoneType);
}

void LeadTo(eQUESTTRIGGER task, int32_t value)
{
    const Way way = wayTo(task, value);
    // Tested before LeaveFor(), so that an empty action is never passed on.
    if (!way.go) return TempMessage::AddMessage(Localization::text("NoWay"));
    LeaveFor(way.place, way.go);
}

void GoHunting(int32_t creature, const Ref<NGUIBehaviour>& window, std::function<bool()> isDone)
{
    TravelTo(creature, window, [creature, isDone = std::move(isDone)](int32_t teleports) {
        const _TABLE_CREATURE* const row = TableManager::instance()->mTableCreature.Find(creature);
        // After exactly one teleport the journey ends here. With none, or with several, the
        // character walks on to the creature. An unknown creature ends it in each case.
        if (teleports != 1 && row) walkTo(*row, isDone);
    });
}
