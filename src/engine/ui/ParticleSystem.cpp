/*
 * Emits particles and draws them as quads, either into the widget's geometry with fill() or into a
 * camera's mesh with face(). A particle stores only its time of birth and its random starting
 * values; place, velocity and colour are computed from its age when needed, so nothing accumulates
 * between frames. updated() advances the clock, removes expired particles and then emits new ones
 * with bear(). Ages come from that clock, so holding it freezes all movement. Drag, gravity and
 * the factors over life are read at that moment, so changing them also affects living particles.
 */
#include "engine/ui/ParticleSystem.h"

#include "engine/ContentLimits.h"
#include "engine/Curve.h"
#include "engine/LayoutBuilder.h"
#include "engine/Random.h"
#include "engine/render/Matrix.h"
#include "engine/Skeleton.h"
#include "engine/Time.h"

namespace
{
COMPONENT(ParticleSystem)

constexpr int shapeSize = 128; // pixels, for each shape

/// Returns the brightness of a shape at a point, from 0 to 1. The coordinates of the point go from -1 to 1.
float brightness(ParticleSystem::Shape shape, float x, float y)
{
    // `inside` falls from 1 in the centre to 0 at distance 1 and stays 0 in the corners. A dot at
    // distance 0.5 gets 0.75 cubed, about 0.42.
    const float far = std::hypot(x, y), inside = std::max(1 - far * far, 0.0f);
    if (shape == ParticleSystem::Shape::Dot) return inside * inside * inside;
    // Bell curve around radius 0.8: at 0.85 the brightness is exp(-1), about 0.37. The last factor
    // cuts it off at distance 1.
    if (shape == ParticleSystem::Shape::Ring) return std::exp(-std::pow((far - 0.8f) / 0.05f, 2.0f)) * (far < 1);
    // The rays end where the two roots add up to 1, as at (0.25, 0.25). The lower limit of 0 also
    // keeps the fractional power below from getting a negative base, which would give NaN.
    const float rays = std::max(1 - std::sqrt(std::abs(x)) - std::sqrt(std::abs(y)), 0.0f);
    return std::min(std::pow(rays * 1.7f, 1.4f) + std::pow(inside, 30.0f) * 0.7f, 1.0f);
}

/// Returns a picture with all shapes side by side, in white on a transparent background.
Held<Picture> drawShapes()
{
    constexpr auto shapes = enumEntries<ParticleSystem::Shape>();
    const auto picture = std::make_shared<Picture>(shapeSize * static_cast<int>(shapes.size()), shapeSize);
    auto pixel = picture->pixels().begin();
    // Takes the centre of a pixel, which keeps the shapes symmetric: pixel 0 gives -0.992 and
    // pixel 127 gives 0.992.
    auto place = [](int at) { return (static_cast<float>(at) + 0.5f) / shapeSize * 2 - 1; };
    // A row of the picture crosses all shapes, so the loop over shapes must lie between y and x
    // for `pixel` to advance without gaps.
    for (int y = 0; y < shapeSize; ++y)
        for (const auto& [name, shape] : shapes)
            for (int x = 0; x < shapeSize; ++x)
                *pixel++ = static_cast<uint32_t>(brightness(shape, place(x), place(y)) * 255) << 24 | 0xFFFFFF;
    picture->changed();
    return picture;
}

Vec2 towards(float degrees)
{
    // Degrees to radians, counterclockwise from the x axis: 90 gives (0, 1).
    const float angle = degrees * 0.0174532925f;
    return {std::cos(angle), std::sin(angle)};
}
} // namespace

float ParticleSystem::Range::any() const { return from == to ? from : Random::range(from, to); }

void fromJson(const Json& json, ParticleSystem::Range& range)
{
    // One number such as 5 becomes {5, 5}, for which any() returns 5 without drawing a random
    // number.
    const Vec2 ends = json.isNumber() ? Vec2{fromJson<float>(json), fromJson<float>(json)} : fromJson<Vec2>(json);
    range = {ends.x, ends.y};
}

