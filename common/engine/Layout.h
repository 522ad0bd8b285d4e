#pragma once

// Layouts of windows, scenes and all other objects: a class lists the fields that its layout fills and the handlers that its
// layout may bind, and its source registers the class.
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
//         // or, without fields for them, Tabs(OnFilter1, OnFilter2, OnFilter3)
//     };
//     TEMPLATE("UI/ScriptPrefab/Window/InterMail.prefab", InterMail)     // in its source
//
// This is enough to create the window: each field gets a child object with its name and a component of its class, recursively,
// and handlers are bound to their controls. The layout file, the template's path in content/ with the extension .json, contains
// only differences:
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
// A button that is created for a handler has the handler's name: "OnSort": {"style": "danger"}.
//
// Fields of every object: "style" (a style of content/UI/Theme.json), "arrange" (hints for auto layout,
// engine/ui/Arranger.cpp), "name", "type" (a class derived from the field's; for a child, any registered component),
// "components" {class: {fields}}, "children", "position", "rotation", "scale" (one number or three), "active", "layer", "tag".
// "on": {"onClick": "OnSort"} or ["OnTab", 2] binds further handlers.

#include "engine/Asset.h"
#include "engine/EventList.h"
#include "engine/Fields.h"
#include "engine/GameObject.h"
#include "engine/Json.h"

#include <array>
#include <concepts>
#include <functional>
#include <type_traits>

// Values in layouts: [x, y], [x, y, z] or one number for all three, [left, bottom, right, top], a colour of the theme,
// optionally with alpha ("gold", "night 70%"), "#RRGGBB" or "#RRGGBBAA".
void fromJson(const Json& json, Vec2& value);
void fromJson(const Json& json, Vec3& value);
void fromJson(const Json& json, Rect& value);
void fromJson(const Json& json, Color& value);

using ComponentFactory = std::unique_ptr<Component> (*)();

/// Parses a layout file. Drops object members that exceed ContentLimits::largestNumber or ContentLimits::mostMembers. Throws
/// JsonError if the text is no valid JSON, is nested too deeply, or has too many members at the top level.
Json readLayout(const std::string& text);

/// A Ref to a part that a layout may omit. If the Ref is null, `->` returns a hidden dummy (null object).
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

/// A Ref to a prototype object, usually hidden. copy() creates objects from it, such as the rows of a list.
template <class T> class Template : public Opt<T>
{
public:
    using Opt<T>::Opt;
    /// Creates and switches on a copy beside the template, or below `parent`.
    Ref<T> copy(Ref<GameObject> parent = {}) const;
};

/// A parsed template, which creates any number of objects.
class ObjectTemplate : public Asset
{
public:
    explicit ObjectTemplate(std::shared_ptr<const LayoutRecipe> recipe);
    /// Reads the template of an object or scene. Null if `path` has neither a valid layout file nor a registered class.
    static Held<ObjectTemplate> from(const AssetFiles& files, const std::string& path);
    /// Creates an object below `parent`, or at the root of the active scene.
    Ref<GameObject> make(const Ref<GameObject>& parent = {}) const;

private:
    const std::shared_ptr<const LayoutRecipe> recipe_;
};

/// Creates objects from layouts, and registers the component classes that layouts can use.
class Layouts
{
public:
    /// Creates an object below `parent` from the template at `path`. Null, with an error in the log, if there is no such
    /// template.
    static Ref<GameObject> make(const std::string& path, const Ref<GameObject>& parent = {});
    static bool has(const std::string& path);
    /// Returns the path of a scene's template.
    static std::string scenePath(const std::string& name) { return "scenes/" + name + ".prefab"; }

    /// Builds a copy of `original` from its layout recipe; later changes to the original's components are not copied. Puts the
    /// copy below `parent`, by default beside the original, and appends "(Clone)" to its name, unless the layout sets the name.
    /// `on` switches the copy on, whatever the layout says. Null if the original has no recipe.
    static Ref<GameObject> copy(const Ref<GameObject>& original, Ref<GameObject> parent = {}, bool on = false);

    /// Finds a part of `object` by its name in the layout, such as "btnReceive"; null if there is none. Copies of a template
    /// have an index: "mailItem0" is the first copy of "mailItem".
    static Ref<GameObject> part(const Ref<GameObject>& object, const std::string& field);

    /// Listeners that adapt each new copy of an object.
    static Listeners<const Ref<GameObject>&> onCopy;

    /// Returns a layout file from another source than the content folder; null if there is none for the path.
    using Source = std::function<Json(const std::string& path)>;
    static void setSource(Source source);
    /// Keeps the present layout files of all classes in memory: an update during play may replace them by incompatible ones.
    static void keepFiles();

    /// Function that is called for each new object of a layout once its fields and children are built, for example to apply
    /// auto layout or to create buttons for handlers without a control.
    using Arranger = void (*)(LayoutBuilder& builder);
    static void setArranger(Arranger arranger);

