/*
 * Lets a developer drag, resize, copy and restore markers for the table rows of one zone, and
 * prints the changed rows as text. Open() builds the tables and loads the scene before it adds the
 * component, whose created() makes the markers. In a frame, updated() moves the camera and passes
 * pointer and keys on to the selected marker, then afterUpdated() places the labels. Edits go to a
 * marker's transform first and reach its row through PutDown(). ChangedRows() compares that row
 * with the values kept from loading.
 */
#include "developers/TerrainEditor.h"

#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Localization.h"
#include "engine/Physics.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Terrain.h"
#include "engine/Time.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRoot.h"
#include "Pilot.h"
#include "tables/ContentTables.h"
#include "tables/TableManager.h"
#include "ui/Keys.h"
#include "world/ZoneFlight.h"
#include "world/ZoneManager.h"

#include <iostream>
#include <set>

namespace
{
constexpr const char* help =
    "[b]W A S D[/b], the wheel and the right button of the mouse: move the camera\n"
    "Drag a marker: move it. The wheel meanwhile: its size, or where somebody looks\n"
    "[b]N[/b]: another one like the one touched last (its name is golden), where the camera looks\n"
    "[b]X[/b]: takes that one away if it is new, or puts it back where it was\n"
    "[b]C[/b]: copy the rows that have changed, for content/tables; they are in the terminal, too";
constexpr int keyN = 17, keyX = 27, keyC = 6; // SDL scancodes

bool isHeld(KeyFor use)
{
    const Keys::Row& row = Keys::all()[+use];
    return Touch::isHeld(row.place) || Touch::isHeld(row.other);
}

/// Rounds x and z to decimetres, for readable tables.
Vec3 rounded(Vec3 place) { return {std::round(place.x * 10) / 10, place.y, std::round(place.z * 10) / 10}; }

/// Returns the zone's name and id, and the ids of zones with the same scene.
std::string titleOf(const _TABLE_ZONE& zone)
{
    std::string others;
    // The first id starts the sentence and later ones follow after commas: ids 7 and 9 give ". The
    // same place is also: 7, 9".
    for (const auto* row :
         tables().Query("szScene = {0} and dwID != {1}", tables().mTableZone, zone.szScene, zone.dwID))
        others += (others.empty() ? ". The same place is also: " : ", ") + std::to_string(row->dwID);
    return "[b]" + zone.ZoneName() + "[/b], " + std::to_string(zone.dwID) + others + "\n\n";
}

const _TABLE_ZONE& find(const std::string& zone)
{
    const auto all = tables().Query("dwID > {0}", tables().mTableZone, 0);
    // A set, because several zones can share a scene; the error message then names it once, in
    // sorted order.
    std::set<std::string> scenes;
    for (const auto* row : all) {
        // A scene name that several zones share gives the first of them in the query's order. The
        // id picks a certain one.
        if (row->szScene == zone || std::to_string(row->dwID) == zone) return *row;
        scenes.insert(row->szScene);
    }
    std::string names;
    for (const std::string& scene : scenes) names += (names.empty() ? "" : ", ") + scene;
    throw std::invalid_argument("There is no zone " + zone + ". There are " + names + ", and the numbers of zones.");
}
} // namespace

void TerrainEditor::Open(const std::string& zone)
{
    const auto folder = App::dataPath() / "lay-out";
    create_directories(folder);
    // The tables have to be made and opened before find() can query them. The returned value is
    // kept for the component, which needs it to find free ids and the places of rows.
    auto made = makeTables(App::contentPath() / "tables", folder / "Table.db", folder / "texts.txt");
    tables().Open(folder / "Table.db", {"tb_mobile_zone"});
    Localization::load(folder / "texts.txt");
    const _TABLE_ZONE& row = find(zone);

    if (!Pilot::openZone(row.szScene)) throw std::runtime_error("The scene " + row.szScene + " has no ground.");
    Scenes::findComponent<ZoneFlight>()->setEnabled(false);
    // created() queries by CurZoneID and the zone test needs ZoneSize, so both are set before the
    // component is added. tables_ is assigned only after add() has returned, so created() must not
    // rely on it.
    TECommon::CurZoneID = row.dwID;
    TECommon::ZoneSize = Scenes::findComponent<Terrain>()->size;
    GameObject::create("TerrainEditor")->add<TerrainEditor>()->tables_ = std::move(made);
}