Held<Picture> ParticleSystem::picture() const
{
    // Drawn at the first call, then shared by all systems.
    static const Held<Picture> shapes = drawShapes();
    return look.picture ? look.picture : shapes;
}

Rect ParticleSystem::part() const
{
    if (look.picture) return {0, 0, 1, 1};
    const float shapes = static_cast<float>(enumEntries<Shape>().size());
    return {static_cast<float>(+shape) / shapes, 0, static_cast<float>(+shape + 1) / shapes, 1};
}

void ParticleSystem::scale(float factor)
{
    // Living particles keep the size and speed from their birth, while fall() applies the new
    // gravity to their whole age.
    for (Range* range : {&size, &speed, &radius}) *range = {range->from * factor, range->to * factor};
    area = area * factor;
    gravity *= factor;
}

// ---- Playback

void ParticleSystem::enabled()
{
    if (inWorld)
        show();
    else
        Widget::enabled();
    // Each activation starts afresh, without particles from the previous one.
    particles_.clear();
    clock_ = 0;
    state_ = State::Stopped;
    if (playsAtOnce) begin();
}

void ParticleSystem::disabled()
{
    hide();
    Widget::disabled();
}

void ParticleSystem::parentChanged()
{
    if (!inWorld) Widget::parentChanged();
}

void ParticleSystem::begin()
{
    // After a pause, `begun_` and `born_` are kept, so the round continues where it was held. If
    // the system is already playing, nothing changes.
    if (state_ == State::Stopped) {
        begun_ = clock_;
        born_ = 0;
    }
    state_ = State::Playing;
}

void ParticleSystem::play()
{
    for (const auto& system : object()->getAllBelow<ParticleSystem>()) system->begin();
}

void ParticleSystem::pause()
{
    // A stopped system must not become paused: updated() would return early and its last particles
    // would freeze.
    for (const auto& system : object()->getAllBelow<ParticleSystem>())
        if (system->isPlaying()) system->state_ = State::Paused;
}

void ParticleSystem::stop()
{
    // Living particles age on in updated() until they expire, even if the system was paused
    // before.
    for (const auto& system : object()->getAllBelow<ParticleSystem>()) system->state_ = State::Stopped;
}

float ParticleSystem::time() const
{
    const double time = clock_ - begun_ - delay, length = std::max(duration, 0.01f);
    if (state_ == State::Stopped || time <= 0) return 0;
    if (!loop) return static_cast<float>(std::min(time, length));
    // The end of a round counts as `length`, not 0: with a duration of 2, time 4 gives 2.
    const double inRound = std::fmod(time, length);
    return static_cast<float>(inRound > 0 ? inRound : length);
}

void ParticleSystem::updated()
{
    if (!isAlive() || isPaused()) return;
    clock_ += Time::step();
    if (!particles_.empty()) markChanged();
    // Expired particles go first, which makes room below the limit for those born in this frame.
    std::erase_if(particles_, [this](const Particle& particle) { return clock_ - particle.born >= particle.life; });
    if (!isPlaying()) return;

    const double length = std::max(duration, 0.01f), time = clock_ - begun_ - delay;
    if (time < 0) return;
    // The first burst comes as soon as the delay is over. The total is computed from the elapsed
    // time, so the frame rate does not matter: looping with duration 2, burst 5 and rate 10, time
    // 3 gives 2 * 5 + 30 = 40 particles.
    const auto rounds = loop ? static_cast<int64_t>(time / length) + 1 : 1;
    const double one = (loop ? time : std::min(time, length)) * rate; // number emitted at `rate`
    // Clamped while still a double, because converting a value outside the range of int64_t is
    // undefined.
    const auto all = static_cast<int64_t>(std::clamp(static_cast<double>(rounds) * burst + one, 0.0, 1e15));
    if (born_ < all) {
        markChanged();
        if (staysBehind)
            if (const auto skeleton = object()->getAbove<Skeleton>())
                skeleton->show(); // the object may be attached to a bone
    }
    for (; born_ < all && particles_.size() < ContentLimits::mostParticles; ++born_) particles_.push_back(bear());
    // Particles beyond the limit count as emitted. Otherwise they would all follow later, as soon
    // as there is room.
    born_ = std::max(born_, all);
    // A system that does not loop keeps playing until its last particle has expired.
    if (!loop && time >= length && particles_.empty()) state_ = State::Stopped;
}

