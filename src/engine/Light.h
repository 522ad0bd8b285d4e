#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// Directional light along its object's Z axis, such as the sun.
class Light : public Component
{
public:
    Color color{1, 0.86f, 0.66f};
    float intensity = 1;
    float shadowStrength = 0.4f; // 0: no shadows
    int layers = ~(1 << 8);      // bit mask of the lit layers

    LAYOUT_FIELDS(color, intensity, shadowStrength, layers)

    static const std::vector<Light*>& all(); // the active ones

protected:
    void enabled() override;
    void disabled() override;
};

/// Ambient light and fog. If several components are active, the one activated last applies. The default is an evening without
/// fog.
class Atmosphere : public Component
{
public:
    Color sky{0.46f, 0.44f, 0.56f}, ground{0.34f, 0.26f, 0.24f}; // ambient light from above and from below
    bool hasFog = false;
    Color fog{0.72f, 0.52f, 0.46f};
    float fogStart = 40, fogEnd = 200; // in metres

    LAYOUT_FIELDS(sky, ground, hasFog, fog, fogStart, fogEnd)

    static Atmosphere& current();

protected:
    void enabled() override;
    void disabled() override;
};
