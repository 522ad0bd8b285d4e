/*
 * Shows one zone's map with a tabbed list of its exits, NPCs and monsters, and sends the character
 * to a tapped point or list entry. UpdateData empties the view and requests the zone's picture;
 * when it arrives, ShowPicture sets mapRatio, the factor between world and map, and builds rows
 * and marks from the cached GetAreaDataList. An empty mapRatio therefore means that nothing can be
 * placed yet, and position updates, map taps and the goal sign test for it. Rows, marks and
 * journeys point into the cache, so its entries must not move.
 */
#include "hud/UIMapLocal.h"

#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchEvents.h"
#include "features/quests/Journey.h"
#include "features/quests/QuestManager.h"
#include "features/social/InterChattingMini.h"
#include "features/social/PartyManager.h"
#include "hud/InterAttackMode.h"
#include "hud/InterMap.h"
#include "hud/ZoneMap.h"
#include "net/protocol/packets/Dungeons.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/Story.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
// A zone without a table row counts as closed. At service step 3, zones of steps up to 3 are open
// and one of step 4 is closed.
bool isOpen(int32_t zone)
{
    const _TABLE_ZONE* const row = TableManager::instance()->mTableZone.Find(zone);
    return row && row->dwServiceStep <= GameData::Inst()->dwServiceStep;
}

/// If the destination is outside the current dungeon, offers to leave the dungeon and to travel there. False if the character
/// can set out at once.
bool leadsOutFirst(int32_t zone, const Vec3& place)
{
    const auto game = GameData::Inst();
    // Outside a dungeon, or within the current zone, there is nothing to leave. A caller that gets
    // true must stop, because the callback below starts the journey itself.
    if (!game->isInDungeon() || zone == game->curZoneID) return false;
    LeaveFor(zone, [zone, place] {
        const auto own = EntityMgr::instance()->_MyChar;
        if (own) own->AutoMove(zone, place, {}, {}, "", 0, EntityMyself::CurrentBehaviour::Normal);
    });
    return true;
}

/// Returns the schedule of a field boss; null if there is none, or if the server has not released this boss yet.
const _TABLE_ADVENT_MONSTER* hoursOf(const _TABLE_CREATURE& boss)
{
    const _TABLE_ADVENT_MONSTER* const hours = TableHelper::GetAdventMonster(boss.dwID);
    return hours && hours->dwServiceStep <= GameData::Inst()->dwServiceStep ? hours : nullptr;
}
} // namespace

// ---- Data of a zone

const std::vector<UIMapLocal::AreaData>& UIMapLocal::GetAreaDataList(int32_t zoneID)
{
    // A list is filled on the first request only and then stays unchanged, which keeps the
    // AreaData pointers in rows, selArea and moveArea valid. Map nodes do not move when other
    // zones are added.
    const auto [entry, isNew] = dicAreaData.try_emplace(zoneID);
    std::vector<AreaData>& list = entry->second;
    if (!isNew || !isOpen(zoneID)) return list;
    AddWays(zoneID, list);
    AddCreatures(zoneID, list);
    // Sorts by the pair (not a field boss, level). A boss of level 60 gives (false, 60) and comes
    // before an NPC (true, 0) and a monster (true, 12). The sort is stable, so exits and NPCs,
    // which share level 0, keep the order in which they were added.
    std::ranges::stable_sort(list, {}, [](const AreaData& area) { return std::pair(area.adventID == 0, area.level); });
    return list;
}

// Adds the exits that lead to open zones. The entry's id is the target zone, but its trigger box
// is looked up with the id of the exit's own row. The first position lies on this map, the second
// in the target zone.
void UIMapLocal::AddWays(int32_t zoneID, std::vector<AreaData>& list) const
{
    TableManager* const tables = TableManager::instance();
    for (const auto* way : tables->Query("dwZoneNumber == {0}", tables->mTableWarpZone, zoneID))
        if (isOpen(way->dwWarpZoneNumber))
            list.push_back({.type = AreaDataType::Warp,
                            .zoneId = zoneID,
                            .id = way->dwWarpZoneNumber,
                            .name = TableHelper::GetZoneName(way->dwWarpZoneNumber),
                            .listPos = {GetWarpPosition(zoneID, way->dwID),
                                        {way->fCoordinateX, way->fCoordinateY, way->fCoordinateZ}}});
}

