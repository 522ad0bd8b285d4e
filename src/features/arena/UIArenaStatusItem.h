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

/// How a fighter fares during a match. Either it follows somebody who stands in the arena, or it shows a member of a
/// team, whose figure may be far away. Any widget may be left out of a layout.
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
    Opt<TweenSlider> tweenHPDelay;  // falls after the bar
    Opt<ParticleSystem> particleFx; // when the bar changes
    Opt<Sprite> spriteBlock;        // covers who is not here

    void Clear();
    void SetEntity(const Ref<EntityPlayer>& player);
    /// Shows what has changed since.
    void UpdateEntityInfo();

    void SetPlayer(const _CREATURE_PC& pcInfo);
    void UpdatePlayerHP(int32_t hp);
    /// As his figure has it, when that is here.
    void UpdatePlayerHP();
    void SetBlock(bool block);
    /// Those who have left.
    void SetLeave(std::span<const uint32_t> leave);

    LAYOUT_FIELDS(spriteClassFace, spriteClassMark, labelLevel, labelPower, petItem, spritePet, sliderHP, sliderMP,
                  labelHP, labelMP, tweenHPDelay, particleFx, spriteBlock)

private:
    Ref<EntityPlayer> entityPlayer;
    int32_t MaxHP = 0, CurHP = 0, MaxMP = 0, CurMP = 0; // as shown
    float maxHP = 0;
};
