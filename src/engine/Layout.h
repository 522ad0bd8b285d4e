#pragma once

// Windows, scenes and everything else that is made of objects: a class lists the fields that its layout fills and
// the handlers that its layout may bind, and its source registers it.
//
//     class InterMail : public NGUIBehaviour
//     {
//     public:
//         Opt<Label> labelCount;                   // may be left out of a layout: see Opt
//         std::array<Ref<Toggle>, 3> toggleTab;
//         Template<MailRow> baseRow;               // hidden; baseRow.copy() makes a row
//         Ref<Button> btnReceive;
//         int pageSize = 20;                       // a value that a layout may change
//
//         void OnFilter1();  void OnFilter2();  void OnFilter3();  void OnReceiveAll();  void OnSort();
//
//         LAYOUT_FIELDS(labelCount, toggleTab, baseRow, btnReceive, pageSize)
//         LAYOUT_HANDLERS(On(toggleTab, OnFilter1, OnFilter2, OnFilter3), On(btnReceive, OnReceiveAll), OnSort)
//     };
//     TEMPLATE("UI/ScriptPrefab/Window/InterMail.prefab", InterMail)     // in its source
//
// That is enough: a child object is made for each field, named after it, with a component of its class, and so on
// inside that; handlers are tied to their controls. A file of the template's path in content/, ending in .json,
// says only what differs:
//
//     {
//         "labelCount": {"position": [0, 300], "text": "No mail"},
//         "toggleTab": [{"text": "All"}, {"text": "System"}, {"text": "Friends"}],
//         "btnReceive": {"path": "labelCount/Receive"},     // another object takes this part
//         "baseRow": null,                                  // left out
//         "pageSize": 50,
//         "children": {"Background": {"type": "Sprite", "spriteName": "ui_bg"}}
//     }
//
// Besides its class's fields every object has: "name", "type" (a class derived from the field's, or for a child any
// registered component), "components" {class: {fields}}, "children", "position", "rotation", "scale" (one number or
// three), "active", "layer", "tag". "on": {"onClick": "OnSort"} or ["OnTab", 2] ties further handlers.

#include "engine/EventList.h"
#include "engine/Fields.h"
#include "engine/GameObject.h"
#include "engine/Json.h"
#include "engine/StackTrace.h"

#include <array>
#include <concepts>
#include <functional>
#include <type_traits>

// Values as layouts write them: [x, y], [x, y, z] or one number for all three, [left, bottom, right, top],
// "#RRGGBB" or "#RRGGBBAA".
void fromJson(const Json& json, Vec2& value);
void fromJson(const Json& json, Vec3& value);
void fromJson(const Json& json, Rect& value);
void fromJson(const Json& json, Color& value);

using ComponentFactory = std::unique_ptr<Component> (*)();
template <class T> std::unique_ptr<Component> makeComponent() { return std::make_unique<T>(); }

/// How an object was made, so that it can be made again.
struct LayoutRecipe
{
    std::string name;
    ComponentFactory factory = nullptr;
    std::shared_ptr<const Json> file; // keeps what `says` refers to
    const Json* says = nullptr;
    std::string place; // for messages: "UI/…/InterMail.prefab: baseRow"
};

/// A Ref for a widget that a layout may leave out: `->` on none reaches a spare that nobody sees.
template <class T> class Opt : public Ref<T>
{
public:
    using Ref<T>::Ref;
    Opt(const Ref<T>& ref) : Ref<T>(ref) {}
    T* operator->() const { return *this ? this->get() : spare(); }
    T& operator*() const { return *operator->(); }

private:
    static T* spare();
};

/// A hidden object that is there to be copied.
template <class T> class Template : public Opt<T>
{
public:
    using Opt<T>::Opt;
    /// A new, active one beside it, or below another parent.
    Ref<T> copy(Ref<GameObject> parent = {}) const;
};

/// Makes objects of layouts, templates and scenes.
class Layouts
{
public:
    /// An object of a registered template, below the parent; none, with an error in the log, when there is none.
    static Ref<GameObject> make(const std::string& path, const Ref<GameObject>& parent = {});
    static bool has(const std::string& path);

    /// Makes an object that a layout made once more, beside it or below another parent; "(Clone)" is added to its
    /// name. It is switched on or off as the layout says, or on.
    static Ref<GameObject> copy(const Ref<GameObject>& original, Ref<GameObject> parent = {}, bool on = false);

    /// Where layout files come from: null when there is none for this path. By default the folder of the content.
    using Source = std::function<Json(const std::string& path)>;
    static void setSource(Source source);

    /// Called for each object that was made of a class's lists, after all that is below it, with the handlers that
    /// no control has: the toolkit arranges its widgets and makes a button for each of these.
    using Arranger = void (*)(const Ref<GameObject>& object, const Json& says,
                              const std::vector<EventList::Entry>& handlersWithoutControl);
    static void setArranger(Arranger arranger);

