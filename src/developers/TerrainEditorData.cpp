/*
 * Shows table rows as boxes in the scene and turns changes to the boxes back into column values.
 * LoadData() goes from the row to the transform; PutDown() goes the other way, after it has set
 * the marker on the ground, and then calls moved(). The two marker types supply the conversion,
 * their guide lines and what moved() does: a spawn point samples the navmesh, a gate updates its
 * seal. The meshes are rebuilt only when the transform has changed.
 */
#include "developers/TerrainEditorData.h"

#include "core/LayerManager.h"
#include "engine/Camera.h"
#include "engine/Model.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "world/ZoneManager.h"

namespace
{
/// Adds a thin line to the mesh, as two crossed strips.
void addLine(Mesh& mesh, Vec3 from, Vec3 to)
{
    constexpr float half = 0.04f; // metres
    const Vec3 way = (to - from).normalized();
    // For a line that is nearly vertical, the cross product with the up direction would be close
    // to zero, so a fixed side is used instead.
    const Vec3 side = std::abs(way.y) > 0.9f ? Vec3(1, 0, 0) : cross(way, {0, 1, 0}).normalized();
    // The second strip stands at a right angle to the first, so the line does not vanish when one
    // of them is seen edge-on.
    for (const Vec3 aside : {side * half, cross(way, side) * half}) {
        const auto first = static_cast<uint32_t>(mesh.vertices.size());
        for (const Vec3 place : {from - aside, from + aside, to + aside, to - aside})
            mesh.vertices.emplace_back().position = place;
        // Two triangles per strip, offset by the vertices that are already in the mesh.
        for (const uint32_t corner : {0, 1, 2, 2, 3, 0}) mesh.corners.push_back(first + corner);
    }
}

/// Whether the position is on the navmesh or close to it. Ignores small differences in height, because the navmesh follows the
/// ground only roughly.
bool isWalkable(Vec3 place)
{
    const auto walkable = Navigation::nearest(place, 1);
    // Only the horizontal distance counts: a navmesh point 0.1 m aside and 0.6 m higher is
    // accepted, one 0.3 m aside is not. If no point is found, the place is not walkable.
    return walkable && std::hypot(walkable->x - place.x, walkable->z - place.z) <= 0.2f;
}
} // namespace

// ---- TECommon

void TECommon::SetCircleDir(int seg_circle)
{
    // The list is shared by all markers, so it is refilled for each use. Eight segments give
    // directions 45 degrees apart, starting at +x.
    CircleDir.clear();
    for (int i = 0; i < seg_circle; ++i) {
        const float angle = 6.2831853f * static_cast<float>(i) / static_cast<float>(seg_circle);
        CircleDir.push_back({std::cos(angle), std::sin(angle)});
    }
}

Vec3 TECommon::CreateObjectPos(const Camera& camera)
{
    const auto eye = camera.object();
    const Ray ahead{eye->worldPosition(), eye->worldRotation() * Vec3(0, 0, 1)};
    const auto ground = Physics::ray(ahead, 2000, LayerManager::DefaultMask);
    return ground ? ground->point : Vec3();
}

// ---- TerrainMarker

void TerrainMarker::LoadData(const std::vector<Json>& obj)
{
    // Starts from the current row, so columns with null values or without a value in `obj` keep
    // what they had. That lets a caller set the id alone by passing one value.
    Json row = Row();
    const auto columns = row.members();
    for (size_t i = 0; i < std::min(columns.size(), obj.size()); ++i)
        if (!obj[i].isNull()) row.set(columns[i].first, obj[i]);
    read(row);
    SetVauleToTransform();
}

std::vector<Json> TerrainMarker::SaveData(size_t columnCount) const
{
    // With three decimals this is 1000. A float 0.1, which reads as 0.100000001 in double, becomes
    // 0.1 again, so float noise does not count as a change.
    static const double parts = std::pow(10, TECommon::ValidFloat);
    std::vector<Json> values(columnCount);
    const Json row = Row();
    for (size_t i = 0; i < std::min(columnCount, row.size()); ++i) {
        const Json& value = row.members()[i].second;
        // Integers such as ids are passed on as they are, without a detour through floating point.
        values[i] = value.isInteger() ? value : Json(std::round(value.toDouble() * parts) / parts);
    }
    return values;
}

