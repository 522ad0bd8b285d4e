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
        Held<Mesh> even;    // its mesh, as it was made, with more corners
        Vec3 place, scale;  // where and how large it was when it was bent last
        float fineUpTo = 0; // it has corners enough for that size
    };
    void bend(Model& model);
    void lookAround();
    bool isEven(Vec3 middle, float radius);
    float heightAt(Vec3 place);
    float groundAt(int x, int z);

    bool isWide_ = false;
    std::map<const Model*, Bent> bent_; // the parts of a wide one
    std::vector<float> heights_;    // of the ground below a wide one, at full metres; not a number: not looked up yet
    int middleX_ = 0, middleZ_ = 0; // of those
};
