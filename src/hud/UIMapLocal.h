#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Texture.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/MonsterArea.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBase.h"

#include <map>

struct _TABLE_ZONE;
enum class eCREATURETYPE : int32_t;

/// Map of a zone, with a list of its NPCs, monsters and exits. A tap on the map sends the character there.
class UIMapLocal : public UIInternalBase
{
public:
    enum class AreaDataType : int32_t { Warp, Npc, Monster, Guild, Party };
    /// List entry: an exit, or all creatures of one kind in the zone.
    struct AreaData
    {
        AreaDataType type{};
        int32_t zoneId = 0;
        int32_t id = 0; // id of the target zone, or of the creature
        std::string name;
        int32_t level = 0;         // 0: none
        int32_t event = 0;         // function of an NPC; selects the icon
        int32_t adventID = 0;      // schedule id of a field boss; 0: none
        float fRadius = 1;         // around the first position, in metres
        std::vector<Vec3> listPos; // of an exit: its position, and the arrival point
    };
    /// Returns the exits and creatures of a zone; empty if the zone is not available yet.
    const std::vector<AreaData>& GetAreaDataList(int32_t zoneID);

    static Color GetTypeColor(AreaDataType type);
    static Color GetTypeColor(eCREATURETYPE type);
    static Color GetTypeColorFaction(eFACTION faction);

    void UpdateData(int32_t zoneId);
    int32_t ZoneId() const { return selZoneId; }

    // ---- Layout handlers
    void OnTab0() { OnTab(AreaDataType::Warp); }
    void OnTab1() { OnTab(AreaDataType::Npc); }
    void OnTab2() { OnTab(AreaDataType::Monster); }
    void OnButtonLeft();
    void OnButtonRight();

    std::array<Ref<Toggle>, 3> toggleTab;
    Ref<Table> uiTableType;
    Template<MonsterArea> baseMonsterArea;
    Opt<Label> labelNoHave; // visible if the tab is empty
    Ref<Label> labelPath;   // zone name
    Opt<Label> labelPVPEnable, labelPVPDisable;
    Ref<Button> buttonLeft, buttonRight;
    Opt<Toggle> toggleGuild, toggleParty; // show their members
    Ref<Texture> textureMap;

    // Objects on the map, in map units from its lower left corner
    Ref<GameObject> tranGroup;
    Template<Button> basePoint, baseWarp;
    Template<Sprite> baseFriend;
    Ref<Widget> tranPlayer;
    Ref<GameObject> goTarget; // marks the list selection
    Opt<Sprite> spriteTargetAni;
    Opt<Label> labelTarget;
    Ref<Widget> spriteGoal; // destination of the character

    LAYOUT_FIELDS(toggleTab, uiTableType, baseMonsterArea, labelNoHave, labelPath, labelPVPEnable, labelPVPDisable,
                  buttonLeft, buttonRight, toggleGuild, toggleParty, textureMap, tranGroup, basePoint, baseWarp,
                  baseFriend, tranPlayer, goTarget, spriteTargetAni, labelTarget, spriteGoal)
    LAYOUT_HANDLERS(On(toggleTab, OnTab0, OnTab1, OnTab2), On(buttonLeft, OnButtonLeft), On(buttonRight, OnButtonRight))

protected:
    void created() override;
    void afterUpdated() override;

private:
    // ---- Data of a zone
    void AddWays(int32_t zoneID, std::vector<AreaData>& list) const;
    void AddCreatures(int32_t zoneID, std::vector<AreaData>& list) const;
    static Vec3 GetWarpPosition(int32_t zoneNumber, int32_t warpZoneId);
    std::map<int32_t, std::vector<AreaData>> dicAreaData; // by zone id; list items and journeys reference the entries

    // ---- Displayed zone
    void Clear();
    void ShowPicture(const Held<Picture>& picture);
    void AddRow(const AreaData& area);
    Task Await(Ref<MonsterArea> boss, int32_t adventID);
    void AddPoint(const AreaData& area, const Ref<MonsterArea>& row);
    void OnTab(AreaDataType type);
    void ShowRows();
    void ActiveMonsterArea(const AreaData& area, const Ref<MonsterArea>& row);
    Vec3 OnMap(const Vec3& place) const;
    int32_t selZoneId = 0, curZoneId = 0; // displayed zone; last known zone of the player
    const _TABLE_ZONE* tblZone = nullptr;
    Vec2 mapRatio; // map units per metre
    std::vector<std::pair<const AreaData*, Ref<MonsterArea>>> rows;
    AreaDataType areaDataType = AreaDataType::Warp; // current tab
    const AreaData* selArea = nullptr;              // list selection

    // ---- Player, party and guild members
    void ShowPlayer();
    void ShowParty();
    void ShowGuild();
    void ShowFriends(std::vector<Ref<Sprite>>& marks, AreaDataType type, const std::vector<Vec3>& places);
    std::vector<Ref<Sprite>> listParty, listGuild;

    // ---- Travelling
    void OnClickZone();
    void OnClickMove(const AreaData& area);
    void AutoMove(int32_t zone, const Vec3& place, float near = 0);
    void SetTravel(const AreaData* area, int32_t zone = 0);
    void ShowTravel();
    const AreaData* moveArea = nullptr; // current destination from the list, or null
    int32_t moveZoneId = 0;             // zone of a destination on the map, or 0
    Vec3 movePos;                       // destination in map units
    int32_t journeys = 0;               // number of the last journey; callbacks of earlier ones are ignored
};
