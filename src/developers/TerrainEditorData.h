#pragma once

// Markers that stand in a zone for what the tables put there. They turn the columns of a row into a place and back, and say
// where nobody can stand. The TerrainEditor shows them.

#include "engine/Component.h"
#include "engine/Json.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"
#include "world/TriggerEventManager.h"

class Camera;
class Model;

/// What all markers have in common.
struct TECommon
{
    static constexpr float ObjHeight = TriggerEventManager::boxHeight;
    static constexpr float ObjMtrlAlpha = 0.2745f;
    static constexpr int ObjectLayer = 1, ObjectLayerMask = 1 << ObjectLayer; // no ground
    static constexpr int ValidFloat = 3;                                      // decimals of a value that is saved
    inline static int32_t CurZoneID = 0;                                      // markers of other zones are hidden
    inline static float ZoneSize = 0;                                         // in metres

    /// So many directions, all around: x and z of each.
    static void SetCircleDir(int seg_circle);
    inline static std::vector<Vec2> CircleDir;

    /// The tables take nothing at 0 and below.
    static bool IsInZone(float x, float z) { return std::min(x, z) > 0 && std::max(x, z) < ZoneSize; }
    static float GetHeightAll(float x, float z) { return TriggerEventManager::GetHeightAll(x, z); }
    /// The ground that the camera looks at; the origin when it looks at none.
    static Vec3 CreateObjectPos(const Camera& camera);
};

class TerrainMarker : public Component
{
public:
    /// Takes the values of its columns, in the order of the table, and its place from them.
    void LoadData(const std::vector<Json>& obj);
    /// What is beyond its columns stays empty.
    std::vector<Json> SaveData(size_t columnCount) const;
    /// Becomes like another one of its kind, but keeps its number and its points, and is there for everybody.
    void SetDataCopy(const TerrainMarker& data);

    /// From the row to the marker.
    virtual void SetVauleToTransform() = 0;
    /// And back.
    virtual void GetVauleFromTransform(const GameObject& transform) = 0;
    virtual Color GetObjectColor() const = 0;

    // ---- For who moves it
    /// Puts it on the ground, and takes the row's values from where it is.
    void PutDown();
    /// By so many steps of the wheel.
    virtual void Resize(float steps) = 0;
    virtual bool IsInZone() const = 0;

    virtual std::string_view Table() const = 0;
    /// All columns with their names.
    virtual Json Row() const = 0;
    /// Who stands there, or what happens there.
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
    uint64_t seenAt_ = 0; // its place, as it is drawn
};

/// Who stands somewhere, or spreads over an area.
class NPCPositionData : public TerrainMarker
{
public:
    _TABLE_POSITION data;

    // ---- Whether all of the area can be walked on
    bool navEnable = true;
    std::vector<Vec3> AreaPoints; // the outer ring, the middle, then the rings from there on
    Vec3 disableAreaPoint;        // the first one where nobody can stand

    /// Looks at rings of so many points, this far apart in diameter.
    void NaviCalculate(int seg_circle, float seg_distance);

    void SetVauleToTransform() override;
    void GetVauleFromTransform(const GameObject& transform) override;
    Color GetObjectColor() const override;
    /// An area; somebody who stands at a point turns round.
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

/// A gate, or another box that starts something.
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
