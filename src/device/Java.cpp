/*
 * Keeps the table of Java classes by name, runs their methods and routes replies to the scene.
 * offer() registers a class and type() creates it on first use; sendMessage() queues a reply that
 * deliver() later hands to a component.
 */
#include "device/Java.h"

#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Scene.h"

namespace
{
struct JavaClass
{
    std::function<Held<JavaObject>()> make;
    Held<JavaObject> made = nullptr;
};

std::map<std::string, JavaClass>& classes()
{
    // Created on first use, so offer() also works while other files initialize their static
    // variables.
    static std::map<std::string, JavaClass> all;
    return all;
}

void deliver(const std::string& name, const std::string& method, const std::string& text)
{
    if (const auto object = Scenes::findObject(name))
        for (const auto& component : object->getAll<Component>())
            if (const auto handler = component->handler(method)) return handler({text});
    Log::warning("The phone's reply " + method + " finds no " + name);
}
} // namespace

std::string JavaValue::text() const
{
    // JavaValue stores a null object as monostate, so the object branch can call toString().
    const auto write = []<class T>(const T& value) -> std::string {
        if constexpr (std::same_as<T, std::monostate>)
            return "null";
        else if constexpr (std::same_as<T, Held<JavaObject>>)
            return value->toString();
        else
            return toJson(value).text();
    };
    return std::visit(write, value_);
}

JavaValue JavaObject::invoke(const std::string& method, const Arguments& arguments)
{
    const auto found = methods_.find(method);
    if (found == methods_.end()) throw JavaError(className_ + " has no method " + method);
    return found->second(arguments);
}

Held<JavaObject> Java::type(const std::string& name)
{
    const auto found = classes().find(name);
    if (found == classes().end()) throw JavaError("the phone has no class " + name);
    // Later calls share this one object. If make() throws, the next call tries again.
    if (!found->second.made) found->second.made = found->second.make();
    return found->second.made;
}

bool Java::offer(const std::string& name, std::function<Held<JavaObject>()> make)
{
    // Replaces the whole entry, so `made` is null again and the next type() uses the new `make`.
    classes()[name] = {std::move(make)};
    return true;
}

void Java::sendMessage(std::string object, std::string method, std::string text)
{
    Frame::post([object = std::move(object), method = std::move(method), text = std::move(text)] {
        deliver(object, method, text);
    });
}
