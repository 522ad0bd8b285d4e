/*
 * Adapts the scene and the windows to the zone the player enters or leaves. created hooks
 * ZoneEnter and ZoneExit to the events of SceneChanger, and both choose by the type of the current
 * zone. Each entry also puts the gate effects in place with WarpZoneFX. The objects involved are
 * found in the scene by tag and name, and a missing one is skipped. The manor's symbol and fire
 * follow a server reply, so their objects are looked up before the request.
 */
#include "world/ZoneManager.h"

#include "assets/ResourceManager.h"
#include "core/TagManager.h"
#include "engine/ContentLimits.h"
#include "engine/LayoutBuilder.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "features/guild/FactionAlarm.h"
#include "features/guild/InterFactionStatusBoard.h"
#include "features/quests/DungeonAlarm.h"
#include "hud/InterMiniMap.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Manor.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"
#include "world/TriggerEventManager.h"

namespace
{
/// Returns the object with the tag EventObject and this name, or null.
Ref<GameObject> eventObject(const std::string& name)
{
    const auto all = TagManager::Find(TagManager::EventObject);
    const auto found = std::ranges::find(all, name, [](const Ref<GameObject>& object) { return object->name; });
    return found == all.end() ? nullptr : *found;
}

const std::string sealName = "FX_zone_"; // followed by the row number

std::vector<Ref<GameObject>> seals()
{
    auto all = TagManager::Find(TagManager::EventObject);
    std::erase_if(all, [](const Ref<GameObject>& object) { return !object->name.starts_with(sealName); });
    return all;
}

void close(NGType window)
{
    const auto windows = NGUIManager::instance();
    if (windows->IsLoadedActive(window)) windows->GetUI(window, false)->OnClose(false);
}

void setStatusButton(int32_t kind)
{
    NGUIManager::instance()->GetUI<InterMiniMap>(NGType::MiniMap, true)->SetStatusButton(kind);
}
} // namespace

void ZoneManager::created()
{
    const auto changer = SceneChanger::Inst();
    changer->eventZoneEnter.add(this, &ZoneManager::ZoneEnter);
    changer->eventZoneExit.add(this, &ZoneManager::ZoneExit);
}

void ZoneManager::Reset()
{
    nAgitMunpaID = 0;
    goAgitFire = goAgitSymbol = nullptr;
}

void ZoneManager::updated()
{
    if (GameData::Inst()->curZoneType != eZONETYPE::ZONETYPE_MUNPA_TOWN) return;
    // Sums up frame times, so the alarm is refreshed a little less often than once a second, and
    // only in the manor.
    checkElapsed += Time::step();
    if (checkElapsed <= 1) return;
    checkElapsed = 0;
    if (const auto alarm = DungeonAlarm::Get()) alarm->UpdateDungeonPlay(0);
}

void ZoneManager::ZoneEnter()
{
    switch (GameData::Inst()->curZoneType) {
    case eZONETYPE::ZONETYPE_MUNPA_TOWN: AgitEnter(); break;
    // A smaller distance than the 1 that ZoneExit sets again.
    case eZONETYPE::ZONETYPE_ARENA_3VS3: EntityMgr::instance()->_MyChar->sendMovePckDistance = 0.2f; break;
    case eZONETYPE::ZONETYPE_FACTION_DUNGEON:
        setStatusButton(1);
        FactionInit();
        break;
    case eZONETYPE::ZONETYPE_MUNPA_BATTLE: setStatusButton(2); break;
    default: break;
    }
    WarpZoneFX();
}

void ZoneManager::ZoneExit()
{
    factionPlayStartTime = {};
    // The type must still be that of the zone being left; with the type of the next zone the wrong
    // settings would be taken back.
    switch (GameData::Inst()->curZoneType) {
    case eZONETYPE::ZONETYPE_MUNPA_TOWN: AgitExit(); break;
    case eZONETYPE::ZONETYPE_ARENA_3VS3:
        if (const auto own = EntityMgr::instance()->_MyChar) own->sendMovePckDistance = 1;
        break;
    case eZONETYPE::ZONETYPE_FACTION_DUNGEON:
        close(NGType::StageClear);
        setStatusButton(0);
        if (const auto alarm = DungeonAlarm::Get()) alarm->HideTimes();
        break;
    case eZONETYPE::ZONETYPE_MUNPA_BATTLE: setStatusButton(0); break;
    default: break;
    }
}

// ---- Gates

/// Shows the effects of the current zone's gates, and hides those of gates that are not open yet.
void ZoneManager::WarpZoneFX()
{
    // All effects are hidden first, so one without a gate among this zone's rows stays hidden.
    HideSeals();
    const auto game = GameData::Inst();
    TableManager* const tables = TableManager::instance();
    // A gate for service step 3 is hidden at step 2 and shown from step 3 on.
    for (const auto* gate : tables->Query("dwZoneNumber = {0} limit {1}", tables->mTableTriggerEvent, game->curZoneID,
                                          ContentLimits::mostTriggers))
        if (const auto effect = PutSeal(*gate)) effect->setActive(game->dwServiceStep >= gate->dwServiceStep);
}

void ZoneManager::HideSeals()
{
    for (const auto& seal : seals()) seal->setActive(false);
}

