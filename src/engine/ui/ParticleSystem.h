#pragma once

#include "engine/Billboard.h"
#include "engine/ui/Widget.h"

/// Soft sparks, stars and rings that are born somewhere, fly, turn, grow and fade. On the interface they come from the
/// widget's rectangle. In the world they come from around their object, and cameras see them: there, all lengths are in
/// metres. Each time that it is switched on it begins anew.
class ParticleSystem : public Widget, public Billboard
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

    // ---- Where they are born, and where they fly
    bool inWorld = false;
    Vec3 area;                      // in the world: a box around the object
    Range radius;                   // in the world: so far from its upright axis, in the direction of their flight
    Range speed, direction{0, 360}; // units in a second; 90 is upwards
    Range heading{0, 360};          // in the world: to which side, around the upright axis
    float drag = 0;                 // the higher, the sooner it has lost its speed
    float gravity = 0;
    bool staysBehind = false; // in the world: where they were born, when the object moves on

    // ---- What they look like. The look has their own picture, if any, and the part of it that shows
    Shape shape = Shape::Dot;
    Range life{1, 1};
    Range size{20, 20}, angle, spin; // degrees, and those in a second
    float stretch = 1;               // how many times as wide as high
    float streak = 0;  // longer, along their flight, by what they fly in so many seconds; then they have no angle
    bool flat = false; // in the world: they lie on the ground, in the place of facing the camera
    float glow = 1;    // from 0, where it covers what is behind it, to 1, where it adds its light to that

    /// From birth to death, at equal distances: factors of the size and of the widget's colour.
    std::vector<float> sizeOverLife;
    std::vector<Color> colorOverLife;

    /// All lengths: where they are born, how large they are and how fast they fly and fall.
    void scale(float factor);

    // ---- Playing, together with all systems below its object
    bool playsAtOnce = true; // when it is switched on
    void play();             // from the beginning, or on after a pause
    void pause();
    void stop(); // no more are born
    /// Until the last one is gone.
    bool isPlaying() const { return state_ == State::Playing; }
    bool isPaused() const { return state_ == State::Paused; }
    bool isAlive() const { return state_ != State::Stopped || !particles_.empty(); }
    /// In this round, from 0 to the duration; 0 when it is stopped.
    float time() const;

    // ---- Those that fly now
    size_t count() const { return particles_.size(); }
    /// In the space of the object.
    Vec3 placeOf(size_t particle) const;
    /// Seconds.
    float lifeLeft(size_t particle) const;

    Held<Picture> picture() const override;

    LAYOUT_FIELDS(loop, duration, delay, burst, rate, inWorld, area, radius, speed, direction, heading, drag, gravity,
                  staysBehind, shape, life, size, angle, spin, stretch, streak, flat, glow, look, sizeOverLife,
                  colorOverLife, playsAtOnce)

protected:
    void enabled() override;
    void updated() override;
    void disabled() override;
    void parentChanged() override;
    void fill(Geometry& geometry) override;
    void face(Mesh& mesh, const Eye& eye) override;
    int layer() const override;

private:
    struct Particle
    {
        double born;
        float life;
        float size, angle, spin;
        Vec3 place, speed; // at its birth, in the space of the object; or of the world, if it stays behind
    };
    Particle bear() const;
    float age(const Particle& particle) const { return static_cast<float>(clock_ - particle.born); }
    Vec3 way(const Particle& particle) const;
    Vec3 fall(const Particle& particle) const;
    Vec3 flight(const Particle& particle) const;
    /// From the middle of its picture to the right edge and to the upper one.
    struct Sides
    {
        Vec2 right, up;
    };
    Sides sidesOf(const Particle& particle, Vec2 flight) const;
    Rect part() const; // of the picture, without the look's

    void begin();

    enum class State { Stopped, Playing, Paused };
    State state_ = State::Stopped;
    std::vector<Particle> particles_;
    double clock_ = 0; // while it is not paused
    double begun_ = 0;
    int64_t born_ = 0; // how many there were since then
};
