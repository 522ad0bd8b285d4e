#pragma once

#include "engine/Layout.h"
#include "engine/ui/TouchHandler.h"

/// Base class of carousels. Receives the drags of their cards.
class EnhanceScrollView : public Component
{
public:
    virtual void OnDragEnhanceViewMove(Vec2 delta) = 0;
    virtual void OnDragEnhanceViewEnd() = 0;
};

/// Card of a carousel. Forwards drags on the card to the carousel.
class UIDragEnhanceView : public Component, public TouchHandler
{
public:
    Ref<EnhanceScrollView> enhanceScrollView;
    void SetScrollView(const Ref<EnhanceScrollView>& view) { enhanceScrollView = view; }
    void OnEnhanceViewDrag(Vec2 delta);
    void OnEnhaneViewDragEnd();

    void dragged(Vec2 units) override { OnEnhanceViewDrag(units); }
    void dragEnded() override { OnEnhaneViewDragEnd(); }

    LAYOUT_FIELDS()
};
