/*
 * Turns JSON layout files into trees of game objects. Static initialisers register component
 * factories by class name, template path and layout file. A template's file becomes a recipe, and
 * makeObject() completes that recipe with the values of the class file and the theme. It then
 * creates the object inactive, adds components, children and parts through a LayoutBuilder, and
 * activates it last. Recipes of parts are cached in the recipe that encloses them, so completed
 * ones are reused for later objects. Registry, kept files, arranger and the chain of objects under
 * construction are plain static data without locks.
 */
#include "engine/LayoutBuilder.h"

#include "engine/App.h"
#include "engine/ContentLimits.h"
#include "engine/Files.h"
#include "engine/Lazy.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/StackTrace.h"
#include "engine/Theme.h"

#include <charconv>
#include <map>
#include <strings.h>

namespace
{
// Orders paths without regard to case, so two paths that differ only in case are the same key. A
// second registration under such a path is rejected.
struct AnyCase
{
    bool operator()(const std::string& a, const std::string& b) const { return strcasecmp(a.c_str(), b.c_str()) < 0; }
};

// `types` needs the exact class name, while `templates` ignores case. `parts` has the factory as
// its key, so a class has at most one layout file there.
struct Registry
{
    std::map<std::string, ComponentFactory> types;
    std::map<std::string, ComponentFactory, AnyCase> templates; // by path; a scene's is "scenes/Login.prefab"
    std::map<ComponentFactory, std::string> parts;              // layout files of PART classes
};

/// Returns the registry of classes for layouts. Static initialisers fill it before main().
Registry& registry()
{
    // Created at the first call, so registration works in whatever order the static initialisers
    // of different source files run.
    static Registry registry;
    return registry;
}

// Gives null for an unknown name. Callers take that as "no class" and go on without a component.
template <class Map> ComponentFactory findIn(const Map& map, const std::string& name)
{
    const auto found = map.find(name);
    return found == map.end() ? nullptr : found->second;
}

// Null until setArranger() is called; makeObject() then skips this step.
Layouts::Arranger arranger = nullptr;

/// Layout fields that every object has, besides those of its class.
struct Place
{
    std::string name, tag;
    // Optional, so that a field missing from the layout differs from one that says 0 or false.
    // Without "position" the object keeps the position it was created with; with [0, 0, 0] it is
    // moved there.
    std::optional<bool> active;
    std::optional<int> layer;
    std::optional<Vec3> position, rotation, scale;

