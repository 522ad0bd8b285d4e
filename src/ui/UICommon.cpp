/*
 * Turns numbers, durations and colours into texts or values, filters chat text, and searches and
 * changes the object tree and its widgets. The functions keep no state. Those that destroy
 * children share one loop, and the path functions build on GetPath(). The delayed actions are
 * coroutines; those that wait for an object or a condition test it again afterwards, since it may
 * be gone by then.
 */
#include "ui/UICommon.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "engine/ui/ToggledObjects.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIScrollView.h"
#include "engine/Utf8.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"

// ---- Numbers

std::string UICommon::GetDigitNumber(int64_t number) { return StringMng::Format(strDigitNumber, number); }
std::string UICommon::GetDigitNumber(double number) { return StringMng::Format(strDigitNumber, number); }

std::string UICommon::GetUnitNumber(int32_t number, int32_t depth)
{
    // The index is `depth` after the loop, which must be 0 to 8; at() throws for other values.
    static constexpr std::array unitSymbol{"", " k", " M", " G", " T", " P", " E", " Z", " Y"};
    constexpr int32_t tooLong = 10'000'000;
    // Integer division drops the remainder: 12,345,678 becomes 12,345 at depth 1. One division is
    // enough for an int32_t, whose largest value gives 2,147,483.
    for (; number >= tooLong || number <= -tooLong; number /= 1000) ++depth;
    return GetDigitNumber(number) + unitSymbol.at(static_cast<size_t>(depth));
}

float UICommon::Rate(float min, float max, float value)
{
    // Equal bounds would divide by zero, so they give 0. A reversed range works too: from 10 to 0,
    // the value 2.5 gives -7.5 / -10 = 0.75.
    return max == min ? 0 : std::clamp((value - min) / (max - min), 0.0f, 1.0f);
}

// ---- Durations

namespace
{
constexpr const char* noBreakSpace = "\u00a0";
// Numbers of texts for TableHelper::GetString(). Hour, Minute and Second count on from Day as 247
// to 249, so their order matters.
enum Word : uint32_t { RecentlyText = 72, LongAgoText = 73, Day = 246, Hour, Minute, Second, DaysAndTime = 363 };
} // namespace

std::string UICommon::GetStringTimeSpanSimple(TimeSpan span)
{
    if (span <= TimeSpan()) return {};
    return GetStringTimeSpanSimple(span.days(), span.hours(), span.minutes(), span.seconds());
}

// Zero in all parts gives "0:00", not an empty text. A positive span below one second also ends up
// here.
std::string UICommon::GetStringTimeSpanSimple(int32_t days, int32_t hours, int32_t minutes, int32_t seconds)
{
    if (days > 0) return StringMng::Format(TableHelper::GetString(DaysAndTime), days, hours, minutes, seconds);
    if (hours > 0) return StringMng::Format("{0}:{1:00}:{2:00}", hours, minutes, seconds);
    return StringMng::Format("{0}:{1:00}", minutes, seconds);
}

std::string UICommon::GetStringTimeSpanAll(TimeSpan span)
{
    std::string text;
    auto add = [&](const char* format, int32_t value, Word unit) {
        // Drops zero units only before the first unit shown: 1 day and 5 minutes gives 1, 00, 05
        // and 00, but 5 minutes alone gives 05 and 00.
        if (value <= 0 && text.empty()) return;
        text += (text.empty() ? "" : noBreakSpace) + StringMng::Format(format, value, TableHelper::GetString(unit));
    };
    if (span <= TimeSpan()) return text;
    add("{0}{1}", span.days(), Day);
    add("{0:00}{1}", span.hours(), Hour);
    add("{0:00}{1}", span.minutes(), Minute);
    add("{0:00}{1}", span.seconds(), Second);
    return text;
}

std::string UICommon::GetStringTimeSpan(TimeSpan span)
{
    return span > TimeSpan() ? GetStringTimeSpan(span.days(), span.hours(), span.minutes(), span.seconds()) : "";
}