Ref<GameObject> ZoneManager::PutSeal(const _TABLE_TRIGGER_EVENT& way)
{
    const auto all = seals();
    const std::string name = sealName + std::to_string(way.dwID);
    const auto own = std::ranges::find(all, name, [](const Ref<GameObject>& seal) { return seal->name; });
    auto seal = own == all.end() ? nullptr : *own;
    // A warp without an effect of its own gets a copy of the first one, if the scene has any.
    // Gates of other kinds show only effects already in the scene. The copy takes the name for its
    // row, such as FX_zone_12 for row 12, so that the next call finds it instead of copying again.
    if (!seal && !all.empty() && way.dwTrgEventType == +TriggerEventManager::EventType::ZoneWarp) {
        seal = Layouts::copy(all[0]);
        seal->name = name;
    }
    if (!seal) return nullptr;
    // The middle of the trigger box: 10 to 14 gives 12. The height is looked up for that point.
    const float x = (way.fBoxMinX + way.fBoxMaxX) / 2, z = (way.fBoxMinZ + way.fBoxMaxZ) / 2;
    seal->setWorldPosition({x, TriggerEventManager::GetHeightAll(x, z), z});
    return seal;
}

// ---- Manor

void ZoneManager::AgitEnter()
{
    goAgitSymbol = eventObject("agit_symbol");
    goAgitFire = eventObject("agit_fire");
    const auto onReply = [this](const Held<_PACKET_RESPONSE_MUNPA_AGIT_INFO>& reply) {
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        const _MUNPA_AGIT_DATA& manor = reply->AgitData;
        SetAgitSymbol(manor.nBellLevel);
        // A date or a time above 0 means that the fire burns.
        SetAgitFire(manor.FireDateTime.nDate > 0 || manor.FireDateTime.nTime > 0);
        return reply->nReturnCode;
    };
    const _USER_DATA& user = *GameData::Inst()->_UserData;
    // After a login in the manor, the owner is not set.
    const int32_t owner = nAgitMunpaID != 0 ? nAgitMunpaID : static_cast<int32_t>(user.MunpaData.dwMunpaID);
    packets().Send_ReqMunpaAgitInfo({this, onReply}, static_cast<int32_t>(user.dwPlayerID), owner);
}

void ZoneManager::AgitExit()
{
    close(NGType::Manor);
    Reset();
}

void ZoneManager::AgitKickOut() { EntityMgr::instance()->_MyChar->ChangeZone(GameData::Inst()->preZoneID, {}); }

void ZoneManager::SetAgitFire(bool on)
{
    if (goAgitFire) goAgitFire->setActive(on);
}

void ZoneManager::SetAgitSymbol(int32_t level)
{
    const _TABLE_AGIT_SYMBOL* row = TableManager::instance()->mTableAgitSymbol.Find(level);
    if (goAgitSymbol && row) LoadAgitSymbol(row->dwCreatureID);
}

void ZoneManager::LoadAgitSymbol(int32_t creature)
{
    const _TABLE_CREATURE* row = TableManager::instance()->mTableCreature.Find(creature);
    // Nothing to do if this creature is already shown. If it is wanted but has not arrived,
    // symbol_ is null and it is requested once more.
    if (!row || (symbol_ && wantedSymbol_ == creature)) return;
    // The old model must go now, because arrived makes a new one only while symbol_ is null.
    if (const auto old = std::exchange(symbol_, nullptr)) old->destroy();
    wantedSymbol_ = creature;
    const auto arrived = [this, creature](const Held<ObjectTemplate>& look) {
        // With requests for 5 and then 7, a late 5 is dropped because wantedSymbol_ is 7. A second
        // load of the same creature finds symbol_ taken, and after AgitExit goAgitSymbol is null.
        if (!look || !goAgitSymbol || symbol_ || wantedSymbol_ != creature) return;
        symbol_ = look->make(goAgitSymbol);
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(row->szMonsterLook + ".prefab", {this, arrived});
}

// ---- Battles

void ZoneManager::FactionInit()
{
    if (const auto alarm = DungeonAlarm::Get()) alarm->HideTimes();
    const auto war = FactionAlarm::Get();
    const int32_t time = GameData::Inst()->_ServerTime.nTime;
    // For a player who enters during the battle. The start counts and the end does not: with 100
    // and 200, the walls are hidden on entry at 100 but not at 200.
    if (war && time >= war->nPlayTime && time < war->nEndPlayTime) HideCollider();
}

void ZoneManager::HideCollider()
{
    for (const char* wall : {"Collider_1", "Collider_2"})
        if (const auto object = eventObject(wall)) object->setActive(false);
}

void ZoneManager::ShowFactionStatusBoard()
{
    // The board is fetched and opened only when the reply arrives, then filled from it.
    const auto onReply = [](const Held<_PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD>& reply) {
        const auto board = NGUIManager::instance()->GetUI<InterFactionStatusBoard>(NGType::FactionStatusBoard, true);
        board->OnOpen();
        board->SetData(reply, 0);
        return 1;
    };
    packets().Send_FactionDungeonStatusBoard({this, onReply});
}

bool ZoneManager::IsAutoAttackReturn() const
{
    return GameData::Inst()->curZoneType != eZONETYPE::ZONETYPE_FACTION_DUNGEON;
}
