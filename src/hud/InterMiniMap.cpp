/*
 * Moves and turns a zone picture beneath the own character, so that the character stays near the
 * middle of the visible panel, and puts coloured marks on nearby entities. LoadMapTexture()
 * chooses the zone, SetMapSize() derives mapRatio from the picture's displayed size, and two
 * repeating calls use both to refresh the position and the marks. While no zone is loaded, tbl is
 * null and the methods that depend on it return early. A separate part keeps the list of player
 * killers, which a server packet changes through AppearButcher() and which decides whether the
 * warning button is visible.
 */
#include "hud/InterMiniMap.h"

#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Physics.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "features/arena/ArenaManager.h"
#include "hud/UIMapLocal.h"
#include "hud/ZoneMap.h"
#include "net/protocol/packets/World.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"
#include "world/ZoneManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterMiniMap.prefab", InterMiniMap)

constexpr size_t markCount = 20;

// Returns null unless both the character and its scene object exist, so that callers can read its
// position after a single check.
Ref<EntityMyself> shownCharacter()
{
    const auto entities = EntityMgr::Get();
    return entities && entities->_MyChar && entities->_MyChar->entityGO ? entities->_MyChar : nullptr;
}
} // namespace

void InterMiniMap::created()
{
    labelInfo->setText("");
    // The marks are created once and reused. UpdateMark() indexes listSprite up to markCount
    // without checking its size, so the list must be full before that runs.
    for (size_t i = 0; i < markCount; ++i) listSprite.push_back(baseMark.copy(tranMarkGroup));
    ClearButchers();
    SetStatusButton(FieldBoss);
    for (const Ref<Component>& alarm :
         {Ref<Component>(bossAlarm), Ref<Component>(eventAlarm), Ref<Component>(factionAlarm),
          Ref<Component>(munpaArenaAlarm), Ref<Component>(dungeonSkullAlarm)})
        alarm->object()->setParent(uiTableAlarm->object(), false);
}

void InterMiniMap::enabled()
{
    goHideInArena->setActive(ArenaManager::arenaType != ArenaManager::ARENATYPE::TEAM);
    // Forgetting the last transform makes the next UpdatePosition() place the map even if the
    // character has not moved since.
    shown.reset();
    CallEvery(0, 0.1f, {this, &InterMiniMap::UpdatePosition});
    CallEvery(0, 0.2f, {this, &InterMiniMap::UpdateMark});
}

// enabled() registers both repeating calls again each time, so they have to end here.
void InterMiniMap::disabled() { CancelCalls(this); }

// ---- Map

void InterMiniMap::LoadMapTexture(int32_t map)
{
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(map);
    // An unknown zone id leaves the previous map and tbl as they are.
    if (!zone) return;
    tbl = zone;
    // The rotation, the picture and tbl must be set before SetMapSize(): it reads the picture's
    // size, dereferences tbl, and calls UpdatePosition(), which uses this rotation.
    tranRotate->setRotation(Quat::euler({0, 0, zone->fCamRotateY}));
    uitexMiniMap->setPicture(ResourceManager::instance()->Load<Picture>(ZoneMap::pictureOf(*zone)));
    labelInfo->setText(zone->ZoneName());
    bZoom = true;
    SetMapSize(1);
}

/// Sets the scale of the map.
void InterMiniMap::SetMapSize(float rate)
{
    const auto picture = uitexMiniMap->picture();
    const auto size = [rate](int pixels) {
        // A picture 2048 pixels wide is shown at 1024 with rate 1, and at 512 with rate 0.5. A
        // missing picture counts as 0 pixels and thus gets the minimum, 512 times the rate.
        return static_cast<int>(static_cast<float>(std::clamp(pixels, 512, 1024)) * rate);
    };
    uitexMiniMap->setSize(size(picture ? picture->width() : 0), size(picture ? picture->height() : 0));
    // Computed from the resized widget, so this has to follow setSize(). The caller guarantees
    // that tbl is not null.
    mapRatio = ZoneMap::ratio(*tbl, *uitexMiniMap);
    btnZoom->label->setText(bZoom ? "−" : "+");
    // The character may stand still while the scale changes. Without the reset, UpdatePosition()
    // would find the same transform and skip the new placement.
    shown.reset();
    UpdatePosition();
    UpdateMark();
}