std::string UICommon::GetStringTimeSpan(int32_t days, int32_t hours, int32_t minutes, int32_t seconds)
{
    // The first part that is not 0 wins, and the rest is cut off without rounding: 1 day 23 hours
    // shows only 1 day.
    for (const auto& [value, unit] :
         {std::pair(days, Day), std::pair(hours, Hour), std::pair(minutes, Minute), std::pair(seconds, Second)})
        if (value != 0) return std::to_string(value) + TableHelper::GetString(unit);
    return {};
}

std::string UICommon::GetStringMinutes(int64_t seconds, bool hasTwoDigits)
{
    return StringMng::Format(hasTwoDigits ? "{0}{1}{2}{3:00}{4}" : "{0}{1}{2}{3}{4}", seconds / 60,
                             TableHelper::GetString(Minute), noBreakSpace, seconds % 60,
                             TableHelper::GetString(Second));
}

std::string UICommon::GetStringConnectTime(TimeSpan span)
{
    // Covers negative spans too. GetStringTimeSpan() would return an empty text for all of these.
    if (span < TimeSpan::seconds(1)) return TableHelper::GetString(RecentlyText);
    if (span.days() > 6) return TableHelper::GetString(LongAgoText);
    return GetStringTimeSpan(span);
}

int32_t UICommon::d6TimeSpan(int32_t a, int32_t b)
{
    // Calculates in seconds because hhmmss numbers cannot be subtracted directly: 130000 - 123000
    // is 46800 - 45000 = 1800 seconds, which becomes 3000, or 30 minutes. If `b` is later than
    // `a`, the result is negative.
    auto seconds = [](int32_t time) { return time / 10000 * 3600 + time / 100 % 100 * 60 + time % 100; };
    const int32_t span = seconds(a) - seconds(b);
    return span / 3600 * 10000 + span / 60 % 60 * 100 + span % 60;
}

// ---- Colours

Color UICommon::ColorARGB(int32_t a, int32_t r, int32_t g, int32_t b)
{
    auto part = [](int32_t value) { return static_cast<float>(value) / 255; };
    return {part(r), part(g), part(b), part(a)};
}

// Rotates alpha from the highest byte to the lowest: 0x80FF0000 becomes 0xFF000080.
Color UICommon::ColorARGB(uint32_t argb) { return Color::rgba(argb << 8 | argb >> 24); }

Color UICommon::ColorRGB(uint32_t rgb, float alpha)
{
    return Color::rgba(rgb << 8 | (static_cast<uint32_t>(alpha * 255) & 0xFF));
}

std::string UICommon::ColorCode(Color color)
{
    // Truncates: 0.5 gives 127, or "7f". The step through int32_t keeps the conversion defined for
    // results outside 0 to 255.
    auto part = [](float value) { return static_cast<uint8_t>(static_cast<int32_t>(value * 255)); };
    return StringMng::Format("{0:x2}{1:x2}{2:x2}", part(color.r), part(color.g), part(color.b));
}

Color UICommon::ColorTone(Color color, float tone) { return color * Color{tone, tone, tone, 1}; }

// ---- Chat texts

namespace
{
bool isEmoticon(char32_t character) { return character >= 0x2680 && character <= 0x268F; }

/// Whether the character ends a word for InsertSpace(), such as a space or a line break.
bool endsRun(char32_t character)
{
    static constexpr std::u32string_view ends = U"\n \u2009\u200A\u200B\u0FFE\u200D\uFE0F";
    return ends.find(character) != ends.npos;
}
} // namespace

bool UICommon::IsSpecialEmoticon(std::string_view text)
{
    // A UTF-8 character has at most four bytes, so these are enough to decode the first one. The
    // test for an empty text must come first, as there would be no element 0.
    return !text.empty() && isEmoticon(toCharacters(text.substr(0, 4))[0]);
}

std::string UICommon::GetSpecialEmoticonFilter(const std::string& text)
{
    const bool emoticons = IsSpecialEmoticon(text);
    std::u32string characters = toCharacters(text);
    // Removes the kind that the text does not begin with: an emoticon, "a" and an emoticon leave
    // the two emoticons, but "a", an emoticon and "b" leave "ab".
    std::erase_if(characters, [&](char32_t character) { return isEmoticon(character) != emoticons; });
    return toUtf8(characters);
}