// Takes the centre of the first trigger box found for the exit: a box from x 10 to 20 and z 40 to
// 60 gives (15, 0, 50). Without a box the result is a default Vec3, and the exit is still listed.
Vec3 UIMapLocal::GetWarpPosition(int32_t zoneNumber, int32_t warpZoneId)
{
    constexpr int32_t warp = 1;
    TableManager* const tables = TableManager::instance();
    const auto boxes = tables->Query("dwTrgEventType = {0} and dwZoneNumber = {1} and dwTrgEventValue = {2}",
                                     tables->mTableTriggerEvent, warp, zoneNumber, warpZoneId);
    if (boxes.empty()) return {};
    const _TABLE_TRIGGER_EVENT& box = *boxes.front();
    return {(box.fBoxMinX + box.fBoxMaxX) / 2, 0, (box.fBoxMinZ + box.fBoxMaxZ) / 2};
}

// Merges the positions of a creature into one entry, so a monster with three spawn places has one
// row and three points in listPos. The radius comes from the first position that is kept.
void UIMapLocal::AddCreatures(int32_t zoneID, std::vector<AreaData>& list) const
{
    constexpr int32_t fieldBoss = 4, worldBoss = 5;
    TableManager* const tables = TableManager::instance();
    const Story story(*tables);
    for (const auto* place : tables->Query("nZone_Number == {0}", tables->mTablePosition, zoneID)) {
        const _TABLE_CREATURE* const creature = tables->mTableCreature.Find(place->npcID1);
        const bool isMonster = creature && creature->dwType == eCREATURETYPE::MONSTER;
        if (!creature || (!isMonster && creature->dwType != eCREATURETYPE::NPC)) continue;
        // Keeps a position only if whereIs returns this very row for the main quest record; the
        // comparison is by address.
        if (story.whereIs(*place, QuestManager::instance()->MainRecord()) != place) continue;

        const AreaDataType type = isMonster ? AreaDataType::Monster : AreaDataType::Npc;
        const Vec3 point{place->fCoordinate01X, place->fCoordinate01Y, place->fCoordinate01Z};
        const auto known = std::ranges::find_if(
            list, [&](const AreaData& area) { return area.type == type && area.id == place->npcID1; });
        if (known != list.end()) {
            known->listPos.push_back(point);
            continue;
        }
        // The table holds a radius, fRadius the full width: a radius of 15 gives 30, which
        // AddPoint scales to the size of the mark.
        AreaData area{.type = type, .zoneId = zoneID, .id = place->npcID1, .fRadius = 2 * place->fradius};
        area.name = creature->szName.empty() ? StringMng::Format("[{0}]", area.id) : creature->Name();
        area.level = isMonster ? creature->dwLevel_Max : 0;
        area.event = creature->dwEvent01;
        area.listPos = {point};
        if (creature->dwGrade == fieldBoss || creature->dwGrade == worldBoss) {
            const _TABLE_ADVENT_MONSTER* const hours = hoursOf(*creature);
            // A boss without a released schedule gets no entry, hence no row, no mark and no
            // requests for its state.
            if (!hours) continue;
            area.adventID = hours->dwID;
            area.name = "[FCD03CFF]" + area.name;
        }
        list.push_back(std::move(area));
    }
}

Color UIMapLocal::GetTypeColor(AreaDataType type)
{
    switch (type) {
    case AreaDataType::Warp: return GameData::colorEntityWarp;
    case AreaDataType::Npc: return GameData::colorEntityNpc;
    case AreaDataType::Monster: return GameData::colorEntityMonster;
    case AreaDataType::Guild: return InterChattingMini::dicChatColor.at(eCHATTYPE::CHATTYPE_MUNPA).color;
    case AreaDataType::Party: return InterChattingMini::dicChatColor.at(eCHATTYPE::CHATTYPE_PARTY).color;
    }
    return {};
}