    FIELDS(name, tag, active, layer, position, rotation, scale)
};

// Stands in for a missing layout. It lives as long as the program, so says() can return a
// reference to it.
const Json noFile;

// Both limits are inclusive: a value exactly at the limit still passes. Numbers are compared by
// magnitude, so -x is treated like x.
bool isTooMuch(const Json& part)
{
    if (part.isNumber()) return std::abs(part.toDouble()) > ContentLimits::largestNumber;
    return part.size() > ContentLimits::mostMembers;
}

/// Returns `part` without the members whose value exceeds ContentLimits::largestNumber or has more than
/// ContentLimits::mostMembers members. Too large arrays and objects inside an array become null.
Json limited(const Json& part)
{
    if (part.isObject()) {
        Json::Members members;
        for (const auto& [name, value] : part.members())
            if (isTooMuch(value))
                Log::warning("A layout exceeds its limits: \"" + name + "\" is left out.");
            else
                members.emplace_back(name, limited(value));
        return Json::object(std::move(members));
    }
    if (!part.isArray()) return part;
    // An item that is too large is replaced by null instead of being dropped, so the items after
    // it keep their index. Layouts::part() relies on indices: it reads "toggleTab1" as element 1.
    Json::Items items;
    for (const Json& item : part.items())
        items.push_back(item.size() > ContentLimits::mostMembers ? Json() : limited(item));
    return items;
}

std::map<std::string, std::optional<std::string>, AnyCase> keptFiles; // empty: there is no such file

/// Returns the layout file of a class, preferably as kept by keepFiles().
std::optional<std::string> fileOfClass(const std::string& path)
{
    // An entry without text is an answer too: the class had no file when the files were kept, and
    // the current file source is not asked.
    const auto kept = keptFiles.find(path);
    return kept == keptFiles.end() ? Assets::file(path) : kept->second;
}

/// Returns the layout file of a template: "UI/…/InterMail.json" for "UI/…/InterMail.prefab".
std::string fileOfTemplate(const std::string& path) { return path.substr(0, path.rfind('.')) + ".json"; }

// ---- Layout files of PART classes

struct PartLayout : Asset
{
    Json says;
    // Ignores the given file source, because a class's file may come from keepFiles(). Gives null
    // if the class has no file.
    static Held<PartLayout> from(const AssetFiles&, const std::string& path)
    {
        const auto text = fileOfClass(path);
        if (!text) return nullptr;
        const auto layout = std::make_shared<PartLayout>();
        layout->says = readLayout(*text);
        return layout;
    }
};

/// Returns `recipe` with missing values taken from the layout file of the class, then from the theme.
std::shared_ptr<const LayoutRecipe> complete(const std::shared_ptr<const LayoutRecipe>& recipe,
                                             ComponentFactory factory, std::string_view themeName)
{
    // Makes completion a one-time step for cached recipes: makeObject() stores the completed
    // recipe in the cache, and the next object made from it returns here.
    if (recipe->isComplete) return recipe;
    auto all = std::make_shared<LayoutRecipe>(*recipe);
    all->isComplete = true;
    all->given = recipe->says;

    // Owns the values that the completed recipe refers to by plain pointer: the merged ones, the
    // file it came from and the class's layout.
    struct Kept
    {
        Json given, says;
        std::shared_ptr<const Json> file;
        Held<PartLayout> part; // keeps the loaded file in the cache
    };
    const auto kept = std::make_shared<Kept>();
    kept->file = recipe->file;
    if (const auto part = registry().parts.find(factory); part != registry().parts.end())
        kept->part = Assets::load<PartLayout>(part->second);
    if (kept->part) {
        all->given = &kept->part->says;
        // The recipe's own values win over those of the class. If the class file says width 1 and
        // height 2 and the recipe says width 5, `given` has width 5 and height 2.
        if (recipe->says) all->given = &(kept->given = merged(kept->part->says, *recipe->says));
    }
    const bool hasLook = !recipe->isBeside || !themeName.empty(); // a tween's field "style" is not a theme style
    // A "style" in the layout takes precedence over the one passed by the code that makes the
    // part.
    const std::string style = all->given && hasLook ? (*all->given)["style"].toText(recipe->style) : recipe->style;
    const Json& usual = Theme::usual(themeName, style);
    // `given` stays free of theme values, because warnOfUnknown() checks it. A theme entry that
    // this object has no use for therefore causes no warning.
    all->says = all->given;
    if (!usual.isNull()) all->says = all->given ? &(kept->says = merged(usual, *all->given)) : &usual;
    // Shares ownership of the whole `kept`, though it points to one member. Recipes of children
    // copy `file`, so the values they point into live as long as they do.
    all->file = std::shared_ptr<const Json>(kept, &kept->says);
    return all;
}

/// Returns the cached recipe for a part of `whole`. If there is none yet, adds `part` to the cache.
std::shared_ptr<const LayoutRecipe>& recipeOf(const LayoutRecipe& whole, LayoutRecipe part, const char* among = "")
{
    // The prefix in `among` keeps a child, a component and a part with equal names apart. Once a
    // name is cached, later calls get the first recipe and their `part` is ignored. The result is
    // a reference into the cache, so that makeObject() can replace the entry by its completed
    // form.
    auto& known = (*whole.parts)[among + part.name];
    if (!known) {
        // Describes where the part is, for messages and for copyOf(): "title" in "UI/Mail.prefab"
        // gets the place "UI/Mail.prefab.title". The prefix is not part of it.
        part.place = whole.place + "." + part.name;
        known = std::make_shared<LayoutRecipe>(std::move(part));
    }
    return known;
}

/// An object under construction, linked to the enclosing ones.
class Making
{
public:
    // Puts itself at the inner end of the chain, and the destructor takes it off again. Instances
    // must therefore end in the reverse order of their creation.
    explicit Making(ComponentFactory factory) : factory_(factory), around_(std::exchange(innermost, this))
    {
        // The destructor does not reduce the count, so it measures the size of the tree and not
        // its depth: an object with three children reaches 4. It starts again at 1 with the next
        // outermost object.
        count = around_ ? count + 1 : 1;
    }
    Making(const Making&) = delete;
    ~Making() { innermost = around_; }

