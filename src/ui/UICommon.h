#pragma once

#include "engine/Callback.h"
#include "engine/DateTime.h"
#include "engine/EventList.h"
#include "engine/GameObject.h"
#include "engine/StackTrace.h"
#include "ui/NGType.h"

#include <concepts>
#include <functional>
#include <string>
#include <vector>

class Button;
class NGUIBehaviour;
class Table;
class ToggledObjects;
class UIScrollView;
class Widget;
enum class Pivot : int32_t;

/// Helper functions for windows.
class UICommon
{
public:
    // ---- Numbers: counts and prices have thousands separators; within a text as {0:N0}
    static constexpr const char* strDigitNumber = "{0:#,0.##}";
    static std::string GetDigitNumber(int64_t number); // 1,234,567
    static std::string GetDigitNumber(std::integral auto number)
    {
        return GetDigitNumber(static_cast<int64_t>(number));
    }
    static std::string GetDigitNumber(double number); // 1,234.5
    /// Returns a price, in red if `canPay` is false.
    static std::string GetPrice(auto price, bool canPay) { return (canPay ? "" : "[ff0000]") + GetDigitNumber(price); }
    /// Abbreviates numbers from ten million: "12,345 k". `depth`: how often `number` was divided by 1000 before.
    static std::string GetUnitNumber(int32_t number, int32_t depth = 0);
    /// Returns the position of `value` between `min` and `max`, 0 to 1.
    static float Rate(float min, float max, float value);

    // ---- Durations as texts; empty when nothing is left
    static std::string GetStringTimeSpanSimple(TimeSpan span); // 5:07, 2:03:04
    static std::string GetStringTimeSpanSimple(int32_t days, int32_t hours, int32_t minutes, int32_t seconds);
    static std::string GetStringTimeSpanAll(TimeSpan span); // "1 day 02 h 05 min 00 s"
    static std::string GetStringTimeSpan(TimeSpan span);    // only the largest unit: "1 day"
    static std::string GetStringTimeSpan(int32_t days, int32_t hours, int32_t minutes, int32_t seconds);
    /// Returns a text such as "75 min 0 s", also for 0. `hasTwoDigits`: the seconds have two digits.
    static std::string GetStringMinutes(int64_t seconds, bool hasTwoDigits = false);
    /// Returns a text about how long ago something happened, such as the last login of a player.
    static std::string GetStringConnectTime(TimeSpan span);
    /// Returns the time from `b` to `a`. All three are numbers of the form hhmmss, such as 123000 for 12:30.
    static int32_t d6TimeSpan(int32_t a, int32_t b);

    // ---- Colours
    static Color ColorARGB(int32_t a, int32_t r, int32_t g, int32_t b); // 0 to 255
    static Color ColorARGB(uint32_t argb);                              // 0xAARRGGBB
    static Color ColorRGB(uint32_t rgb, float alpha);                   // 0xRRGGBB
    /// Returns the colour in hexadecimal digits, such as "ff8000". In rich text, put it in square brackets.
    static std::string ColorCode(Color color);
    static Color ColorTone(Color color, float tone);

    // ---- Chat texts. Special emoticons (U+2680 to U+268F) are never mixed with other text
    static bool IsSpecialEmoticon(std::string_view text);
    /// Returns only the special emoticons of a text that begins with one; otherwise, the text without them.
    static std::string GetSpecialEmoticonFilter(const std::string& text);
    /// Inserts thin spaces into long words, as possible line breaks.
    static std::string InsertSpace(const std::string& text);

