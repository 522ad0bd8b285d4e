#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// How far it still is to where the own character goes by itself.
class InterDistance : public NGUIBehaviour
{
public:
    float distance = 0; // the one that it shows, in metres

    void Active(bool active) { UNBUILT(); }
    void UpdateDistance(float metres) { UNBUILT(); }
    void UpdateInfo(const std::string& text) { UNBUILT(); }
};
