/*
 * Keeps the settings of the current App::dataPath() in memory, where getters read and setters
 * write them. Access goes through store(), which loads the file again once the data path differs.
 * Changes reach the disk only in save(), and a new data path discards the values in memory, so
 * changeFolder() saves before it switches.
 */
#include "engine/Settings.h"

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

namespace
{
struct Store
{
    std::filesystem::path folder;
    std::map<std::string, Json, std::less<>> values;
    bool changed = false;

    std::filesystem::path file() const { return folder / "settings.json"; }

    void load()
    {
        if (!exists(file())) return;
        try {
            const Json json = Json::parse(readFile(file()));
            if (!json.isObject()) throw JsonError("it is not an object");
            for (const auto& [key, value] : json.members()) values.emplace(key, value);
        } catch (const std::exception& error) {
            // Moves the unreadable file aside, so that the next save() does not write over it.
            auto aside = file();
            aside += ".damaged";
            std::error_code ignored;
            rename(file(), aside, ignored);
            Log::error("The settings cannot be read and start empty. The file is kept as '" + aside.string() +
                       "': " + error.what());
        }
    }

    const Json& get(std::string_view key) const
    {
        // Static, because the caller gets a reference to it.
        static const Json none;
        const auto found = values.find(key);
        return found == values.end() ? none : found->second;
    }

    void set(std::string_view key, Json value)
    {
        Json& stored = values[std::string(key)];
        // Storing an equal value, such as 5 over 5, does not make save() write the file.
        if (stored == value) return;
        stored = std::move(value);
        changed = true;
    }
};

Store& store()
{
    static Store store;
    // Also true on the first call, when the folder is still empty and the data path is not.
    if (store.folder.native() != App::dataPath().native()) {
        store = Store{.folder = App::dataPath(), .values = {}};
        store.load();
    }
    return store;
}

// The list is created on first use, so OfPlayer objects in other files can register during static
// initialisation. It stores only pointers: the key texts must outlive it.
std::vector<const char*>& keysOfPlayer()
{
    static std::vector<const char*> keys;
    return keys;
}
} // namespace

Settings::OfPlayer::OfPlayer(const char* key) { keysOfPlayer().push_back(key); }

std::string Settings::text(std::string_view key, std::string fallback)
{
    const Json& value = store().get(key);
    return value.isText() ? value.toText() : fallback;
}

int64_t Settings::integer(std::string_view key, int64_t fallback)
{
    const Json& value = store().get(key);
    return value.isInteger() ? value.toInt() : fallback;
}

double Settings::fraction(std::string_view key, double fallback)
{
    const Json& value = store().get(key);
    return value.isNumber() && !value.isInteger() ? value.toDouble() : fallback;
}

void Settings::setText(std::string_view key, std::string value) { store().set(key, std::move(value)); }
void Settings::setInteger(std::string_view key, int64_t value) { store().set(key, value); }
void Settings::setFraction(std::string_view key, double value) { store().set(key, value); }

bool Settings::has(std::string_view key) { return store().values.contains(key); }

void Settings::remove(std::string_view key)
{
    auto& values = store().values;
    if (const auto found = values.find(key); found != values.end()) {
        values.erase(found);
        store().changed = true;
    }
}

void Settings::removeAll()
{
    store().values.clear();
    store().changed = true;
}

bool Settings::save()
{
    Store& settings = store();
    if (!settings.changed) return true;
    try {
        SafeFile file(settings.file(), 0600); // readable only by the owner: contains session keys
        file.write(toJson(settings.values).text(2) + '\n');
        file.commit();
        // Cleared only after commit(), so that the next save() tries again after a failure.
        settings.changed = false;
        return true;
    } catch (const std::exception& error) {
        Log::error(std::string("The settings cannot be saved: ") + error.what());
        return false;
    }
}

void Settings::changeFolder(const std::filesystem::path& folder)
{
    save();
    // A copy, because the first store() after the change of path replaces all values.
    const auto chosen = store().values;
    App::setDataPath(folder);
    // The player's values overwrite those loaded from the new folder; its other settings stay as
    // they are.
    for (const char* key : keysOfPlayer())
        if (const auto found = chosen.find(key); found != chosen.end()) store().set(key, found->second);
    save();
}