    // Registration functions for the macros in engine/LayoutBuilder.h.
    static bool addType(const char* className, ComponentFactory factory);
    static bool addTemplate(const char* path, ComponentFactory factory);
    static bool addPart(const char* path, ComponentFactory factory);
    static bool addScene(const char* name, ComponentFactory factory);
    static Ref<GameObject> makeSpare();
};

// ---- Field and handler lists

namespace layout_detail
{
// Defined in engine/LayoutBuilder.h, which only the class's own source includes: this saves compile time.
template <class C> [[gnu::noinline]] void buildFields(C& component, LayoutBuilder& builder);
template <class C> [[gnu::noinline]] void buildHandlers(C& component, LayoutBuilder& builder);
template <class C> Component::Handler findHandler(C& component, const std::string& name);

/// Initializes a field from its layout entry `says`, or with defaults if there is no entry.
template <class Field> void buildField(LayoutBuilder& builder, const std::string& name, const Json* says, Field& field);

using HandlerFunction = void (*)(Component& component, const std::vector<Json>& arguments);
struct NewTab
{
};
template <class C, class F> HandlerFunction handlerFunction(F member);
} // namespace layout_detail

template <class T> std::unique_ptr<Component> makeComponent();

#define LAYOUT_FIELDS(...)                                                                                             \
public:                                                                                                                \
    FIELDS(__VA_ARGS__)                                                                                                \
    void buildFields(LayoutBuilder& builder) override { layout_detail::buildFields(*this, builder); }

#define LAYOUT_HANDLERS(...)                                                                                           \
public:                                                                                                                \
    void handlersDeclaredHere() const {}                                                                               \
    template <class Self, class Visit> static void visitHandlers(Visit&& visit)                                        \
    {                                                                                                                  \
        FOR_EACH(LAYOUT_HANDLER, __VA_ARGS__)                                                                          \
    }                                                                                                                  \
    void buildHandlers(LayoutBuilder& builder) override { layout_detail::buildHandlers(*this, builder); }              \
    Handler handler(const std::string& name) override { return layout_detail::findHandler(*this, name); }

#define LAYOUT_HANDLER(entry) FIELDS_JOIN(LAYOUT_HANDLER_, FIELDS_SECOND(LAYOUT_PROBE_##entry))(entry)
#define LAYOUT_PROBE_On(...) ~, 1
#define LAYOUT_PROBE_Tabs(...) ~, 1
#define LAYOUT_HANDLER_0(entry) visit(#entry, LAYOUT_CALL(entry));
#define LAYOUT_HANDLER_1(entry) LAYOUT_TIED_##entry
#define LAYOUT_TIED_On(control, ...)                                                                                   \
    {                                                                                                                  \
        size_t index = 0;                                                                                              \
        FOR_EACH_INNER(LAYOUT_TIE, control, __VA_ARGS__)                                                               \
    }
#define LAYOUT_TIE(control, function) visit(#function, LAYOUT_CALL(function), &Self::control, index++);
/// Declares a group of toggles, one for each handler. The class needs no fields for them.
#define LAYOUT_TIED_Tabs(...) FOR_EACH_INNER(LAYOUT_TAB, , __VA_ARGS__)
#define LAYOUT_TAB(nothing, function) visit(#function, LAYOUT_CALL(function), layout_detail::NewTab());
/// Converts a member function, even a private or overloaded one, to a HandlerFunction.
#define LAYOUT_CALL(function)                                                                                          \
    layout_detail::handlerFunction<Self>(                                                                              \
        [](auto& self, auto&&... arguments) -> decltype(self.function(arguments...)) {                                 \
            return self.function(arguments...);                                                                        \
        })

// ---- Template definitions

template <class T> T* Opt<T>::spare()
{
    // A normal component, but its object never becomes active.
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

/// Instantiates the C++ templates for the layout of a class only once, in the source file with LAYOUT_COMPILED_HERE. Saves
/// compile time for a class that many others have as a field.
#define LAYOUT_COMPILED_ONCE(Class) LAYOUT_TEMPLATES(extern, Class)
#define LAYOUT_COMPILED_HERE(Class) LAYOUT_TEMPLATES(, Class)
#define LAYOUT_TEMPLATES(linkage, Class)                                                                               \
    linkage template std::unique_ptr<Component> makeComponent<Class>();                                                \
    linkage template void layout_detail::buildFields(Class&, LayoutBuilder&);                                          \
    linkage template void layout_detail::buildHandlers(Class&, LayoutBuilder&);                                        \
    linkage template Component::Handler layout_detail::findHandler(Class&, const std::string&);                        \
    linkage template void layout_detail::buildField(LayoutBuilder&, const std::string&, const Json*, Ref<Class>&);     \
    linkage template void layout_detail::buildField(LayoutBuilder&, const std::string&, const Json*, Opt<Class>&);     \
    linkage template Class* Opt<Class>::spare();                                                                       \
    linkage template Ref<Class> GameObject::get<Class>() const;