// ---- Particles

ParticleSystem::Particle ParticleSystem::bear() const
{
    Particle particle{.born = clock_,
                      .life = std::max(life.any(), 0.01f),
                      .size = size.any(),
                      .angle = angle.any(),
                      .spin = spin.any(),
                      .place = {},
                      .speed = Vec3(towards(direction.any()) * speed.any())};
    if (!inWorld) {
        const Rect born = localRect();
        particle.place = {Random::range(born.x0, born.x1), Random::range(born.y0, born.y1)};
        return particle;
    }
    // One random heading turns both the starting offset and the velocity, so particles fly
    // outwards from where they start.
    const Quat side = Quat::about({0, 1, 0}, heading.any());
    auto along = [](float length) { return Random::range(-length / 2, length / 2); };
    particle.place = Vec3(along(area.x), along(area.y), along(area.z)) + side * Vec3(radius.any(), 0, 0);
    particle.speed = side * particle.speed;
    if (staysBehind) {
        const Vec3 middle = object()->worldPosition();
        particle.place = object()->toWorld(particle.place);
        // toWorld() converts points, so subtracting the object's position leaves only the rotated
        // and scaled direction.
        particle.speed = object()->toWorld(particle.speed) - middle;
        particle.size *= (object()->toWorld({1, 0, 0}) - middle).length();
    }
    return particle;
}

/// Returns the particle's displacement since its start, without the effect of gravity.
Vec3 ParticleSystem::way(const Particle& particle) const
{
    const float time = age(particle);
    // Integral of a speed that decays exponentially. It approaches speed / drag; without drag,
    // that formula would divide by 0.
    return particle.speed * (drag > 0 ? (1 - std::exp(-drag * time)) / drag : time);
}

Vec3 ParticleSystem::fall(const Particle& particle) const
{
    return {0, -gravity * age(particle) * age(particle) / 2, 0};
}

/// Returns the particle's current velocity. Gravity changes only its y component.
Vec3 ParticleSystem::flight(const Particle& particle) const
{
    // Derivative of way() and fall(), so it must change together with them.
    return particle.speed * std::exp(-drag * age(particle)) - Vec3(0, gravity * age(particle), 0);
}

Vec3 ParticleSystem::placeOf(size_t number) const
{
    const Particle& particle = particles_.at(number);
    const Vec3 place = particle.place + way(particle) + fall(particle);
    return staysBehind ? object()->fromWorld(place) : place;
}

float ParticleSystem::lifeLeft(size_t number) const { return particles_.at(number).life - age(particles_[number]); }

ParticleSystem::Sides ParticleSystem::sidesOf(const Particle& particle, Vec2 flight) const
{
    const float time = age(particle), half = particle.size / 2 * during(sizeOverLife, time / particle.life, 1.0f);
    Vec2 ahead = towards(particle.angle + particle.spin * time);
    // These are half lengths. With speed 100 and a streak of 0.1, the half grows by 5 and the quad
    // by 10.
    float length = half * stretch;
    if (const float fast = flight.length(); streak > 0 && fast > 0) {
        ahead = flight * (1 / fast);
        length += fast * streak / 2;
    }
    return {ahead * length, Vec2{-ahead.y, ahead.x} * half};
}

