/*
 * Compares m_Color with the last applied color at each update, and touches the widget only after a
 * change.
 */
#include "ui/UIWidgetModify.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIWidgetModify)
}

void UIWidgetModify::OnStart()
{
    m_Widget = object()->get<Widget>();
    // Replaces any m_Color set earlier.
    m_Color = m_OldColor = m_Widget->color();
}

void UIWidgetModify::OnUpdate()
{
    if (m_Color == m_OldColor) return;
    m_Widget->setColor(m_Color);
    m_OldColor = m_Color;
}
