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

/// Texts above the head of an entity, drawn on the screen. The texts of each entity have their own panel, so that movement
/// costs little.
class UIEntityText : public Component
{
public:
    Ref<UIEntityInfo> entityInfo;
    Ref<BalloonText> balloonText;     // NPCs only
    Ref<BalloonMySelf> balloonMySelf; // player's character only
    Ref<Exclamation> exclamation;     // NPCs only

    Ref<Entity> entity; // owner
    Vec3 offset;        // from the feet of the model

    /// Returns the texts of a model, or null; make() creates them.
    static Ref<UIEntityText> find(const GameObject& model);
    static Ref<UIEntityText> make(const Template<UIEntityText>& base, const Ref<GameObject>& model);

    void SetEntity(const Ref<Entity>& entity);
    /// Sets the height of the texts. `bRide`: above the mount.
    void UpdateHeight(bool bRide);
    void UpdateLanguage();

    void Show(bool bShow);

    /// Moves the texts of all entities to their places on the screen. Moves or hides names that would overlap.
    static void PlaceAll();

    // ---- Shows only one of the texts, or none
    enum class eTextType : int32_t { _entityInfo, _balloonText, _balloonMySelf, _exclamation };
    void ShowEntityText(eTextType type);
    void ShowEntityInfo() { ShowEntityText(eTextType::_entityInfo); }
    void HideAll() { ShowEntityText(eTextType(-1)); }

    LAYOUT_FIELDS(entityInfo, balloonText, balloonMySelf, exclamation)

private:
    class Head;

    /// Moves the texts to the entity's head on the screen. If the texts would be outside the screen, hides them and returns
    /// false.
    bool SetPosition(const Camera* camera, const UIRoot* root);
    void GiveWay(FreeScreen& screen, std::vector<Rect>& taken, bool rises, bool isInTheWay);

    Ref<Head> head_;
    Ref<Panel> panel_;
    float distance_ = 0; // from the camera
    float shown_ = 1;    // opacity, 0 to 1
    float down_ = 0;     // offset downwards
};
