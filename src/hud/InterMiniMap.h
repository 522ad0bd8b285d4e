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

/// The map in the corner, which moves along with the character and shows who is near. What goes on in the zone, and what
/// is about to begin elsewhere, stands beside it: each alarm shows and hides itself, and they line up.
class InterMiniMap : public NGUIBehaviour
{
public:
    // ---- The map: for what lies on it, see hud/ZoneMap.h
    Ref<Panel> panelMiniMap;    // the part that shows
    Ref<GameObject> tranRotate; // all of it, turned as the camera of the zone looks
    Ref<Widget> spriteBg;       // beyond the picture
    Ref<Texture> uitexMiniMap;  // the picture
    Ref<GameObject> tranPlayer; // the own character
    Ref<GameObject> tranMarkGroup;
    Template<Sprite> baseMark;
    Ref<Button> btnZoom;
    Ref<Label> labelInfo, labelChannel; // the zone, and the channel

    // ---- Beside it
    Ref<GameObject> goAppearButcher; // a killer is in the zone
    enum { FieldBoss, FactionStatus, MunpaBattleStatus };
    std::array<Ref<Button>, 3> bossList; // one shows
    Ref<GameObject> goHideInArena;       // all of this but the dungeon's alarm is not for battles of teams
    Ref<Table> uiTableAlarm;
    Ref<BossAlarm> bossAlarm;
    Ref<EventAlarm> eventAlarm;
    Ref<FactionAlarm> factionAlarm;
    Ref<MunpaArenaAlarm> munpaArenaAlarm;
    Ref<DungeonSkullAlarm> dungeonSkullAlarm;
    Ref<DungeonAlarm> dungeonAlarm;

    /// Shows a zone.
    void LoadMapTexture(int32_t map);
    /// The character goes to what lies below this place of the map.
    void MoveToChar(const Vec3& pos);
    void UpdateChannelLabel();
    void UpdateLanguage() override;
    void Rejoined() override { eventAlarm->SetData(); }
    /// To see how a battle goes; 0: none, 1: of the factions, 2: of guilds.
    void SetStatusButton(int32_t button);

    // ---- Killers in the zone
    /// Asks for them, after the next joining.
    void RequestButcherList();
    /// One has come, or with type 0 has gone.
    void AppearButcher(int32_t type, int32_t alarmtype, int32_t playerid, int32_t point);

    // ---- For controls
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

    const _TABLE_ZONE* tbl = nullptr; // the zone that it shows
    bool bZoom = true;                // the next press shows more of it
    Vec2 mapRatio;                    // map units for each metre
    std::optional<Transform> shown;   // of the own character
    std::vector<Ref<Sprite>> listSprite;

    std::vector<int32_t> listButcher;
    double showMessageTime = 0;
};