    /// Number of objects created so far for the outermost object under construction, including that one.
    static int count;
    /// Whether the object's class has a layout file of its own, and an enclosing object under construction is of this class
    /// too. The layout file could then create objects without end.
    bool isInItself() const
    {
        // A class without a layout file may be nested in itself, since no file of the class would
        // create it again at each level.
        if (!registry().parts.contains(factory_)) return false;
        const Making* outer = around_;
        while (outer && outer->factory_ != factory_) outer = outer->around_;
        return outer != nullptr;
    }

private:
    static const Making* innermost;
    const ComponentFactory factory_;
    const Making* const around_;
};
int Making::count = 0;
const Making* Making::innermost = nullptr;

/// Creates the object of a recipe below `parent`, or at the root of the active scene. Replaces `given` by the completed recipe.
Ref<GameObject> makeObject(std::shared_ptr<const LayoutRecipe>& given, const Ref<GameObject>& parent, bool on,
                           const std::function<void(LayoutBuilder&)>& group = nullptr)
{
    // A copy, which keeps the recipe alive while `given`, possibly an entry of a cache, is
    // replaced.
    auto recipe = given;
    const Json* type = recipe->says && recipe->says->has("type") ? &(*recipe->says)["type"] : nullptr;
    // A known "type" in the layout overrides the class chosen by the caller. An unknown one falls
    // back to the caller's class; the warning has to wait until there is a builder.
    const ComponentFactory named = type ? findIn(registry().types, type->toText()) : nullptr;
    ComponentFactory factory = named ? named : recipe->factory;
    // Optional, so that it can end before the function does. It already counts this object, hence
    // exactly ContentLimits::mostObjects objects are still accepted.
    std::optional<Making> making(factory);
    if (Making::count > ContentLimits::mostObjects) throw JsonError(recipe->place + ": there is too much in it");
    if (making->isInItself()) {
        Log::error("layout " + recipe->place + ": it contains itself");
        // Without a factory, complete() does not load the class's layout file, which stops the
        // recursion. What remains is an object with the values of its own recipe, but without the
        // component.
        factory = nullptr;
    }
    // Created before the recipe is completed, because the component's theme name decides which
    // theme values apply.
    std::unique_ptr<Component> component = factory ? factory() : nullptr;
    Guard(recipe->place.c_str(),
          [&] { given = recipe = complete(recipe, factory, component ? component->themeName() : std::string_view()); });

    const Json& says = recipe->says ? *recipe->says : noFile;
    // The object stays inactive until its components, parts and events are in place; setActive()
    // at the end switches it on.
    const Ref<GameObject> object = GameObject::createInactive(recipe->name, parent);
    // Layouts::copy() and Layouts::part() work from this recipe later.
    object->recipe = recipe;
    LayoutBuilder builder(object, *recipe);
    // Marks names that are handled outside this builder, so that warnOfUnknown() does not report
    // them.
    for (const char* known : {"type", "style", "arrange"}) builder.said(known);
    if (type && !named) builder.warn("type", "there is no component \"" + type->toText() + "\"");

    Guard(recipe->place.c_str(), [&] {
        Place place;
        // Marks the names before the values are read. If reading throws, the fields after the bad
        // one still do not count as unknown.
        forEachFieldType<Place>([&]<class T>(const char* name) { builder.said(name); });
        fromJson(says, place);
        if (!place.name.empty()) object->name = place.name;
        object->tag = place.tag;
        // The mask wraps a layer that is out of range, provided that GameObject::layers is a power
        // of two. With 32 layers, 33 would become 1.
        if (place.layer) object->layer = *place.layer & (GameObject::layers - 1);
        if (place.position) object->setPosition(*place.position);
        if (place.rotation) object->setRotation(Quat::euler(*place.rotation));
        if (place.scale) object->setScale(*place.scale);
        // "active" in the layout wins over the caller's wish.
        on = place.active.value_or(on);
    });

    if (component) object->add(std::move(component));
    // Lets the caller fill the object before the layout's "components" and "children" are made.
    if (group) group(builder);
    if (const Json* components = builder.said("components")) {
        // Creates all components first, because their fields may refer to one another.
        std::vector<std::pair<Ref<Component>, std::shared_ptr<const LayoutRecipe>>> added;
        for (const auto& [name, fields] : components->members()) {
            if (ComponentFactory named = findIn(registry().types, name)) {
                object->add(named());
                // Relies on add() putting the new component at the end of the list.
                const auto component = object->getAll<Component>().back();
                LayoutRecipe part{name, nullptr, recipe->file, &fields};
                // Tells complete() that the fields belong to an additional component. "style" is
                // then a theme style only if the component has a theme name.
                part.isBeside = true;
                auto& known = recipeOf(*recipe, std::move(part), "components.");
                Guard(recipe->place.c_str(), [&] {
                    // Writes the completed recipe back into the cache. If this throws, the
                    // component is not added to the list and its fields stay unread.
                    known = complete(known, nullptr, component->themeName());
                    added.emplace_back(component, known);
                });
            } else {
                builder.warn("components", "there is no component \"" + name + "\"");
            }
        }
        for (const auto& [component, part] : added) {
            // A builder of its own, so that field names are checked against this component alone
            // and not against the main one.
            LayoutBuilder own(object, *part);
            own.said("style");
            component->buildParts(own);
            component->buildFields(own);
            component->buildHandlers(own);
            own.warnOfUnknown();
        }
    }
    // Children come before the main component's parts, because a part may refer to one of them by
    // "path", and makeChild() looks for it below this object.
    if (const Json* children = builder.said("children"))
        for (const auto& [name, child] : children->members())
            makeObject(recipeOf(*recipe, {name, nullptr, recipe->file, &child}, "children."), object, true);

    // Without a factory, the component found here could be one from "components", which is built
    // already. The test of `factory` avoids building it a second time.
    const Ref<Component> main = object->get<Component>();
    if (main && factory) {
        main->buildParts(builder);
        main->buildFields(builder);
        main->buildHandlers(builder);
    }
    // A handler is either a name or a list of a name and its arguments: ["open", 3] calls "open"
    // with [3]. The name is therefore removed from the arguments. The first component that knows
    // the event gets the handler.
    if (const Json* events = builder.said("on"))
        for (const auto& [event, handler] : events->members()) {
            const bool named = handler.isText();
            Json::Items arguments = handler.items();
            if (!named && !arguments.empty()) arguments.erase(arguments.begin());
            EventList* list = nullptr;
            for (const auto& component : object->getAll<Component>())
                if (!list) list = component->event(event);
            if (list)
                list->add(builder.find(named ? handler.toText() : handler[0].toText(), std::move(arguments)));
            else
                builder.warn("on", "there is no event \"" + event + "\"");
        }
    if (arranger) Guard(recipe->place.c_str(), [&] { arranger(builder); });
    // Must follow the last step that reads names through this builder, since a name not asked for
    // by then is reported.
    builder.warnOfUnknown();
    // Activation may make further objects. If this one were still in the chain, a new object of
    // the same class with a layout file would be taken for one that contains itself.
    making.reset(); // game code runs from here on
    object->setActive(on);
    return object;
}

// Gives false if the scene has neither a class nor a readable layout. The scene argument is
// unused: the root object goes into the active scene.
bool buildScene(const std::string& name, const Ref<Scene>&)
{
    const auto scene = ObjectTemplate::from(Assets::file, Layouts::scenePath(name));
    return scene && scene->make();
}
// Exists for the side effect of its initialiser, which registers buildScene() at program start.
const bool scenesAreBuiltHere = (Scenes::setBuilder(buildScene), true);
} // namespace

