/*
 * Makes icon pictures of the items named in two text lists, one for armour and one for weapons. At
 * the start the lists are read and the item tables opened if necessary. A button hands its list, a
 * capture method and a camera position to Begin, which starts CaptureAll as a task. That task
 * looks up each line and waits for the capture method before it goes on, so items are handled one
 * at a time. This matters because the captures share the camera and the members for the current
 * figure, weapon and pending loads.
 */
#include "developers/IconImageGenerate.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "device/NativeManager.h"
#include "engine/App.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Model.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "world/Character.h"

#include <charconv>
#include <fstream>

namespace
{
SCENE("IconImageCapture", IconImageGenerate)

/// Reads an item list from the data folder, one entry per line. Creates a missing file if its folder exists.
std::vector<std::string> loadItemList(const char* name)
{
    const std::filesystem::path folder = App::dataPath() / "Datas/Work/IconImageCapture";
    std::vector<std::string> items;
    // Without the folder the list stays empty, and Begin later reports that. The folder itself is
    // not created here.
    if (!is_directory(folder)) return items;
    if (!exists(folder / name)) std::ofstream(folder / name);
    std::ifstream file(folder / name);
    // Cuts spaces, tabs and carriage returns from the end of a line and drops blank lines, so
    // "1201 \r" becomes "1201". Without this, findItem would reject lines with Windows endings.
    // Leading spaces stay.
    for (std::string line; std::getline(file, line);)
        if (const size_t end = line.find_last_not_of(" \t\r"); end != line.npos)
            items.push_back(line.substr(0, end + 1));
    return items;
}

// Accepts a line only if all of it is a number that fits into 32 bits. For "12a" the parser stops
// before the end, and a leading space or an overflow is an error, so each of these gives null,
// which CaptureAll reports.
const _TABLE_ITEM* findItem(const std::string& line)
{
    int32_t id = 0;
    const auto [end, problem] = std::from_chars(line.data(), line.data() + line.size(), id);
    const bool isNumber = problem == std::errc() && end == line.data() + line.size();
    return isNumber ? TableManager::instance()->mTableItem.Find(id) : nullptr;
}

// Cuts at the first dot, so "a.b.prefab" becomes "a". A name without a dot stays whole, since
// substr then gets npos as its length.
std::string withoutEnding(const std::string& mesh) { return mesh.substr(0, mesh.find('.')); }
/// Returns the picture's file name, made from the file name of `mesh` and from `side`.
std::string pictureOf(const std::string& mesh, const char* side)
{
    // Drops folders as well as the ending: "set/robe.fbx" with "_F" gives "robe_F.png". Items that
    // share a mesh file name also share the picture name.
    return std::filesystem::path(withoutEnding(mesh)).filename().string() + side + ".png";
}

std::string letterOf(const _TABLE_ITEM& item)
{
    return GameData::GetSourceName(static_cast<eCLASS>(item.dwReqClass),
                                   item.dwItemType == eITEMTYPE::ITEMTYPE_COSTUME);
}

// Logs the item and path if the load fails, so callers just skip the part. Wear uses the result
// only as a test and passes on the path, while CaptureWeapon makes its object from it.
Held<ObjectTemplate> loadPart(const _TABLE_ITEM& item, const std::string& path)
{
    const auto part = ResourceManager::instance()->Load<ObjectTemplate>(path);
    if (!part) Log::error(StringMng::Format("{0}({1}) file is not Exist !!!!", item.dwID, path));
    return part;
}
} // namespace

void IconImageGenerate::started()
{
    itemListArmor = loadItemList("itemlist_armor.txt");
    itemListWeapon = loadItemList("itemlist_weapon.txt");
    const auto tables = TableManager::instance();
    if (!tables->IsOpen()) tables->ThreadOpen(NativeManager::GetInternalStorage() + "/Table.db", {}, {});
}

void IconImageGenerate::OnArmor()
{
    // CaptureArmor never moves its figure, so this camera position decides the framing.
    // CaptureWeapon instead places the weapon relative to the camera.
    Begin(itemListArmor, &IconImageGenerate::CaptureArmor, "Armor", {0, 0.55f, -1.2f});
}

void IconImageGenerate::OnWeapon() { Begin(itemListWeapon, &IconImageGenerate::CaptureWeapon, "Weapon", {0, 0, -1}); }

void IconImageGenerate::Begin(const std::vector<std::string>& items, Capture capture, const std::string& kind,
                              Vec3 camera)
{
    // An empty list ends here, before the camera moves or the buttons are hidden.
    if (items.empty()) return Log::error(StringMng::Format("itemList{0}.Count is zero !!!!", kind));
    Log::information(StringMng::Format("Item{0} Capture Start !!!!", kind));
    rendercamera->mainCamera->object()->setPosition(camera);
    startTask(CaptureAll(items, capture, kind));
}

