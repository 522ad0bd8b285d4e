#pragma once

#include "engine/ui/Sprite.h"
#include "ui/UIWidgetModify.h"

/// Applies changes of m_Color and m_FillAmount to the sprite on its object.
class UISpriteModify : public UIWidgetModify
{
public:
    float m_FillAmount = 1;

    LAYOUT_FIELDS()

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    Ref<Sprite> m_Sprite;
    float m_OldFillAmount = 1;
};
