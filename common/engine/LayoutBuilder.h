#pragma once

// Creates objects from the lists of engine/Layout.h, and registers classes. Only the sources of these classes include it.

#include "engine/Layout.h"

#include <typeinfo>

#include <map>

/// Creates a component of class T; null if T is abstract or has no default constructor.
template <class T> std::unique_ptr<Component> makeComponent()
{
    if constexpr (std::is_default_constructible_v<T>) return std::unique_ptr<Component>(new T);
    return nullptr;
}

/// A layout's instructions for creating an object or component. Copies of the object use them again.
struct LayoutRecipe
{
    std::string name;
    ComponentFactory factory = nullptr;
    std::shared_ptr<const Json> file; // keeps `says` alive
    const Json* says = nullptr;
    std::string place; // for messages: "UI/…/InterMail.prefab.baseRow"
    bool isTemplate = false;
    std::string style; // default style, unless `says` names one
    // If complete, `says` also has the values of the theme and the class, and `given` only those of layout files.
    bool isComplete = false;
    const Json* given = nullptr;
    bool isBeside = false; // an entry of "components", on an object that was created for another component
    // Recipes of the child objects by name, shared by all copies.
    using Parts = std::map<std::string, std::shared_ptr<const LayoutRecipe>>;
    std::shared_ptr<Parts> parts = std::make_shared<Parts>();
};

/// Registers a component class for layouts, by its name.
#define COMPONENT(Class)                                                                                               \
    [[maybe_unused]] static const bool component##Class = Layouts::addType(#Class, &makeComponent<Class>);
/// Registers the class of a template. A class can have several templates.
#define TEMPLATE(path, Class) TEMPLATE_(path, Class, __COUNTER__)
#define TEMPLATE_(path, Class, n) TEMPLATE__(path, Class, n)
#define TEMPLATE__(path, Class, n)                                                                                     \
    [[maybe_unused]] static const bool template##n##Class = Layouts::addTemplate(path, &makeComponent<Class>);
/// Registers a component class with a layout file of its own. The layout of a window that contains the component takes
/// precedence.
#define PART(path, Class)                                                                                              \
    COMPONENT(Class)                                                                                                   \
    [[maybe_unused]] static const bool part##Class = Layouts::addPart(path, &makeComponent<Class>);
/// Registers the component class for the root object of a scene.
#define SCENE(name, Class)                                                                                             \
    [[maybe_unused]] static const bool scene##Class = Layouts::addScene(name, &makeComponent<Class>);

// ---- Fields

namespace layout_detail
{
template <class T>
concept LazyRef = requires { typename T::LazyType; };
template <class T>
concept ObjectRef = LazyRef<T> || (requires { typename T::type; } && std::derived_from<T, Ref<typename T::type>>);

/// Whether a field of type T refers to game objects or components, directly or in its own fields or elements.
template <class T> struct HoldsObjects
{
    static constexpr bool value = [] {
        bool found = ObjectRef<T>;
        if constexpr (WithFields<T> && !ObjectRef<T>)
            forEachFieldType<T>([&]<class Field>(const char*) { found = found || HoldsObjects<Field>::value; });
        return found;
    }();
};
template <class T, size_t n> struct HoldsObjects<std::array<T, n>> : HoldsObjects<T>
{
};
template <class T> struct HoldsObjects<std::vector<T>> : HoldsObjects<T>
{
};

/// A plain struct that contains fields for objects. A layout creates an object for the struct, and below it the objects of
/// these fields.
template <class T>
concept Group = WithFields<T> && !std::derived_from<T, Component> && HoldsObjects<T>::value;

/// Visitor of field lists that calls buildField. A class, because a closure would be compiled again for each list.
struct FieldBuilder
{
    LayoutBuilder& builder;
    template <class T> void operator()(const char* name, T& field) const;
};

template <class T> constexpr bool isList = false;
template <class T, size_t n> constexpr bool isList<std::array<T, n>> = ObjectRef<T> || Group<T> || isList<T>;
template <class T> constexpr bool isList<std::vector<T>> = ObjectRef<T> || Group<T>;
} // namespace layout_detail