Color UIMapLocal::GetTypeColor(eCREATURETYPE type)
{
    switch (type) {
    case eCREATURETYPE::NPC:
    case eCREATURETYPE::ENVIRONMENT: return GameData::colorEntityNpc;
    case eCREATURETYPE::MONSTER: return GameData::colorEntityMonster;
    default: return {};
    }
}

Color UIMapLocal::GetTypeColorFaction(eFACTION faction)
{
    switch (faction) {
    case eFACTION::FACTION_NONE: return GameData::colorFactionNone;
    case eFACTION::FACTION_ORDER: return GameData::colorFactionOrder;
    default: return GameData::colorFactionChaos;
    }
}

// ---- Displayed zone

void UIMapLocal::created() { TouchEvents::of(textureMap->object())->onClick.add(this, &UIMapLocal::OnClickZone); }

// Returns the view to the state before a picture is loaded. The marks below tranGroup are
// destroyed, so listParty and listGuild must be emptied too, or ShowFriends would reuse destroyed
// marks. selArea, moveArea and moveZoneId stay, so that selection and destination reappear when
// their zone is shown again.
void UIMapLocal::Clear()
{
    rows.clear();
    listParty.clear();
    listGuild.clear();
    UICommon::DestroyAllChild(uiTableType->object());
    UICommon::DestroyAllChild(tranGroup);
    textureMap->setPicture(nullptr);
    textureMap->setAlpha(0);
    UICommon::Show(labelNoHave, false);
    mapRatio = {};
    goTarget->setActive(false);
    tranPlayer->object()->setActive(false);
}

void UIMapLocal::UpdateData(int32_t zoneId)
{
    Clear();
    selZoneId = zoneId;
    curZoneId = GameData::Inst()->curZoneID;
    tblZone = TableManager::instance()->mTableZone.Find(zoneId);
    labelPath->setText(tblZone ? tblZone->ZoneName() : "");
    UICommon::Show(labelPVPEnable, tblZone && tblZone->dwBattleModeType == 1 && InterAttackMode::IsOldEnough());
    UICommon::Show(labelPVPDisable, tblZone && tblZone->dwBattleModeType == 0);
    for (const auto& button : {buttonLeft, buttonRight})
        UICommon::Show(button, tblZone && tblZone->dwZoneType == eZONETYPE::ZONETYPE_FIELD);
    ShowTravel();
    if (!tblZone) return;
    // Pictures can arrive late. After a change from zone A to B, the picture of A fails the zone
    // test; after A, B, A, the second picture of A finds one already set. Otherwise rows would be
    // added twice or for the wrong picture.
    const auto onLoaded = [this, zone = tblZone](const Held<Picture>& picture) {
        if (picture && zone == tblZone && !textureMap->picture()) ShowPicture(picture);
    };
    ResourceManager::instance()->LoadAsync<Picture>(ZoneMap::pictureOf(*tblZone), {this, onLoaded});
}

/// Shows the picture as large as its frame allows, and fills the list.
void UIMapLocal::ShowPicture(const Held<Picture>& picture)
{
    constexpr float line = 2; // width of the frame's border
    const Rect frame = textureMap->object()->parent()->get<Widget>()->localRect();
    const Rect room{frame.x0 + line, frame.y0 + line, frame.x1 - line, frame.y1 - line};
    const Vec2 size{static_cast<float>(picture->width()), static_cast<float>(picture->height())};
    // The smaller factor makes the whole picture fit undistorted. For a room of 600 by 400 and a
    // picture of 1000 by 800 the factors are 0.6 and 0.5, so it is shown at 500 by 400.
    const Vec2 shown = size * std::min(room.width() / size.x, room.height() / size.y);
    textureMap->setPicture(picture);
    textureMap->setAlpha(1);
    textureMap->setSize(static_cast<int>(shown.x), static_cast<int>(shown.y));
    textureMap->object()->setPosition(Vec3(room.centre() - shown * 0.5f));
    // Has to follow setSize, as the ratio depends on the displayed size, and to precede AddRow,
    // which places marks with it.
    mapRatio = ZoneMap::ratio(*tblZone, *textureMap);

    for (const AreaData& area : GetAreaDataList(selZoneId)) AddRow(area);
    ShowTravel();
    ShowRows();
}

