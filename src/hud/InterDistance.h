#pragma once

#include "engine/ui/Label.h"
#include "ui/NGUIBehaviour.h"

/// How far it still is to where the own character goes by itself.
class InterDistance : public NGUIBehaviour
{
public:
    Ref<Label> labelInfo, labelDistance;
    float distance = 0; // the one that it shows, in metres

    void Active(bool active);
    void UpdateDistance(float metres);
    void UpdateInfo(const std::string& text) { labelInfo->setText(text); }

    LAYOUT_FIELDS(labelInfo, labelDistance)
};
