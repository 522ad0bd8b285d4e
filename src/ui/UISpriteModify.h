#pragma once

#include "engine/ui/Sprite.h"
#include "ui/UIWidgetModify.h"

/// Lets animations set the colour and the fill amount of a sprite.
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
