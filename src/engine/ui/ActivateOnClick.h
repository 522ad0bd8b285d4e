#pragma once

#include "engine/Layout.h"
#include "engine/ui/TouchHandler.h"

/// A click on its object switches another one on, or off.
class ActivateOnClick : public Component, public TouchHandler
{
public:
    Ref<GameObject> target;
    bool state = true;

    void clicked() override;

    /// Layouts name the target as ToggledObjects do.
    LAYOUT_FIELDS((targetPath_, "target"), state)

private:
    std::string targetPath_;
};
