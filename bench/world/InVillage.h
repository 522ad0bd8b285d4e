/*
 * Sets up a running village for the world benchmarks and clears it again at the end. The
 * constructor prepares folder, time step and texts, starts the sample service and waits for the
 * own character. Callers then add characters, whose ids are collected in a shared list, and call
 * untilAllAreThere() before they use them. The entity manager and the time step are global, so
 * only one village should exist at a time.
 */
#pragma once

#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Localization.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "local/SampleGame.h"
#include "Pilot.h"
#include "player/GameData.h"
#include "server/world/Terrain.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"

/// The village with the own character and a variable number of other characters. Nothing is drawn unless a Window is open.
class InVillage
{
    // Must stay before the service, as members are initialised in this order and the service needs
    // the folder.
    const std::filesystem::path folder_;

public:
    static constexpr int32_t village = 101, firstPlayer = 1'000'000, firstCreature = 2'000'000;

    server::SampleGame service;
    const Ref<EntityMgr> entities = EntityMgr::instance();
    std::vector<int32_t> ids; // of the other characters

    // The comma expression runs prepare() before the service is constructed, which would otherwise
    // start without the data path and texts.
    explicit InVillage(const std::string& name)
        : folder_(std::filesystem::temp_directory_path() / name), service((prepare(folder_), folder_ / "service"))
    {
        SceneChanger::Inst()->ChangeScene(village);
        entities->_MyChar = nullptr; // other benchmarks leave one without a model
        Pilot::until([this] { return entities->_MyChar && SceneChanger::Inst()->loadingDone; }, 60);
    }
    ~InVillage()
    {
        entities->RemoveAll();
        entities->DeleteMyChar();
        Frame::run();
        Time::setFrameStep(0);
    }

    /// Returns a random position near the own character.
    _VECTOR3 somewhere()
    {
        // The height comes from the terrain. With angle 0 and distance 5, the point is 5 further
        // along z.
        const _VECTOR3& centre = service.player.record.Pos.vPos;
        const float angle = Random::range(0.0f, 6.28f), distance = Random::range(1.0f, 12.0f);
        return service.terrain->onGround(village, centre.x + distance * std::sin(angle),
                                         centre.z + distance * std::cos(angle));
    }
    // Start and destination are the same point, so the character stands still at first. Its id is
    // noted for untilAllAreThere().
    template <class Record> Held<Record> placed(Record record)
    {
        record.Move.vFrom = record.Move.vTo = somewhere();
        ids.push_back(record.nSequenceID);
        return std::make_shared<Record>(record);
    }
    /// Adds players of different classes, with their weapons.
    void addPlayers(int count)
    {
        // Classes 1 to 6 take turns, with weapons 1101 to 1601. Ids start at firstPlayer on each
        // call, so a second call would repeat them.
        for (int i = 0; i < count; ++i) {
            auto record = service.player.creature();
            record.nSequenceID = firstPlayer + i;
            record.dwPlayerID = static_cast<uint32_t>(firstPlayer + i);
            record.eClass = static_cast<eCLASS>(i % 6 + 1);
            record.EquipItem[0].nItemID = 1001 + 100 * +record.eClass;
            entities->InsertPlayer(placed(record), false);
        }
    }
    /// Adds copies of a creature.
    void addCreatures(_CREATURE_NPC record, int count)
    {
        for (int i = 0; i < count; ++i) {
            record.nSequenceID = firstCreature + i;
            entities->InsertNPC(placed(record));
        }
    }
    void untilAllAreThere() const
    {
        Pilot::until([this] { return std::ranges::all_of(ids, [this](int32_t id) { return !!entities->FindID(id); }); },
                     60);
    }

private:
    static void prepare(const std::filesystem::path& folder)
    {
        create_directories(folder);
        Time::setFrameStep(1.0 / 60);
        App::setDataPath(folder);
        Localization::load(App::contentPath() / "texts");
    }
};
