#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Texture.h"
#include "features/events/EventAlarm.h"
#include "features/guild/BossAlarm.h"
#include "features/guild/FactionAlarm.h"
#include "features/guild/MunpaArenaAlarm.h"
#include "features/quests/DungeonAlarm.h"
#include "features/quests/DungeonSkullAlarm.h"
#include "ui/NGUIBehaviour.h"

#include <array>

struct _TABLE_ZONE;

/// Minimap, which follows the character and marks nearby entities. A table beside it shows alarms, such as for bosses.
class InterMiniMap : public NGUIBehaviour
{
public:
    // ---- Map: for its coordinates, see hud/ZoneMap.h
    Ref<Panel> panelMiniMap;    // visible part
    Ref<GameObject> tranRotate; // parent of the contents, rotated like the zone's camera
    Ref<Widget> spriteBg;       // background outside the picture
    Ref<Texture> uitexMiniMap;  // map picture
    Ref<GameObject> tranPlayer; // own character
    Ref<GameObject> tranMarkGroup;
    Template<Sprite> baseMark;
    Ref<Button> btnZoom;
    Ref<Label> labelInfo, labelChannel; // zone name, channel

    // ---- Alarms and buttons
    Ref<GameObject> goAppearButcher; // a player killer is in the zone
    enum { FieldBoss, FactionStatus, MunpaBattleStatus };
    std::array<Ref<Button>, 3> bossList; // only one is visible
    Ref<GameObject> goHideInArena;       // hidden in the team arena, unlike the dungeon alarm
    Ref<Table> uiTableAlarm;
    Ref<BossAlarm> bossAlarm;
    Ref<EventAlarm> eventAlarm;
    Ref<FactionAlarm> factionAlarm;
    Ref<MunpaArenaAlarm> munpaArenaAlarm;
    Ref<DungeonSkullAlarm> dungeonSkullAlarm;
    Ref<DungeonAlarm> dungeonAlarm;

    /// Shows the map of a zone.
    void LoadMapTexture(int32_t map);
    /// Sends the character to this position on the map.
    void MoveToChar(const Vec3& pos);
    void UpdateChannelLabel();
    void UpdateLanguage() override;
    void Rejoined() override { eventAlarm->SetData(); }
    /// Shows one of the status buttons: 0 field bosses, 1 faction war, 2 guild war.
    void SetStatusButton(int32_t button);

    // ---- Player killers
    /// Clears the list of player killers, and requests the list of the zone that the character is about to join.
    void RequestButcherList();
    /// Adds a player killer to the list for the zone (`type` 1), or removes one (`type` 0). Ignores the own character.
    /// `alarmtype` 2: leaves the list unchanged, and only shows a warning for `type` 1. Otherwise, the row `point` of the PvP
    /// table determines whether a player is added, and whether a warning appears.
    void AppearButcher(int32_t type, int32_t alarmtype, int32_t playerid, int32_t point);

    // ---- Layout handlers
    void OnZoom();
    void OnClickCenterMap();
    void OnClickChannel();
    void OnClickAppearButcher();
    void OnClickBossMonster();
    void OnClickFactionStatus();
    void OnClickMunpaBattleStatus();

    LAYOUT_FIELDS(panelMiniMap, tranRotate, spriteBg, uitexMiniMap, tranPlayer, tranMarkGroup, baseMark, btnZoom,
                  labelInfo, labelChannel, goAppearButcher, bossList, goHideInArena, uiTableAlarm, bossAlarm,
                  eventAlarm, factionAlarm, munpaArenaAlarm, dungeonSkullAlarm, dungeonAlarm)
    LAYOUT_HANDLERS(On(btnZoom, OnZoom),
                    On(bossList, OnClickBossMonster, OnClickFactionStatus, OnClickMunpaBattleStatus), OnClickCenterMap,
                    OnClickChannel, OnClickAppearButcher)

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void SetMapSize(float rate);
    void UpdatePosition();
    void UpdateMark();
    void ClearButchers();
    void ShowButcherAppearMessage();

    const _TABLE_ZONE* tbl = nullptr; // displayed zone
    bool bZoom = true;                // enlarged; the next tap zooms out
    Vec2 mapRatio;                    // map units per metre
    std::optional<Transform> shown;   // last displayed transform of the own character
    std::vector<Ref<Sprite>> listSprite;

    std::vector<int32_t> listButcher;
    double showMessageTime = 0;
};