    // For the macros below.
    static bool addType(const char* className, ComponentFactory factory);
    static bool addTemplate(const char* path, ComponentFactory factory);
    static bool addScene(const char* name, ComponentFactory factory);
    static Ref<GameObject> makeSpare();
};

/// Lets layouts name the component by its class.
#define COMPONENT(Class)                                                                                               \
    [[maybe_unused]] static const bool component##Class = Layouts::addType(#Class, &makeComponent<Class>);
/// Registers the class whose layout this is; a class can have several.
#define TEMPLATE(path, Class) TEMPLATE_(path, Class, __COUNTER__)
#define TEMPLATE_(path, Class, n) TEMPLATE__(path, Class, n)
#define TEMPLATE__(path, Class, n)                                                                                     \
    [[maybe_unused]] static const bool template##n##Class = Layouts::addTemplate(path, &makeComponent<Class>);
/// The component that a scene carries, on an object of the scene's name.
#define SCENE(name, Class)                                                                                             \
    [[maybe_unused]] static const bool scene##Class = Layouts::addScene(name, &makeComponent<Class>);

namespace layout_detail
{
template <class T>
concept ObjectRef = requires { typename T::type; } && std::derived_from<T, Ref<typename T::type>>;
/// A plain class of further fields: an object with these below it.
template <class T>
concept Group = WithFields<T> && !std::derived_from<T, Component>;

template <class T> constexpr bool isList = false;
template <class T, size_t n> constexpr bool isList<std::array<T, n>> = ObjectRef<T> || Group<T> || isList<T>;
template <class T> constexpr bool isList<std::vector<T>> = ObjectRef<T> || Group<T>;
} // namespace layout_detail

/// Fills a component's fields and ties its handlers, by the lists of its class and the layout file.
class LayoutBuilder
{
public:
    LayoutBuilder(const Ref<GameObject>& object, const LayoutRecipe& recipe) : object_(object), recipe_(recipe) {}

    template <class C> void fields(C& component)
    {
        forEachField(component, [&](const char* name, auto& field) { build(name, said(name), field); });
    }
    template <class C> void handlers(C& component);

    /// A handler for the main event of a control, or, without one, for whatever the toolkit makes for it.
    void tie(const Ref<Component>& control, EventList::Entry entry);
    /// A handler by name, of the nearest component that has it.
    EventList::Entry find(const std::string& handler, Json::Items arguments) const;

    /// What the layout file says of a part: nothing, or null when it leaves the part out.
    const Json* said(const std::string& name);
    void warnOfUnknown() const;
    void warn(const std::string& name, const std::string& problem) const;
    const std::vector<EventList::Entry>& handlersWithoutControl() const { return withoutControl_; }

private:
    template <class T> void build(const std::string& name, const Json* says, T& field)
    {
        if constexpr (layout_detail::ObjectRef<T>) {
            using Type = typename T::type;
            constexpr bool hidden = requires { field.copy(); };
            if constexpr (std::derived_from<Type, Component>) {
                ComponentFactory factory = nullptr;
                if constexpr (std::is_default_constructible_v<Type>) factory = &makeComponent<Type>;
                const Ref<GameObject> object = makeChild(name, says, factory, hidden);
                if (object) field = object->template get<Type>();
                if (object && !field) warn(name, "there is no " + typeName<Type>());
            } else {
                field = makeChild(name, says, nullptr, hidden);
            }
        } else if constexpr (layout_detail::isList<T>) {
            // Without a word in the layout an array has its length, and a list is empty.
            if constexpr (requires { field.resize(0); }) field.resize(says ? says->size() : 0);
            size_t index = 0;
            for (auto& element : field) {
                build(name + std::to_string(index), says && index < says->size() ? &(*says)[index] : nullptr, element);
                ++index;
            }
        } else if constexpr (layout_detail::Group<T>) {
            makeChild(name, says, nullptr, false, [&](LayoutBuilder& group) { group.fields(field); });
        } else if (says) {
            readValue(name, [&] { fromJson(*says, field); });
        }
    }

    Ref<GameObject> makeChild(const std::string& name, const Json* says, ComponentFactory factory, bool hidden,
                              const std::function<void(LayoutBuilder&)>& group = nullptr);
    void readValue(const std::string& name, const std::function<void()>& read) const;

    Ref<GameObject> object_;
    const LayoutRecipe& recipe_;
    std::vector<std::string> known_;
    std::vector<EventList::Entry> withoutControl_;
};

// ---- Handlers: pairs of a name and a function that calls the member, private and overloaded ones too.

