#include "engine/ui/Input.h"

#include "engine/LayoutBuilder.h"
#include "engine/render/Window.h"
#include "engine/Time.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touch.h"
#include "engine/Utf8.h"

#include <climits>

LAYOUT_COMPILED_HERE(Input)

namespace
{
COMPONENT(Input)
} // namespace

Listeners<> Input::onEnter;

// ---- The text

/// What the field takes of letters that are put in at a place.
std::u32string Input::accepted(std::u32string_view letters, size_t at, std::u32string_view present) const
{
    auto units = [](char32_t letter) { return letter > 0xFFFF ? 2 : 1; };
    int room = characterLimit > 0 ? characterLimit : INT_MAX;
    for (const char32_t letter : present) room -= units(letter);
    bool hasPoint = present.find('.') != present.npos;
    std::u32string taken;
    for (const char32_t letter : letters) {
        const bool isFirst = at == 0 && taken.empty();
        const bool isDigit = letter >= '0' && letter <= '9';
        const bool fits = kind == Kind::Integer  ? isDigit || (letter == '-' && isFirst)
                          : kind == Kind::Number ? isDigit || (letter == '-' && isFirst) || (letter == '.' && !hasPoint)
                                                 : !isControl(letter) || (letter == '\n' && kind == Kind::Lines);
        if (!fits) continue;
        room -= units(letter);
        if (room < 0) break;
        hasPoint |= letter == '.';
        taken += letter;
    }
    return taken;
}

