#pragma once

// Zone editor markers for table rows with positions. They convert between columns and positions, and check the navmesh.

#include "engine/Component.h"
#include "engine/Json.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"
#include "world/TriggerEventManager.h"

class Camera;
class Model;

/// Settings and helpers of the zone editor and its markers.
struct TECommon
{
    static constexpr float ObjHeight = TriggerEventManager::boxHeight;
    static constexpr float ObjMtrlAlpha = 0.2745f;
    static constexpr int ObjectLayer = 1, ObjectLayerMask = 1 << ObjectLayer; // not the ground's layer
    static constexpr int ValidFloat = 3;                                      // decimals of saved values
    inline static int32_t CurZoneID = 0;                                      // markers of other zones are hidden
    inline static float ZoneSize = 0;                                         // in metres

    /// Fills CircleDir with `seg_circle` directions (x and z) around a circle.
    static void SetCircleDir(int seg_circle);
    inline static std::vector<Vec2> CircleDir;

    /// Whether a position is inside the zone. Positions on the border count as outside.
    static bool IsInZone(float x, float z) { return std::min(x, z) > 0 && std::max(x, z) < ZoneSize; }
    static float GetHeightAll(float x, float z) { return TriggerEventManager::GetHeightAll(x, z); }
    /// Returns the ground position that the camera looks at; the origin if there is none.
    static Vec3 CreateObjectPos(const Camera& camera);
};

class TerrainMarker : public Component
{
public:
    /// Sets the row's columns to the values in `obj`, in the order of Row(), but ignores null values. Also updates the marker's
    /// transform.
    void LoadData(const std::vector<Json>& obj);
    /// Returns the row's first `columnCount` values, rounded to three decimals. Values beyond the last column are null.
    std::vector<Json> SaveData(size_t columnCount) const;
    /// Copies some properties, such as the zone, from another marker of the same type. Keeps the id.
    void SetDataCopy(const TerrainMarker& data);

    /// Updates the marker's transform from the row.
    virtual void SetVauleToTransform() = 0;
    /// Updates the marker's row from `transform`.
    virtual void GetVauleFromTransform(const GameObject& transform) = 0;
    virtual Color GetObjectColor() const = 0;

    // ---- Editing
    /// Moves the marker to the ground, and updates the row.
    void PutDown();
    /// Resizes or rotates the marker by steps of the mouse wheel.
    virtual void Resize(float steps) = 0;
    virtual bool IsInZone() const = 0;

    virtual std::string_view Table() const = 0;
    /// Returns the table row as a JSON object.
    virtual Json Row() const = 0;
    /// Returns a description for the marker's label, such as the creature's name or the gate's destination.
    virtual std::string Name() const = 0;

protected:
    using Lines = std::vector<std::pair<Vec3, Vec3>>;

    void created() override;
    void updated() override;
    void destroyed() override;
    virtual void read(const Json& row) = 0;
    virtual int32_t zone() const = 0;
    virtual Lines guides() const = 0;
    virtual void moved() {}

private:
    Ref<Model> body_, guides_;
    uint64_t seenAt_ = 0; // version of the displayed position
};

/// Marker for a spawn point of creatures, such as NPCs or monsters.
class NPCPositionData : public TerrainMarker
{
public:
    _TABLE_POSITION data;

    // ---- Whether the whole area is walkable
    bool navEnable = true;
    std::vector<Vec3> AreaPoints; // sample points: outer ring, centre, inner rings
    Vec3 disableAreaPoint;        // first point that is not walkable

    /// Checks whether the marker's area is walkable, and sets `navEnable`. `seg_circle`: number of samples on each ring around
    /// the centre. `seg_distance`: step between the diameters of the inner rings, in metres.
    void NaviCalculate(int seg_circle, float seg_distance);

    void SetVauleToTransform() override;
    void GetVauleFromTransform(const GameObject& transform) override;
    Color GetObjectColor() const override;
    /// Resizes the marker if it is an area, and rotates it otherwise.
    void Resize(float steps) override;
    bool IsInZone() const override { return TECommon::IsInZone(data.fCoordinate01X, data.fCoordinate01Z); }
    std::string_view Table() const override { return "tb_mobile_position"; }
    Json Row() const override { return toJson(data); }
    std::string Name() const override;

protected:
    void read(const Json& row) override { fromJson(row, data); }
    int32_t zone() const override { return data.nZone_Number; }
    Lines guides() const override;
    void moved() override;

private:
    int32_t pointType() const;
    void CircleAreaSet(const GameObject& transform);

    int segCircle = 0;
    float segDistance = 0;
};

/// Marker of a gate or another trigger box.
class TriggerEventData : public TerrainMarker
{
public:
    _TABLE_TRIGGER_EVENT data;

    void SetVauleToTransform() override;
    void GetVauleFromTransform(const GameObject& transform) override;
    Color GetObjectColor() const override { return {0.18f, 0.834f, 0.782f, TECommon::ObjMtrlAlpha}; }
    void Resize(float steps) override;
    bool IsInZone() const override
    {
        return TECommon::IsInZone(data.fBoxMinX, data.fBoxMinZ) && TECommon::IsInZone(data.fBoxMaxX, data.fBoxMaxZ);
    }
    std::string_view Table() const override { return "tb_mobile_trigger_event"; }
    Json Row() const override { return toJson(data); }
    std::string Name() const override;

protected:
    void read(const Json& row) override { fromJson(row, data); }
    int32_t zone() const override { return data.dwZoneNumber; }
    Lines guides() const override;
    void moved() override;
    void destroyed() override;

private:
    Ref<GameObject> seal_;
};