Json readLayout(const std::string& text)
{
    const Json whole = Json::parse(text);
    // limited() checks members and items but not the value it is given, so the root is checked
    // here. There is nothing to leave it out of, hence the exception.
    if (isTooMuch(whole)) throw JsonError("there is too much in it");
    return limited(whole);
}

// ---- ObjectTemplate

ObjectTemplate::ObjectTemplate(std::shared_ptr<const LayoutRecipe> recipe) : recipe_(std::move(recipe)) {}

// Templates with a registered class read their file through fileOfClass(), the others through
// `files`. A class is enough for a template: if its file is missing or cannot be read, the object
// is made from the class alone. Without a class, this gives null.
Held<ObjectTemplate> ObjectTemplate::from(const AssetFiles& files, const std::string& path)
{
    const std::string file = fileOfTemplate(path);
    const ComponentFactory factory = findIn(registry().templates, path);
    auto says = std::make_shared<Json>();
    Guard(file.c_str(), [&] {
        if (const auto text = factory ? fileOfClass(file) : files(file)) *says = readLayout(*text);
    });
    if (!factory && says->isNull()) return nullptr;

    // Without a slash, rfind() gives npos, and adding 1 wraps it to 0, the start of the path. For
    // "UI/Login/Mail.prefab" the name starts at 9 and ends before the dot at 13: "Mail".
    const size_t slash = path.rfind('/') + 1;
    const std::string name = path.substr(slash, path.rfind('.') - slash);
    // The recipe shares ownership of the parsed file and also holds a plain pointer into it, which
    // is null if there is no layout.
    return std::make_shared<ObjectTemplate>(
        std::make_shared<LayoutRecipe>(LayoutRecipe{name, factory, says, says->isNull() ? nullptr : says.get(), path}));
}

