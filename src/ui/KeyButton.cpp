/*
 * Keeps a list of the active key buttons, and uses it to find the button that a key presses and to
 * show key letters. Enabling or disabling a button changes the list and schedules one refresh of
 * the letters on all listed buttons, because a button that comes or goes can change which other
 * button ranks highest for its key. Both the search and the letters compare panel depths, so that
 * a letter appears where its key would act.
 */
#include "ui/KeyButton.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Theme.h"
#include "engine/Timed.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"

namespace
{
COMPONENT(KeyButton)
constinit std::vector<KeyButton*> buttons; // active buttons

/// Schedules an update of the key letters. An immediate update would be too early: a new window may not have its final depth
/// yet.
void updateLetters()
{
    // Merges calls: ten buttons enabled in a row cause a single refresh.
    constinit static bool isPending = false;
    if (std::exchange(isPending, true)) return;
    CallAfter(0, [] {
        // Cleared before the refresh, so that a call made during it schedules another one.
        isPending = false;
        KeyButton::ShowLetters();
    });
}
} // namespace

void KeyButton::enabled()
{
    buttons.push_back(this);
    ShowLetter();
    updateLetters();
}

void KeyButton::disabled()
{
    // The list holds raw pointers, and no other place removes one.
    std::erase(buttons, this);
    if (sign_) sign_->setActive(false);
    updateLetters();
}

Ref<KeyButton> KeyButton::Reached(KeyFor use)
{
    Ref<KeyButton> uppermost;
    for (KeyButton* const button : buttons) {
        if (std::ranges::find(button->keys, use) == button->keys.end()) continue;
        // Skips only lower buttons. Among buttons of equal depth, the one enabled last wins if it
        // can be touched: of the depths 5, 9 and 9, the second 9.
        if (uppermost && Panel::depthOf(button->object()) < Panel::depthOf(uppermost->object())) continue;
        if (const auto area = button->object()->get<TouchArea>(); area && area->reachedAt()) uppermost = button;
    }
    return uppermost;
}

std::string KeyButton::Hint(const Ref<GameObject>& button)
{
    using enum KeyFor;
    const auto mark = button->get<KeyButton>();
    if (!mark || mark->keys.empty() || !Keys::AreUsed()) return "";
    // A binding that starts with Forward stands for the whole joystick, so the text names four
    // keys, such as "W A S D". Directions without a key are left out.
    const bool isStick = mark->keys.front() == Forward;
    std::string captions;
    for (const KeyFor use : isStick ? std::vector{Forward, Left, Backward, Right} : std::vector{mark->keys.front()})
        if (const std::string caption = Keys::Caption(use); !caption.empty())
            captions += (captions.empty() ? "" : " ") + caption;
    return captions.empty() ? ""
                            : StringMng::Format(Localization::text(isStick ? "Keys.OrHold" : "Keys.OrPress"), captions);
}

void KeyButton::ShowLetters()
{
    for (KeyButton* const button : buttons) button->ShowLetter();
}

/// Whether an active button with a higher depth also lists the first action of `keys`. Always false without a TouchArea.
bool KeyButton::IsOutranked() const
{
    if (!object()->get<TouchArea>()) return false;
    const int depth = Panel::depthOf(object());
    // The loop also meets this button itself, which does no harm because its depth is not greater
    // than its own. Reads `keys.front()`, so `keys` must not be empty; ShowLetter() checks that
    // first.
    return std::ranges::any_of(buttons, [&](const KeyButton* other) {
        return std::ranges::find(other->keys, keys.front()) != other->keys.end() &&
               Panel::depthOf(other->object()) > depth;
    });
}

/// Updates the key letter of the button.
void KeyButton::ShowLetter()
{
    if (letter == Vec2() || keys.empty() || !Keys::AreUsed()) return;
    if (IsOutranked()) {
        if (sign_) sign_->setActive(false);
        return;
    }
    // Created when first needed; later calls only show, hide or relabel it.
    if (!sign_) {
        constexpr int above = 20; // above everything on the button
        sign_ = GameObject::create("key", object());
        sign_->setPosition(Vec3(letter));
        const auto text = sign_->add<Label>();
        Theme::dress(*text, "key");
        text->setDepth(above + 1);
        const auto ground = GameObject::create("ground", sign_)->add<Filling>();
        ground->setColor(Theme::color("night 75%"));
        ground->setDepth(above);
        ground->setSize(20, 20);
    }
    const std::string caption = Keys::Caption(keys.front());
    sign_->setActive(!caption.empty());
    if (caption.empty()) return;
    const auto text = sign_->get<Label>();
    text->setText(caption);
    // Leaves 4 on each side of the caption, but never gets narrower than a square: a width of 30
    // gives 38, and 10 gives 20.
    sign_->getBelow<Filling>()->setWidth(std::max(20, text->width() + 8));
}
