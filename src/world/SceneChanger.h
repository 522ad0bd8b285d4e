#pragma once

#include "core/SingletonBase.h"
#include "engine/Callback.h"
#include "engine/Math.h"
#include "engine/Slots.h"

#include <string>
#include <vector>

class EntityNpc;
class GameObject;
struct SceneLoad;
struct _PACKET_RESPONSE_JOIN_ZONE;
struct _PACKET_RESPONSE_MYPC_INFO;

/// Changes scenes and zones. A zone change first loads an empty scene, hidden by the loading window, and then the scene of the
/// new zone. There, the player joins the zone: the server sends the player's character, and is told that the player has
/// arrived. A new change replaces the previous one.
class SceneChanger : public SingletonBase<SceneChanger>
{
public:
    bool loadingDone = false;              // the player's character is in the new zone
    bool allDoneAfterLoading = false;      // loadingDone, and all greetings are closed
    bool loadArenaPlayer = false;          // both fighters of a match are loaded
    inline static bool firstchange = true; // the next zone is the first one for this character
    Vec3 ReqMyPcPos;                       // position of the player's character, from the server

    std::vector<Action> callbackLoadingDone;   // run once, when the next zone is loaded
    std::vector<Action> callbackAfterJoinZone; // run once, after joining the next zone
    // In this order: zone loaded, started, visible, left.
    Listeners<> eventZoneLoaded, eventZoneEnter, eventZoneShown, eventZoneExit;

    void ChangeScene(int32_t zoneid);
    /// Loads the scene of a zone, or the character selection "CHR_Generate". `done` is only for the character selection, and
    /// runs when its scene is loaded, or has failed to load.
    void ChangeScene(const std::string& name, Action done = {});
    /// Joins the current zone again, after a reconnect or in another channel. Does nothing if a zone change will join the new
    /// zone anyway.
    void JoinZone();

    /// Restarts the client from a scene. `isRemoveData`: also signs out, and deletes the stored settings except the language.
    static void Reboot(const std::string& name, bool isRemoveData);
    /// Signs out, and restarts the client.
    static void SignedOut();
    static void ApplicationQuit();

private:
    void Begin(const std::string& name);
    void GiveUp();
    Task MoveTo(int32_t zoneid);
    Task LoadEmptyScene();
    Task LoadZone();
    Task LoadCharacterSelect(Action done);
    Task LoadScene();
    void InGameDataBuild(int32_t zoneid);
    void SetQualityObject();
    void SetFisrtZoneEntering();
    void CheckNotice();
    Task DoSomethingAfterLoading();
    static void RunAll(std::vector<Action>& actions); // each once

    // ---- Joining: ZoneJoin.cpp
    void StartJoining();
    void StopJoining();
    Task Join();
    void ReqMyPcInfo();
    int32_t OnMyPcInfo(const Held<_PACKET_RESPONSE_MYPC_INFO>& reply);
    Task SceneEvent();
    void ClearSceneEvent();
    void ReqJoinZone();
    int32_t OnJoinZone(const Held<_PACKET_RESPONSE_JOIN_ZONE>& reply);
    void JoinZoneCheckMyPos();
    int32_t Refused(int32_t code);
    void AskToEnterAgain(const std::string& reason = {});

    std::string scene; // target of the change
    TaskHandle move_;
    bool joinsLater_ = false;      // the change will join the zone
    bool isSceneOnItsWay_ = false; // perhaps for an earlier change
    Held<SceneLoad> sceneLoad_;

    TaskHandle joining_;
    int32_t joinings_ = 0;      // number of attempts; identifies outdated replies
    int32_t stepMyPc = 0;       // progress: each step adds a power of two
    int32_t ReqMyPcZoneId = 0;  // the zone of ReqMyPcPos
    bool hasCharacter_ = false; // the player's character is loaded

    // Boss entrance
    Ref<GameObject> goSceneEvent;
    Held<EntityNpc> bossNpc;
    std::string szBgm; // previous music
};
