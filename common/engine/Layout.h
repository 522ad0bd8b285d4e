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
//         // or, without fields for them, Tabs(OnFilter1, OnFilter2, OnFilter3)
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
// A button that was made for a handler has its name: "OnSort": {"style": "danger"}.
//
// Besides its class's fields every object has: "style" (of content/UI/Theme.json, which also says what each kind of
// control usually looks like), "arrange" (hints for engine/ui/Arranger.cpp), "name", "type" (a class derived from the field's, or for a child any
// registered component), "components" {class: {fields}}, "children", "position", "rotation", "scale" (one number or
// three), "active", "layer", "tag". "on": {"onClick": "OnSort"} or ["OnTab", 2] ties further handlers.

#include "engine/Asset.h"
#include "engine/EventList.h"
#include "engine/Fields.h"
#include "engine/GameObject.h"
#include "engine/Json.h"

#include <array>
#include <concepts>
#include <functional>
#include <type_traits>

// Values as layouts write them: [x, y], [x, y, z] or one number for all three, [left, bottom, right, top],
// a color of the theme with or without an alpha, "gold" or "night 70%", or "#RRGGBB" or "#RRGGBBAA".
void fromJson(const Json& json, Vec2& value);
void fromJson(const Json& json, Vec3& value);
void fromJson(const Json& json, Rect& value);
void fromJson(const Json& json, Color& value);

using ComponentFactory = std::unique_ptr<Component> (*)();

/// A layout file. One that asks for too much is refused, and a number that nobody can mean is left out.
Json readLayout(const std::string& text);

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

/// A template that has been read: makes any number of its objects without reading it again.
class ObjectTemplate : public Asset
{
public:
    explicit ObjectTemplate(std::shared_ptr<const LayoutRecipe> recipe);
    /// Of a template or a scene. Where there is a class, it takes no file.
    static Held<ObjectTemplate> from(const AssetFiles& files, const std::string& path);
    /// A new object below the parent, or at the root of the active scene.
    Ref<GameObject> make(const Ref<GameObject>& parent = {}) const;

private:
    const std::shared_ptr<const LayoutRecipe> recipe_;
};

/// Makes objects of layouts, templates and scenes.
class Layouts
{
public:
    /// An object of a registered template, below the parent; none, with an error in the log, when there is none.
    static Ref<GameObject> make(const std::string& path, const Ref<GameObject>& parent = {});
    static bool has(const std::string& path);
    /// The path of a scene's template.
    static std::string scenePath(const std::string& name) { return "scenes/" + name + ".prefab"; }

    /// Makes an object that a layout made once more, beside it or below another parent; "(Clone)" is added to its
    /// name. It is switched on or off as the layout says, or on.
    static Ref<GameObject> copy(const Ref<GameObject>& original, Ref<GameObject> parent = {}, bool on = false);

    /// What the layout made of a field of the object's class: a child, or what its "path" leads to. The rows that were
    /// made of a template "mailItem" are "mailItem0", "mailItem1", …
    static Ref<GameObject> part(const Ref<GameObject>& object, const std::string& field);

    /// Told of each copy: what a program has changed in the original, no layout says.
    static Listeners<const Ref<GameObject>&> onCopy;

    /// Where layout files come from, instead of the content folder: null when there is none for this path.
    using Source = std::function<Json(const std::string& path)>;
    static void setSource(Source source);
    /// From now on, those of the classes are as they are now. Who updates the program while somebody plays brings files
    /// that the running one does not understand.
    static void keepFiles();

    /// Called for each object that was made of a class's lists, after all that is below it: the toolkit arranges its
    /// widgets, and makes a button for each of the handlers that no control has.
    using Arranger = void (*)(LayoutBuilder& builder);
    static void setArranger(Arranger arranger);

    // For the macros in engine/LayoutBuilder.h.
    static bool addType(const char* className, ComponentFactory factory);
    static bool addTemplate(const char* path, ComponentFactory factory);
    static bool addPart(const char* path, ComponentFactory factory);
    static bool addScene(const char* name, ComponentFactory factory);
    static Ref<GameObject> makeSpare();
};

// ---- The lists of a class

namespace layout_detail
{
// Defined in engine/LayoutBuilder.h, for the class's own source: all others that include its header are spared
// compiling what its lists make.
template <class C> [[gnu::noinline]] void buildFields(C& component, LayoutBuilder& builder);
template <class C> [[gnu::noinline]] void buildHandlers(C& component, LayoutBuilder& builder);
template <class C> Component::Handler findHandler(C& component, const std::string& name);

/// Makes what the layout says of one field.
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
/// A group of toggles that the class has no fields for, one for each function.
#define LAYOUT_TIED_Tabs(...) FOR_EACH_INNER(LAYOUT_TAB, , __VA_ARGS__)
#define LAYOUT_TAB(nothing, function) visit(#function, LAYOUT_CALL(function), layout_detail::NewTab());
/// Calls the member, a private or overloaded one too.
#define LAYOUT_CALL(function)                                                                                          \
    layout_detail::handlerFunction<Self>(                                                                              \
        [](auto& self, auto&&... arguments) -> decltype(self.function(arguments...)) {                                 \
            return self.function(arguments...);                                                                        \
        })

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

/// After a class that many others have as a field: layouts compile what they need of it only once, in the source that
/// says LAYOUT_COMPILED_HERE(Class).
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
