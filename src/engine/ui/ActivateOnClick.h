#pragma once

#include "engine/Layout.h"
#include "engine/ui/TouchHandler.h"

/// Component that activates or deactivates `target` when its own object is clicked.
class ActivateOnClick : public Component, public TouchHandler
{
public:
    Ref<GameObject> target;
    bool state = true;

    void clicked() override;

    /// In layouts, `target` is a path: see ToggledObjects::findAround().
    LAYOUT_FIELDS((targetPath_, "target"), state)

private:
    std::string targetPath_;
};
