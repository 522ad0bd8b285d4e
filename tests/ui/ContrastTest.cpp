/*
 * Computes how well coloured texts stand out from the theme's backgrounds and compares the ratio
 * with a fixed minimum. contrast() turns both colours into luminances and divides the lighter by
 * the darker. Colours that come from tags inside a label's text are read back from the panel's
 * vertices after a frame, while grade and placeholder colours are read directly.
 */
#include "engine/Frame.h"
#include "engine/Theme.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"
#include "features/growth/UIInfoMine.h"

#include <cmath>
#include <gtest/gtest.h>

namespace
{
// Undoes the sRGB gamma of the three channels before weighting them. The weights add up to 1, so
// white gives 1 and black gives 0; alpha is ignored here.
float luminance(Color color)
{
    const auto linear = [](float value) {
        return value <= 0.03928f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
    };
    return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
}

/// Returns the contrast ratio of text as the Web Content Accessibility Guidelines define it. Their level AA requires at least
/// 4.5 for normal text.
float contrast(Color text, Color ground)
{
    // Translucent text is mixed with its ground first, because that mixture is what the eye sees.
    // White on black gives (1 + 0.05) / (0 + 0.05) = 21.
    const float one = luminance(lerp(ground, text.withAlpha(1), text.a)) + 0.05f, other = luminance(ground) + 0.05f;
    return std::max(one, other) / std::min(one, other);
}
} // namespace

TEST(Contrast, WarningsAndPlaceholdersAreReadable)
{
    constexpr float least = 4.5f;
    const auto panel = GameObject::create("panel", GameObject::create("root")->add<UIRoot>()->object())->add<Panel>();
    const Color button = Theme::color("bark"), row = Theme::color("wood"), field = Theme::color("night");

    const auto label = GameObject::create("label", panel->object())->add<Label>();
    for (const char* const mark : {"[ff0000]", "[ff6060]", "[00ff00]"}) { // lacking and sufficient amounts
        label->setText(mark + std::string("5"));
        Frame::run();
        // Without this stop, the next line would read the first vertex of an empty list.
        ASSERT_FALSE(panel->vertices().empty());
        EXPECT_GE(contrast(panel->vertices()[0].color, button), least) << mark;
    }
    for (const int32_t grade : {0, 2, 5}) EXPECT_GE(contrast(UIInfoMine::GradeColor(grade), row), least) << grade;

    const auto input = GameObject::create("input", panel->object())->add<Input>();
    input->label = label;
    label->setColor(Theme::color("paper"));
    input->setPlaceholder("To everybody in this zone");
    EXPECT_GE(contrast(label->color(), field), least);
}