/// Builder that fills a component's LAYOUT_FIELDS as the layout says, and binds its LAYOUT_HANDLERS to their controls.
class LayoutBuilder
{
public:
    LayoutBuilder(const Ref<GameObject>& object, const LayoutRecipe& recipe) : object_(object), recipe_(recipe) {}

    template <class C> void fields(C& component)
    {
        if constexpr (WithFields<C>) forEachField(component, layout_detail::FieldBuilder{*this});
    }
    template <class C> void handlers(C& component);

    /// Binds a handler to the main event of a control.
    void tie(const Ref<Component>& control, EventList::Entry entry);
    /// Finds a handler by name in the components of the object and its ancestors, nearest first. Returns an empty entry, with a
    /// warning in the log, if there is none.
    EventList::Entry find(const std::string& handler, Json::Items arguments) const;

    /// Creates the child object `name` with a component of class T, unless the layout gives the "path" of an existing object to
    /// use instead. Returns the component; null if the layout has JSON null for the child. The layout can override the defaults
    /// and the style.
    template <class T>
    Ref<T> part(const std::string& name, const std::function<void(T&)>& setDefaults = {}, const char* style = "")
    {
        auto prepare = [&](LayoutBuilder& made) {
            if (setDefaults) setDefaults(*made.object_->template get<T>());
        };
        const Ref<GameObject> object = makeChild(name, said(name), &makeComponent<T>, false, prepare, style);
        return object ? object->template get<T>() : nullptr;
    }

    /// Returns the value that the layout or the theme has for `name`; a null pointer if there is none. For a part, JSON null
    /// means that the layout omits the part.
    const Json* said(const std::string& name);
    /// Whether this builder fills a component that the layout lists under "components".
    bool isBeside() const { return recipe_.isBeside; }
    void warnOfUnknown() const;
    void warn(const std::string& name, const std::string& problem) const;

    const Ref<GameObject>& object() const { return object_; }
    /// Returns all values that the layout and the theme have for the object or, if isBeside(), for the component.
    const Json& says() const;
    struct LooseHandler
    {
        EventList::Entry entry;
        bool isTab;
    };
    const std::vector<LooseHandler>& handlersWithoutControl() const { return withoutControl_; }

    template <class T> void build(const std::string& name, const Json* says, T& field)
    {
        if constexpr (layout_detail::LazyRef<T>) {
            using Type = typename T::LazyType;
            if (says && says->has("path")) {
                Ref<Type> part;
                layout_detail::buildField(*this, name, says, part);
                field.set(part);
            } else if (!says || !says->isNull()) {
                field.makeLater(object_, recipeOf(name, says, &makeComponent<Type>, false));
            }
        } else if constexpr (layout_detail::ObjectRef<T>) {
            using Type = typename T::type;
            constexpr bool hidden = requires { field.copy(); };
            if constexpr (std::derived_from<Type, Component>) {
                const ComponentFactory factory = std::is_default_constructible_v<Type> ? &makeComponent<Type> : nullptr;
                const Ref<GameObject> object = makeChild(name, says, factory, hidden);
                if (object) field = object->template get<Type>();
                if (object && !field) {
                    warnOfNo(name, typeid(Type));
                    if constexpr (std::is_default_constructible_v<Type>) // the class relies on this part
                        field = makeChild(name + "Instead", nullptr, factory, hidden)->template get<Type>();
                }
            } else {
                field = makeChild(name, says, nullptr, hidden);
            }
        } else if constexpr (layout_detail::isList<T>) {
            // Without a value in the layout, an array has its full length and a vector is empty.
            if constexpr (requires { field.resize(0); }) field.resize(says ? says->size() : 0);
            size_t index = 0;
            for (auto& element : field) {
                const Json* said = says && index < says->size() ? &(*says)[index] : nullptr;
                layout_detail::buildField(*this, name + std::to_string(index), said, element);
                ++index;
            }
        } else if constexpr (layout_detail::Group<T>) {
            makeChild(name, says, nullptr, false, [&](LayoutBuilder& group) { group.fields(field); });
        } else if (says) {
            static_assert(!std::is_enum_v<T> || NamedEnum<T>, "declare it with ENUM: else any number is taken for it");
            readValue(
                name, *says, [](const Json& json, void* value) { fromJson(json, *static_cast<T*>(value)); }, &field);
        }
    }

private:
    std::shared_ptr<const LayoutRecipe>& recipeOf(const std::string& name, const Json* says, ComponentFactory factory,
                                                  bool hidden, const char* style = "") const;
    Ref<GameObject> makeChild(const std::string& name, const Json* says, ComponentFactory factory, bool hidden,
                              const std::function<void(LayoutBuilder&)>& group = nullptr, const char* style = "");
    void warnOfNo(const std::string& name, const std::type_info& component) const;
    void readValue(const std::string& name, const Json& says, void (*read)(const Json&, void*), void* value) const;

