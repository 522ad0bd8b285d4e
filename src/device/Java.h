#pragma once

// Bridge to the phone's Java side: classes of the system and of plug-ins, called by name.
//
//     Held<JavaObject> phone = Java::type("com.vantor.main.NativeManager")->call<Held<JavaObject>>("Instance");
//     auto id = phone->call<std::string>("GetAndroidID");
//
// Replies arrive as messages to a scene object, or as calls to a listener object on another thread:
//
//     LAYOUT_HANDLERS(onDialogResult)                        // void onDialogResult(const std::string& result);
//     phone->call("showDialog", object()->name, "onDialogResult", …);
//
//     auto listener = std::make_shared<JavaObject>("com.vantor.message.MessageService$OnGetTokenCompletedListener");
//     listener->on("OnSuccess", [](std::string token) { Frame::post(…); });
//     service->call("getToken", listener);
//
// On a desktop, device/desktop/ implements the classes; tests can register their own.

#include "engine/Slots.h"

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

/// Error of the Java bridge, such as an unknown class or a value of the wrong type.
struct JavaError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

class JavaObject;

/// Argument or result of a call: null, boolean, number, text, list of texts, or object.
class JavaValue
{
public:
    JavaValue() = default;
    JavaValue(std::nullptr_t) {}
    JavaValue(bool value) : value_(value) {}
    template <std::integral T> JavaValue(T value) : value_(static_cast<int64_t>(value)) {}
    template <std::floating_point T> JavaValue(T value) : value_(static_cast<double>(value)) {}
    JavaValue(std::string value) : value_(std::move(value)) {}
    JavaValue(const char* value) : value_(std::string(value)) {}
    JavaValue(std::vector<std::string> value) : value_(std::move(value)) {}
    template <std::derived_from<JavaObject> T> JavaValue(const Held<T>& value) { *this = Held<JavaObject>(value); }
    JavaValue(Held<JavaObject> value)
    {
        if (value) value_ = std::move(value);
    }

    bool isNull() const { return value_.index() == 0; }
    /// Returns the value as `T`, or T() for null. Throws JavaError if the value has another type.
    template <class T> T to() const;
    /// Returns the value as text for log and error messages.
    std::string text() const;

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, std::vector<std::string>, Held<JavaObject>> value_;
};

/// Object whose methods are called by name. Can also represent a class, with its static methods.
class JavaObject
{
public:
    using Arguments = std::vector<JavaValue>;

    /// Creates an object. `className`: its class, or the interface that it implements.
    explicit JavaObject(std::string className) : className_(std::move(className)) {}
    virtual ~JavaObject() = default;

    /// Calls a method. Throws JavaError if the name, the arguments or the result type do not match. Passes on exceptions of the
    /// method.
    template <class Result = JavaValue, class... Values> Result call(const std::string& method, const Values&... values)
    {
        return invoke(method, {JavaValue(values)...}).template to<Result>();
    }
    virtual JavaValue invoke(const std::string& method, const Arguments& arguments);
    bool has(const std::string& method) const { return methods_.contains(method); }

    /// Adds or replaces a method. Not thread-safe: add all methods before another thread can use the object.
    template <class F> void on(std::string method, F function)
    {
        methods_[std::move(method)] = taking(std::function(std::move(function)));
    }

    const std::string& className() const { return className_; }
    virtual std::string toString() const { return className_; }

private:
    using Method = std::function<JavaValue(const Arguments&)>;

    template <class Result, class... Values> static Method taking(std::function<Result(Values...)> function)
    {
        return [function = std::move(function)](const Arguments& arguments) {
            if (arguments.size() != sizeof...(Values)) throw JavaError("takes another number of values");
            return [&]<size_t... i>(std::index_sequence<i...>) -> JavaValue {
                if constexpr (std::is_void_v<Result>) {
                    function(arguments[i].template to<std::decay_t<Values>>()...);
                    return {};
                } else {
                    return function(arguments[i].template to<std::decay_t<Values>>()...);
                }
            }(std::index_sequence_for<Values...>());
        };
    }

    const std::string className_;
    std::map<std::string, Method> methods_;
};

class Java
{
public:
    /// Returns a class. Throws JavaError if there is none.
    static Held<JavaObject> type(const std::string& name);

    // ---- For implementations of the phone's side
    /// Registers or replaces a class. `make` is called when the class is first used.
    static bool offer(const std::string& name, std::function<Held<JavaObject>()> make);
    /// Sends `text` to the handler `method` of a scene object, at the start of the next frame. Can be called on any thread.
    static void sendMessage(std::string object, std::string method, std::string text);
};

template <class T> T JavaValue::to() const
{
    if constexpr (std::same_as<T, JavaValue>) {
        return *this;
    } else {
        using Kind = std::conditional_t<
            std::same_as<T, bool>, bool,
            std::conditional_t<std::integral<T>, int64_t, std::conditional_t<std::floating_point<T>, double, T>>>;
        if (isNull()) return T();
        if (const Kind* value = std::get_if<Kind>(&value_)) return static_cast<T>(*value);
        throw JavaError("this is something else: " + text());
    }
}
