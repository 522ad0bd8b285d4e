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

/// One of a couple: the figure, what it has to say, and how far the love of the other has brought it.
class UIPlayerInfo : public UIInternalBase
{
public:
    Couple::CoupleInfo coupleInfo;

    Ref<Label> labelNickname, labelLevel, labelJob, labelFaction, labelLasttime, labelMessage;
    Ref<Label> labelCoupleLevel;
    Ref<TweenSlider> sliderCoupleLevel;
    Ref<SkillSlot> skillSlot; // of that level
    Ref<IconSlot> iconSlot;   // the ring
    Ref<UIItemInfoNew> uiItemInfo;
    Ref<Texture> texturePlayer; // what its camera sees, far away from everything else
    Ref<Camera> cameraPlayer;
    Ref<GameObject> goModel; // below it stands the figure

    UIPlayerInfo();
    ~UIPlayerInfo() override;

    /// With the points that each level of a couple needs.
    void Init(const std::vector<int32_t>& pointSteps);
    void Opening() override;
    void SetData(const Couple::CoupleInfo& info);
    void SetItemData(const Held<_ITEM_DATA>& ring);
    /// What is in the record has changed.
    void Refresh();

    LAYOUT_FIELDS(labelNickname, labelLevel, labelJob, labelFaction, labelLasttime, labelMessage, labelCoupleLevel,
                  sliderCoupleLevel, skillSlot, iconSlot, uiItemInfo, texturePlayer, cameraPlayer, goModel)

private:
    void ShowCoupleLevel();
    void ShowFigure(const Held<struct _CREATURE_PC>& creature);

    std::unique_ptr<EntityUIChar> uiCharacter;
};
