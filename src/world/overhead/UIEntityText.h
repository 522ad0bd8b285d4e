#pragma once

#include "engine/Layout.h"
#include "world/overhead/BalloonMySelf.h"
#include "world/overhead/BalloonText.h"
#include "world/overhead/Exclamation.h"
#include "world/overhead/UIEntityInfo.h"

class Camera;
class Entity;
class FreeScreen;
class Panel;
class UIRoot;

/// The texts over somebody's head. They are drawn flat on the screen, on a panel of their own, so that who only moves
/// costs next to nothing. What is below his model holds their place, and takes them along when he goes.
class UIEntityText : public Component
{
public:
    Ref<UIEntityInfo> entityInfo;
    Ref<BalloonText> balloonText;     // of an NPC
    Ref<BalloonMySelf> balloonMySelf; // of the own character
    Ref<Exclamation> exclamation;     // of an NPC

    Ref<Entity> entity; // whose they are
    Vec3 offset;        // over his model's feet

    /// Those that are below this model, or new ones of the template.
    static Ref<UIEntityText> find(const GameObject& model);
    static Ref<UIEntityText> make(const Template<UIEntityText>& base, const Ref<GameObject>& model);

    void SetEntity(const Ref<Entity>& entity);
    /// Higher for a rider, and over his mount.
    void UpdateHeight(bool bRide);
    void UpdateLanguage();

    void Show(bool bShow);

    /// To where the camera shows their heads. A name in front of others hides those.
    static void PlaceAll();

    // ---- Only one of them, or none
    enum class eTextType : int32_t { _entityInfo, _balloonText, _balloonMySelf, _exclamation };
    void ShowEntityText(eTextType type);
    void ShowEntityInfo() { ShowEntityText(eTextType::_entityInfo); }
    void HideAll() { ShowEntityText(eTextType(-1)); }

    LAYOUT_FIELDS(entityInfo, balloonText, balloonMySelf, exclamation)

private:
    class Head;

    /// False when it is out of sight.
    bool SetPosition(const Camera* camera, const UIRoot* root);
    void GiveWay(FreeScreen& screen, std::vector<Rect>& taken, bool rises, bool isInTheWay);

    Ref<Head> head_;
    Ref<Panel> panel_;
    float distance_ = 0; // from the camera
    float shown_ = 1;    // how much of it, from 0 to 1
    float down_ = 0;     // so far below its place
};