void InterMiniMap::OnZoom()
{
    if (!tbl) return;
    bZoom = !bZoom;
    SetMapSize(bZoom ? 1 : 0.5f);
}

void InterMiniMap::UpdatePosition()
{
    const auto own = shownCharacter();
    if (!own || !tbl) return;
    const Transform now{own->entityGO->worldPosition(), own->entityGO->worldRotation()};
    // Skips the work while the character neither moves nor turns. Whatever else changes the
    // placement, such as the scale, must reset `shown`.
    if (shown && shown->position == now.position && shown->rotation == now.rotation) return;
    shown = now;
    const Vec3 place = ZoneMap::fromWorld(now.position, mapRatio);
    tranPlayer->setPosition(place);
    tranPlayer->setRotation(ZoneMap::heading(now.rotation.toEuler()));

    // Near the edge of the map, the character leaves the centre, so that less background is visible.
    constexpr float aside = 0.3f; // part of the visible size
    const Vec2 most = panelMiniMap->viewSize() * aside;
    const auto middle = [](float place, float most, int size) {
        // With a visible width of 200, `most` is 60. On a map 512 wide, a place of 10 becomes 60,
        // 300 stays, and 500 becomes 452. std::clamp needs its lower bound not to exceed the upper
        // one, so `most` may be at most half of the map size.
        return std::round(std::clamp(place, most, static_cast<float>(size) - most));
    };
    const Vec3 seen(middle(place.x, most.x, uitexMiniMap->width()), middle(place.y, most.y, uitexMiniMap->height()));
    // A child at `seen` appears at the parent's position plus the rotated `seen`. The negated,
    // rotated vector makes this sum zero, which brings that point to the origin around which the
    // map is shown.
    tranRotate->setPosition(-(tranRotate->rotation() * seen));
}

/// Marks entities near the character. Their number is limited, so that crowds do not take more time.
void InterMiniMap::UpdateMark()
{
    uiTableAlarm->repositionLater(); // alarms appear and disappear
    const auto own = shownCharacter();
    if (!own || !tbl) return;
    // Comparing squares avoids a square root; the radius is about 14.1 m. An entity 10 m away
    // along one axis and 9 m along another has 181 and is marked, but 10 m along both gives
    // exactly 200 and is not.
    constexpr float reach = 200; // squared distance in metres
    std::array<std::pair<float, const Entity*>, 30> found;
    size_t count = 0;
    for (const Held<Entity>& entity : EntityMgr::Get()->EntityList) {
        // Ends the search after 30 hits in list order. The marks therefore show the nearest 20
        // among these 30, not necessarily the nearest of the whole crowd.
        if (count == found.size()) break;
        // The comparison relies on the order of eCREATURETYPE: types after MONSTER get no mark.
        if (entity.get() == own.get() || !entity->entityGO || entity->_type > eCREATURETYPE::MONSTER) continue;
        const Vec3 way = entity->entityGO->worldPosition() - own->entityGO->worldPosition();
        if (dot(way, way) < reach) found.at(count++) = {dot(way, way), entity.get()};
    }
    // Up to 20 hits all get a mark, so their order does not matter. Sorting by distance is needed
    // only to drop the farthest.
    if (count > markCount)
        std::ranges::sort(std::span(found).first(count), {}, &std::pair<float, const Entity*>::first);

    const bool isOfFactions = GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_FACTION_DUNGEON;
    for (size_t i = 0; i < markCount; ++i) {
        const auto& mark = listSprite[i];
        // Marks without an entity are hidden: with 7 hits, marks 0 to 6 are visible and the other
        // 13 are not.
        mark->object()->setActive(i < count);
        if (i >= count) continue;
        const Entity& entity = *found.at(i).second;
        mark->object()->setPosition(ZoneMap::fromWorld(entity.entityGO->worldPosition(), mapRatio));
        mark->setColor(isOfFactions ? UIMapLocal::GetTypeColorFaction(entity._faction())
                                    : UIMapLocal::GetTypeColor(entity._type));
    }
}

void InterMiniMap::MoveToChar(const Vec3& pos)
{
    const auto own = shownCharacter();
    if (!own || !tbl) return;
    constexpr float above = 300; // start of the ray, above any ground
    const Vec3 place = ZoneMap::toWorld(Vec2(pos), mapRatio, above);
    // The ray starts at height 300 and is 600 long, so it finds ground down to height -300. If it
    // hits nothing, the character gets no order to move.
    if (const auto ground = Physics::ray({place, {0, -1, 0}}, 2 * above, 1)) own->MoveToPos(ground->point, false);
}

