#pragma once

// The phone's own side: classes of its system and of plug-ins, called by their exact names.
//
//     Held<JavaObject> phone = Java::type("com.vantor.main.NativeManager")->call<Held<JavaObject>>("Instance");
//     auto id = phone->call<std::string>("GetAndroidID");
//
// It answers with a message to an object of the scenes, or calls the methods of an object that it was given, on a
// thread of its own:
//
//     LAYOUT_HANDLERS(onDialogResult)                        // void onDialogResult(const std::string& result);
//     phone->call("showDialog", object()->name, "onDialogResult", …);
//
//     auto listener = std::make_shared<JavaObject>("com.vantor.message.MessageService$OnGetTokenCompletedListener");
//     listener->on("OnSuccess", [](std::string token) { Frame::post(…); });
//     service->call("getToken", listener);
//
// On a desktop, the classes of device/desktop/ stand in for the phone; a test may offer its own.

#include "engine/Slots.h"

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

/// There is no such class or method, or it takes something else.
struct JavaError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

class JavaObject;

/// What passes between the two sides: nothing, a truth value, a number, a text, a list of texts or an object.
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
    /// Nothing reads as the neutral value, anything else of another kind throws a JavaError.
    template <class T> T to() const;
    /// For people.
    std::string text() const;

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, std::vector<std::string>, Held<JavaObject>> value_;
};

/// An object with methods that are called by name; of a class, its static ones.
class JavaObject
{
public:
    using Arguments = std::vector<JavaValue>;

    /// Its class, or the interface that the phone takes it for.
    explicit JavaObject(std::string className) : className_(std::move(className)) {}
    virtual ~JavaObject() = default;

    /// Throws a JavaError, or whatever the method throws.
    template <class Result = JavaValue, class... Values> Result call(const std::string& method, const Values&... values)
    {
        return invoke(method, {JavaValue(values)...}).template to<Result>();
    }
    virtual JavaValue invoke(const std::string& method, const Arguments& arguments);
    bool has(const std::string& method) const { return methods_.contains(method); }

    /// Gives it a method. Only before others know the object.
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
    /// Throws a JavaError when the phone has no such class.
    static Held<JavaObject> type(const std::string& name);

    // ---- For the phone's side
    /// Adds a class, or takes the place of one; it is made when somebody first asks for it.
    static bool offer(const std::string& name, std::function<Held<JavaObject>()> make);
    /// Any thread: in the next frame, the object of this name gets the text through the handler of this name.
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