void TerrainMarker::SetDataCopy(const TerrainMarker& data)
{
    const Json other = data.Row();
    Json row = Json::object();
    for (const auto& [column, value] : other.members())
        if (column != "dwID" && column != "dwReqQuest" && column != "dwMovesTo" && !column.starts_with("fCoordinate"))
            row.set(column, value);
    read(row);
    SetVauleToTransform();
}

void TerrainMarker::created()
{
    // pick() searches this layer only.
    object()->layer = TECommon::ObjectLayer;
    const auto touched = object()->add<BoxCollider>();
    touched->isTrigger = true;
    touched->center = {0, 0.5f, 0};
    body_ = object()->add<Model>();
    body_->setMesh(boxMesh({1, 1, 1}, {}));
    // A separate object, because guides() returns world positions, which the marker's own position
    // and scale would distort. It is not a child of the marker, so destroyed() has to remove it.
    guides_ = GameObject::create("guides")->add<Model>();
    for (const auto& model : {body_, guides_}) {
        model->look.unlit = true;
        model->castsShadow = false;
    }
}

void TerrainMarker::updated()
{
    body_->shows = guides_->shows = zone() == TECommon::CurZoneID;
    // The navmesh samples and the guide mesh are costly, so an unmoved marker stops here.
    if (!body_->shows || object()->placeVersion() == seenAt_) return;
    // Before guides(), which draws the sample points and the result of the walkable test that
    // moved() brings up to date.
    PutDown();
    const auto mesh = std::make_shared<Mesh>();
    mesh->isTwoSided = true;
    for (const auto& [from, to] : guides()) addLine(*mesh, from, to);
    guides_->setMesh(mesh);
    body_->look.tint = GetObjectColor();
    guides_->look.tint = GetObjectColor().withAlpha(1);
    // Read again at the end, because PutDown() sets the position itself. With the version from the
    // start, the marker would look moved in each frame.
    seenAt_ = object()->placeVersion();
}

void TerrainMarker::destroyed()
{
    if (guides_) guides_->object()->destroy();
}

// The order matters: the ground height goes into the transform, the transform into the row, and
// moved() then works with the finished row.
void TerrainMarker::PutDown()
{
    const Vec3 place = object()->worldPosition();
    object()->setWorldPosition({place.x, TECommon::GetHeightAll(place.x, place.z), place.z});
    GetVauleFromTransform(*object());
    moved();
}

// ---- NPCPositionData

/// Returns the row's point type: 0 for a single position, another value for an area. A row without a type is an area if it has
/// a radius.
int32_t NPCPositionData::pointType() const { return data.nPointType ? data.nPointType : data.fradius > 0; }

void NPCPositionData::SetVauleToTransform()
{
    object()->setWorldPosition({data.fCoordinate01X, data.fCoordinate01Y, data.fCoordinate01Z});
    if (pointType() == 0) {
        object()->setWorldRotation(Quat::euler({data.DirectX, data.DirectY, data.DirectZ}));
        object()->setScale({1, TECommon::ObjHeight, 1});
    } else {
        // Also changes the row, so an area is at least 1 m wide. CircleAreaSet() divides by that
        // width. A radius of 3 gives a scale of 6.
        data.fradius = std::max(data.fradius, 0.5f);
        object()->setScale({data.fradius * 2, TECommon::ObjHeight, data.fradius * 2});
    }
}

