#pragma once

#include "developers/TerrainEditorData.h"
#include "engine/ui/Label.h"
#include "tables/ContentNames.h"

class Touch;

/// Zone editor for NPCs, monsters and gates, started with `./play --lay-out WillowFord`. Prints changed table rows, but does
/// not save them.
class TerrainEditor : public Component
{
public:
    /// Opens a zone by scene name or id. Throws std::invalid_argument for an unknown zone.
    static void Open(const std::string& zone);

    /// Returns the new and edited rows in the format of content/tables. Edited rows have only their id and changed columns.
    std::string ChangedRows() const;

protected:
    void created() override;
    void updated() override;
    void afterUpdated() override;
    void quitting() override;
    Priority priority() const override { return Priority::OverheadTexts; }

private:
    struct Laid
    {
        Ref<TerrainMarker> marker;
        Ref<Label> name;
        std::vector<Json> written; // values in the tables; empty: a new row
    };

    Laid& add(bool isGate);
    template <class Row> void addAll(const std::vector<const Row*>& rows, bool isGate);
    void moveCamera(const Ref<GameObject>& eye) const;
    void pick(const Ray& ray);
    void drag(const Ray& ray);
    void change(const std::function<void()>& how);
    void addCopy();
    void takeBack();
    void remove(const Ref<TerrainMarker>& marker);
    void tell();

    TablesByName tables_;
    std::vector<Laid> laid_;
    Ref<Label> help_;
    Ref<Touch> finger_;
    Ref<TerrainMarker> touched_; // the last touched one
    std::optional<Vec3> held_;   // offset of the finger from the marker's position; y: height above the ground
    std::string told_;
};
