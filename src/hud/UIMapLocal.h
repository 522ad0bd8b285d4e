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

/// The map of a zone, with all who live there and the ways out, on it and in a list. The character walks to what the
/// player touches.
class UIMapLocal : public UIInternalBase
{
public:
    enum class AreaDataType : int32_t { Warp, Npc, Monster, Guild, Party };
    /// A way out, or all of a kind who stand in the zone.
    struct AreaData
    {
        AreaDataType type{};
        int32_t zoneId = 0;
        int32_t id = 0; // of the zone to which the way leads, or of the creature
        std::string name;
        int32_t level = 0;         // 0: none
        int32_t event = 0;         // what somebody opens; some have a sign of their own
        int32_t adventID = 0;      // when a boss of the field comes; 0: it is none
        float fRadius = 1;         // around the first place, in metres
        std::vector<Vec3> listPos; // of a way: its beginning, and where one arrives
    };
    /// Those of a zone; none as long as it is not open.
    const std::vector<AreaData>& GetAreaDataList(int32_t zoneID);

    static Color GetTypeColor(AreaDataType type);
    static Color GetTypeColor(eCREATURETYPE type);
    static Color GetTypeColorFaction(eFACTION faction);

    /// Shows a zone.
    void UpdateData(int32_t zoneId);
    int32_t ZoneId() const { return selZoneId; }

    // ---- For controls
    void OnTab0() { OnTab(AreaDataType::Warp); }
    void OnTab1() { OnTab(AreaDataType::Npc); }
    void OnTab2() { OnTab(AreaDataType::Monster); }
    void OnButtonLeft();
    void OnButtonRight();

    std::array<Ref<Toggle>, 3> toggleTab;
    Ref<Table> uiTableType;
    Template<MonsterArea> baseMonsterArea;
    Opt<Label> labelNoHave; // nothing in this tab
    Ref<Label> labelPath;   // the zone's name
    Opt<Label> labelPVPEnable, labelPVPDisable;
    Ref<Button> buttonLeft, buttonRight;
    Opt<Toggle> toggleGuild, toggleParty; // whether their members show
    Ref<Texture> textureMap;

    // What lies on the map, in its own units, from its lower left corner
    Ref<GameObject> tranGroup;
    Template<Button> basePoint, baseWarp;
    Template<Sprite> baseFriend;
    Ref<Widget> tranPlayer;
    Ref<GameObject> goTarget; // marks what is chosen in the list
    Opt<Sprite> spriteTargetAni;
    Opt<Label> labelTarget;
    Ref<Widget> spriteGoal; // where the player has sent the character

    LAYOUT_FIELDS(toggleTab, uiTableType, baseMonsterArea, labelNoHave, labelPath, labelPVPEnable, labelPVPDisable,
                  buttonLeft, buttonRight, toggleGuild, toggleParty, textureMap, tranGroup, basePoint, baseWarp,
                  baseFriend, tranPlayer, goTarget, spriteTargetAni, labelTarget, spriteGoal)
    LAYOUT_HANDLERS(On(toggleTab, OnTab0, OnTab1, OnTab2), On(buttonLeft, OnButtonLeft), On(buttonRight, OnButtonRight))

protected:
    void created() override;
    void afterUpdated() override;

private:
    // ---- What is in a zone
    void AddWays(int32_t zoneID, std::vector<AreaData>& list) const;
    void AddCreatures(int32_t zoneID, std::vector<AreaData>& list) const;
    static Vec3 GetWarpPosition(int32_t zoneNumber, int32_t warpZoneId);
    std::map<int32_t, std::vector<AreaData>> dicAreaData; // by zone; rows and travels refer to them

    // ---- The zone that shows
    void Clear();
    void ShowPicture(const Held<Picture>& picture);
    void AddRow(const AreaData& area);
    Task Await(Ref<MonsterArea> boss, int32_t adventID);
    void AddPoint(const AreaData& area, const Ref<MonsterArea>& row);
    void OnTab(AreaDataType type);
    void ShowRows();
    void ActiveMonsterArea(const AreaData& area, const Ref<MonsterArea>& row);
    Vec3 OnMap(const Vec3& place) const;
    int32_t selZoneId = 0, curZoneId = 0; // this one, and the one where the player was last seen
    const _TABLE_ZONE* tblZone = nullptr;
    Vec2 mapRatio; // map units for each metre
    std::vector<std::pair<const AreaData*, Ref<MonsterArea>>> rows;
    AreaDataType areaDataType = AreaDataType::Warp; // the tab
    const AreaData* selArea = nullptr;              // chosen in the list

    // ---- The player and his friends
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
    const AreaData* moveArea = nullptr; // on the way to this one of the list
    int32_t moveZoneId = 0;             // or to a place that was touched on the map of this zone
    Vec3 movePos;                       // in map units
    int32_t journeys = 0;               // only the last one counts
};
