#pragma once

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/Slots.h"

#include <map>

class Mesh;
class Model;

/// On a part of an effect that lies on the ground: it takes the height and the slope of the ground or water below its
/// parent, and the direction that the parent looks in. A wide one lies on every hill and in every hollow.
class GroundMark : public Component
{
protected:
    void enabled() override;
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }

private:
    struct Bent
    {
        Held<Mesh> made, even; // its mesh, as it was made; with more corners where hills stand out between those
        Vec3 place, scale;     // where and how large it was when it was bent last
        Quat turn;
        float cutAt = 0; // it has the corners for that size
    };
    void bend(Model& model);
    void lookAround();
    bool hasHill(Vec3 from, Vec3 to);
    float heightAt(Vec3 place);
    float groundAt(int x, int z);

    bool isWide_ = false;
    std::map<const Model*, Bent> bent_; // the parts of a wide one
    std::vector<float> heights_;    // of the ground below a wide one, at full metres; not a number: not looked up yet
    int middleX_ = 0, middleZ_ = 0; // of those
};