void NPCPositionData::GetVauleFromTransform(const GameObject& transform)
{
    const Vec3 place = transform.worldPosition();
    data.fCoordinate01X = place.x;
    data.fCoordinate01Y = place.y;
    data.fCoordinate01Z = place.z;
    if (pointType() == 0) {
        const Vec3 angles = transform.worldRotation().toEuler();
        data.DirectX = angles.x;
        // Negative angles are stored as their positive equivalent: -90 becomes 270.
        data.DirectY = angles.y < 0 ? angles.y + 360 : angles.y;
        data.DirectZ = angles.z;
    } else {
        data.fradius = transform.scale().x * 0.5f;
    }
}

Color NPCPositionData::GetObjectColor() const
{
    // Red for a place that is not walkable takes precedence over the colours of the point types.
    const Color color = !navEnable ? Color{1, 0, 0} : pointType() == 1 ? Color{0, 1, 0} : Color{1, 1, 1};
    return color.withAlpha(TECommon::ObjMtrlAlpha);
}

void NPCPositionData::Resize(float steps)
{
    constexpr float turn = 15; // degrees
    if (pointType() == 0)
        return object()->setWorldRotation(object()->worldRotation() * Quat::euler({0, steps * turn, 0}));
    // The least width of 1 m matches the least radius of 0.5 m in SetVauleToTransform(). One step
    // adds 1 m to the width, so 0.5 m to the radius; PutDown() writes it into the row.
    const float width = std::max(object()->scale().x + steps, 1.0f);
    object()->setScale({width, TECommon::ObjHeight, width});
}

std::string NPCPositionData::Name() const
{
    const std::string name = TableHelper::GetCreatureName(data.npcID1);
    return data.npc_count > 1 ? name + " ×" + std::to_string(data.npc_count) : name;
}

/// Updates `navEnable` for the marker's current position. Uses only eight samples per ring, to find rivers and walls rather
/// than single trees.
void NPCPositionData::moved() { NaviCalculate(8, std::max(data.fradius, 0.5f)); }

void NPCPositionData::NaviCalculate(int seg_circle, float seg_distance)
{
    segCircle = seg_circle;
    segDistance = seg_distance;
    // Reads the two values set above, so they have to be stored first.
    CircleAreaSet(*object());
    const auto hole = std::ranges::find_if_not(AreaPoints, &isWalkable);
    navEnable = hole == AreaPoints.end();
    // Keeps its old value while the area is walkable, so it has a meaning only if navEnable is
    // false.
    if (!navEnable) disableAreaPoint = *hole;
    object()->name = navEnable ? "npcPosObject" : "npcPosObject (NavFailed)";
}

void NPCPositionData::CircleAreaSet(const GameObject& transform)
{
    constexpr float toleranceLimit = 0.5f;
    TECommon::SetCircleDir(segCircle);
    AreaPoints.clear();
    const Vec3 middle = transform.worldPosition();
    const auto add = [&](float x, float z) { AreaPoints.emplace_back(x, TECommon::GetHeightAll(x, z) + 0.05f, z); };
    const auto addRing = [&](float diameter) {
        for (const Vec2 way : TECommon::CircleDir)
            add(middle.x + diameter * way.x * 0.5f, middle.z + diameter * way.y * 0.5f);
    };
    if (pointType() == 0) return add(middle.x, middle.z); // NPCs stand close to walls
    const float width = transform.scale().x;
    // The outer ring has to come first, because guides() draws the outline from the first
    // segCircle points. A radius of 3 checked by moved() gives a width of 6 and steps of 3: one
    // ring of about 6.08 m in diameter, the centre, and rings of 3 and 6 m, which makes 25 points.
    addRing(width + toleranceLimit / width);
    add(middle.x, middle.z);
    for (int ring = 1; ring <= static_cast<int>(width / segDistance); ++ring)
        addRing(segDistance * static_cast<float>(ring));
}

