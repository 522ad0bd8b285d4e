#include "engine/ui/Input.h"

#include "engine/LayoutBuilder.h"
#include "engine/render/Window.h"
#include "engine/Time.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TapGuard.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/Veil.h"
#include "engine/UserActivation.h"
#include "engine/Utf8.h"

#include <climits>

LAYOUT_COMPILED_HERE(Input)

namespace
{
COMPONENT(Input)
constinit std::vector<Input*> fields; // the active ones
} // namespace

Listeners<> Input::onEnter;

// ---- Text

/// Returns the characters of `letters` that the field accepts at position `at` of the text `present`.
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
    caret_ = from_ = taken.size();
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

/// Inserts text at the caret, or replaces the selection.
void Input::put(std::u32string_view letters)
{
    const auto [from, to] = selection();
    replace(from, to, letters);
}

/// Replaces a range of the text. Does nothing if the field accepts none of the new characters.
void Input::replace(size_t from, size_t to, std::u32string_view letters)
{
    std::u32string text = toCharacters(text_);
    text.erase(from, std::min(to, text.size()) - from);
    const std::u32string taken = accepted(letters, from, text);
    if (taken.empty() && !letters.empty()) return;
    text.insert(from, taken);
    caret_ = from_ = from + taken.size();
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

// ---- Input focus

Ref<Input> Input::typedIn()
{
    const auto& object = Touch::selected();
    const Ref<Input> field = object ? object->get<Input>() : nullptr;
    if (field && field->isSelected() && !field->isCovered()) return field;
    Ref<Input> uppermost;
    for (Input* const one : fields)
        if (one->waitsForLetters && one->isInReach() &&
            (!uppermost || Panel::depthOf(one->object()) > Panel::depthOf(uppermost->object())))
            uppermost = one;
    return uppermost;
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
    from_ = caret_;
    showText();
}

// ---- Forms

/// Returns the object that a touch at the field's centre would hit. Returns the field's own object if the touch would hit the
/// overlay behind a popup, such as a tooltip (see Veil).
Ref<GameObject> Input::topmost() const
{
    const auto area = object()->get<TouchArea>();
    const auto topmost = area ? TouchArea::topmostAt(area->samples().front()) : nullptr;
    return topmost && topmost->get<Veil>() ? object() : topmost;
}

bool Input::isInReach() const { return topmost() == object(); }

/// Whether a panel in front covers the field, judged by the result of topmost().
bool Input::isCovered() const
{
    const auto over = topmost();
    return over && over != object() && Panel::depthOf(over) > Panel::depthOf(object());
}

/// Returns the enabled fields in reading order. Excludes fields that are covered or scrolled out of view, judged by the result
/// of topmost().
std::vector<Ref<Input>> Input::form()
{
    struct Place
    {
        Ref<Input> field;
        Vec2 at;
        int line = 0;
    };
    std::vector<Place> places;
    for (Input* const field : fields)
        if (field->isEnabled() && field->isInReach())
            places.emplace_back(field, Vec2(field->object()->worldPosition()));
    std::ranges::sort(places, std::greater(), [](const Place& place) { return place.at.y; });
    constexpr float sameLine = 20;
    for (size_t i = 1; i < places.size(); ++i)
        places[i].line = places[i - 1].line + (places[i - 1].at.y - places[i].at.y > sameLine);
    std::ranges::stable_sort(places, {}, [](const Place& place) { return std::pair(place.line, place.at.x); });
    std::vector<Ref<Input>> form;
    for (const Place& place : places) form.push_back(place.field);
    return form;
}

/// Selects the field with its whole text, so that typing replaces it.
void Input::enter()
{
    setSelected(true);
    select(0, SIZE_MAX);
}

bool Input::enterNext(bool back)
{
    auto form = Input::form();
    if (form.empty()) return false;
    if (back) std::ranges::reverse(form);
    const auto present = typedIn();
    const auto found = std::ranges::find(form, present);
    const auto next = found == form.end() ? found : std::next(found);
    const auto& field = next == form.end() ? form.front() : *next;
    if (field == present) return false;
    field->enter();
    return true;
}

/// For the Enter key: moves the input focus to the next field of the form. Returns false if this field is the last one.
bool Input::goOn()
{
    const auto form = Input::form();
    return !form.empty() && form.back() != Ref<Input>(this) && enterNext(false);
}

/// Implements `beginsForm`: selects the field, but only if it has just appeared, is the first one of its form, is empty or for
/// numbers, and no other field receives keyboard input.
void Input::beginForm()
{
    if (TouchInput::clock() >= isNewUntil_) return;
    const bool isAmount = kind == Kind::Integer || kind == Kind::Number;
    const auto typed = typedIn();
    if ((typed && typed != Ref<Input>(this)) || (!text_.empty() && !isAmount)) {
        isNewUntil_ = 0;
    } else if (const auto form = Input::form(); !form.empty() && form.front() == Ref<Input>(this)) {
        isNewUntil_ = 0;
        enter();
    }
}

// ---- Text and key events

/// Inserts the unfinished composition of an input method into the text.
void Input::composingEnds()
{
    if (!composed_.empty()) textEntered(toUtf8(composed_));
}

void Input::textEntered(const std::string& text)
{
    composed_.clear();
    put(toCharacters(text));
}

void Input::textComposed(const std::string& text, size_t caret)
{
    if (from_ != caret_ && !text.empty()) put({});
    composed_ = toCharacters(text);
    composedCaret_ = caret;
    change(text_, false);
}

void Input::keyPressed(int key)
{
    const auto [from, to] = selection();
    const bool isSelected = from != to, leaves = isSelected && !Touch::isShiftHeld();
    const bool all = Touch::isControlHeld(); // words instead of characters; the whole text instead of a line
    switch (key) {
    case Key::Tab: enterNext(Touch::isShiftHeld()); return;
    case Key::Backspace: return isSelected ? put({}) : replace(before(caret_), caret_, {});
    case Key::Delete: return isSelected ? put({}) : replace(caret_, after(caret_), {});
    case Key::Left: return moveTo(leaves ? from : before(caret_));
    case Key::Right: return moveTo(leaves ? to : after(caret_));
    case Key::Up: return moveTo(placeAbove(1));
    case Key::Down: return moveTo(placeAbove(-1));
    case Key::Home: return moveTo(all ? 0 : startOfLine());
    case Key::End: return moveTo(all ? SIZE_MAX : endOfLine());
    case Key::SelectAll: return select(0, SIZE_MAX);
    case Key::Copy:
    case Key::Cut:
        if (!isSelected || kind == Kind::Password) return;
        Window::copy(toUtf8(toCharacters(text_).substr(from, to - from)));
        if (key == Key::Cut) put({});
        return;
    case Key::Enter:
    case Key::KeypadEnter:
        if (kind == Kind::Lines) return textEntered("\n");
        if (onSubmit.empty() && goOn()) return;
        submit();
        return onEnter();
    }
}

// ---- Selection

/// Selects a range, with the caret at `to`. There is no selection during a composition.
void Input::select(size_t from, size_t to)
{
    const size_t end = toCharacters(text_).size();
    caret_ = std::min(to, end);
    from_ = composed_.empty() ? std::min(from, end) : caret_;
    change(text_, false);
}

void Input::moveTo(size_t place)
{
    place = startOfLetter(place);
    select(Touch::isShiftHeld() ? from_ : place, place);
}

size_t Input::startOfLetter(size_t place) const
{
    for (const TextPiece& letter : lettersOf(toCharacters(text_)))
        if (place < letter.to) return letter.from;
    return place;
}

/// Splits the text into words and the characters between them. A password counts as one word, to hide its structure.
std::vector<TextPiece> Input::words() const
{
    const std::u32string text = toCharacters(text_);
    return kind == Kind::Password ? std::vector<TextPiece>{{0, text.size(), true}} : wordsOf(text);
}

/// Returns the steps of the caret: characters, or words with Ctrl.
std::vector<TextPiece> Input::steps() const
{
    if (!Touch::isControlHeld()) return lettersOf(toCharacters(text_));
    auto steps = words();
    std::erase_if(steps, [](const TextPiece& piece) { return !piece.isWord; });
    return steps;
}

size_t Input::before(size_t place) const
{
    size_t before = 0;
    for (const TextPiece& step : steps())
        if (step.from < place) before = step.from;
    return before;
}

size_t Input::after(size_t place) const
{
    for (const TextPiece& step : steps())
        if (step.to > place) return step.to;
    return SIZE_MAX;
}

bool Input::keepsDrags() const
{
    const auto touch = Touch::current();
    return isEnabled() && touch && touch->id == Touch::mouse;
}

void Input::pressed(bool down)
{
    Control::pressed(down);
    if (!down || !label) return;
    const auto touch = Touch::current();
    selects_ = keepsDrags() ? touch : nullptr;
    taps_ = selects_ ? TapGuard::taps() : 1;
    const auto piece = pieceAt(touch->world());
    firstPiece_ = taps_ == 1 && Touch::isShiftHeld() ? std::pair(from_, from_) : piece;
    selectUpTo(piece);
}

void Input::dragged(Vec2)
{
    if (selects_) selectUpTo(pieceAt(selects_->world()));
}

/// For single-line fields: extends the selection while the mouse is dragged beyond the left or right edge, so that the text
/// scrolls.
void Input::scrollWithMouse()
{
    if (!selects_ || kind == Kind::Lines || !body()) return;
    const float x = object()->fromWorld(Vec3(selects_->world())).x;
    const Rect room = body()->localRect();
    if (x >= room.x0 && x <= room.x1) return;
    const size_t place = x < room.x0 ? before(caret_) : after(caret_);
    if (std::min(place, toCharacters(text_).size()) != caret_) selectUpTo({place, place});
}

void Input::selectUpTo(std::pair<size_t, size_t> piece)
{
    const auto& [from, to] = firstPiece_;
    piece.first < from ? select(to, piece.first) : select(from, std::max(to, piece.second));
}

/// Returns the range that a tap at a point selects: a caret position, a word or the whole text.
std::pair<size_t, size_t> Input::pieceAt(Vec2 world) const
{
    const Vec2 point(label->object()->fromWorld(Vec3(world)));
    float nearest = INFINITY;
    size_t place = 0;
    bool isBehind = false; // whether the point is right of the position
    const auto consider = [&](Vec2 there, size_t candidate) {
        const float distance = std::abs(there.x - point.x) + 100 * std::abs(there.y - point.y);
        if (distance >= nearest) return;
        nearest = distance;
        place = candidate;
        isBehind = there.x <= point.x;
    };
    const auto places = caretPlaces();
    for (const auto& [at, there] : places) consider(there, at);
    for (const auto& [at, box] : shownLetters()) // the end of a wrapped line selects the start of the next
        consider({box.x1, box.centre().y}, places.upper_bound(at)->first);
    if (place > caret_) place = std::max(caret_, place - std::min(place, composed_.size()));
    const size_t end = toCharacters(text_).size();
    place = std::min(place, end); // the placeholder can be longer than the text
    if (taps_ > 2) return {0, end};
    const size_t letter = place > 0 && (!isBehind || place == end) ? place - 1 : place;
    if (taps_ == 2)
        for (const TextPiece& word : words())
            if (letter < word.to) return {word.from, word.to};
    place = startOfLetter(place);
    return {place, place};
}

// ---- Display

/// Returns the index and the box of each character that the label shows. An unfinished composition of an input method counts as
/// part of the text. The boxes are in the label's space.
std::vector<std::pair<size_t, Rect>> Input::shownLetters() const
{
    std::vector<size_t> places; // character index for each byte
    for (const char c : label->text()) places.push_back(places.empty() ? first_ : places.back() + ((c & 0xC0) != 0x80));
    std::vector<std::pair<size_t, Rect>> letters;
    for (const auto& character : label->characters()) letters.emplace_back(places.at(character.at), character.box);
    return letters;
}

/// Returns the caret's positions in the label's space, by character index. The entry SIZE_MAX is for all indices after the
/// visible text.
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
            continue; // combining mark, part of the previous character
        places[first_ + i] = pen;
        if (letter != letters.end()) pen.x = letter->second.x1;
        if (!breaks) continue;
        const Vec2 next{room.x0, pen.y - static_cast<float>(label->fontSize() + label->spacingY())};
        if (next.y < room.y0) break; // no room for another line
        pen = next;
    }
    places.emplace(SIZE_MAX, pen);
    return places;
}

