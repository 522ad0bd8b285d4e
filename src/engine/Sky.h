#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/render/Mesh.h"

class Model;

/// What is behind all else outdoors: the air from the horizon up, the sun, and far hills. At the horizon it has the colour
/// of the fog.
class Sky : public Component
{
public:
    Color zenith = Color::rgb(0x8487A6);
    Color sun = Color::rgb(0xFFEBB8); // the disc
    float sunSize = 8;                // how wide it is, in degrees
    float sunHeight = 15;             // degrees above the horizon; it stands where the light comes from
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
    Color horizon_;
    float sunAngle_ = 0;
};
