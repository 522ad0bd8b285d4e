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

/// Moves the player from scene to scene and from zone to zone.
///
/// A move leads through an empty scene, under the loading window. Once the new zone is there, the player joins it: the
/// server sends the own character, and then hears that the player has come. Of several moves, and of several joinings,
/// the last one counts.
class SceneChanger : public SingletonBase<SceneChanger>
{
public:
    bool loadingDone = false;              // the own character stands in the new zone
    bool allDoneAfterLoading = false;      // and nothing that greets the player covers it any more
    bool loadArenaPlayer = false;          // both fighters of a match are there
    inline static bool firstchange = true; // the next zone is the first one since the choice of a character
    Vec3 ReqMyPcPos;                       // where the server has put the own character

    std::vector<Action> callbackLoadingDone;   // once, when the next zone has been loaded
    std::vector<Action> callbackAfterJoinZone; // once, after the next joining
    // In this order: all of the zone is there, it begins, the player sees it, he leaves it.
    Listeners<> eventZoneLoaded, eventZoneEnter, eventZoneShown, eventZoneExit;

    void ChangeScene(int32_t zoneid);
    /// A zone's, or "CHR_Generate". `done` runs when that is there, or could not be loaded.
    void ChangeScene(const std::string& name, Action done = {});
    /// Once more: after a lost line, or in another channel. A move that has not come to it yet does it by itself.
    void JoinZone();

    /// Starts anew from a scene; or as after the installation, when its data goes too.
    static void Reboot(const std::string& name, bool isRemoveData);
    /// The host has signed the player out, or wants him no more. What he has set on this computer stays.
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
    static void RunAll(std::vector<Action>& actions); // once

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

    std::string scene; // the one that it changes to
    TaskHandle move_;
    bool joinsLater_ = false;      // the move has not come to that yet
    bool isSceneOnItsWay_ = false; // also one that an earlier move has asked for
    Held<SceneLoad> sceneLoad_;

    TaskHandle joining_;
    int32_t joinings_ = 0;      // how many there were
    int32_t stepMyPc = 0;       // how far it has come: each step adds a power of two
    int32_t ReqMyPcZoneId = 0;  // the zone of ReqMyPcPos
    bool hasCharacter_ = false; // the own character is there

    // The entrance of a boss
    Ref<GameObject> goSceneEvent;
    Held<EntityNpc> bossNpc;
    std::string szBgm; // what played before
};
