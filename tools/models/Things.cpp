#include "models/Models.h"

namespace
{
constexpr Color hex(uint32_t color) { return Color::rgb(color); }

Shape makePine()
{
    Shape made =
        skin(Axis::Up, {{-0.3f, 0, 0, 0.2f, 0.2f}, {1.6f, 0, 0, 0.13f, 0.13f}}, {.color = hex(0x6B4A38), .sides = 6});
    for (int i = 0; i < 4; ++i) {
        const float low = 1.0f + static_cast<float>(i) * 1.05f, wide = 1.6f - static_cast<float>(i) * 0.33f;
        made += skin(Axis::Up,
                     {{low + 0.1f, 0, 0, wide * 0.4f, wide * 0.4f}, {low, 0, 0, wide, wide}, {low + 1.9f, 0, 0, 0, 0}},
                     {.color = hex(0x3F6E5A), .sides = 8})
                    .turned({0, static_cast<float>(i) * 21, 0});
    }
    return made.rounded(0);
}

Shape makeHouse()
{
    Shape made = box({-3.2f, -0.5f, -2.7f}, {3.2f, 0.3f, 2.7f}, hex(0x8E8A94));
    made += box({-2.7f, 0.3f, -2.2f}, {2.7f, 2.7f, 2.2f}, hex(0xE8DCC8));
    for (const float x : {-2.7f, -0.9f, 0.9f, 2.7f})
        made += box({x - 0.1f, 0.3f, 2.1f}, {x + 0.1f, 2.7f, 2.3f}, hex(0x5A2C24));
    made += box({-0.6f, 0.3f, 2.15f}, {0.6f, 2.1f, 2.24f}, hex(0x4A2620));
    for (const float x : {-1.8f, 1.8f})
        made += box({x - 0.5f, 1.1f, 2.15f}, {x + 0.5f, 2, 2.24f}, hex(0xFFDD7A)).shining();
    const Color roof = hex(0x52688A);
    made += skin(Axis::Up,
                 {{2.6f, 0, 0, 2.9f, 2.4f}, {2.75f, 0, 0, 3.9f, 3.3f}, {3.2f, 0, 0, 2.9f, 2.3f}, {4.4f, 0, 0, 2, 0.1f}},
                 {.color = roof, .ends = Ends::ClosedEnd, .sides = 4, .square = 1})
                .rounded(0);
    return made;
}
} // namespace

ModelData makeThings()
{
    ModelData model;
    model.add("Pine", makePine());
    model.add("Pine.solid", box({-0.25f, -0.3f, -0.25f}, {0.25f, 2, 0.25f}, {}), {}, 0);
    model.add("House", makeHouse());
    model.add("House.solid",
              box({-3.2f, -0.5f, -2.7f}, {3.2f, 0.3f, 2.7f}, {}) + box({-2.7f, 0.3f, -2.2f}, {2.7f, 2.7f, 2.2f}, {}),
              {}, 0);
    return model;
}
