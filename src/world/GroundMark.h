#pragma once

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/Slots.h"

#include <map>

class Mesh;
class Model;

/// Ground decal: lays a flat part of an effect on the ground or water. Small decals tilt with the slope, and wide ones are bent
/// over hills.
class GroundMark : public Component
{
protected:
    void enabled() override;
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }

private:
    struct Bent
    {
        Held<Mesh> made, even; // the original mesh; with more vertices, for hills
        Vec3 place, scale;     // when it was bent last
        Quat turn;
        float cutAt = 0; // size that the vertices were made for
    };
    void bend(Model& model);
    void lookAround();
    bool hasHill(Vec3 from, Vec3 to);
    float heightAt(Vec3 place);
    float groundAt(int x, int z);

    bool isWide_ = false;
    std::map<const Model*, Bent> bent_; // parts of a wide mark
    std::vector<float> heights_;        // ground below a wide mark, at full metres; NaN: unknown
    int middleX_ = 0, middleZ_ = 0;     // middle of `heights_`
};
