#pragma once

#include "engine/ui/ParticleSystem.h"
#include "features/growth/UIConstellation.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Constellations window: the player levels up stars, which add abilities.
class InterConstellation : public NGUIBehaviour
{
public:
    static constexpr int32_t starID = 8;     // item id of the material for blue stars
    static constexpr int32_t starIDRed = 14; // item id of the material for red stars

    Ref<UITitlebar> uiTitlebar;
    Ref<UIConstellation> uiConstellation;
    Ref<ParticleSystem> particleSmall, particleBig; // success effects; null until loaded

    /// Loads the player's constellations from the server, then opens the window with the blue ones. The window does not open if
    /// the constellations are locked or the request fails.
    void OnOpen() override;
    /// Opens the window with the data that the client already has, without a request. `type`: 0 blue constellations, 1 red
    /// ones.
    void OnOpen(int32_t type);
    void OnClose(bool bBack) override;
    void Rejoined() override { uiConstellation->Renew(); }

    /// Reports whether the player can pay for the next level of the star with the lowest level.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiConstellation)

protected:
    void started() override;

private:
    struct OpenLevelData
    {
        uint32_t dwStarCategory, dwOpenLevel;
    };
    static std::vector<OpenLevelData> listOpenLevel;
    static bool CanRaiseWeakest();
    void LoadEffect(const std::string& fileName, Ref<ParticleSystem> InterConstellation::*effect);
};
