/*
 * Checks that brackets typed by a user appear literally in a label, whether the text is set
 * directly or through a format.
 */
#include "engine/text/UserText.h"

#include "core/StringMng.h"
#include "engine/GameObject.h"
#include "engine/text/Markup.h"
#include "engine/ui/Label.h"

#include <gtest/gtest.h>

static_assert(!std::convertible_to<UserText, std::string_view> && !std::convertible_to<FixedUserText<25>, std::string>,
              "whoever shows it as a plain text would show its marks");

TEST(UserText, UserTextIsShownWithoutMarkup)
{
    const std::string typed = "[b][ff0000]Lin[/url]";
    const FixedUserText<25> name = typed;
    const auto label = GameObject::create("label")->add<Label>();
    const auto shown = [&] { return parseMarkup(label->text()).plain; };

    label->setText(name);
    EXPECT_EQ(shown(), typed);
    label->setText(UserText(name));
    EXPECT_EQ(shown(), typed);
    // The tags of the format string are read as markup, while inserted texts stay literal: [i],
    // [/i] and [b] vanish, but the typed tags and [u] are displayed.
    label->setText(StringMng::Format("[i]{0}[/i]: [b]{1}", name, UserText("[u]")));
    EXPECT_EQ(shown(), typed + ": [u]");

    EXPECT_EQ(name, typed); // the stored text is unchanged
    EXPECT_EQ(UserText(name).str(), typed);
}
