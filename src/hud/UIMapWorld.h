#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Texture.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/MonsterArea.h"
#include "ui/UIInternalBase.h"

/// Mark of a zone on the world map.
class UIMapMark : public Toggle
{
public:
    Ref<Button> buttonHere; // visible in the current zone

    LAYOUT_FIELDS(buttonHere)
};

/// World map with marks for the field zones, and a list of these zones.
class UIMapWorld : public UIInternalBase
{
public:
    /// Initialises the marks and the list. Calls `action` with the id of each available field zone. Call SetTable only once.
    void SetTable(const Callback<void(int32_t)>& action);
    /// If the current zone is on the world map, marks and selects it.
    void UpdateData();
    /// Opens the map of the current zone.
    void OnClickHere();

    Ref<UIScrollView> scrollView;
    Ref<Texture> textureMap; // contains the marks, named by zone id
    Ref<Table> uiTableArea;
    Template<MonsterArea> baseArea;

    LAYOUT_FIELDS(scrollView, textureMap, uiTableArea, baseArea)

private:
    struct Area
    {
        int32_t zoneId;
        Ref<UIMapMark> mark;
        Ref<MonsterArea> row;
    };
    void Select(const Area& area);
    void MoveZone(int32_t zonId);

    std::vector<Area> areas;
};
