#pragma once

#include "engine/Billboard.h"
#include "engine/ui/Widget.h"

/// Particle system for the user interface and the 3D world. In the user interface, particles start inside the widget's
/// rectangle. In the world (`inWorld`), they start at or around the object, and lengths are in metres.
class ParticleSystem : public Widget, public Billboard
{
public:
    MEMBER_ENUM(Shape, int32_t, Dot, Star, Ring)

    /// Range from which each particle gets a random value. In layouts: [from, to], or one number.
    struct Range
    {
        float from = 0, to = 0;
        float any() const;
        friend void fromJson(const Json& json, Range& range);
    };

    bool loop = false;  // false: emits for one round only
    float duration = 1; // of a round, in seconds
    float delay = 0;    // seconds before the first round
    int burst = 0;      // particles emitted at the start of each round
    float rate = 0;     // particles emitted per second

    // ---- Emission and movement
    bool inWorld = false;
    Vec3 area;    // in the world: box around the object in which particles start
    Range radius; // in the world: distance of the start from the vertical axis, in the direction of flight
    Range speed, direction{0, 360}; // units per second; degrees, 90 is upwards
    Range heading{0, 360};          // in the world: degrees around the vertical axis
    float drag = 0;                 // deceleration; 0: none
    float gravity = 0;
    bool staysBehind = false; // in the world: particles do not follow the object

    // ---- Appearance. `look` can set another picture, and the region of it.
    Shape shape = Shape::Dot;
    Range life{1, 1};
    Range size{20, 20}, angle, spin; // angle in degrees, spin in degrees per second
    float stretch = 1;               // ratio of width to height
    float streak = 0;                // motion streak: adds the distance flown in this many seconds; replaces the angle
    bool flat = false;               // in the world: flat on the ground instead of facing the camera
    float glow = 1;                  // blending, from 0 (opaque) to 1 (additive)

    /// Factors for a particle's size and, in colorOverLife, its colour. They are equally spaced over the particle's life, with
    /// interpolation between them.
    std::vector<float> sizeOverLife;
    std::vector<Color> colorOverLife;

    /// Multiplies size, speed, gravity, area and radius by `factor`.
    void scale(float factor);

    // ---- Playback, together with all particle systems below the object
    bool playsAtOnce = true; // starts with the activation
    void play();             // starts, or continues after a pause
    void pause();
    void stop(); // stops the emission
    /// Whether the system is playing. False after stop(), even while particles remain: see isAlive().
    bool isPlaying() const { return state_ == State::Playing; }
    bool isPaused() const { return state_ == State::Paused; }
    bool isAlive() const { return state_ != State::Stopped || !particles_.empty(); }
    /// Returns the time in the current round, from 0 to `duration`; 0 when stopped.
    float time() const;

    // ---- Living particles
    size_t count() const { return particles_.size(); }
    /// Returns the particle's position in the object's space. If the object is tilted or scaled, the effect of gravity may be
    /// inexact.
    Vec3 placeOf(size_t particle) const;
    /// Returns the remaining lifetime of a particle, in seconds.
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
        Vec3 place, speed; // at the start, in the object's space; with staysBehind, in the world
    };
    Particle bear() const;
    float age(const Particle& particle) const { return static_cast<float>(clock_ - particle.born); }
    Vec3 way(const Particle& particle) const;
    Vec3 fall(const Particle& particle) const;
    Vec3 flight(const Particle& particle) const;
    /// Vectors from a particle's centre to the right and upper edges of its quad.
    struct Sides
    {
        Vec2 right, up;
    };
    Sides sidesOf(const Particle& particle, Vec2 flight) const;
    Rect part() const; // region of the shape in the built-in picture

    void begin();

    enum class State { Stopped, Playing, Paused };
    State state_ = State::Stopped;
    std::vector<Particle> particles_;
    double clock_ = 0; // seconds, without pauses
    double begun_ = 0;
    int64_t born_ = 0; // number of particles emitted since `begun_`
};