    // ---- Objects
    /// Deactivates an object now, and destroys it at the end of the frame.
    static void HideDestroy(const Ref<GameObject>& go);
    /// Destroys the children from `startIndex` on.
    static void DestroyAllChild(const Ref<GameObject>& transform, size_t startIndex = 0);
    /// Destroys all children except `exceptChild`.
    static void DestroyAllChild(const Ref<GameObject>& transform, const Ref<GameObject>& exceptChild);
    /// As DestroyAllChild, but keeps children that are switched off, such as templates.
    static void DestroyActiveChild(const Ref<GameObject>& transform, size_t startIndex = 0);
    /// Returns "/top/…/object", or the path from the root if `top` is not an ancestor.
    static std::string GetPath(const Ref<GameObject>& object, const Ref<GameObject>& top = {});
    static std::string GetPathWithoutTop(const Ref<GameObject>& object, const Ref<GameObject>& top = {});
    static bool TryFind(const Ref<GameObject>& root, const std::string& path, Ref<GameObject>& found);
    template <class T> static bool TryFind(const Ref<GameObject>& root, const std::string& path, Ref<T>& found)
    {
        Ref<GameObject> object;
        found = TryFind(root, path, object) ? object->get<T>() : nullptr;
        return static_cast<bool>(found);
    }
    /// Returns the window that contains an object, or null.
    static Ref<NGUIBehaviour> GetNGUIBehaviourParent(const Ref<GameObject>& transform);
    static NGType GetNGTypeParent(const Ref<GameObject>& transform);
    /// Calls `callback` for an object and its descendants, children before their parents.
    static void ReflectionSuffix(const Ref<GameObject>& transform,
                                 const std::function<void(const Ref<GameObject>&)>& callback);
    static void UpdateAnchors(const Ref<GameObject>& root);

    // ---- Widgets
    /// Shows or hides a part. Does nothing if the layout omits it.
    static void Show(const Ref<Component>& part, bool shows);
    /// Enables or disables a button. Hides its child "ui_block" if `enable` is true, and shows it otherwise. `onlyBlock`:
    /// changes only this child.
    static void SetEnable(const Ref<Button>& button, bool enable, bool onlyBlock = false);
    /// Disables a button for `seconds`, from the next frame on.
    static void DisableTimer(const Ref<Button>& button, float seconds);
    /// Scrolls to the approximate position of `content`, or to the start if it is null.
    static void SetDragContent(const Ref<UIScrollView>& scrollView, const Ref<GameObject>& content, bool vertical);
    static void SetDragContent(const Ref<Table>& table, const Ref<GameObject>& content, bool vertical);
    /// Moves an object to the touched object, plus `offset`.
    static void TouchPosition(const Ref<GameObject>& transform, Vec3 offset);
    /// Changes the pivot of a widget, runs `action`, and then moves the widget's children back to their places. Does nothing if
    /// the widget already has this pivot.
    static void SetPivotSafeChild(const Ref<Widget>& widget, Pivot pivot, const Action& action = {});
    static void UpdateToggle(const Ref<ToggledObjects>& objects, bool state);
    /// Returns a listener that calls a component's handler by name.
    static EventList::Entry EventDelegateParameter(const Ref<Component>& target, const std::string& methodName,
                                                   Json value = {});
    static Vec3 BezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);

    // ---- Delayed actions. Run the task on a component: NGUIManager::instance() outlives the windows
    /// Runs one action in each of the next frames.
    static Task NextFrame(std::vector<Action> actions);
    static Task NextFrame(Action action) { return NextFrame(std::vector{std::move(action)}); }
    /// Waits until the object is active, then runs the action in the next frame.
    static Task WaitActive(Ref<GameObject> go, Action action);
    static Task WaitTrue(Callback<bool()> func, Action action);
    /// Runs `action` once `func` returns true. Calls `func` in the next frame, then every second.
    static Task WaitTrueSeconds(Callback<bool()> func, Action action);
    /// Runs the actions in order, each after `seconds`.
    static Task WaitSeconds(float seconds, std::vector<Action> actions);
    static Task WaitSeconds(float seconds, Action action)
    {
        return WaitSeconds(seconds, std::vector{std::move(action)});
    }
    static Task WaitSecondsRepeat(float seconds, int32_t count, Callback<void(int32_t)> action, Action actionEnd = {});

    // ---- For developers
    /// Returns a C++ statement that looks up `object` by its path and stores the result in `variable`.
    static std::string LogMethod(const std::string& variable, const Ref<GameObject>& object,
                                 const Ref<GameObject>& top = {});
    /// Logs the values that differ in two records. Ignores elements that only one of two arrays has.
    template <class T> static void Comparer(const T& a, const T& b)
    {
        LogDifferences(typeName<T>(), toJson(a), toJson(b));
    }

private:
    static void LogDifferences(const std::string& type, const Json& a, const Json& b);
};