std::string UICommon::InsertSpace(const std::string& text)
{
    const std::u32string characters = toCharacters(text);
    if (characters.empty()) return text;
    // The first character alone sets the limit for the whole text, even if other scripts follow.
    const int32_t longest = isEmoticon(characters[0]) ? 8 : isLetterWithoutCase(characters[0]) ? 24 : 30;
    std::u32string broken;
    int32_t run = 0;
    for (char32_t character : characters) {
        run = endsRun(character) ? 0 : run + 1;
        if (run > longest) {
            // The space goes before the character that exceeds the limit, and this character
            // starts the new run, hence 1. With a limit of 30, a word of 31 letters is split into
            // 30 and 1.
            broken += U'\u2009';
            run = 1;
        }
        broken += character;
    }
    return toUtf8(broken);
}

// ---- Objects

void UICommon::HideDestroy(const Ref<GameObject>& go)
{
    if (!go) return;
    go->setActive(false);
    go->destroy();
}

namespace
{
template <class Which> void destroyChildren(const Ref<GameObject>& parent, size_t first, Which which)
{
    if (!parent) return;
    // Goes backwards, so that removing a child cannot shift those still to be visited: with 5
    // children and `first` 2, it visits 4, 3 and 2. The comparison before the decrement also ends
    // the loop correctly for 0 children or a `first` beyond the end.
    for (size_t i = parent->childCount(); i-- > first;)
        if (which(parent->child(i))) UICommon::HideDestroy(parent->child(i));
}
} // namespace

void UICommon::DestroyAllChild(const Ref<GameObject>& transform, size_t startIndex)
{
    destroyChildren(transform, startIndex, [](const Ref<GameObject>&) { return true; });
}

void UICommon::DestroyAllChild(const Ref<GameObject>& transform, const Ref<GameObject>& exceptChild)
{
    destroyChildren(transform, 0, [&](const Ref<GameObject>& child) { return child != exceptChild; });
}

void UICommon::DestroyActiveChild(const Ref<GameObject>& transform, size_t startIndex)
{
    destroyChildren(transform, startIndex, [](const Ref<GameObject>& child) { return child->isOn(); });
}

std::string UICommon::GetPath(const Ref<GameObject>& object, const Ref<GameObject>& top)
{
    std::string path;
    for (auto at = object; at; at = at->parent()) {
        path.insert(0, "/" + at->name);
        if (at == top) break;
    }
    return path;
}

std::string UICommon::GetPathWithoutTop(const Ref<GameObject>& object, const Ref<GameObject>& top)
{
    const std::string path = GetPath(object, top);
    // The search starts after the leading slash, so "/top/a/b" becomes "/a/b". If the object is
    // itself the top, there is no second slash and the result is empty.
    const size_t second = path.find('/', 1);
    return second == path.npos ? "" : path.substr(second);
}

bool UICommon::TryFind(const Ref<GameObject>& root, const std::string& path, Ref<GameObject>& found)
{
    // Overwrites `found` even on failure, so a reference from an earlier search does not survive.
    found = root ? root->find(path) : nullptr;
    return static_cast<bool>(found);
}

Ref<NGUIBehaviour> UICommon::GetNGUIBehaviourParent(const Ref<GameObject>& transform)
{
    return transform ? transform->getAbove<NGUIBehaviour>() : nullptr;
}

NGType UICommon::GetNGTypeParent(const Ref<GameObject>& transform)
{
    const auto window = GetNGUIBehaviourParent(transform);
    return window ? window->ngType : NGType::None;
}

void UICommon::ReflectionSuffix(const Ref<GameObject>& transform,
                                const std::function<void(const Ref<GameObject>&)>& callback)
{
    if (!transform) return;
    for (const auto& child : transform->children()) ReflectionSuffix(child, callback);
    callback(transform);
}