Ref<GameObject> ObjectTemplate::make(const Ref<GameObject>& parent) const
{
    // makeObject() replaces its argument by the completed recipe. The copy keeps the template
    // itself unchanged.
    auto recipe = recipe_;
    return makeObject(recipe, parent, true);
}

// ---- Layouts

bool Layouts::has(const std::string& path) { return ObjectTemplate::from(Assets::file, path) != nullptr; }

// Reads and parses the template's file at each call. Code that makes many objects can hold on to
// an ObjectTemplate instead.
Ref<GameObject> Layouts::make(const std::string& path, const Ref<GameObject>& parent)
{
    if (const auto made = ObjectTemplate::from(Assets::file, path)) return made->make(parent);
    Log::error("Template not found: \"" + path + "\".");
    return nullptr;
}

// Builds a new object from the original's recipe, so changes made to the original since then are
// not copied, apart from its name. Without a parent, the copy becomes a sibling of the original.
Ref<GameObject> Layouts::copy(const Ref<GameObject>& original, Ref<GameObject> parent, bool on)
{
    if (!original) return nullptr;
    if (!original->recipe) {
        Log::error("\"" + original->name + "\" was not made by a layout and cannot be copied.");
        return nullptr;
    }
    // The recipe may be shared with other objects, so the new name goes into a copy. Its place
    // stays the same, which is how copyOf() recognises copies.
    const auto renamed = std::make_shared<LayoutRecipe>(*original->recipe);
    renamed->name = original->name + "(Clone)";
    std::shared_ptr<const LayoutRecipe> recipe = renamed;
    const Ref<GameObject> made = makeObject(recipe, parent ? parent : original->parent(), on);
    // A template row is often inactive in its layout, and "active": false there overrides `on`.
    // This switches the copy on nevertheless.
    if (on) made->setActive(true);
    onCopy(made);
    return made;
}

// Completes `recipe` in place, so the caller's recipe is ready for further use.
Ref<GameObject> makeLazyPart(const Ref<GameObject>& owner, std::shared_ptr<const LayoutRecipe>& recipe)
{
    return makeObject(recipe, owner, true);
}

Listeners<const Ref<GameObject>&> Layouts::onCopy;

/// Resolves a "path" of a layout.
static Ref<GameObject> follow(const Ref<GameObject>& from, const Json& path)
{
    // "." stands for the object itself.
    return path.toText() == "." ? from : from->find(path.toText());
}

/// Finds a copy of the template `row` among the descendants of `below`; null if there is none. `left`: number of copies to
/// skip; the function reduces it.
static Ref<GameObject> copyOf(const GameObject& row, const Ref<GameObject>& below, size_t& left)
{
    // Searches depth first and does not look inside copies. With `left` at 1, the first copy
    // reduces it to 0 and the second is returned. `row` must have a recipe.
    for (const auto& child : below->children()) {
        const bool isCopy = child.get() != &row && child->recipe && child->recipe->place == row.recipe->place;
        if (isCopy && left-- == 0) return child;
        if (const auto found = isCopy ? nullptr : copyOf(row, child, left)) return found;
    }
    return nullptr;
}

// Tries three meanings in turn: a "path" that the layout gives for the field, an object with the
// field's name, and a numbered copy of a template.
Ref<GameObject> Layouts::part(const Ref<GameObject>& object, const std::string& field)
{
    if (object->recipe && object->recipe->says) {
        // For "toggleTab1" the last character that is no digit is at 8, so `digits` is 9: the name
        // is "toggleTab" and the index 1. If that is not a list, the whole field name is looked
        // up.
        const size_t digits = field.find_last_not_of("0123456789") + 1; // "toggleTab1" is element 1 of "toggleTab"
        const Json& list = (*object->recipe->says)[field.substr(0, digits)];
        const Json& said = list.isArray() && digits < field.size() ? list[std::stoul(field.substr(digits))]
                                                                   : (*object->recipe->says)[field];
        if (const auto found = said.has("path") ? follow(object, said["path"]) : nullptr) return found;
    }
    if (const auto found = object->find(field)) return found;
    // "mailItem1" is also the second copy of the template "mailItem".
    const size_t digits = field.find_last_not_of("0123456789") + 1;
    const auto row = digits < field.size() ? object->find(field.substr(0, digits)) : nullptr;
    if (!row || !row->recipe || !row->recipe->isTemplate) return nullptr;
    size_t left = std::stoul(field.substr(digits));
    return copyOf(*row, object, left);
}

