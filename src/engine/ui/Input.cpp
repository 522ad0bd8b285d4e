#include "engine/ui/Input.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touch.h"

LAYOUT_COMPILED_HERE(Input)

namespace
{
COMPONENT(Input)

// ---- UTF-8: places are those of bytes, and always between two letters.

bool isInsideLetter(std::string_view text, size_t at) { return at < text.size() && (text[at] & 0xC0) == 0x80; }

size_t letterBefore(std::string_view text, size_t at)
{
    if (at > 0) --at;
    while (at > 0 && isInsideLetter(text, at)) --at;
    return at;
}

size_t letterAfter(std::string_view text, size_t at)
{
    if (at < text.size()) ++at;
    while (isInsideLetter(text, at)) ++at;
    return at;
}

size_t countLetters(std::string_view text)
{
    return static_cast<size_t>(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}
} // namespace

// ---- The text

/// What the field takes of a text that is put in at a place.
std::string Input::accepted(std::string_view text, size_t at, std::string_view present) const
{
    int room = INT_MAX;
    auto units = [](std::string_view letter) { return letter.size() == 4 ? 2 : 1; };
    if (characterLimit > 0) {
        room = characterLimit;
        for (size_t i = 0; i < present.size(); i = letterAfter(present, i))
            room -= units(present.substr(i, letterAfter(present, i) - i));
    }
    std::string taken;
    for (size_t i = 0, next; i < text.size(); i = next) {
        next = letterAfter(text, i);
        const std::string_view letter = text.substr(i, next - i);
        const char c = letter[0];
        const bool isFirst = at == 0 && taken.empty();
        const bool isDigit = c >= '0' && c <= '9';
        const bool hasPoint = present.find('.') != present.npos || taken.find('.') != taken.npos;
        const bool fits = kind == Kind::Integer  ? isDigit || (c == '-' && isFirst)
                          : kind == Kind::Number ? isDigit || (c == '-' && isFirst) || (c == '.' && !hasPoint)
                          : kind == Kind::Lines  ? c == '\n' || static_cast<unsigned char>(c) >= ' '
                                                 : static_cast<unsigned char>(c) >= ' ';
        if (!fits) continue;
        room -= units(letter);
        if (room < 0) break;
        taken += letter;
    }
    return taken;
}

void Input::set(std::string_view text, bool notify)
{
    const std::string taken = accepted(text, 0, {});
    caret_ = taken.size();
    change(taken, notify);
}

void Input::change(std::string text, bool notify)
{
    const bool changed = text != text_;
    text_ = std::move(text);
    caretSince_ = Time::real();
    showText();
    if (!changed || !notify) return;
    const Current<Input> current(this);
    onChange();
}

void Input::setPlaceholder(std::string_view text)
{
    placeholder_ = text;
    showText();
}

void Input::submit()
{
    const Current<Input> current(this);
    onSubmit();
}

// ---- Typing

bool Input::isSelected() const { return isActive() && Touch::selected() == object(); }

void Input::setSelected(bool selected)
{
    if (selected || isSelected()) Touch::select(selected ? object() : nullptr);
}

void Input::selected(bool) { showText(); }

void Input::pressed(bool down)
{
    Control::pressed(down);
    if (!down || !label) return;
    const Vec2 point(label->object()->fromWorld(Vec3(Touch::current()->world())));
    float nearest = INFINITY;
    for (const auto& character : label->characters()) {
        auto consider = [&](float x, size_t at) {
            const float distance = std::abs(x - point.x) + 100 * std::abs(character.box.centre().y - point.y);
            if (distance >= nearest) return;
            nearest = distance;
            caret_ = at;
        };
        const size_t at = placeOf(character.at);
        consider(character.box.x0, at);
        consider(character.box.x1, letterAfter(text_, at));
    }
    change(text_, false);
}

void Input::textEntered(const std::string& text)
{
    const std::string taken = accepted(text, caret_, text_);
    std::string changed = text_;
    changed.insert(caret_, taken);
    caret_ += taken.size();
    change(std::move(changed), true);
}

void Input::keyPressed(int key)
{
    auto erase = [&](size_t from, size_t to) {
        std::string changed = text_;
        changed.erase(from, to - from);
        caret_ = from;
        change(std::move(changed), true);
    };
    auto moveTo = [&](size_t place) {
        caret_ = place;
        change(text_, false);
    };
    switch (key) {
    case Key::Backspace: return erase(letterBefore(text_, caret_), caret_);
    case Key::Delete: return erase(caret_, letterAfter(text_, caret_));
    case Key::Left: return moveTo(letterBefore(text_, caret_));
    case Key::Right: return moveTo(letterAfter(text_, caret_));
    case Key::Home: return moveTo(0);
    case Key::End: return moveTo(text_.size());
    case Key::Enter:
    case Key::KeypadEnter: return kind == Kind::Lines ? textEntered("\n") : submit();
    }
}

// ---- What shows

/// The place in the text of a letter that the label shows.
size_t Input::placeOf(size_t shown) const
{
    if (text_.empty()) return 0;
    size_t place = first_;
    if (kind != Kind::Password) return place + shown;
    while (shown-- > 0) place = letterAfter(text_, place); // one star for each letter
    return place;
}

void Input::showText()
{
    if (!label) return;
    if (!textColor_) textColor_ = label->color();
    const bool isEmpty = text_.empty();
    label->setColor(isEmpty ? textColor_->withAlpha(textColor_->a * 0.5f) : *textColor_);

    auto show = [&](size_t from, size_t to) {
        const std::string part = text_.substr(from, to - from);
        label->setText(kind == Kind::Password ? std::string(countLetters(part), '*') : part);
    };
    if (isEmpty) {
        label->setText(placeholder_);
    } else {
        const size_t wanted = std::exchange(first_, 0);
        show(0, text_.size());
        const float room = body() ? static_cast<float>(body()->width() - 2 * margin) : INFINITY;
        if (kind != Kind::Lines && static_cast<float>(label->width()) > room) {
            // As much as fits around the caret.
            std::map<size_t, float> starts; // of the letters
            for (const auto& character : label->characters()) starts[placeOf(character.at)] = character.box.x0;
            starts[text_.size()] = label->localRect().x1;
            auto at = [&](size_t place) { return starts.lower_bound(place); };
            auto from = at(std::min(wanted, caret_)), to = at(caret_);
            while (at(caret_)->second - from->second > room) ++from;
            while (std::next(to) != starts.end() && std::next(to)->second - from->second <= room) ++to;
            first_ = from->first;
            show(first_, to->first);
        }
    }
    showCaret();
}

void Input::showCaret()
{
    if (!caretSprite_) return;
    const auto characters = label->characters();
    const Rect room = label->localRect();
    Vec2 place{room.x0, kind == Kind::Lines ? room.y1 - label->fontSize() / 2.0f : room.centre().y};
    if (text_.empty() && !characters.empty()) // of the hint
        place.y = characters.front().box.centre().y;
    if (!text_.empty())
        for (const auto& character : characters) {
            if (placeOf(character.at) >= caret_) {
                if (placeOf(character.at) == caret_) place = {character.box.x0, character.box.centre().y};
                break;
            }
            place = {character.box.x1, character.box.centre().y};
        }
    caretSprite_->object()->setPosition(Vec3(place));
}

void Input::updated()
{
    if (!caretSprite_) return;
    const bool blinksOut = std::fmod(Time::real() - caretSince_, 1.0) > 0.5;
    caretSprite_->setAlpha(isSelected() && !blinksOut ? 1 : 0);
}

void Input::created()
{
    const std::string given = std::exchange(text_, {});
    if (kind == Kind::Lines && label) {
        label->setAnchors(Widget::Anchors::filling(object(), margin, margin));
        label->setPivot(Pivot::TopLeft);
        label->setOverflow(Label::Overflow::Clamp);
    }
    set(given, false);
}

void Input::disabled()
{
    Control::disabled();
    if (Touch::selected() == object()) Touch::select(nullptr);
    if (caretSprite_) caretSprite_->setAlpha(0);
}

EventList* Input::event(const std::string& name)
{
    return name.empty() || name == "onSubmit" ? &onSubmit : name == "onChange" ? &onChange : nullptr;
}

void Input::buildParts(LayoutBuilder& builder)
{
    buildBody(builder);
    buildLabel(builder, [&](Label& label) {
        label.setReadsMarks(false);
        label.setOverflow(Label::Overflow::Free);
        label.setPivot(Pivot::Left);
        Widget::Anchors anchors = Widget::Anchors::filling(object(), margin);
        anchors.right = {};
        label.setAnchors(anchors);
    });
    if (!label) return;
    const auto caret = GameObject::create("caret", label->object());
    caretSprite_ = caret->add<Sprite>();
    caretSprite_->setSize(2, label->fontSize() + 4);
    caretSprite_->setDepth(label->depth());
    caretSprite_->setAlpha(0);
}
