#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ParticleSystem.h"
#include "engine/ui/Table.h"
#include "hud/AuraSlot.h"
#include "ui/NGUIBehaviour.h"
#include "ui/TweenSlider.h"

#include <array>

class Entity;

/// Whom the player has selected.
class InterTarget : public NGUIBehaviour
{
public:
    Ref<Button> boxCollider; // around the open menu: a touch there closes it
    Ref<GameObject> goRoot;
    std::array<Ref<Sprite>, 3> spriteGrade; // of monsters: plain, elite, boss
    Ref<Sprite> spriteFace;
    Ref<Label> labelLevel, labelName, labelHP, labelHPPercent;
    Ref<ProgressBar> sliderHP;
    Ref<TweenSlider> tweenHPDelay; // follows it
    Ref<ParticleSystem> particleFx;
    Ref<Table> uiTable; // the menu
    Ref<Button> buttonPlayerInfo;
    Ref<Table> uiTablebAura;
    Template<AuraSlot> baseAuraSlot;

    /// None clears it. Who has just died stays for half a second. NPCs and the own character change nothing.
    void SetEntity(const Ref<Entity>& entity);
    void SetBuffData();
    /// The auras of this one, if it is the one that shows.
    void UpdateBuffData(const Ref<Entity>& en);

    /// What can be done with another player.
    void OnClickInfo();
    void OnClick() { ShowContextMenu(false); }
    void OnPlayerDetail();

    LAYOUT_FIELDS(boxCollider, goRoot, spriteGrade, spriteFace, labelLevel, labelName, labelHP, labelHPPercent,
                  sliderHP, tweenHPDelay, particleFx, uiTable, buttonPlayerInfo, uiTablebAura, baseAuraSlot)
    LAYOUT_HANDLERS(On(boxCollider, OnClick), On(buttonPlayerInfo, OnPlayerDetail), OnClickInfo)

protected:
    void created() override;
    void enabled() override;
    void afterUpdated() override;

private:
    void Clear();
    void ShowContextMenu(bool bShow);
    void UpdateEntity(const Ref<Entity>& entity);
    void ShowWho();
    void ShowGrade(int32_t mark);
    void ShowState();
    void ShowNext();
    void HideIfGone();
    bool isGone() const;

    Ref<Entity> curEntity;
    Ref<Entity> nextEntity; // once the dead one has been seen
    bool isSwitching = false;
};