void TerrainEditor::created()
{
    auto root = UIRoot::find();
    if (!root) root = GameObject::create("UIRoot")->add<UIRoot>();
    const auto panel = GameObject::create("Names", root->object())->add<Panel>();
    // The help text comes before the markers, because add() puts their labels under the same
    // parent.
    help_ = GameObject::create("help", panel->object())->add<Label>();
    help_->setPivot(Pivot::TopLeft);
    help_->setAlignment(Label::Alignment::Left);
    help_->setFontSize(16);
    help_->setEffect(Label::Effect::Outline);
    help_->setText(titleOf(tables().mTableZone[TECommon::CurZoneID]) + help);

    // This has to come before the markers: when a gate's marker is put down, its moved() activates
    // the gate's own seal again.
    ZoneManager::HideSeals();
    addAll(tables().Query("nZone_Number = {0}", tables().mTablePosition, TECommon::CurZoneID), false);
    addAll(tables().Query("dwZoneNumber = {0}", tables().mTableTriggerEvent, TECommon::CurZoneID), true);
}

template <class Row> void TerrainEditor::addAll(const std::vector<const Row*>& rows, bool isGate)
{
    for (const Row* row : rows) {
        const Json columns = toJson(*row);
        std::vector<Json> values;
        for (const auto& [column, value] : columns.members()) values.push_back(value);
        Laid& laid = add(isGate);
        laid.marker->LoadData(values);
        laid.marker->PutDown();
        // Taken after PutDown() and through SaveData(), so that neither the move to the ground nor
        // the rounding looks like an edit later. A value of 12.3456 is kept as 12.346 and compared
        // with 12.346.
        laid.written = laid.marker->SaveData(values.size());
    }
}

// Adds an entry whose `written` is empty, which marks a new row until addAll() fills it. The
// returned reference points into a vector, so it is valid only until the next entry is added or
// removed.
TerrainEditor::Laid& TerrainEditor::add(bool isGate)
{
    const auto object = GameObject::create("marker");
    const auto name = GameObject::create("name", help_->object()->parent())->add<Label>();
    name->setFontSize(16);
    name->setEffect(Label::Effect::Outline);
    Ref<TerrainMarker> marker;
    if (isGate)
        marker = object->add<TriggerEventData>();
    else
        marker = object->add<NPCPositionData>();
    return laid_.emplace_back(marker, name);
}

// ---- Each frame

void TerrainEditor::updated()
{
    const auto camera = Camera::main();
    if (!camera) return;
    moveCamera(camera->object());

    const auto touches = Touch::all();
    const Ref<Touch> finger = touches.empty() || touches[0]->pressed() ? nullptr : touches[0];
    // The first frame of a touch only picks, and the following ones drag. If the pick found no
    // marker, held_ stays empty and the movement has no effect.
    if (!finger)
        held_.reset();
    else if (finger != finger_)
        pick(camera->ray(finger->pixel()));
    else if (held_)
        drag(camera->ray(finger->pixel()));
    finger_ = finger;
    if (const float steps = Touch::wheeled(); held_ && steps != 0) change([&] { touched_->Resize(steps); });

    for (const int key : Touch::placesPressed()) {
        if (key == keyN) addCopy();
        if (key == keyX) takeBack();
        if (key == keyC) {
            // tell() prints only text that differs from the last one, but the copy is made at each
            // press, so the clipboard can be filled again with the same rows.
            tell();
            if (!told_.empty()) Window::copy(told_);
        }
    }
}

void TerrainEditor::moveCamera(const Ref<GameObject>& eye) const
{
    constexpr float speed = 25, wheelStep = 4, degrees = 0.25f, lowest = 1; // metres; degrees per pixel
    Vec3 angles = eye->worldRotation().toEuler();
    if (const Vec2 turned = Touch::turned(); turned != Vec2()) {
        Window::holdPointer();
        // The limits keep the view short of straight up and straight down, and the roll is set to
        // zero. A movement of 40 pixels turns the camera by 10 degrees.
        angles = {std::clamp(angles.x - turned.y * degrees, -80.0f, 85.0f), angles.y + turned.x * degrees, 0};
        eye->setWorldRotation(Quat::euler(angles));
    }
    // Gives 1, 0 or -1; two opposite keys held together cancel each other out.
    const auto both = [](KeyFor more, KeyFor less) { return static_cast<float>(isHeld(more) - isHeld(less)); };
    const Vec3 way(both(KeyFor::Right, KeyFor::Left), 0, both(KeyFor::Forward, KeyFor::Backward));
    // Only the yaw is used, so the keys move the camera horizontally even while it looks down.
    Vec3 place = eye->worldPosition() + Quat::euler({0, angles.y, 0}) * way * (speed * Time::step());
    // The wheel follows the full view direction, so it also changes the height. While a marker is
    // held, the wheel belongs to that marker.
    if (!held_) place += eye->worldRotation() * Vec3(0, 0, Touch::wheeled() * wheelStep);
    // Applied last, so that neither kind of movement can end less than a metre above the ground.
    place.y = std::max(place.y, TECommon::GetHeightAll(place.x, place.z) + lowest);
    eye->setWorldPosition(place);
}