Vec3 UIMapLocal::OnMap(const Vec3& place) const { return ZoneMap::fromWorld(place, mapRatio); }

// The handlers keep a reference to area, so it must be an element of dicAreaData and not a
// temporary copy.
void UIMapLocal::AddRow(const AreaData& area)
{
    constexpr int32_t level = 717;
    const auto row = baseMonsterArea.copy(uiTableType->object());
    row->SetData(area.id, area.name, area.level ? StringMng::Format(TableHelper::GetString(level), area.level) : "");
    if (area.adventID != 0) startTask(Await(row, area.adventID));
    row->toggle->onClick.add({this, [this, &area, row] { ActiveMonsterArea(area, row); }});
    row->subButton->onClick.add({this, [this, &area, row] {
                                     ActiveMonsterArea(area, row);
                                     OnClickMove(area);
                                 }});
    rows.emplace_back(&area, row);
    AddPoint(area, row);
    if (&area == selArea) ActiveMonsterArea(area, row);
}

/// Updates the spawn state of a field boss while the map is open.
Task UIMapLocal::Await(Ref<MonsterArea> boss, int32_t adventID)
{
    constexpr float secondsBetweenLooks = 10;
    const auto show = [boss, adventID](bool isHere) {
        boss->actionInvoke = {};
        if (isHere) return boss->labelLevel->setText(Localization::text("InterFieldBoss.Here"));
        boss->actionInvoke = [adventID](const Ref<MonsterArea>& row) { row->UpdateRemainTime(adventID); };
        boss->UpdateRemainTime(adventID);
    };
    const auto onReply = [boss, show](const Held<_PACKET_RESPONSE_FIELD_BOSS>& reply) {
        if (boss && reply->nBossID == boss->GetTblId()) show(reply->nExist == 1);
        return 0;
    };
    show(false);
    // The parameters are copies because the coroutine outlives the call in AddRow. Once Clear has
    // destroyed the row, boss turns false and the requests end; until then one is sent every 10
    // seconds.
    while (boss) {
        packets().Send_ReqFieldBoss({this, onReply}, boss->GetTblId());
        co_await Seconds(secondsBetweenLooks);
    }
}

void UIMapLocal::AddPoint(const AreaData& area, const Ref<MonsterArea>& row)
{
    const auto point = (area.type == AreaDataType::Warp ? baseWarp : basePoint).copy(tranGroup);
    point->object()->setPosition(OnMap(area.listPos[0]));
    point->body()->setColor(GetTypeColor(area.type));
    if (area.type == AreaDataType::Monster) {
        // The mark covers the spawn area but is at least 10 units wide: fRadius 30 gives 60 at a
        // ratio of 2, but 10 instead of 6 at 0.2.
        const int size = std::max(10, static_cast<int>(area.fRadius * mapRatio.x));
        point->setSpriteNames("map_area");
        point->body()->setSize(size, size);
    }
    const std::string ownSign = StringMng::Format("map_npc_{0}", area.event);
    // An icon for the event number replaces the default one if the atlas has it: event 3 looks for
    // "map_npc_3". A monster's mark then also loses its area size.
    if (const auto sign = point->body().as<Sprite>(); sign && sign->atlas() && sign->atlas()->find(ownSign)) {
        point->setSpriteNames(ownSign);
        sign->makePixelPerfect();
    }
    point->onClick.add({this, [this, &area, row] {
                            // The enum value is the tab index: Warp 0, Npc 1, Monster 2. Guild and
                            // Party would be out of range, but GetAreaDataList creates no such
                            // entries.
                            toggleTab.at(+area.type)->setValue(true);
                            ActiveMonsterArea(area, row);
                            UICommon::SetDragContent(uiTableType, row->object(), true);
                            // Treats the tap like one on the map itself: the character goes to the
                            // tapped point, not to the entry's stored position.
                            OnClickZone();
                        }});
}