void UICommon::UpdateAnchors(const Ref<GameObject>& root)
{
    ReflectionSuffix(root, [](const Ref<GameObject>& object) {
        if (const auto widget = object->get<Widget>()) widget->updateAnchors();
    });
}

// ---- Widgets

void UICommon::Show(const Ref<Component>& part, bool shows)
{
    if (part) part->object()->setActive(shows);
}

void UICommon::SetEnable(const Ref<Button>& button, bool enable, bool onlyBlock)
{
    if (!button) return;
    if (!onlyBlock) button->setEnabled(enable);
    if (const auto block = button->object()->find("ui_block")) block->setActive(!enable);
}

void UICommon::DisableTimer(const Ref<Button>& button, float seconds)
{
    const auto windows = NGUIManager::Get();
    // Leaves a disabled button alone, because the task would enable it at the end although
    // something else had disabled it.
    if (!button || !button->isEnabled() || !windows) return;
    windows->startTask([button, seconds]() -> Task {
        // The button may be destroyed during any of the waits, so it is tested again before each
        // use.
        co_await ::NextFrame();
        if (button) button->setEnabled(false);
        co_await ::NextFrame();
        co_await Seconds(seconds);
        if (button) button->setEnabled(true);
    });
}

void UICommon::SetDragContent(const Ref<UIScrollView>& scrollView, const Ref<GameObject>& content, bool vertical)
{
    if (!scrollView) return;
    const Rect bounds = scrollView->bounds(), view = scrollView->panel()->clipRect();
    const bool moves = vertical ? scrollView->canMoveVertically() && bounds.height() > view.height()
                                : scrollView->canMoveHorizontally() && bounds.width() > view.width();
    if (!content || !moves) return scrollView->resetPosition();

    const Vec2 place(scrollView->object()->fromWorld(content->worldPosition()));
    // The first and last tenth of the content need no scrolling.
    const float marginX = bounds.width() / 10, marginY = bounds.height() / 10;
    // Measured between the margins: with content from 0 to 1000 and a margin of 100, the place 300
    // gives 200 / 800 = 0.25. Places within a margin are clamped to 0 or 1.
    const float x = Rate(bounds.x0 + marginX, bounds.x1 - marginX, place.x);
    // The vertical amount runs against y: content near y1 gives 0, and content near y0 gives 1.
    const float y = 1 - Rate(bounds.y0 + marginY, bounds.y1 - marginY, place.y);
    scrollView->setDragAmount(x, y, false);
    scrollView->setDragAmount(x, y, true);
}

void UICommon::SetDragContent(const Ref<Table>& table, const Ref<GameObject>& content, bool vertical)
{
    // The scroll view is expected on the direct parent of the table; without one, the call has no
    // effect.
    if (table && table->object()->parent())
        SetDragContent(table->object()->parent()->get<UIScrollView>(), content, vertical);
}

void UICommon::TouchPosition(const Ref<GameObject>& transform, Vec3 offset)
{
    const auto touch = Touch::current();
    const auto touched = touch ? touch->object() : nullptr;
    if (!touched) return;
    transform->setWorldPosition(touched->worldPosition());
    transform->setPosition(transform->position() + offset);
}

void UICommon::SetPivotSafeChild(const Ref<Widget>& widget, Pivot pivot, const Action& action)
{
    if (!widget || widget->pivot() == pivot) return;
    // World positions, taken before the pivot changes, since moving the widget's origin would
    // carry its children along.
    std::vector<std::pair<Ref<GameObject>, Vec3>> places;
    for (const auto& child : widget->object()->children()) places.emplace_back(child, child->worldPosition());
    widget->setPivot(pivot);
    action();
    // `action` may have destroyed some children, hence the test. Children that it added are not in
    // the list and stay where it put them.
    for (const auto& [child, place] : places)
        if (child) child->setWorldPosition(place);
}

void UICommon::UpdateToggle(const Ref<ToggledObjects>& objects, bool state)
{
    if (objects && objects->isEnabled()) objects->apply(state);
}