void InterMiniMap::OnClickCenterMap()
{
    if (tbl && tbl->dwMapView == 1) open(NGType::Map);
}

void InterMiniMap::UpdateChannelLabel()
{
    labelChannel->setText(StringMng::Format(TableHelper::GetString(190), GameData::Inst()->nChannelID));
}

void InterMiniMap::UpdateLanguage()
{
    UpdateChannelLabel();
    // The zone name was copied into the label when the map was loaded, so it has to be fetched
    // again in the new language.
    if (tbl) labelInfo->setText(tbl->ZoneName());
    eventAlarm->UpdateLanguage();
}

void InterMiniMap::OnClickChannel() { open(NGType::Channel); }

// ---- Battles and field boss

void InterMiniMap::SetStatusButton(int32_t button)
{
    // An index without a button, such as -1, hides all three.
    for (size_t i = 0; i < bossList.size(); ++i) bossList.at(i)->object()->setActive(static_cast<int32_t>(i) == button);
}

void InterMiniMap::OnClickBossMonster()
{
    Analytics::LogEvent("boss_minimap");
    open(NGType::FieldBoss);
}

void InterMiniMap::OnClickFactionStatus() { ZoneManager::Inst()->ShowFactionStatusBoard(); }

void InterMiniMap::OnClickMunpaBattleStatus() { open(NGType::GuildWarPopup); }

// ---- Player killers

void InterMiniMap::ClearButchers()
{
    listButcher.clear();
    goAppearButcher->setActive(false);
}

void InterMiniMap::RequestButcherList()
{
    ClearButchers();
    // The old list is cleared at once, but the request waits in the queue of SceneChanger, so that
    // it concerns the zone being joined and not the one being left.
    SceneChanger::Inst()->callbackAfterJoinZone.push_back([] { packets().Send_ReqZoneButcher(); });
}

void InterMiniMap::AppearButcher(int32_t type, int32_t alarmtype, int32_t playerid, int32_t point)
{
    constexpr int32_t gone = 0, here = 1, withMessage = 2;
    const auto& user = GameData::Inst()->_UserData;
    if (user && static_cast<int32_t>(user->dwPlayerID) == playerid) return;
    if (alarmtype == withMessage) {
        if (type == here) ShowButcherAppearMessage();
        return;
    }
    // Removal does not depend on the PvP table, so a player leaves the list even if `point` has no
    // row.
    if (type == gone) std::erase(listButcher, playerid);
    const _TABLE_PVP* const row = TableManager::instance()->mTablePvp.Find(point);
    // A missing row or an alarm type of 0 means that this player is not worth a warning. The check
    // for duplicates below keeps one entry per player, so that a single std::erase suffices and
    // the button disappears with the last one.
    if (type == here && row && row->dwAlramType != 0) {
        if (row->dwAlramType == withMessage) ShowButcherAppearMessage();
        if (!std::ranges::count(listButcher, playerid)) listButcher.push_back(playerid);
    }
    goAppearButcher->setActive(!listButcher.empty());
}

void InterMiniMap::ShowButcherAppearMessage()
{
    constexpr float messageDisplayTime = 3;
    // Several player killers within three seconds cause one message: after one at 10.0 s, a call
    // at 12.9 s is ignored and one at 13.0 s is shown.
    if (Time::game() - showMessageTime < messageDisplayTime) return;
    showMessageTime = Time::game();
    InterMessage::Set(TableHelper::GetString(478), messageDisplayTime);
}

void InterMiniMap::OnClickAppearButcher()
{
    // Tapping the button counts as having seen the warning: the list is emptied, and the button
    // stays hidden until AppearButcher() adds a player again.
    ClearButchers();
    ShowButcherAppearMessage();
}

// ---- Notifications from the server

RECV(_PACKET_BROADCAST_APPEAR_BUTCHER)
{
    // Without the minimap window there is no list to update, and the notification is dropped.
    if (const auto map = window<InterMiniMap>(NGType::MiniMap))
        map->AppearButcher(data->nType, data->nAlramType, data->nButcherPlayerID, data->nPoint);
    return 1;
}
