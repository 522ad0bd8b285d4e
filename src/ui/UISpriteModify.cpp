/*
 * Passes m_FillAmount to the sprite when an update finds it changed. The sprite's own amount is
 * the starting value.
 */
#include "ui/UISpriteModify.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UISpriteModify)
}

void UISpriteModify::OnStart()
{
    UIWidgetModify::OnStart();
    m_Sprite = object()->get<Sprite>();
    m_FillAmount = m_OldFillAmount = m_Sprite->fillAmount();
}

void UISpriteModify::OnUpdate()
{
    UIWidgetModify::OnUpdate();
    if (m_FillAmount == m_OldFillAmount) return;
    m_Sprite->setFillAmount(m_FillAmount);
    m_OldFillAmount = m_FillAmount;
}