/// Returns the caret position `lines` lines above; the current one if no such line is visible.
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

/// Returns the caret position at the end of the line. In a wrapped line, this is before its final blank or, without one, at the
/// start of the next line. May be wrong in the last visible line if more lines are hidden below.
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
    constexpr float placeholderOpacity = 0.7f;
    if (!textColor_) textColor_ = label->color();
    std::u32string text = toCharacters(text_);
    if (kind == Kind::Password) text.assign(text.size(), U'•');
    text.insert(caret_, composed_);
    label->setColor(text.empty() ? textColor_->withAlpha(textColor_->a * placeholderOpacity) : *textColor_);

    auto show = [&](size_t from, size_t to) {
        first_ = from;
        label->setText(toUtf8(text.substr(from, to - from)));
    };
    constexpr size_t most = 500; // characters, more than any screen can show in a line
    if (text.empty()) {
        first_ = 0;
        label->setText(placeholder_);
    } else if (kind == Kind::Lines) {
        show(0, std::min(text.size(), 10 * most));
    } else {
        // Show as much text as fits around the caret.
        const size_t caret = shownCaret(), wanted = first_, end = std::min(caret + most, text.size());
        show(caret - std::min(caret, most), end);
        const float room = body() ? static_cast<float>(body()->width() - 2 * margin) : INFINITY;
        if (static_cast<float>(label->width()) > room) {
            std::map<size_t, float> starts; // left edge of each character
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
    caretSprite_->object()->setPosition(Vec3(caretPlaces().lower_bound(shownCaret())->second));

    const bool isEmpty = text_.empty() && composed_.empty(); // the placeholder is visible
    const bool composes = !composed_.empty();
    const auto [from, to] = composes ? std::pair(caret_, caret_ + composed_.size()) : selection();
    std::vector<Rect> lines;
    for (const auto& [at, box] : shownLetters()) {
        if (isEmpty || at < from || at >= to) continue;
        if (lines.empty() || box.y0 != lines.back().y0)
            lines.push_back(box);
        else
            lines.back() = lines.back().with({box.x1, box.y1});
    }
    while (marks_.size() < lines.size()) marks_.push_back(addSprite("mark", label->depth() - 1)); // behind the text
    for (size_t i = 0; i < marks_.size(); ++i) {
        marks_[i]->setEnabled(i < lines.size());
        if (i >= lines.size()) continue;
        Rect line = lines[i];
        line.y0 -= 3; // includes descenders
        if (composes) line.y1 = line.y0 + 2;
        marks_[i]->setAlpha(composes ? 1 : 0.5f);
        marks_[i]->setSize(static_cast<int>(line.width()), static_cast<int>(line.height()));
        marks_[i]->object()->setPosition(Vec3(line.centre()));
    }
}

Rect Input::caretBox() const
{
    if (!caretSprite_) return {};
    const Rect box = caretSprite_->localRect();
    const Vec2 low(caretSprite_->object()->toWorld({box.x0, box.y0})),
        high(caretSprite_->object()->toWorld({box.x1, box.y1}));
    return {low.x, low.y, high.x, high.y};
}

void Input::enabled()
{
    constexpr double toOpen = 1; // seconds, for windows that open with an animation
    Control::enabled();
    fields.push_back(this);
    isNewUntil_ = beginsForm && UserActivation::now() && !Touch::isByFinger() ? TouchInput::clock() + toOpen : 0;
}

void Input::updated()
{
    beginForm();
    if (!caretSprite_) return;
    scrollWithMouse();
    const bool blinksOut = std::fmod(Time::real() - caretSince_, 1.0) > 0.5;
    const auto waits = [this] { return waitsForLetters && !Touch::isByFinger() && typedIn() == Ref<Input>(this); };
    caretSprite_->setAlpha(!blinksOut && (isSelected() || waits()) ? 1 : 0);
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
    std::erase(fields, this);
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
    caretSprite_ = addSprite("caret", label->depth());
    caretSprite_->setSize(2, label->fontSize() + 4);
}

Ref<Widget> Input::addSprite(const char* name, int depth)
{
    const auto sprite = GameObject::create(name, label->object())->add<Sprite>();
    sprite->setDepth(depth);
    sprite->setAlpha(0);
    return sprite;
}
