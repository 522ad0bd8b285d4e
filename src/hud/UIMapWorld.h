#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Texture.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/MonsterArea.h"
#include "ui/UIInternalBase.h"

/// Marks a zone on the map of the world.
class UIMapMark : public Toggle
{
public:
    Ref<Button> buttonHere; // the player is there

    LAYOUT_FIELDS(buttonHere)
};

/// The map of the world, with a mark for each zone of the open field, and a list of them.
class UIMapWorld : public UIInternalBase
{
public:
    /// Finds the marks and makes the rows, once; the action hears the id of each zone.
    void SetTable(const Callback<void(int32_t)>& action);
    /// Shows where the player is.
    void UpdateData();
    /// The map of the zone where the player is.
    void OnClickHere();

    Ref<UIScrollView> scrollView;
    Ref<Texture> textureMap; // with the marks, which are named by the ids of their zones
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
