#pragma once

#include "engine/Camera.h"
#include "engine/Slots.h"
#include "engine/ui/Texture.h"
#include "features/items/UIItemInfoNew.h"
#include "features/social/CoupleLeaderboard.h"
#include "ui/SkillSlot.h"
#include "ui/TweenSlider.h"

#include <memory>

class EntityUIChar;

/// Panel for one partner of a couple: model, message, couple level and ring.
class UIPlayerInfo : public UIInternalBase
{
public:
    Couple::CoupleInfo coupleInfo;

    Ref<Label> labelNickname, labelLevel, labelJob, labelFaction, labelLasttime, labelMessage;
    Ref<Label> labelCoupleLevel;
    Ref<TweenSlider> sliderCoupleLevel;
    Ref<SkillSlot> skillSlot; // skill of the couple level
    Ref<IconSlot> iconSlot;   // ring
    Ref<UIItemInfoNew> uiItemInfo;
    Ref<Texture> texturePlayer; // image of cameraPlayer, which films the model outside the world
    Ref<Camera> cameraPlayer;
    Ref<GameObject> goModel; // parent of the model

    UIPlayerInfo();
    ~UIPlayerInfo() override;

    /// Prepares the widgets. `pointSteps`: the points that each couple level needs.
    void Init(const std::vector<int32_t>& pointSteps);
    void Opening() override;
    void SetData(const Couple::CoupleInfo& info);
    void SetItemData(const Held<_ITEM_DATA>& ring);
    /// Updates the profile, message and couple level from `coupleInfo`.
    void Refresh();

    LAYOUT_FIELDS(labelNickname, labelLevel, labelJob, labelFaction, labelLasttime, labelMessage, labelCoupleLevel,
                  sliderCoupleLevel, skillSlot, iconSlot, uiItemInfo, texturePlayer, cameraPlayer, goModel)

private:
    void ShowCoupleLevel();
    void ShowFigure(const Held<struct _CREATURE_PC>& creature);

    std::unique_ptr<EntityUIChar> uiCharacter;
};
