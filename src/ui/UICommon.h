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

/// What all windows need now and then.
class UICommon
{
public:
    // ---- Numbers. Those that count something, or cost it, are read in groups of thousands: within a text as {0:N0}.
    static constexpr const char* strDigitNumber = "{0:#,0.##}";
    static std::string GetDigitNumber(int64_t number); // 1,234,567
    static std::string GetDigitNumber(std::integral auto number)
    {
        return GetDigitNumber(static_cast<int64_t>(number));
    }
    static std::string GetDigitNumber(double number); // 1,234.5
    /// What something costs, in red when that is too much.
    static std::string GetPrice(auto price, bool canPay) { return (canPay ? "" : "[ff0000]") + GetDigitNumber(price); }
    /// From ten millions on in thousands, and so on: "12,345 k". The depth is how often that was done before.
    static std::string GetUnitNumber(int32_t number, int32_t depth = 0);
    /// Where the value lies between two others, from 0 to 1.
    static float Rate(float min, float max, float value);

    // ---- Lengths of time, as texts. Those that are over have none.
    static std::string GetStringTimeSpanSimple(TimeSpan span); // 5:07, 2:03:04
    static std::string GetStringTimeSpanSimple(int32_t days, int32_t hours, int32_t minutes, int32_t seconds);
    static std::string GetStringTimeSpanAll(TimeSpan span); // "1 day 02 h 05 min 00 s"
    static std::string GetStringTimeSpan(TimeSpan span);    // only the largest part: "1 day"
    static std::string GetStringTimeSpan(int32_t days, int32_t hours, int32_t minutes, int32_t seconds);
    static std::string GetStringMinutes(int64_t seconds); // "75 min 0 s", also when it is over
    /// How long ago somebody was there.
    static std::string GetStringConnectTime(TimeSpan span);
    /// The difference of two times of day, all as numbers hhmmss.
    static int32_t d6TimeSpan(int32_t a, int32_t b);

    // ---- Colours
    static Color ColorARGB(int32_t a, int32_t r, int32_t g, int32_t b); // from 0 to 255
    static Color ColorARGB(uint32_t argb);                              // 0xAARRGGBB
    static Color ColorRGB(uint32_t rgb, float alpha);                   // 0xRRGGBB
    /// As marks in a label's text have it: "[" + ColorCode(color) + "]".
    static std::string ColorCode(Color color);
    static Color ColorTone(Color color, float tone);

    // ---- Chat texts. Special emoticons are characters of their own, and stand in no other text.
    static bool IsSpecialEmoticon(std::string_view text);
    /// Only the emoticons of a text that begins with one, and none of any other.
    static std::string GetSpecialEmoticonFilter(const std::string& text);
    /// Thin spaces where a long word may break.
    static std::string InsertSpace(const std::string& text);

    // ---- Objects
    /// At once out of sight, and gone at the end of the frame.
    static void HideDestroy(const Ref<GameObject>& go);
    /// The children from this one on; or all but one.
    static void DestroyAllChild(const Ref<GameObject>& transform, size_t startIndex = 0);
    static void DestroyAllChild(const Ref<GameObject>& transform, const Ref<GameObject>& exceptChild);
    /// The same, but those that are switched off stay, as templates are.
    static void DestroyActiveChild(const Ref<GameObject>& transform, size_t startIndex = 0);
    /// "/top/…/object": from the top, or from the root when that is not above it.
    static std::string GetPath(const Ref<GameObject>& object, const Ref<GameObject>& top = {});
    static std::string GetPathWithoutTop(const Ref<GameObject>& object, const Ref<GameObject>& top = {});
    static bool TryFind(const Ref<GameObject>& root, const std::string& path, Ref<GameObject>& found);
    template <class T> static bool TryFind(const Ref<GameObject>& root, const std::string& path, Ref<T>& found)
    {
        Ref<GameObject> object;
        found = TryFind(root, path, object) ? object->get<T>() : nullptr;
        return static_cast<bool>(found);
    }
    /// The window that an object is in, or none.
    static Ref<NGUIBehaviour> GetNGUIBehaviourParent(const Ref<GameObject>& transform);
    static NGType GetNGTypeParent(const Ref<GameObject>& transform);
    /// All below an object, children before their parents, and last itself.
    static void ReflectionSuffix(const Ref<GameObject>& transform,
                                 const std::function<void(const Ref<GameObject>&)>& callback);
    static void UpdateAnchors(const Ref<GameObject>& root);

    // ---- Widgets
    /// Shows or hides one that the layout may have left out.
    static void Show(const Ref<Component>& part, bool shows);
    /// Its child "ui_block" shows while it is switched off.
    static void SetEnable(const Ref<Button>& button, bool enable, bool onlyBlock = false);
    /// Switches it off from the next frame on, for so long.
    static void DisableTimer(const Ref<Button>& button, float seconds);
    /// Scrolls until the content is in view.
    static void SetDragContent(const Ref<UIScrollView>& scrollView, const Ref<GameObject>& content, bool vertical);
    static void SetDragContent(const Ref<Table>& table, const Ref<GameObject>& content, bool vertical);
    /// Moves it to what the finger is on.
    static void TouchPosition(const Ref<GameObject>& transform, Vec3 offset);
    /// Neither the widget nor its children move. The action runs in between.
    static void SetPivotSafeChild(const Ref<Widget>& widget, Pivot pivot, const Action& action = {});
    static void UpdateToggle(const Ref<ToggledObjects>& objects, bool state);
    /// To call a handler of a component by its name.
    static EventList::Entry EventDelegateParameter(const Ref<Component>& target, const std::string& methodName,
                                                   Json value = {});
    static Vec3 BezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);

    // ---- Waiting tasks. Start them on a component: NGUIManager::instance() outlives the windows.
    /// One in each of the next frames.
    static Task NextFrame(std::vector<Action> actions);
    static Task NextFrame(Action action) { return NextFrame(std::vector{std::move(action)}); }
    /// In the frame after the object is active.
    static Task WaitActive(Ref<GameObject> go, Action action);
    static Task WaitTrue(Callback<bool()> func, Action action);
    /// Asks in the next frame, and then every second.
    static Task WaitTrueSeconds(Callback<bool()> func, Action action);
    /// One after the other, waiting before each.
    static Task WaitSeconds(float seconds, std::vector<Action> actions);
    static Task WaitSeconds(float seconds, Action action)
    {
        return WaitSeconds(seconds, std::vector{std::move(action)});
    }
    static Task WaitSecondsRepeat(float seconds, int32_t count, Callback<void(int32_t)> action, Action actionEnd = {});

    // ---- For developers
    /// The line that finds an object by its path.
    static std::string LogMethod(const std::string& variable, const Ref<GameObject>& object,
                                 const Ref<GameObject>& top = {});
    /// Logs in which fields two records differ.
    template <class T> static void Comparer(const T& a, const T& b)
    {
        LogDifferences(typeName<T>(), toJson(a), toJson(b));
    }

private:
    static void LogDifferences(const std::string& type, const Json& a, const Json& b);
};
