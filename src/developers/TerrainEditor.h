#pragma once

#include "developers/TerrainEditorData.h"
#include "engine/ui/Label.h"
#include "tables/ContentNames.h"

class Touch;

/// For those who lay out a zone: `./play --lay-out WillowFord` shows where its people, monsters and gates are, and lets them
/// be moved. It writes nothing into the tables, but tells the rows.
class TerrainEditor : public Component
{
public:
    /// By the name of its scene, or by its number. Throws std::invalid_argument, with all that there are, when there is none.
    static void Open(const std::string& zone);

    /// Those that have changed or are new, as they are written in content/tables.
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
        std::vector<Json> written; // in the tables; empty: nothing yet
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
    Ref<TerrainMarker> touched_; // last
    std::optional<Vec3> held_;   // where the finger holds it, from its own place; and how high above the ground
    std::string told_;
};
