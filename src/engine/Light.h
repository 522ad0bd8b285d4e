#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// A light that comes from one direction: the way in which its object looks. A scene has one sun; models in windows
/// have a light of their own, on their layer.
class Light : public Component
{
public:
    Color color{1, 0.86f, 0.66f};
    float intensity = 1;
    float shadowStrength = 0.4f; // 0: none
    int layers = ~(1 << 8);      // what it shines on

    LAYOUT_FIELDS(color, intensity, shadowStrength, layers)

    static const std::vector<Light*>& all(); // the active ones

protected:
    void enabled() override;
    void disabled() override;
};

/// The air of the scene: what comes from all sides, and how far one sees. The settings of the scene that was loaded last
/// count; without any, an evening without fog.
class Atmosphere : public Component
{
public:
    Color sky{0.46f, 0.44f, 0.56f}, ground{0.34f, 0.26f, 0.24f}; // light from above and from below
    bool hasFog = false;
    Color fog{0.72f, 0.52f, 0.46f};
    float fogStart = 40, fogEnd = 200; // in metres

    LAYOUT_FIELDS(sky, ground, hasFog, fog, fogStart, fogEnd)

    static Atmosphere& current();

protected:
    void enabled() override;
    void disabled() override;
};