EventList::Entry UICommon::EventDelegateParameter(const Ref<Component>& target, const std::string& methodName,
                                                  Json value)
{
    const Component::Handler handler = target->handler(methodName);
    // Fails when the listener is created, so a misspelt name shows up before the event is ever
    // raised.
    if (!handler) throw std::invalid_argument(typeName(*target) + " has no handler " + methodName + ".");
    Json::Items arguments;
    // A null value means a call without arguments, not a call with a null argument.
    if (!value.isNull()) arguments.push_back(std::move(value));
    return {Action(target, [handler, arguments] { handler(arguments); }), methodName, arguments};
}

Vec3 UICommon::BezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t)
{
    t = std::clamp(t, 0.0f, 1.0f);
    const float u = 1 - t;
    // The four weights add up to 1: at t = 0.5 they are 1/8, 3/8, 3/8 and 1/8. The curve starts at
    // p0 and ends at p3, but generally does not pass through p1 and p2.
    return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
}

// ---- Delayed actions

Task UICommon::NextFrame(std::vector<Action> actions)
{
    // The list is a parameter by value, so the coroutine owns it across its waits. A reference
    // could outlive the caller's list.
    for (const Action& action : actions) {
        co_await ::NextFrame();
        action();
    }
}

Task UICommon::WaitActive(Ref<GameObject> go, Action action)
{
    // Destroying the object also ends the wait, which would otherwise never finish; the action is
    // then skipped.
    co_await Until([&] { return !go || go->isActive(); });
    co_await ::NextFrame();
    if (go) action();
}

Task UICommon::WaitTrue(Callback<bool()> func, Action action)
{
    // An empty `func` ends the wait without running the action.
    co_await Until([&] { return !func || func(); });
    if (func) action();
}

Task UICommon::WaitTrueSeconds(Callback<bool()> func, Action action)
{
    co_await ::NextFrame();
    while (func && !func()) co_await Seconds(1);
    if (func) action();
}

Task UICommon::WaitSeconds(float seconds, std::vector<Action> actions)
{
    // The waits add up: with 2 seconds, three actions run after about 2, 4 and 6 seconds.
    for (const Action& action : actions) {
        co_await Seconds(seconds);
        action();
    }
}

Task UICommon::WaitSecondsRepeat(float seconds, int32_t count, Callback<void(int32_t)> action, Action actionEnd)
{
    for (int32_t i = 0; i < count; ++i) {
        co_await Seconds(seconds);
        action(i);
    }
    // Follows the last repetition without another wait, and runs at once if `count` is 0 or less.
    // `action` receives 0 to `count` - 1.
    actionEnd();
}

// ---- For developers

std::string UICommon::LogMethod(const std::string& variable, const Ref<GameObject>& object, const Ref<GameObject>& top)
{
    const std::string path = GetPathWithoutTop(object, top);
    // Drops the leading slash: "/top/a/b" becomes "a/b", relative to the top. The minimum keeps
    // substr() from throwing when the path is empty.
    return "UICommon::TryFind(object(), \"" + path.substr(std::min<size_t>(1, path.size())) + "\", " + variable + ");";
}

void UICommon::LogDifferences(const std::string& type, const Json& a, const Json& b)
{
    std::string text = type;
    // A std::function, because the lambda has to call itself by name. It descends along the
    // members of `a`, so members that only `b` has are not reported. Places are built on the way
    // down, such as "items[2].count", and only values that are neither objects nor arrays are
    // compared.
    const std::function<void(const std::string&, const Json&, const Json&)> compare =
        [&](const std::string& place, const Json& a, const Json& b) {
            for (const auto& [name, value] : a.members())
                compare(place.empty() ? name : place + "." + name, value, b[name]);
            for (size_t i = 0; i < std::min(a.items().size(), b.items().size()); ++i)
                compare(place + "[" + std::to_string(i) + "]", a[i], b[i]);
            if (!a.isObject() && !a.isArray() && a != b) text += "\n  " + place + "  " + a.text() + " -> " + b.text();
        };
    compare("", a, b);
    Log::information(text);
}
