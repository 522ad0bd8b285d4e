#pragma once

#include "hud/UIMapLocal.h"
#include "hud/UIMapWorld.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The maps. It opens with the one of the zone where the player is; from there, the way back leads to the world.
class InterMap : public NGUIBehaviour
{
public:
    static constexpr int32_t world = -1;
    /// Shows a zone, or the world.
    void UpdateData(int32_t zoneId);
    /// Shows the field zone that comes so many places after the present one; after the last comes the first.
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
    std::vector<int32_t> listZoneId; // the field zones on the map of the world, in order
};
