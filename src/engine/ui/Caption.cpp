#include "engine/ui/Caption.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Translated.h"

#include <set>

namespace
{
/// Splits a name into words: "btnAutoPotionHP0" into btn, Auto, Potion, HP, 0.
std::vector<std::string> wordsOf(const std::string& name)
{
    auto is = [&](size_t i, int (*kind)(int)) {
        return i < name.size() && kind(static_cast<unsigned char>(name[i])) != 0;
    };
    std::vector<std::string> words;
    bool begins = true;
    for (size_t i = 0; i < name.size(); ++i) {
        begins |= is(i, isupper) && (!is(i - 1, isupper) || is(i + 1, islower));
        begins |= is(i, isdigit) && !is(i - 1, isdigit);
        if (name[i] == '_' || name[i] == ' ') {
            begins = true;
            continue;
        }
        if (std::exchange(begins, false)) words.emplace_back();
        words.back() += name[i];
    }
    return words;
}

/// Returns the words of a field's or handler's name, without prefixes such as "btn" and "On" and without a final "Popup". Keeps
/// at least one word, and a prefix before a number, as in "slot0".
std::vector<std::string> meaningOf(const std::string& name)
{
    static const std::set<std::string> kinds{"m",      "ui",  "UI",     "Inter", "go",     "obj",      "label",
                                             "sprite", "btn", "button", "slot",  "slider", "progress", "toggle",
                                             "input",  "tex", "base",   "On",    "Click",  "popup",    "bar"};
    std::vector<std::string> words = wordsOf(name);
    while (words.size() > 1 && kinds.contains(words[0]) && !std::isdigit(words[1][0])) words.erase(words.begin());
    if (words.size() > 1 && words.back() == "Popup") words.pop_back();
    return words;
}

/// Returns the name of the layout to which the object belongs: "InterMail" for
/// "UI/ScriptPrefab/Window/InterMail.prefab.uiMail.mailItem".
std::string windowOf(const GameObject& object)
{
    const GameObject* at = &object;
    while (at && !at->recipe) at = at->parent().get();
    if (!at) return {};
    const std::string path = at->recipe->place.substr(0, at->recipe->place.find('.'));
    return path.substr(path.rfind('/') + 1);
}
} // namespace

Caption::Caption(const Ref<GameObject>& object, const std::string& name)
{
    std::string shared;
    const std::string window = windowOf(*object);
    for (const std::string& word : meaningOf(name)) {
        if (std::isdigit(word[0]) && name == window) continue; // as in "InterInventory2"
        const bool isNumber = std::isdigit(word[0]), isShort = word.size() > 1 && std::isupper(word[1]);
        const std::string shown = isNumber ? std::to_string(std::atoi(word.c_str()) + 1) : word;
        const int first = words.empty() ? std::toupper(shown[0]) : isShort ? shown[0] : std::tolower(shown[0]);
        words += (words.empty() ? "" : " ") + std::string(1, static_cast<char>(first)) + shown.substr(1);
        shared += std::string(1, static_cast<char>(std::toupper(word[0]))) + word.substr(1);
    }
    for (const std::string& candidate : {name == window ? name : window + "." + shared, shared})
        if (term.empty() && Localization::has(candidate)) term = candidate;
}

std::string Caption::text() const { return term.empty() ? words : Localization::text(term); }

void Caption::show(const Ref<Label>& label) const
{
    label->setText(term.empty() ? words : term);
    if (!term.empty()) label->object()->getOrAdd<Translated>();
}
