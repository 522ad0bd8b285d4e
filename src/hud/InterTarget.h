#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ParticleSystem.h"
#include "engine/ui/Table.h"
#include "hud/AuraSlot.h"
#include "ui/NGUIBehaviour.h"
#include "ui/TweenSlider.h"

#include <array>

class Entity;

/// Target frame: name, health and auras of the selected entity.
class InterTarget : public NGUIBehaviour
{
public:
    Ref<Button> boxCollider; // covers the screen while the menu is open; closes the menu
    Ref<GameObject> goRoot;
    std::array<Ref<Sprite>, 3> spriteGrade; // monster grades: normal, elite, boss
    Ref<Sprite> spriteFace;
    Ref<Label> labelLevel, labelName, labelHP, labelHPPercent;
    Ref<ProgressBar> sliderHP;
    Ref<TweenSlider> tweenHPDelay; // follows sliderHP with a delay
    Ref<ParticleSystem> particleFx;
    Ref<Table> uiTable; // context menu
    Ref<Button> buttonPlayerInfo;
    Ref<Table> uiTablebAura;
    Template<AuraSlot> baseAuraSlot;

    /// Shows an entity; null clears the frame. If the frame shows a dead entity, the change waits for half a second. Ignores
    /// NPCs and the own character.
    void SetEntity(const Ref<Entity>& entity);
    void SetBuffData();
    /// Updates the auras if this entity is displayed.
    void UpdateBuffData(const Ref<Entity>& en);

    /// Opens the context menu if the displayed entity is another player.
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
    void ShowIdentity();
    void ShowGrade(int32_t mark);
    void ShowState();
    void ShowNext();
    void HideIfGone();
    bool isGone() const;

    Ref<Entity> curEntity;
    Ref<Entity> nextEntity; // shown after the dead one
    bool isSwitching = false;
};