    Ref<GameObject> object_;
    const LayoutRecipe& recipe_;
    std::vector<std::string> known_;
    std::vector<LooseHandler> withoutControl_;
};

template <class Field>
void layout_detail::buildField(LayoutBuilder& builder, const std::string& name, const Json* says, Field& field)
{
    builder.build(name, says, field);
}
template <class T> void layout_detail::FieldBuilder::operator()(const char* name, T& field) const
{
    buildField(builder, name, builder.said(name), field);
}

// ---- Handlers: a name, and a function that calls the member, also a private or overloaded one.

namespace layout_detail
{
/// Converts a JSON argument to the handler's parameter type.
struct Argument
{
    const Json& json;
    template <class T> operator T() const { return fromJson<T>(json); }
};

inline Argument argument(const Json::Items& arguments, size_t i)
{
    static const Json none;
    return {i < arguments.size() ? arguments[i] : none};
}

/// Returns a function that calls the member with as many arguments as it takes.
template <class C, class F> HandlerFunction handlerFunction(F)
{
    return [](Component& component, const Json::Items& arguments) {
        constexpr F member{};
        C& self = static_cast<C&>(component);
        if constexpr (requires { member(self); })
            member(self);
        else if constexpr (requires(Argument any) { member(self, any); })
            member(self, argument(arguments, 0));
        else
            member(self, argument(arguments, 0), argument(arguments, 1));
    };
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
    HandlerFunction found = nullptr;
    forEachHandler<C>([&](const char* name, HandlerFunction handler, auto...) {
        if (!found && name == wanted) found = handler;
    });
    if (!found) return nullptr;
    return [&component, found](const Json::Items& arguments) { found(component, arguments); };
}

/// Returns the control for a handler of On(control, …): always `control`. The overload for arrays returns the element with the
/// handler's index.
template <class Control> Ref<Component> controlAt(const Control& control, size_t) { return control; }
template <class Control, size_t n> Ref<Component> controlAt(const std::array<Control, n>& controls, size_t index)
{
    return index < n ? Ref<Component>(controls[index]) : Ref<Component>();
}
} // namespace layout_detail

template <class C> void LayoutBuilder::handlers(C& component)
{
    layout_detail::forEachHandler<C>([&](const char* name, layout_detail::HandlerFunction, auto... tied) {
        EventList::Entry entry = find(name, {});
        if constexpr (sizeof...(tied) < 2) {
            withoutControl_.push_back({std::move(entry), sizeof...(tied) == 1});
        } else {
            auto at = [&](auto control, size_t index) {
                if (Ref<Component> found = layout_detail::controlAt(component.*control, index))
                    tie(found, std::move(entry));
            };
            at(tied...);
        }
    });
}

// noinline: every source that creates a C calls these two functions.
template <class C> [[gnu::noinline]] void layout_detail::buildFields(C& component, LayoutBuilder& builder)
{
    builder.fields(component);
}
template <class C> [[gnu::noinline]] void layout_detail::buildHandlers(C& component, LayoutBuilder& builder)
{
    builder.handlers(component);
}