namespace layout_detail
{
/// A value of a layout as whatever the handler takes.
struct Argument
{
    const Json& json;
    template <class T> operator T() const { return fromJson<T>(json); }
};

template <class C, class F> void call(C& component, F member, const Json::Items& arguments)
{
    auto argument = [&](size_t i) {
        static const Json none;
        return Argument{i < arguments.size() ? arguments[i] : none};
    };
    if constexpr (std::is_invocable_v<F, C&>)
        member(component);
    else if constexpr (std::is_invocable_v<F, C&, Argument>)
        member(component, argument(0));
    else
        member(component, argument(0), argument(1));
}

struct HandlerList
{
    template <class T> static constexpr bool declared = requires { &T::handlersDeclaredHere; };
    template <class T> using Declared = typename fields_detail::Owner<decltype(&T::handlersDeclaredHere)>::type;
    template <class T, class Visit> static constexpr void visit(Visit& visit) { T::template visitHandlers<T>(visit); }
};

template <class C, class Visit> void forEachHandler(Visit visit) { fields_detail::visitAll<HandlerList, C>(visit); }

template <class C> Component::Handler findHandler(C& component, const std::string& wanted)
{
    Component::Handler found;
    forEachHandler<C>([&](const char* name, auto member, auto...) {
        if (!found && name == wanted)
            found = [&component, member](const Json::Items& arguments) { call(component, member, arguments); };
    });
    return found;
}

/// Ties the handlers of On(control, …): the first to a single control, or each to one of an array.
template <class Control> Ref<Component> controlAt(const Control& control, size_t) { return control; }
template <class Control, size_t n> Ref<Component> controlAt(const std::array<Control, n>& controls, size_t index)
{
    return index < n ? Ref<Component>(controls[index]) : Ref<Component>();
}
} // namespace layout_detail

template <class C> void LayoutBuilder::handlers(C& component)
{
    layout_detail::forEachHandler<C>([&](const char* name, auto, auto... tied) {
        EventList::Entry entry = find(name, {});
        if constexpr (sizeof...(tied) == 0) {
            tie(nullptr, std::move(entry));
        } else {
            auto at = [&](auto control, size_t index) {
                if (Ref<Component> found = layout_detail::controlAt(component.*control, index))
                    tie(found, std::move(entry));
            };
            at(tied...);
        }
    });
}

#define LAYOUT_FIELDS(...)                                                                                             \
public:                                                                                                                \
    FIELDS(__VA_ARGS__)                                                                                                \
    void buildFields(LayoutBuilder& builder) override { builder.fields(*this); }

#define LAYOUT_HANDLERS(...)                                                                                           \
public:                                                                                                                \
    void handlersDeclaredHere() const {}                                                                               \
    template <class Self, class Visit> static void visitHandlers(Visit&& visit)                                        \
    {                                                                                                                  \
        FOR_EACH(LAYOUT_HANDLER, __VA_ARGS__)                                                                          \
    }                                                                                                                  \
    void buildHandlers(LayoutBuilder& builder) override { builder.handlers(*this); }                                   \
    Handler handler(const std::string& name) override { return layout_detail::findHandler(*this, name); }

#define LAYOUT_HANDLER(entry) FIELDS_JOIN(LAYOUT_HANDLER_, FIELDS_SECOND(LAYOUT_PROBE_##entry))(entry)
#define LAYOUT_PROBE_On(...) ~, 1
#define LAYOUT_HANDLER_0(entry) visit(#entry, LAYOUT_CALL(entry));
#define LAYOUT_HANDLER_1(entry) LAYOUT_TIED_##entry
#define LAYOUT_TIED_On(control, ...)                                                                                   \
    {                                                                                                                  \
        size_t index = 0;                                                                                              \
        FOR_EACH_INNER(LAYOUT_TIE, control, __VA_ARGS__)                                                               \
    }
#define LAYOUT_TIE(control, function) visit(#function, LAYOUT_CALL(function), &Self::control, index++);
#define LAYOUT_CALL(function)                                                                                          \
    [](auto& self, auto&&... arguments) -> decltype(self.function(arguments...)) { return self.function(arguments...); }

// ---- The templates above

template <class T> T* Opt<T>::spare()
{
    // Like any component, but on an object that never becomes active.
    static const Ref<T> spare = [] {
        if constexpr (std::same_as<T, GameObject>)
            return Layouts::makeSpare();
        else
            return Layouts::makeSpare()->template add<T>();
    }();
    return spare.get();
}

template <class T> Ref<T> Template<T>::copy(Ref<GameObject> parent) const
{
    Ref<GameObject> object;
    if constexpr (std::same_as<T, GameObject>)
        return Layouts::copy(*this, parent, true);
    else
        return *this ? Layouts::copy(this->get()->object(), parent, true)->template get<T>() : nullptr;
}