TerrainMarker::Lines NPCPositionData::guides() const
{
    Lines lines;
    if (pointType() == 0) {
        const Vec3 top = object()->worldPosition() + Vec3(0, TECommon::ObjHeight, 0);
        // Shows which way a single NPC looks; areas have no direction.
        lines.emplace_back(top, top + object()->worldRotation() * Vec3(0, 0, TECommon::ObjHeight * 2));
    }
    const size_t count = pointType() == 0 ? 0 : static_cast<size_t>(segCircle);
    // The remainder joins the last point of the ring to the first.
    for (size_t i = 0; i < count; ++i) lines.emplace_back(AreaPoints[i], AreaPoints[(i + 1) % count]);
    // A pole marks the first point that failed; the short lines at all sample points appear only
    // if the whole area is walkable.
    if (!navEnable) lines.emplace_back(disableAreaPoint, disableAreaPoint + Vec3(0, 4, 0));
    for (const Vec3 point : navEnable ? AreaPoints : std::vector<Vec3>())
        lines.emplace_back(point, point + Vec3(0, 1, 0));
    return lines;
}

// ---- TriggerEventData

void TriggerEventData::SetVauleToTransform()
{
    const float width = data.fBoxMaxX - data.fBoxMinX, depth = data.fBoxMaxZ - data.fBoxMinZ;
    // The row stores edges, the transform a centre and a size: edges at 10 and 16 give a width of
    // 6 and a centre of 13.
    const float x = data.fBoxMinX + width * 0.5f, z = data.fBoxMinZ + depth * 0.5f;
    object()->name = "trgEventObject";
    object()->setWorldPosition({x, TECommon::GetHeightAll(x, z), z});
    object()->setScale({width, TECommon::ObjHeight, depth});
}

void TriggerEventData::GetVauleFromTransform(const GameObject& transform)
{
    // The reverse of SetVauleToTransform(): half the size to both sides of the centre. The y parts
    // are not used.
    const Vec3 low = transform.worldPosition() - transform.scale() * 0.5f, high = low + transform.scale();
    data.fBoxMinX = low.x;
    data.fBoxMinZ = low.z;
    data.fBoxMaxX = high.x;
    data.fBoxMaxZ = high.z;
}

void TriggerEventData::moved()
{
    seal_ = ZoneManager::PutSeal(data);
    // There may be no seal for the row, hence the test.
    if (seal_) seal_->setActive(true);
}

void TriggerEventData::destroyed()
{
    // The override has to call the base version, or the guide lines would stay in the scene.
    TerrainMarker::destroyed();
    if (seal_) seal_->destroy();
}

void TriggerEventData::Resize(float steps)
{
    const Vec3 size = object()->scale();
    // The centre stays where it is, so both edges move by half a step: one step turns 10 to 16
    // into 9.5 to 16.5. Neither side gets shorter than 1 m.
    object()->setScale({std::max(size.x + steps, 1.0f), size.y, std::max(size.z + steps, 1.0f)});
}

std::string TriggerEventData::Name() const
{
    TableManager& all = tables();
    if (const auto* film = data.dwTrgEventType == +TriggerEventManager::EventType::CamTween
                               ? all.mTableTriggerCamTween.Find(data.dwTrgEventValue)
                               : nullptr)
        return film->szCameraTween;
    // The event's value leads to a warp row, and that row to the target zone. If either is
    // missing, the name is empty.
    const auto* way = all.mTableWarpZone.Find(data.dwTrgEventValue);
    const auto* zone = way ? all.mTableZone.Find(way->dwWarpZoneNumber) : nullptr;
    return zone ? "→ " + zone->szZonename.text() : "";
}

TerrainMarker::Lines TriggerEventData::guides() const
{
    const Vec3 half = object()->scale() * Vec3(0.5f, 0, 0.5f), up(0, TECommon::ObjHeight, 0);
    // The corners go around the box, so that neighbours in the list share an edge. Each one adds a
    // lower edge, an upper edge and an upright, 12 lines in all.
    const std::array<Vec3, 4> corners{half, {half.x, 0, -half.z}, -half, {-half.x, 0, half.z}};
    Lines lines;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec3 here = object()->worldPosition() + corners.at(i),
                   next = object()->worldPosition() + corners.at((i + 1) % corners.size());
        lines.insert(lines.end(), {{here, next}, {here + up, next + up}, {here, here + up}});
    }
    return lines;
}