/// Selects the marker under the pointer; the smallest one if there are several.
void TerrainEditor::pick(const Ray& ray)
{
    constexpr float farthest = 400;
    // The ground limits the search below, so markers behind a hill are not picked.
    const auto ground = Physics::ray(ray, farthest, LayerManager::DefaultMask);
    float smallest = INFINITY;
    for (const RayHit& hit :
         Physics::rayAll(ray, ground ? ground->distance : farthest, TECommon::ObjectLayerMask, true))
    {
        const auto object = hit.collider->object();
        // Compares footprints, so that a single NPC can still be picked inside a large spawn area.
        // If nothing is hit, touched_ keeps the last marker, and the keys for copying and taking
        // back still act on it.
        const float size = object->scale().x * object->scale().z;
        if (size >= smallest) continue;
        smallest = size;
        touched_ = object->get<TerrainMarker>();
        held_ = hit.point - object->worldPosition();
        // The height is measured from the ground below the hit, not from the marker's origin,
        // because drag() lowers its ray by this amount.
        held_->y = hit.point.y - TECommon::GetHeightAll(hit.point.x, hit.point.z);
    }
}

/// Drags the selected marker along the ground with the pointer.
void TerrainEditor::drag(const Ray& ray)
{
    constexpr float farthest = 300;
    // Without this shift, a marker grabbed 1.5 m above the ground would jump at the first drag,
    // because the pointer's own ray meets the ground farther away than the grabbed point.
    const Ray lower{ray.from - Vec3(0, held_->y, 0), ray.direction};
    const auto ground = Physics::ray(lower, farthest, LayerManager::DefaultMask);
    if (!ground) return; // the pointer is over the sky
    const Vec3 to = rounded(ground->point - *held_), before = rounded(touched_->object()->worldPosition());
    // Both positions are compared after rounding, so a mere click leaves an uneven position alone:
    // at x = 12.34 both sides are 12.3. The height is not compared, since PutDown() sets it
    // anyway.
    if (to.x != before.x || to.z != before.z) change([&] { touched_->object()->setWorldPosition(to); });
}

/// Changes the marker, and reverts the change if the result is outside the zone.
void TerrainEditor::change(const std::function<void()>& how)
{
    const auto before = touched_->SaveData(touched_->Row().size());
    how();
    // Has to come before the test, because IsInZone() reads the row and not the transform. If the
    // test fails, LoadData() sets both back.
    touched_->PutDown();
    if (!touched_->IsInZone()) touched_->LoadData(before);
}

void TerrainEditor::addCopy()
{
    if (!touched_) return;
    const TerrainMarker& like = *touched_;
    Json number = like.Row()["dwID"];
    // An id is taken if the table has it in any zone or if another marker of the same table uses
    // it. With 1200 and 1201 in the table and 1202 on a new marker, a copy of 1200 gets 1203.
    const auto isTaken = [&] {
        return tables_.find(like.Table())->second.places.contains(number.toText()) ||
               std::ranges::any_of(laid_, [&](const Laid& laid) {
                   return laid.marker->Table() == like.Table() && laid.marker->Row()["dwID"] == number;
               });
    };
    while (isTaken()) number = number.toInt() + 1;
    // The entry is copied here, so `marker` stays usable when remove() erases the original from
    // laid_.
    const auto [marker, name, written] = add(static_cast<bool>(touched_.as<TriggerEventData>()));
    marker->LoadData({number});
    marker->SetDataCopy(like);
    // Only after SetDataCopy(), which sets the transform from the row and would overwrite this
    // position.
    marker->object()->setWorldPosition(rounded(TECommon::CreateObjectPos(*Camera::main())));
    marker->PutDown();
    // If the camera sees no ground, the position is the origin. That lies on the zone's border and
    // counts as outside, so the copy is removed and the selection stays as it was.
    if (marker->IsInZone()) {
        touched_ = marker;
        return;
    }
    remove(marker); // the camera does not look at the ground
}