// Takes the list and the kind by value because the task outlives the call in Begin. The kind comes
// from a temporary string, so a reference to it would dangle after the first wait.
Task IconImageGenerate::CaptureAll(std::vector<std::string> items, Capture capture, std::string kind)
{
    isCaptureProcess = true;
    // Hidden until the end of the list, as a second run would overwrite _character,
    // _LoadEquipCount and goWeapon while this one still uses them.
    for (const auto& button : {btnArmor, btnWeapon}) button->object()->setActive(false);
    for (const std::string& line : items) {
        const _TABLE_ITEM* const item = findItem(line);
        if (!item) {
            Log::error(StringMng::Format("There is no item {0}.", line));
            // An unknown line costs only its own pictures; the rest of the list goes on.
            continue;
        }
        Task pictures = (this->*capture)(item);
        co_await pictures;
    }
    for (const auto& button : {btnArmor, btnWeapon}) button->object()->setActive(true);
    isCaptureProcess = false;
    Log::information(StringMng::Format("Item{0} Capture Complete !!!!", kind));
}

/// Captures an item on a new figure without other equipment.
Task IconImageGenerate::CaptureArmor(const _TABLE_ITEM* item)
{
    const auto figure = GameObject::create("IconChar");
    _character = figure->add<Character>();
    // Starts at 1 for the figure itself, so that the wait below does not pass at once. With armour
    // and hair the count goes from 1 to 3 in Wear, to 2 after dress, and to 0 when both parts are
    // loaded.
    _LoadEquipCount = 1;
    auto dress = [this, item](const Ref<GameObject>&) {
        // Wear has to come before the decrement. The other way round, the count would touch 0
        // before the parts are counted.
        Wear(*item);
        --_LoadEquipCount;
    };
    _character->CreateCharacter(eCLASS::CLASS_1, {this, dress}, false);
    co_await Until([this] { return _LoadEquipCount == 0; });

    // Each item gives two pictures, named after its body mesh even if hair is worn too:
    // "robe_F.png" at 180 degrees and "robe_S.png" at 90.
    static constexpr std::array sides{std::pair("_F", 180.0f), std::pair("_S", 90.0f)};
    for (const auto& [side, angle] : sides) {
        figure->setRotation(Quat::euler({0, angle, 0}));
        Task picture = rendercamera->RenderToTexture(pictureOf(item->body_mesh, side));
        co_await picture;
    }
    // The next item gets a new figure, so this one must go or it would stand in the next picture.
    figure->destroy();
}

void IconImageGenerate::Wear(const _TABLE_ITEM& item)
{
    using enum Character::eEquipParts;
    for (const auto& [slot, mesh] : {std::pair(ARMOR, item.body_mesh), {HAIR, item.hair_mesh}}) {
        // Both "0" and an empty text mean that the item has no mesh for this slot.
        if (mesh == "0" || mesh.empty()) continue;
        const std::string path = StringMng::Format("Character/PC_{0}/Parts_{1}/{2}.prefab", letterOf(item),
                                                   item.dwgender == 1 ? "M" : "F", withoutEnding(mesh));
        // Skips a missing file before it is counted. A counted part that never loads would keep
        // CaptureArmor waiting forever.
        if (!loadPart(item, path)) continue;
        // Raised before the call, so the count is right even if the callback runs at once.
        ++_LoadEquipCount;
        _character->ChangeParts(slot, path, LayerManager::Default, {this, [this] { --_LoadEquipCount; }});
    }
}

Task IconImageGenerate::CaptureWeapon(const _TABLE_ITEM* item)
{
    if (item->weaponmesh == "0" || item->weaponmesh.empty()) {
        Log::error(StringMng::Format("Item {0} is no weapon.", item->dwID));
        co_return;
    }
    const std::string path = StringMng::Format("Character/Weapon/WP_{0}/{1}.prefab",
                                               GameData::GetSourceName(static_cast<eCLASS>(item->dwReqClass), false),
                                               withoutEnding(item->weaponmesh));
    const auto loaded = loadPart(*item, path);
    if (!loaded) co_return;
    goWeapon = loaded->make();
    co_await Seconds(0.1f);

    // Weapons point upwards, and differ in length: rotate them diagonally, and scale them to the picture.
    const Box box = goWeapon->getBelow<Model>()->worldBounds();
    // The right factor applies first: a turn of 65 degrees about y, then a tilt of -45 degrees
    // about z.
    const Quat across = Quat::euler({0, 0, -45}) * Quat::euler({0, 65, 0});
    // Brings the diagonal of the bounds to 1.9 units for every weapon; a diagonal of 3.8 gives a
    // scale of 0.5.
    const float scale = 1.9f / box.size().length();
    const Ref<GameObject> eye = rendercamera->mainCamera->object();
    goWeapon->setScale({scale, scale, scale});
    goWeapon->setRotation(across);
    // Puts the centre of the bounds, not the pivot, one unit along the camera's z axis. The centre
    // was measured before scaling and turning, so it gets the same scale and rotation here before
    // it is subtracted.
    goWeapon->setPosition(eye->worldPosition() + eye->worldRotation() * Vec3(0, 0, 1) - across * box.centre() * scale);
    Task picture = rendercamera->RenderToTexture(pictureOf(item->weaponmesh, "_F"));
    co_await picture;
    goWeapon->destroy();
}
