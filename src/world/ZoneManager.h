#pragma once

#include "core/SingletonBase.h"
#include "engine/DateTime.h"

struct _TABLE_TRIGGER_EVENT;

/// Special features of zones, such as the guild manor (agit), battles and gates.
class ZoneManager : public SingletonBase<ZoneManager>
{
public:
    /// Clears the data of the current guild manor.
    void Reset();
    // ---- Seals: glowing marks at gates and other ways. Zones with the same scene share them
    static void HideSeals();
    /// Moves the seal, which is the visible effect of a gate, to the middle of the gate's trigger box. A gate without a seal
    /// gets a copy of another gate's seal. Returns the seal, or null.
    static Ref<GameObject> PutSeal(const _TABLE_TRIGGER_EVENT& way);

    // ---- Manor
    int32_t nAgitMunpaID = 0; // guild that owns it; set before the player enters
    /// Moves the player from the guild manor to the field zone that the player visited last.
    void AgitKickOut();
    void SetAgitFire(bool on);
    void SetAgitSymbol(int32_t level);

    // ---- Battles
    DateTime factionPlayStartTime; // start of the current battle of factions or guilds
    /// Removes the walls that keep the sides apart until a battle starts.
    void HideCollider();
    void ShowFactionStatusBoard();
    /// Whether the current zone allows automatic play to return to its start position.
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

    Ref<GameObject> goAgitFire, goAgitSymbol; // parent of the symbol
    Ref<GameObject> symbol_;
    int32_t wantedSymbol_ = 0; // creature id
    float checkElapsed = 0;
};