// Layouts from `source` are turned back into text, because the loaders parse text. Null from
// `source` means that there is no such file, except for the theme, which is then read from the
// content folder.
void Layouts::setSource(Source source)
{
    Assets::setFiles([source](const std::string& path) -> std::optional<std::string> {
        const Json json = source(path);
        if (!json.isNull()) return json.text();
        if (path.starts_with("UI/Parts/Theme.")) return readFile(App::contentPath() / path); // shared by all layouts
        return std::nullopt;
    });
}

// Stores what the current file source returns, including the absence of a file. It has to run
// before setSource() if classes are to keep their present layouts.
void Layouts::keepFiles()
{
    for (const auto& [path, factory] : registry().templates) {
        const std::string file = fileOfTemplate(path);
        keptFiles[file] = Assets::file(file);
    }
    for (const auto& [factory, file] : registry().parts) keptFiles[file] = Assets::file(file);
}

void Layouts::setArranger(Arranger newArranger) { arranger = newArranger; }

// Gives false if the name is taken; the first registration then stays in force.
bool Layouts::addType(const char* className, ComponentFactory factory)
{
    return registry().types.emplace(className, factory).second;
}
bool Layouts::addTemplate(const char* path, ComponentFactory factory)
{
    return registry().templates.emplace(path, factory).second;
}
bool Layouts::addPart(const char* path, ComponentFactory factory)
{
    return registry().parts.emplace(factory, path).second;
}
// A scene is registered as a template under its scene path, where buildScene() looks it up.
bool Layouts::addScene(const char* name, ComponentFactory factory)
{
    return registry().templates.emplace(scenePath(name), factory).second;
}

Ref<GameObject> Layouts::makeSpare()
{
    // In a scene of its own, because a restart of the game destroys all others.
    static Scene& scene = *new Scene("Spares");
    const Ref<Scene> active = Scenes::active();
    // An object without a parent goes to the active scene, so the spare scene is active just for
    // this call.
    Scenes::setActive(&scene);
    const Ref<GameObject> object = GameObject::createInactive("Spare", nullptr);
    Scenes::setActive(active);
    return object;
}

// ---- LayoutBuilder

const Json& LayoutBuilder::says() const { return recipe_.says ? *recipe_.says : noFile; }

// Records the name even if the layout lacks it, so asking is what makes a name known. The pointer
// refers into the recipe's data and must not outlive it.
const Json* LayoutBuilder::said(const std::string& name)
{
    known_.push_back(name);
    return recipe_.says && recipe_.says->has(name) ? &(*recipe_.says)[name] : nullptr;
}

void LayoutBuilder::warn(const std::string& name, const std::string& problem) const
{
    Log::warning("layout " + recipe_.place + "." + name + ": " + problem);
}

void LayoutBuilder::warnOfNo(const std::string& name, const std::type_info& component) const
{
    warn(name, "there is no " + typeName(component));
}

void LayoutBuilder::warnOfUnknown() const
{
    // A completed recipe is checked without its theme values, an uncompleted one as it is.
    const Json* const given = recipe_.isComplete ? recipe_.given : recipe_.says;
    if (!given) return;
    for (const auto& [name, value] : given->members())
        if (std::find(known_.begin(), known_.end(), name) == known_.end()) warn(name, "nothing has this name");
}

// Turns an exception from one value into a warning with the field's name, so one bad value does
// not keep the other fields from being read.
void LayoutBuilder::readValue(const std::string& name, const Json& says, void (*read)(const Json&, void*),
                              void* value) const
{
    try {
        read(says, value);
    } catch (const std::exception& error) {
        warn(name, error.what());
    }
}