void Input::set(std::string_view text, bool notify)
{
    const std::u32string taken = accepted(toCharacters(text), 0, {});
    caret_ = taken.size();
    allSelected_ = false;
    change(toUtf8(taken), notify);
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

/// In place of all that is selected, or at the caret.
void Input::put(std::u32string_view letters)
{
    allSelected_ ? replace(0, std::u32string::npos, letters) : replace(caret_, caret_, letters);
}

/// Nothing happens when the field takes none of the new letters.
void Input::replace(size_t from, size_t to, std::u32string_view letters)
{
    std::u32string text = toCharacters(text_);
    text.erase(from, to - from);
    const std::u32string taken = accepted(letters, from, text);
    if (taken.empty() && !letters.empty()) return;
    text.insert(from, taken);
    caret_ = from + taken.size();
    allSelected_ = false;
    change(toUtf8(text), true);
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

Ref<Input> Input::typedIn()
{
    const auto& object = Touch::selected();
    const Ref<Input> field = object ? object->get<Input>() : nullptr;
    return field && field->isSelected() ? field : nullptr;
}

bool Input::isSelected() const { return isActive() && Touch::selected() == object(); }

void Input::setSelected(bool selected)
{
    if (selected || isSelected()) Touch::select(selected ? object() : nullptr);
}

std::optional<double> Input::restsFor() const
{
    return text_.empty() && composed_.empty() ? std::nullopt : std::optional(Time::real() - caretSince_);
}

void Input::selected(bool selected)
{
    if (!selected) composingEnds();
    allSelected_ = false;
    showText();
}

/// The player takes what he sees for written.
void Input::composingEnds()
{
    if (!composed_.empty()) textEntered(toUtf8(composed_));
}

void Input::pressed(bool down)
{
    Control::pressed(down);
    if (!down || !label) return;
    const Vec2 point(label->object()->fromWorld(Vec3(Touch::current()->world())));
    float nearest = INFINITY;
    size_t place = 0;
    const auto consider = [&](Vec2 there, size_t candidate) {
        const float distance = std::abs(there.x - point.x) + 100 * std::abs(there.y - point.y);
        if (distance >= nearest) return;
        nearest = distance;
        place = candidate;
    };
    const auto places = caretPlaces();
    for (const auto& [at, there] : places) consider(there, at);
    for (const auto& [at, box] : shownLetters()) // where a line breaks, the caret stands in the next one
        consider({box.x1, box.centre().y}, places.upper_bound(at)->first);
    if (place > caret_) place = std::max(caret_, place - std::min(place, composed_.size()));
    caret_ = std::min(place, toCharacters(text_).size()); // it may be the hint that was pressed
    allSelected_ = false;
    change(text_, false);
}

void Input::textEntered(const std::string& text)
{
    composed_.clear();
    put(toCharacters(text));
}

void Input::textComposed(const std::string& text, size_t caret)
{
    if (allSelected_ && !text.empty()) put({});
    composed_ = toCharacters(text);
    composedCaret_ = caret;
    change(text_, false);
}

void Input::keyPressed(int key)
{
    const size_t end = toCharacters(text_).size();
    const bool all = allSelected_;
    auto moveTo = [&](size_t place) {
        caret_ = std::min(place, end);
        allSelected_ = key == Key::SelectAll && end > 0;
        change(text_, false);
    };
    switch (key) {
    case Key::Backspace: return all || caret_ == 0 ? put({}) : replace(caret_ - 1, caret_, {});
    case Key::Delete: return all ? put({}) : replace(caret_, caret_ + 1, {});
    case Key::Left: return moveTo(all || caret_ == 0 ? 0 : caret_ - 1);
    case Key::Right: return moveTo(all ? end : caret_ + 1);
    case Key::Up: return moveTo(placeAbove(1));
    case Key::Down: return moveTo(placeAbove(-1));
    case Key::Home: return moveTo(startOfLine());
    case Key::End: return moveTo(endOfLine());
    case Key::SelectAll: return moveTo(end);
    case Key::Copy:
    case Key::Cut:
        if (!all || kind == Kind::Password) return;
        Window::copy(text_);
        if (key == Key::Cut) put({});
        return;
    case Key::Enter:
    case Key::KeypadEnter:
        if (kind == Kind::Lines) return textEntered("\n");
        submit();
        return onEnter();
    }
}

// ---- What shows

/// Their places in the text, with what is composed in it, and where they stand around the label.
std::vector<std::pair<size_t, Rect>> Input::shownLetters() const
{
    std::vector<size_t> places; // of the letter that each byte belongs to
    for (const char c : label->text()) places.push_back(places.empty() ? first_ : places.back() + ((c & 0xC0) != 0x80));
    std::vector<std::pair<size_t, Rect>> letters;
    for (const auto& character : label->characters()) letters.emplace_back(places.at(character.at), character.box);
    return letters;
}

/// Where the caret stands around the label: before each letter that shows, after the last one, and for all that does not
/// show any more.
std::map<size_t, Vec2> Input::caretPlaces() const
{
    const Rect room = label->localRect();
    const std::u32string shown = toCharacters(label->text());
    const auto boxes = shownLetters();
    const std::map<size_t, Rect> letters(boxes.begin(), boxes.end());
    std::map<size_t, Vec2> places;
    Vec2 pen{room.x0, kind == Kind::Lines ? room.y1 - label->fontSize() / 2.0f : room.centre().y};
    for (size_t i = 0; i <= shown.size(); ++i) {
        const auto letter = letters.find(first_ + i);
        const bool breaks = i < shown.size() && shown[i] == '\n';
        if (letter != letters.end())
            pen = {letter->second.x0, letter->second.centre().y};
        else if (i < shown.size() && !breaks)
            continue; // it is part of the letter before, as an accent is
        places[first_ + i] = pen;
        if (letter != letters.end()) pen.x = letter->second.x1;
        if (!breaks) continue;
        const Vec2 next{room.x0, pen.y - static_cast<float>(label->fontSize() + label->spacingY())};
        if (next.y < room.y0) break; // the field is full
        pen = next;
    }
    places.emplace(SIZE_MAX, pen);
    return places;
}

/// The caret's, so many lines above; the same where there is no such line.
size_t Input::placeAbove(int lines) const
{
    if (!label) return caret_;
    const auto places = caretPlaces();
    const Vec2 from = places.lower_bound(caret_)->second;
    const float wanted = from.y + static_cast<float>(lines * (label->fontSize() + label->spacingY()));
    float nearest = INFINITY;
    size_t place = caret_;
    for (const auto& [at, there] : places) {
        const float distance = std::abs(there.x - from.x);
        if (std::abs(there.y - wanted) > 1 || distance >= nearest) continue;
        nearest = distance;
        place = at;
    }
    return place;
}

size_t Input::startOfLine() const
{
    if (kind != Kind::Lines || !label) return 0;
    const auto places = caretPlaces();
    auto place = places.lower_bound(caret_);
    const float line = place->second.y;
    while (place != places.begin() && std::abs(std::prev(place)->second.y - line) < 1) --place;
    return place->first;
}

/// Where a line breaks by itself, that is before the space, or else before the first letter of the next one.
size_t Input::endOfLine() const
{
    if (kind != Kind::Lines || !label) return SIZE_MAX;
    const auto places = caretPlaces();
    auto next = places.lower_bound(caret_);
    const float line = next->second.y;
    while (next != places.end() && std::abs(next->second.y - line) < 1) ++next;
    if (next == places.end()) return SIZE_MAX;
    const size_t last = std::prev(next)->first;
    const char32_t letter = toCharacters(label->text()).at(last);
    return letter == ' ' || letter == '\n' ? last : next->first;
}

void Input::showText()
{
    if (!label) return;
    if (!textColor_) textColor_ = label->color();
    std::u32string text = toCharacters(text_);
    if (kind == Kind::Password) text.assign(text.size(), U'•');
    text.insert(caret_, composed_);
    label->setColor(text.empty() ? textColor_->withAlpha(textColor_->a * 0.5f) : *textColor_);

    auto show = [&](size_t from, size_t to) {
        first_ = from;
        label->setText(toUtf8(text.substr(from, to - from)));
    };
    constexpr size_t most = 500; // letters: no line on a screen has more
    if (text.empty()) {
        first_ = 0;
        label->setText(placeholder_);
    } else if (kind == Kind::Lines) {
        show(0, std::min(text.size(), 10 * most));
    } else {
        // As much as fits around the caret.
        const size_t caret = shownCaret(), wanted = first_, end = std::min(caret + most, text.size());
        show(caret - std::min(caret, most), end);
        const float room = body() ? static_cast<float>(body()->width() - 2 * margin) : INFINITY;
        if (static_cast<float>(label->width()) > room) {
            std::map<size_t, float> starts; // of the letters
            for (const auto& [place, box] : shownLetters()) starts[place] = box.x0;
            starts[end] = label->localRect().x1;
            auto at = [&](size_t place) { return starts.lower_bound(place); };
            auto from = at(std::min(wanted, caret)), to = at(caret);
            while (at(caret)->second - from->second > room) ++from;
            while (std::next(to) != starts.end() && std::next(to)->second - from->second <= room) ++to;
            show(from->first, to->first);
        }
    }
    showCaret();
}

void Input::showCaret()
{
    if (!caretSprite_) return;
    const bool isEmpty = text_.empty() && composed_.empty(); // the hint shows
    Rect marked;
    for (const auto& [at, box] : shownLetters()) {
        if (isEmpty) break;
        if (!allSelected_ && (at < caret_ || at >= caret_ + composed_.size())) continue;
        const bool begins = marked.empty() || (!allSelected_ && box.y0 != marked.y0); // each line has its own
        marked = begins ? box : marked.with({box.x0, box.y0}).with({box.x1, box.y1});
    }
    caretSprite_->object()->setPosition(Vec3(caretPlaces().lower_bound(shownCaret())->second));

    markSprite_->setEnabled(!marked.empty());
    if (!allSelected_) marked = {marked.x0, marked.y0 - 3, marked.x1, marked.y0 - 1};
    markSprite_->setAlpha(allSelected_ ? 0.5f : 1);
    markSprite_->setSize(static_cast<int>(marked.width()), static_cast<int>(marked.height()));
    markSprite_->object()->setPosition(Vec3(marked.centre()));
}

Rect Input::caretBox() const
{
    if (!caretSprite_) return {};
    const Rect box = caretSprite_->localRect();
    const Vec2 low(caretSprite_->object()->toWorld({box.x0, box.y0})),
        high(caretSprite_->object()->toWorld({box.x1, box.y1}));
    return {low.x, low.y, high.x, high.y};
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
    if (!std::exchange(composed_, {}).empty()) showText();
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
    auto add = [&](const char* name) {
        const auto sprite = GameObject::create(name, label->object())->add<Sprite>();
        sprite->setDepth(label->depth());
        sprite->setAlpha(0);
        return sprite;
    };
    markSprite_ = add("mark");
    markSprite_->setDepth(label->depth() - 1); // behind the letters
    caretSprite_ = add("caret");
    caretSprite_->setSize(2, label->fontSize() + 4);
}
