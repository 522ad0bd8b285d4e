#pragma once

#include "engine/ui/Widget.h"

/// Applies changes of m_Color to the widget on its object.
class UIWidgetModify : public Component
{
public:
    Color m_Color;

    LAYOUT_FIELDS()

protected:
    virtual void OnStart();
    virtual void OnUpdate();
    void started() override { OnStart(); }
    void updated() override { OnUpdate(); }

private:
    Ref<Widget> m_Widget;
    Color m_OldColor;
};
