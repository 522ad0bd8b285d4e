#pragma once

#include "engine/ui/ParticleSystem.h"
#include "features/growth/UIConstellation.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The constellations of one kind: the player raises their stars.
class InterConstellation : public NGUIBehaviour
{
public:
    static constexpr int32_t starID = 8;     // the item that blue stars take
    static constexpr int32_t starIDRed = 14; // and red ones

    Ref<UITitlebar> uiTitlebar;
    Ref<UIConstellation> uiConstellation;
    Ref<ParticleSystem> particleSmall, particleBig; // for what goes well; none until they are loaded

    /// The blue ones, as soon as the server has told what the player has.
    void OnOpen() override;
    /// 0: the blue ones, 1: the red ones, as they are known.
    void OnOpen(int32_t type);
    void OnClose(bool bBack) override;
    void Rejoined() override { uiConstellation->Renew(); }

    /// Whether the player can pay for the next level of the weakest star.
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
