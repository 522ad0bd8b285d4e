#pragma once

#include "core/SingletonBase.h"
#include "engine/DateTime.h"

struct _TABLE_TRIGGER_EVENT;

/// What is special about some zones: the guilds' manor, battles of factions and guilds, gates that are not open yet.
class ZoneManager : public SingletonBase<ZoneManager>
{
public:
    /// A character enters its first zone, or leaves the manor.
    void Reset();
    // ---- The seals that glow where ways begin. Zones that look the same share them
    static void HideSeals();
    /// In the middle of its box. One that the scene lacks looks like another one; none where there is no other one.
    static Ref<GameObject> PutSeal(const _TABLE_TRIGGER_EVENT& way);

    // ---- The manor
    int32_t nAgitMunpaID = 0; // whose it is: set before the player goes there
    /// It closes.
    void AgitKickOut();
    void SetAgitFire(bool on);
    void SetAgitSymbol(int32_t level);

    // ---- Battles
    DateTime factionPlayStartTime; // since when the war goes on that the player is in, also that of the guilds
    /// Opens the walls that keep the sides apart before it begins.
    void HideCollider();
    void ShowFactionStatusBoard();
    /// Whether who plays by itself comes back to where it began.
    bool IsAutoAttackReturn() const;

protected:
    void created() override;
    void updated() override;

private:
    void ZoneEnter();
    void ZoneExit();
    void AgitEnter();
    void AgitExit();
    void LoadAgitSymbol(int32_t creature);
    void FactionInit();
    void WarpZoneFX();

    Ref<GameObject> goAgitFire, goAgitSymbol; // its place
    Ref<GameObject> symbol_;
    int32_t wantedSymbol_ = 0; // a creature
    float checkElapsed = 0;
};