void UIMapLocal::OnTab(AreaDataType type)
{
    if (!Toggle::current()->value()) return;
    areaDataType = type;
    ShowRows();
}

void UIMapLocal::ShowRows()
{
    for (const auto& [area, row] : rows) row->object()->setActive(area->type == areaDataType);
    uiTableType->reposition();
    UICommon::Show(labelNoHave, tblZone && uiTableType->items().empty());
    if (const auto view = uiTableType->object()->getAbove<UIScrollView>()) view->resetPosition();
}

void UIMapLocal::ActiveMonsterArea(const AreaData& area, const Ref<MonsterArea>& row)
{
    constexpr float lighter = 1.25f;
    selArea = &area;
    row->SetToggleState(true);
    labelTarget->setText(area.name);
    spriteTargetAni->setColor(UICommon::ColorTone(GetTypeColor(area.type), lighter));
    goTarget->setPosition(OnMap(area.listPos[0]));
    goTarget->setActive(true);
}

void UIMapLocal::OnButtonLeft() { baseNGUI.as<InterMap>()->UpdateZone(-1); }
void UIMapLocal::OnButtonRight() { baseNGUI.as<InterMap>()->UpdateZone(1); }

// ---- Player, party and guild members

void UIMapLocal::afterUpdated()
{
    const int32_t here = GameData::Inst()->curZoneID;
    // Only UpdateData sets curZoneId, so this branch is taken at each update until the map has
    // been given a zone anew.
    if (here != curZoneId) return baseNGUI.as<InterMap>()->UpdateData(here);
    if (mapRatio == Vec2()) return;
    ShowPlayer();
    ShowParty();
    ShowGuild();
}

void UIMapLocal::ShowPlayer()
{
    const auto own = EntityMgr::instance()->_MyChar;
    const bool isHere = own && own->entityGO && selZoneId == curZoneId;
    tranPlayer->object()->setActive(isHere);
    if (!isHere) return;
    tranPlayer->object()->setPosition(OnMap(own->entityGO->worldPosition()));
    tranPlayer->object()->setRotation(ZoneMap::heading(own->entityGO->worldRotation().toEuler()));
}

void UIMapLocal::ShowParty()
{
    std::vector<Vec3> places;
    const auto party = PartyManager::instance();
    if (toggleParty->value() && party->IsParty())
        for (const _PARTY_MEMBER& member : party->_selfParty->PartyMember) {
            const _CREATURE_PC& player = member.PCInfo;
            if (member.eMemberState == eMEMBERSTATE::MEMBERSTATE_MEMBER && member.nOnline && player.dwPlayerID != 0 &&
                player.Move.nZone == selZoneId && player.nSequenceID != GameData::Inst()->SequenceID)
                places.push_back(Vector3(player.Move.vTo));
        }
    ShowFriends(listParty, AreaDataType::Party, places);
}

void UIMapLocal::ShowGuild()
{
    std::vector<Vec3> places;
    if (toggleGuild->value())
        for (const auto& [id, member] : EntityMgr::instance()->_guildMemberPos)
            if (member.nZoneID == selZoneId) places.push_back(member.vPos);
    ShowFriends(listGuild, AreaDataType::Guild, places);
}

/// Shows a mark at each position. Reuses the existing marks.
void UIMapLocal::ShowFriends(std::vector<Ref<Sprite>>& marks, AreaDataType type, const std::vector<Vec3>& places)
{
    // Marks are added up to the highest count so far and removed only by Clear. With three marks
    // and two places, the third is hidden. Sprite and colour are set on creation, so a vector must
    // serve a single type.
    while (marks.size() < places.size()) {
        marks.push_back(baseFriend.copy(tranGroup));
        marks.back()->setSpriteName(type == AreaDataType::Party ? "ui_map05" : "ui_map06");
        marks.back()->setColor(GetTypeColor(type));
    }
    for (size_t i = 0; i < marks.size(); ++i) {
        marks[i]->object()->setActive(i < places.size());
        if (i < places.size()) marks[i]->object()->setPosition(OnMap(places[i]));
    }
}

