#include "engine/ui/ParticleSystem.h"

#include "engine/LayoutBuilder.h"
#include "engine/Random.h"
#include "engine/Time.h"

namespace
{
COMPONENT(ParticleSystem)

constexpr int shapeSize = 128; // in pixels, of each shape

/// How bright it is at a point, which lies between -1 and 1.
float brightness(ParticleSystem::Shape shape, float x, float y)
{
    const float far = std::hypot(x, y), inside = std::max(1 - far * far, 0.0f);
    if (shape == ParticleSystem::Shape::Dot) return inside * inside * inside;
    if (shape == ParticleSystem::Shape::Ring) return std::exp(-std::pow((far - 0.8f) / 0.05f, 2.0f)) * (far < 1);
    const float rays = std::max(1 - std::sqrt(std::abs(x)) - std::sqrt(std::abs(y)), 0.0f);
    return std::min(std::pow(rays * 1.7f, 1.4f) + std::pow(inside, 30.0f) * 0.7f, 1.0f);
}

/// All shapes side by side, in white.
Held<Picture> drawShapes()
{
    constexpr auto shapes = enumEntries<ParticleSystem::Shape>();
    const auto picture = std::make_shared<Picture>(shapeSize * static_cast<int>(shapes.size()), shapeSize);
    auto pixel = picture->pixels().begin();
    auto place = [](int at) { return (static_cast<float>(at) + 0.5f) / shapeSize * 2 - 1; };
    for (int y = 0; y < shapeSize; ++y)
        for (const auto& [name, shape] : shapes)
            for (int x = 0; x < shapeSize; ++x)
                *pixel++ = static_cast<uint32_t>(brightness(shape, place(x), place(y)) * 255) << 24 | 0xFFFFFF;
    picture->changed();
    return picture;
}

/// What a list says of a moment between 0 and 1.
template <class T> T during(const std::vector<T>& list, float moment, T without)
{
    if (list.empty()) return without;
    const float place = moment * static_cast<float>(list.size() - 1);
    const size_t before = static_cast<size_t>(place), after = std::min(before + 1, list.size() - 1);
    return lerp(list[before], list[after], place - static_cast<float>(before));
}

Vec2 towards(float degrees)
{
    const float angle = degrees * 0.0174532925f;
    return {std::cos(angle), std::sin(angle)};
}
} // namespace

float ParticleSystem::Range::any() const { return from == to ? from : Random::range(from, to); }

void fromJson(const Json& json, ParticleSystem::Range& range)
{
    const Vec2 ends = json.isNumber() ? Vec2{fromJson<float>(json), fromJson<float>(json)} : fromJson<Vec2>(json);
    range = {ends.x, ends.y};
}

Held<Picture> ParticleSystem::picture() const
{
    static const Held<Picture> shapes = drawShapes();
    return shapes;
}

void ParticleSystem::enabled()
{
    Widget::enabled();
    particles_.clear();
    time_ = 0;
    born_ = 0;
}

void ParticleSystem::updated()
{
    time_ += Time::step();
    if (!particles_.empty()) markChanged();
    std::erase_if(particles_, [this](const Particle& particle) { return time_ - particle.born >= particle.life; });

    const double length = std::max(duration, 0.01f), time = time_ - delay;
    if (time < 0) return;
    const auto rounds = loop ? static_cast<int64_t>(time / length) + 1 : 1;
    const auto all = rounds * burst + static_cast<int64_t>((loop ? time : std::min(time, length)) * rate);
    if (born_ < all) markChanged();
    for (; born_ < all; ++born_) particles_.push_back(bear());
}

ParticleSystem::Particle ParticleSystem::bear() const
{
    const Rect area = localRect();
    return {.born = time_,
            .life = std::max(life.any(), 0.01f),
            .place = {Random::range(area.x0, area.x1), Random::range(area.y0, area.y1)},
            .speed = towards(direction.any()) * speed.any(),
            .size = size.any(),
            .angle = angle.any(),
            .spin = spin.any()};
}

void ParticleSystem::fill(Geometry& geometry)
{
    const float shapes = static_cast<float>(enumEntries<Shape>().size());
    const Rect uv{static_cast<float>(+shape) / shapes, 0, static_cast<float>(+shape + 1) / shapes, 1};
    const Color tint = color().withAlpha(finalAlpha());
    for (const Particle& particle : particles_) {
        const float age = static_cast<float>(time_ - particle.born), moment = std::min(age / particle.life, 1.0f);
        const float way = drag > 0 ? (1 - std::exp(-drag * age)) / drag : age;
        const Vec2 middle = particle.place + particle.speed * way - Vec2{0, gravity * age * age / 2};
        const float half = particle.size / 2 * during(sizeOverLife, moment, 1.0f);
        const Vec2 ahead = towards(particle.angle + particle.spin * age);
        const Vec2 right = ahead * (half * stretch), up = Vec2{-ahead.y, ahead.x} * half;

        // Colours are drawn multiplied by their alpha, and dim what is behind them by it. Light does not dim: it has
        // next to no alpha, and a colour so much brighter.
        Color light = tint * during(colorOverLife, moment, Color());
        const float alpha = std::max(light.a * (1 - glow), 0.001f), brighter = light.a / alpha;
        light = {light.r * brighter, light.g * brighter, light.b * brighter, alpha};

        const size_t first = geometry.vertices.size();
        geometry.addQuad({}, uv, light);
        Vertex* corner = &geometry.vertices[first];
        for (const Vec2 place : {middle - right - up, middle - right + up, middle + right + up, middle + right - up})
            (corner++)->position = place;
    }
}
