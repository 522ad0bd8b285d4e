#pragma once

#include "engine/Layout.h"

class CameraBtwCharObj;
class Entity;

/// The camera of the field. This is on the pivot, which stands where the own character does; the camera is below it, some
/// metres back. So both turn about the character. Two fingers on the world change the distance, and so does the wheel of
/// the mouse, whose right button turns the camera.
class CameraManager : public Component
{
public:
    float objectheight = 0.4f;                            // of the pivot above what it follows
    float fZoomRotationXMin = 22, fZoomRotationXMax = 30; // the pitch, from near to far
    float fZoomDistanceMin = 5, fZoomDistanceMax = 13;    // metres
    float fZoomDistanceCur = 9;
    float fZoomSpeed = 0.2f;             // metres in a frame
    float sensitivity = 0.25f;           // degrees that a finger turns it for each pixel
    float minimumY = -20, maximumY = 70; // the pitch to which a finger turns it

    bool CameraRotation = false; // a finger turns it
    Ref<GameObject> goFollow;    // what it was told to follow

    /// From behind, as the zone wants it, at the distance that the player has chosen.
    void SetFollowObject(const Ref<GameObject>& follow);
    /// The same without a change of distance and angle.
    void ChangeFollowObject(const Ref<GameObject>& follow);
    /// It follows the same as before, whatever has happened to the camera meanwhile.
    void ResetFollowObject();
    /// The model that windows show.
    void FollowMySelfNode();

    /// Comes close to whom the player talks with; none ends that. It shows his face and all who take part, the most
    /// important first. Whoever else stands before them is not seen.
    void FollowEntity(const Ref<GameObject>& follow, std::vector<Ref<Entity>> talkers = {});
    /// Looks somebody in the face, without the own character; none ends that.
    void QuestCamera(const Ref<GameObject>& follow);

    /// Turns aside for so many seconds, if the own character hides what is there.
    void LookPast(Vec3 place, float seconds);

    /// Unless the player does not want it. How strong: see CompUICameraShake.
    void Shake(int32_t intensity);

    /// A sequence moves it: it does nothing by itself.
    void SetCameraCustomMove(bool active) { cameraCustomMove = active; }

    // ---- Sequences. Only the first lets it follow again when it has ended
    /// Shows who fights whom.
    void ArenaEnter(const Ref<Entity>& myPlayer, const Ref<Entity>& targetPlayer);
    /// Looks the player's fighter in the face.
    void ArenaResult();
    /// Of a battle of the factions or guilds. `pos`: where it was won; nResult 3: nobody has won.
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
    Quat ViewOfTalk(const GameObject& speaker) const;
    void ShowTalk();
    void ShowAll();

    Ref<GameObject> camera, camspot; // the place to which the camera moves
    Ref<GameObject> followobject;
    Ref<CameraBtwCharObj> CamBtwCharObj;
    Vec3 camVelocity;
    float steeper = 0;            // degrees, because of the ground behind the character
    double lastTurn_ = -INFINITY; // game time at which the player last turned the camera
    float yawSpeed_ = 0;          // degrees per second while the camera turns behind a traveller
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
    } overGround; // what it has found out last: that takes many rays
    bool cameraCustomMove = false;
    bool _questcam = false; // a close-up
    Transform beforeQuest;
    std::vector<Ref<Entity>> talkers_;
    std::vector<Ref<Entity>> hidden_; // since they stood before those
};
