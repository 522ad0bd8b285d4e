#pragma once

#include "engine/ui/Widget.h"

/// Soft sparks, stars and rings that are born somewhere in the widget's rectangle, fly, turn, grow and fade. Each time
/// that it shows it begins anew.
class ParticleSystem : public Widget
{
public:
    MEMBER_ENUM(Shape, int32_t, Dot, Star, Ring)

    /// Every particle gets something between the two. Layouts write [from, to], or one number.
    struct Range
    {
        float from = 0, to = 0;
        float any() const;
        friend void fromJson(const Json& json, Range& range);
    };

    bool loop = false;  // else none are born any more after the first round
    float duration = 1; // of a round, in seconds
    float delay = 0;    // before the first
    int burst = 0;      // at once, in each round
    float rate = 0;     // one after the other, in a second

    Shape shape = Shape::Dot;
    Range life{1, 1};
    Range speed, direction{0, 360}; // units in a second; 90 is upwards
    float drag = 0;                 // the higher, the sooner it has lost its speed
    float gravity = 0;
    Range size{20, 20}, angle, spin; // degrees, and those in a second
    float stretch = 1;               // how many times as wide as high
    float glow = 1;                  // from 0, where it covers what is behind it, to 1, where it adds its light to that

    /// From birth to death, at equal distances: factors of the size and of the widget's colour.
    std::vector<float> sizeOverLife;
    std::vector<Color> colorOverLife;

    size_t count() const { return particles_.size(); }
    Held<Picture> picture() const override;

    LAYOUT_FIELDS(loop, duration, delay, burst, rate, shape, life, speed, direction, drag, gravity, size, angle, spin,
                  stretch, glow, sizeOverLife, colorOverLife)

protected:
    void enabled() override;
    void updated() override;
    void fill(Geometry& geometry) override;

private:
    struct Particle
    {
        double born;
        float life;
        Vec2 place, speed; // at its birth
        float size, angle, spin;
    };
    Particle bear() const;

    std::vector<Particle> particles_;
    double time_ = 0;  // since it shows
    int64_t born_ = 0; // how many there were
};
