#pragma once

#include "engine/ui/Label.h"
#include "ui/NGUIBehaviour.h"

/// HUD display of the distance to the next waypoint of an automatic journey.
class InterDistance : public NGUIBehaviour
{
public:
    Ref<Label> labelInfo, labelDistance;
    float distance = 0; // displayed distance in metres

    void Active(bool active);
    void UpdateDistance(float metres);
    void UpdateInfo(const std::string& text) { labelInfo->setText(text); }

    LAYOUT_FIELDS(labelInfo, labelDistance)
};
