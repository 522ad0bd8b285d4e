#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/render/Mesh.h"

class Model;

/// Skybox: gradient, sun disc and distant hills. The horizon takes its colour from the fog.
class Sky : public Component
{
public:
    Color zenith = Color::rgb(0x8487A6);
    Color sun = Color::rgb(0xFFEBB8); // the disc
    float sunSize = 8;                // diameter in degrees
    float sunHeight = 15;             // degrees above the horizon; the direction is that of the light
    Color hills = Color::rgb(0xA87B78);
    float hillHeight = 11; // degrees

    LAYOUT_FIELDS(zenith, sun, sunSize, sunHeight, hills, hillHeight)

protected:
    void created() override;
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }

private:
    Held<Mesh> make(Color horizon, float sunAngle) const;

    Ref<Model> model_;
    Color horizon_, zenith_;
    float sunAngle_ = 0;
};