void ParticleSystem::fill(Geometry& geometry)
{
    if (inWorld) return; // drawn by cameras instead
    const Rect cell = part(), &shown = look.part;
    // Places the shape's cell inside `look.part`. With a picture of its own the cell is
    // everything, which leaves `look.part` itself.
    const Rect uv{shown.x0 + cell.x0 * shown.width(), shown.y0 + cell.y0 * shown.height(),
                  shown.x0 + cell.x1 * shown.width(), shown.y0 + cell.y1 * shown.height()};
    const Color tint = color().withAlpha(finalAlpha()) * look.tint;
    for (const Particle& particle : particles_) {
        const Vec2 middle(particle.place + way(particle) + fall(particle));
        const auto [right, up] = sidesOf(particle, Vec2(flight(particle)));

        // Alpha is premultiplied, and also darkens the background: additive light has almost none, and a brighter colour.
        Color light = tint * during(colorOverLife, age(particle) / particle.life, Color());
        // Colour times alpha stays the same for any glow. With light.a 0.8 and glow 0.5, alpha is
        // 0.4 and the colour doubles. The minimum avoids a division by 0 at full glow.
        const float alpha = std::max(light.a * (1 - glow), 0.001f), brighter = light.a / alpha;
        light = {light.r * brighter, light.g * brighter, light.b * brighter, alpha};

        const size_t first = geometry.vertices.size();
        geometry.addQuad({}, uv, light);
        // Taken only after addQuad(), which may move the vertices in memory.
        Vertex* corner = &geometry.vertices[first];
        for (const Vec2 place : {middle - right - up, middle - right + up, middle + right + up, middle + right - up})
            (corner++)->position = place;
    }
}

void ParticleSystem::face(Mesh& mesh, const Eye& eye)
{
    const Matrix place = Matrix::toWorld(*object());
    auto column = [&](size_t at) { return Vec3(place.columns[at], place.columns[at + 1], place.columns[at + 2]); };
    const Vec3 x = column(0), y = column(4), z = column(8), middle = column(12);
    // Applies the object's rotation and scale, but not its position. With staysBehind, bear() has
    // already done so.
    auto turned = [&](Vec3 way) { return staysBehind ? way : x * way.x + y * way.y + z * way.z; };
    const float scale = x.length(), sizeScale = staysBehind ? 1 : scale; // others were scaled at the start
    // Flat particles rotate with the object.
    const Vec3 right = !flat         ? eye.right
                       : staysBehind ? Vec3(1, 0, 0)
                                     : x.normalized(),
               up = !flat         ? eye.up
                    : staysBehind ? Vec3(0, 0, 1)
                                  : z.normalized();

    // One mesh has one blend mode, so glow acts as a switch here, unlike the gradual blending in
    // fill().
    look.adds = glow >= 0.5f;
    mesh.picture = picture();
    // Fade out particles close to the camera, which would hide the scene.
    const auto shown = [&](Vec3 at) {
        // At 3.75 metres, half of the alpha remains.
        constexpr float gone = 2.5f, whole = 5; // metres
        return look.adds ? 1 : std::clamp(((at - eye.place).length() - gone) / (whole - gone), 0.0f, 1.0f);
    };
    const Rect uv = part();
    for (const Particle& particle : particles_) {
        // The fall is added after turned(), so that gravity points down in the world even if the
        // object is tilted.
        const Vec3 at =
            (staysBehind ? Vec3() : middle) + turned(particle.place + way(particle)) + fall(particle) * scale;
        const Vec3 fast = streak > 0 ? turned(flight(particle)) : Vec3();
        // Projects the velocity onto the quad's axes, so the streak follows the movement as it is
        // seen.
        const Sides sides = sidesOf(particle, {dot(fast, right), dot(fast, up)});
        const Vec3 a = (right * sides.right.x + up * sides.right.y) * sizeScale,
                   b = (right * sides.up.x + up * sides.up.y) * sizeScale;
        Color tint = color() * during(colorOverLife, age(particle) / particle.life, Color());
        tint.a *= shown(at);
        addQuad(mesh, {at - a - b, at - a + b, at + a + b, at + a - b}, uv, tint);
    }
}

int ParticleSystem::layer() const { return object()->layer; }
