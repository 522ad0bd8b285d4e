/*
 * Fills an arena fighter's creature record and skill list for one of two sides: the player, whose
 * skills come from the current deck, or the opponent, whose abilities also get the arena's
 * adjustment.
 */
#include "features/arena/ArenaManager.h"
#include "features/arena/ArenaPlayer.h"
#include "net/protocol/records/Creatures.h"
#include "player/GameData.h"
#include "player/Presets.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableManager.h"

// Ability i is scaled by the table value at i + HEALTH_POINT_PERCENT, in parts of 10,000: 0 leaves
// it unchanged, 10,000 doubles it. Without the table row for the place or the adjustment, that
// step is skipped.
Held<_CREATURE_PC> ArenaPlayer::GetCreatureInfo(int32_t sequenceid)
{
    constexpr int32_t ownPlace = 9011, itsPlace = 9012, inArena = 901;
    const bool isOwn = sequenceid == ArenaManager::MYID;
    auto& tables = *TableManager::instance();
    const Held<_CREATURE_PC> creature = GetCreatureInfo();
    creature->nSequenceID = sequenceid;
    creature->Move.nZone = GameData::Inst()->curZoneID;
    if (const _TABLE_REGEN* const place = tables.mTableRegen.Find(isOwn ? ownPlace : itsPlace))
        creature->Move.vFrom = creature->Move.vTo = {place->fcoordinatex, place->fcoordinatey, place->fcoordinatez};
    SetEquipSkill(isOwn);
    // Adjusts the opponent's abilities to the arena, but not its current health.
    if (const _TABLE_REVISION_ABILITY* const row = isOwn ? nullptr : tables.mTableRevisionAbility.Find(inArena))
        for (size_t i = 0; i < +eABILITY::HEALTH_POINT_PERCENT; ++i)
            creature->fAbility[i] *= 1 + row->info.value[i + +eABILITY::HEALTH_POINT_PERCENT] / 10'000;
    return creature;
}

void ArenaPlayer::SetEquipSkill(bool isOwn)
{
    skills.clear();
    if (!isOwn) {
        for (const int32_t id : GetCurEquipSkill()) skills.push_back({.skillid = id});
        return;
    }
    const _DECK_DATA& deck = CurrentDeck(user());
    // Copies the slots in order, so that each skill keeps its deck index. An nAutoSkill of 0 sets
    // autolock.
    for (size_t i = 0; i < deck.nEquipSkill.size(); ++i)
        skills.push_back({.skillid = deck.nEquipSkill[i], .autolock = deck.nAutoSkill[i] == 0});
}