std::shared_ptr<const LayoutRecipe>& LayoutBuilder::recipeOf(const std::string& name, const Json* says,
                                                             ComponentFactory factory, bool hidden,
                                                             const char* style) const
{
    // The leading colons are needed, because this method hides the free function of the same name.
    // The empty place is filled in there.
    return ::recipeOf(recipe_, {name, factory, recipe_.file, says, {}, hidden, style});
}

// Tells three cases apart: null in the layout leaves the part out, a "path" picks an existing
// object, and otherwise the part is made, with its defaults if the layout does not mention it.
Ref<GameObject> LayoutBuilder::makeChild(const std::string& name, const Json* says, ComponentFactory factory,
                                         bool hidden, const std::function<void(LayoutBuilder&)>& group,
                                         const char* style)
{
    if (says && says->isNull()) return nullptr;
    if (says && says->has("path")) {
        const Json& path = (*says)["path"];
        if (const auto object = follow(object_, path)) return object;
        warn(name, "there is no \"" + path.toText() + "\" below it");
        says = nullptr; // ignores the wrong path, because the window needs the part
    }
    return makeObject(recipeOf(name, says, factory, hidden, style), object_, !hidden, group);
}

// Searches from this object outwards to the root, so the nearest component with such a handler
// wins. Without one, the entry is empty.
EventList::Entry LayoutBuilder::find(const std::string& name, Json::Items arguments) const
{
    for (Ref<GameObject> at = object_; at; at = at->parent())
        for (const auto& component : at->getAll<Component>())
            if (Component::Handler handler = component->handler(name)) {
                // Captures copies, because the call happens long after this function has returned.
                auto call = [handler, arguments] { handler(arguments); };
                return {Action(component.get(), call), name, arguments};
            }
    warn("on", "there is no handler \"" + name + "\"");
    return {};
}

void LayoutBuilder::tie(const Ref<Component>& control, EventList::Entry entry)
{
    if (EventList* event = control->event(""))
        event->add(std::move(entry));
    else
        warn(control->object()->name, "tells nothing that a handler could be tied to");
}

// ---- Values

void fromJson(const Json& json, Vec2& value)
{
    // Throws before `value` is touched, so the field keeps its previous value.
    if (json.size() != 2) throw JsonError("expected [x, y], not " + json.text());
    value = Vec2{fromJson<float>(json[0]), fromJson<float>(json[1])};
}

void fromJson(const Json& json, Vec3& value)
{
    // One number sets the three axes: 2 gives (2, 2, 2), handy for a scale. A list of two leaves z
    // at 0.
    if (json.isNumber()) {
        const float all = fromJson<float>(json);
        value = {all, all, all};
    } else if (json.isObject()) { // the format of other tools
        value = Vec3(fromJson<float>(json["x"]), fromJson<float>(json["y"]), fromJson<float>(json["z"]));
    } else if (json.size() == 2 || json.size() == 3) {
        value =
            Vec3(fromJson<float>(json[0]), fromJson<float>(json[1]), json.size() == 3 ? fromJson<float>(json[2]) : 0);
    } else {
        throw JsonError("expected [x, y, z], not " + json.text());
    }
}

void fromJson(const Json& json, Rect& value)
{
    if (json.size() != 4) throw JsonError("expected [left, bottom, right, top], not " + json.text());
    value = {fromJson<float>(json[0]), fromJson<float>(json[1]), fromJson<float>(json[2]), fromJson<float>(json[3])};
}

void fromJson(const Json& json, Color& value)
{
    if (json.isObject()) { // the format of other tools
        value = {fromJson<float>(json["r"]), fromJson<float>(json["g"]), fromJson<float>(json["b"]),
                 fromJson<float>(json["a"])};
        return;
    }
    const std::string text = json.toText();
    // Text without "#" is the name of a theme colour.
    if (!text.empty() && text[0] != '#') {
        value = Theme::color(text);
        return;
    }
    uint32_t digits = 0;
    const char* const end = text.data() + text.size();
    // The length is checked first, so there is a character after "#" to start from. Parsing must
    // reach the end: "#12G456" stops at the G and is rejected. Eight digits still fit into 32
    // bits.
    if ((text.size() != 7 && text.size() != 9) || std::from_chars(text.data() + 1, end, digits, 16).ptr != end)
        throw JsonError("expected #RRGGBB or #RRGGBBAA, not " + json.text());
    value = text.size() == 7 ? Color::rgb(digits) : Color::rgba(digits);
}
