#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ParticleSystem.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "features/growth/PetItem.h"
#include "ui/TweenSlider.h"
#include "ui/UIInternalBase.h"

#include <span>

class EntityPlayer;
struct _CREATURE_PC;

/// Status panel of a fighter during a match. SetEntity shows a character in the zone, SetPlayer a team member whose character
/// may not be loaded. All widgets are optional.
class UIArenaStatusItem : public UIInternalBase
{
public:
    uint32_t playerID = 0;
    int32_t sequenceID = 0;

    Opt<Sprite> spriteClassFace, spriteClassMark;
    Opt<Label> labelLevel, labelPower;
    Opt<PetItem> petItem;
    Opt<Sprite> spritePet;
    Opt<ProgressBar> sliderHP, sliderMP;
    Opt<Label> labelHP, labelMP;
    Opt<TweenSlider> tweenHPDelay;  // follows the health bar with a delay
    Opt<ParticleSystem> particleFx; // played when the health changes
    Opt<Sprite> spriteBlock;        // covers an absent fighter

    void Clear();
    void SetEntity(const Ref<EntityPlayer>& player);
    /// Shows the current health and mana of the character that SetEntity has set.
    void UpdateEntityInfo();

    void SetPlayer(const _CREATURE_PC& pcInfo);
    void UpdatePlayerHP(int32_t hp);
    /// Shows the current health of the player that SetPlayer has set, if the player's character is loaded.
    void UpdatePlayerHP();
    void SetBlock(bool block);
    /// Marks the fighter as absent if `leave` contains the fighter's player id, and otherwise as present.
    void SetLeave(std::span<const uint32_t> leave);

    LAYOUT_FIELDS(spriteClassFace, spriteClassMark, labelLevel, labelPower, petItem, spritePet, sliderHP, sliderMP,
                  labelHP, labelMP, tweenHPDelay, particleFx, spriteBlock)

private:
    Ref<EntityPlayer> entityPlayer;
    int32_t MaxHP = 0, CurHP = 0, MaxMP = 0, CurMP = 0; // displayed values
    float maxHP = 0;
};