void TerrainEditor::takeBack()
{
    const auto laid = std::ranges::find(laid_, touched_, &Laid::marker);
    if (laid == laid_.end()) return;
    // Ends the drag, even if the button is still down. Otherwise the next frame would go on moving
    // a marker that was just removed or put back.
    held_.reset();
    if (laid->written.empty()) return remove(touched_);
    touched_->LoadData(laid->written);
    touched_->PutDown();
}

void TerrainEditor::remove(const Ref<TerrainMarker>& marker)
{
    // The marker must be in laid_, since the result is used without a test. The objects are
    // destroyed before the entry is erased, because the entry holds the references to them.
    const auto laid = std::ranges::find(laid_, marker, &Laid::marker);
    laid->marker->object()->destroy();
    laid->name->object()->destroy();
    laid_.erase(laid);
}

void TerrainEditor::afterUpdated()
{
    const auto root = UIRoot::find();
    const auto camera = Camera::main();
    if (!root || !camera) return;
    constexpr float margin = 12;
    // The root's origin is the middle of the screen, so this is the top left corner: a size of
    // 1280 × 720 gives (-628, 348).
    help_->object()->setPosition({margin - static_cast<float>(root->activeWidth()) / 2,
                                  static_cast<float>(root->activeHeight()) / 2 - margin, 0});
    for (const auto& [marker, name, written] : laid_) {
        const Vec3 top = marker->object()->worldPosition() + Vec3(0, TECommon::ObjHeight + 0.5f, 0);
        const auto pixel = camera->toScreen(top);
        // A marker without a position on the screen hides its label; the label comes back as soon
        // as there is one.
        name->setEnabled(pixel.has_value());
        if (!pixel) continue;
        name->object()->setWorldPosition(Vec3(root->fromPixels(*pixel)));
        name->setText(marker->Row()["dwID"].toText() + " " + marker->Name() +
                      (marker->IsInZone() ? "" : " (outside of the zone)"));
        name->setColor(marker == touched_ ? Color{1, 0.8f, 0.2f} : Color{1, 1, 1});
    }
}

// ---- Table rows

std::string TerrainEditor::ChangedRows() const
{
    std::string rows, lastHead;
    for (const auto& [marker, name, written] : laid_) {
        const Json row = marker->Row();
        const auto values = marker->SaveData(row.size());
        std::string columns, cells;
        bool hasChanged = false;
        for (size_t i = 0; i < values.size(); ++i) {
            const std::string& column = row.members()[i].first;
            // A new row lists its values other than zero, a loaded row those that differ from
            // `written`. The first column is the id; it is always printed, but does not count as a
            // change.
            const bool isKey = i == 0, isNew = written.empty() ? values[i].toDouble() != 0 : values[i] != written[i];
            if (column == "fCoordinate01Y" || (!isKey && !isNew)) continue; // the height follows from the ground
            hasChanged |= !isKey;
            std::string cell = StringMng::Format("{0:0.###}", values[i].toDouble());
            // Pads short cells to the width of their column's name, so that they line up with the
            // heading.
            cell.resize(std::max(cell.size(), column.size()), ' ');
            columns += (isKey ? "" : " | ") + column;
            cells += (isKey ? "" : " | ") + cell;
        }
        if (!hasChanged) continue;
        const std::string table(marker->Table());
        const auto& places = tables_.at(table).places;
        // Tells where the edited row is in the content files, looked up by its id. A new row has
        // no such place.
        const std::string instead =
            written.empty() ? "" : "# Into the row that is in " + places.at(written[0].toText()) + ":\n";
        const std::string head = instead + "[" + table + "]\n\n" + columns + "\n";
        // Consecutive rows with the same table, columns and place share one heading. A row with
        // other changed columns starts a new block.
        if (head != lastHead) rows += (rows.empty() ? "" : "\n") + head;
        lastHead = head;
        rows += cells.substr(0, cells.find_last_not_of(' ') + 1) + "\n";
    }
    return rows;
}

void TerrainEditor::tell()
{
    const std::string rows = ChangedRows();
    // Stores the new text and compares it with the previous one in one step, so quitting() does
    // not print again what the key has already printed.
    if (rows != std::exchange(told_, rows)) std::cout << '\n' << rows << std::flush;
}

/// Makes sure that the changed rows are printed before the program ends.
void TerrainEditor::quitting() { tell(); }
