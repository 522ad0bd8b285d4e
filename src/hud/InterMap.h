#pragma once

#include "hud/UIMapLocal.h"
#include "hud/UIMapWorld.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Map window. Opens with the current zone. The back key leads from a zone to the world map.
class InterMap : public NGUIBehaviour
{
public:
    static constexpr int32_t world = -1;
    /// Shows the map of a zone, or of the world.
    void UpdateData(int32_t zoneId);
    /// Shows the field zone `offset` places after the displayed one. Wraps around.
    void UpdateZone(int32_t offset);

    void OnOpen() override;
    void OnClose(bool bBack) override;

    Ref<UITitlebar> uiTitlebar;
    Ref<UIMapWorld> uiMapWorld;
    Ref<UIMapLocal> uiMapLocal;

    LAYOUT_FIELDS(uiTitlebar, uiMapWorld, uiMapLocal)

protected:
    void created() override;

private:
    std::vector<int32_t> listZoneId; // field zones of the world map, in order
};
