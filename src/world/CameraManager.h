#pragma once

#include "engine/Layout.h"

class CameraBtwCharObj;
class Entity;

/// Camera of the game field (third-person orbit camera). This component is on the pivot, which follows the player's character
/// or another object. The camera is a child of the pivot, some metres back. Two fingers or the mouse wheel change the distance;
/// the right mouse button turns the camera.
class CameraManager : public Component
{
public:
    float objectheight = 0.4f;                            // height of the pivot above the followed object
    float fZoomRotationXMin = 22, fZoomRotationXMax = 30; // pitch in degrees, from the nearest to the farthest distance
    float fZoomDistanceMin = 5, fZoomDistanceMax = 13;    // metres
    float fZoomDistanceCur = 9;
    float fZoomSpeed = 0.2f;             // metres for each frame
    float sensitivity = 0.25f;           // degrees for each pixel that a finger moves
    float minimumY = -20, maximumY = 70; // range of the pitch for fingers

    bool CameraRotation = false; // a finger can turn the camera
    Ref<GameObject> goFollow;    // object set by SetFollowObject

    /// Follows an object, at the camera distance saved in the previous zone, or else at a default distance.
    void SetFollowObject(const Ref<GameObject>& follow);
    /// Follows another object, without changing the distance and the angle of the camera.
    void ChangeFollowObject(const Ref<GameObject>& follow);
    /// Follows the object `goFollow` again, and attaches the main camera to the pivot.
    void ResetFollowObject();
    /// Follows the copy of the player's character that is displayed in windows.
    void FollowMySelfNode();

    /// Starts a close-up of a conversation, with the face of `follow`, unless a close-up is already active. Hides bystanders in
    /// front of the `talkers`; the most important talker comes first in the list. Null `follow`: ends the close-up.
    void FollowEntity(const Ref<GameObject>& follow, std::vector<Ref<Entity>> talkers = {});
    /// Shows `follow` from the front, without the player's character. Null: ends this view.
    void QuestCamera(const Ref<GameObject>& follow);

    /// Turns the camera aside for `seconds` if the player's character could hide `place`.
    void LookPast(Vec3 place, float seconds);

    /// Shakes the camera, unless the player has disabled that. `intensity`: see CompUICameraShake.
    void Shake(int32_t intensity);

    /// Stops following while a sequence controls the camera. The viewpoint still moves closer if ground blocks the view.
    /// `active` false: follows again.
    void SetCameraCustomMove(bool active) { cameraCustomMove = active; }

    // ---- Sequences. Only ArenaEnter makes the camera follow again at its end
    /// Shows both fighters at the start of a match.
    void ArenaEnter(const Ref<Entity>& myPlayer, const Ref<Entity>& targetPlayer);
    /// Shows the face of the player's fighter.
    void ArenaResult();
    /// Shows the end of a faction or guild battle, and then calls `callback`. `pos`: place of the losing side's boss; `nResult`
    /// 3: a draw, which shows the player's character instead.
    void FactionEnding(Vec3 pos, int32_t nResult, Action callback);

    LAYOUT_FIELDS(objectheight, fZoomRotationXMin, fZoomRotationXMax, fZoomDistanceMin, fZoomSpeed, sensitivity,
                  minimumY, maximumY)

protected:
    void enabled() override;
    void afterUpdated() override;
    void destroyed() override;
    Priority priority() const override { return Priority::Camera; }

private:
    Task TurnAside(float yaw, float seconds);
    Task ShowFighters(Ref<Entity> myPlayer, Ref<Entity> targetPlayer);
    Task ShowFall(Vec3 pos, Action callback);
    Task ShowOwnCharacter(Action callback);

    void TakeMainCamera();
    void PlaceOnFollowed();
    void ReadTouches();
    void ReadMouse();
    void Zoom(float metres);
    float Turn(Vec2 moved, float lowest);
    void TurnBehindTraveller();
    void FadeWhatHides() const;
    void MoveToSpot();
    void LookOverGround();
    float WantedSteeper(Vec3 angles, float far) const;
    void StayBeforeGround() const;
    float Free(Vec3 place, Quat view, float far) const;
    float Hidden(Quat view, float far) const;
    void FrameTalkers();
    Quat ViewOfTalk(const GameObject& speaker) const;
    void ShowTalk();
    void ShowAll();

    Ref<GameObject> camera, camspot; // `camspot`: where the camera moves to
    Ref<GameObject> followobject;
    Ref<CameraBtwCharObj> CamBtwCharObj;
    Vec3 camVelocity;
    float steeper = 0;            // additional pitch in degrees, to see over the ground behind the character
    double lastTurn_ = -INFINITY; // game time when the player last turned the camera
    float yawSpeed_ = 0;          // degrees per second, while the camera turns behind a travelling character
    struct View
    {
        Vec3 place, angles;
        float far = -1, steeper = 0;
        bool isLike(const View& other) const;
    };
    struct
    {
        View from;
        float wanted = 0;
    } overGround; // last result of WantedSteeper, which needs many raycasts
    bool cameraCustomMove = false;
    bool _questcam = false; // a close-up is active
    Transform beforeQuest;
    struct
    {
        float usualAngle = 45, angle = 45; // vertical field of view before and during a conversation
        float height = 0;                  // of the camera above the pivot, in metres
    } talkView_;
    std::vector<Ref<Entity>> talkers_;
    std::vector<Ref<Entity>> hidden_; // hidden during a conversation, as they were in front of the talkers
};