// ---- Travelling

/// Sends the character to the tapped position.
void UIMapLocal::OnClickZone()
{
    const auto own = EntityMgr::instance()->_MyChar;
    const auto touch = Touch::current();
    if (!own || !touch || mapRatio == Vec2()) return;
    QuestManager::instance()->waitingTalk.stop(); // cancels a waiting dialogue
    // Must be set before SetTravel, which puts the goal sign at movePos.
    movePos = textureMap->object()->fromWorld(Vec3(touch->world()));
    const Vec3 place = ZoneMap::toWorld(Vec2(movePos), mapRatio, own->entityGO->position().y);
    if (!isOpen(selZoneId)) {
        SetTravel(nullptr);
        own->MoveToPos(place, false);
        return;
    }
    if (leadsOutFirst(selZoneId, place)) return;
    SetTravel(nullptr, selZoneId);
    AutoMove(selZoneId, place);
}

/// Sends the character to a list entry, or stops the current journey to it.
void UIMapLocal::OnClickMove(const AreaData& area)
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own) return;
    if (&area == moveArea) {
        SetTravel(nullptr);
        own->MoveStop();
        return;
    }
    const bool isWay = area.type == AreaDataType::Warp;
    const float beside = area.type != AreaDataType::Npc ? 0 : own->_ride ? 2.4f : 1; // a mount needs more room
    const int32_t zone = isWay ? area.id : area.zoneId;
    // An exit leads to its arrival point in the target zone, any other entry to its first position
    // in this zone.
    const Vec3 place = area.listPos[isWay ? 1 : 0];
    if (leadsOutFirst(zone, place)) return;
    const Callback<void(int32_t)> onAnswer{this, [this, &area, zone, place, beside](int32_t teleports) {
                                               if (teleports == 1) return;
                                               SetTravel(&area);
                                               AutoMove(zone, place, beside);
                                           }};
    // A creature can spawn in several zones: choose the one on this map.
    if (isWay || EntityMgr::instance()->GetHomePosition(area.id).nZone != zone)
        own->CheckTeleport(zone, place, {1, 0, 0}, onAnswer);
    else
        own->CheckTeleport(area.id, onAnswer);
}

void UIMapLocal::AutoMove(int32_t zone, const Vec3& place, float near)
{
    using enum EntityMyself::eAutoMove;
    // The number is raised before the new journey starts. If journey 4 replaces 3, a late stop
    // report of 3 finds 3 != 4 and cannot clear the new destination.
    const auto onState = [this, journey = ++journeys](EntityMyself::eAutoMove state) {
        if (journey != journeys || state == _None) return;
        // Has to be read before SetTravel clears moveArea. The map closes only after an unstopped
        // journey to a list entry; for a tapped point moveArea is null, and the map stays open.
        const bool isThere = state != _Stop && moveArea;
        SetTravel(nullptr);
        if (isThere && baseNGUI->IsActive()) baseNGUI->OnClose(false); // do not cover the destination
    };
    EntityMgr::instance()->_MyChar->AutoMove(zone, place, {this, onState}, {}, "", near,
                                             EntityMyself::CurrentBehaviour::Normal);
}

/// Sets the destination that the map shows: the list entry `area`, or the point `movePos` in `zone`. If `area` is null and
/// `zone` is 0, there is no destination.
void UIMapLocal::SetTravel(const AreaData* area, int32_t zone)
{
    moveArea = area;
    moveZoneId = zone;
    ShowTravel();
}

// Brings the buttons and the goal sign in line with moveArea and moveZoneId. SetTravel gets a zone
// only for a tapped point, so a journey to a list entry shows in its button text alone. If
// moveArea is null, no row matches it.
void UIMapLocal::ShowTravel()
{
    constexpr int32_t goThere = 416, onTheWay = 417;
    for (const auto& [area, row] : rows)
        row->UpdateSubButtonText(TableHelper::GetString(area == moveArea ? onTheWay : goThere));
    spriteGoal->object()->setActive(mapRatio != Vec2() && moveZoneId == selZoneId);
    spriteGoal->object()->setPosition(movePos);
}
