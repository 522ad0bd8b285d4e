#pragma once

#include "engine/Camera.h"
#include "engine/ui/Texture.h"

class ObjectTemplate;

/// A picture in which a creature lives: a boss in a window. It fills the picture, however large it is in the world. Its
/// place is far away from everything else.
///
///     "pictureBoss": {"position": [0, 40], "width": 300, "height": 360}
class CreaturePicture : public Texture
{
public:
    Ref<Camera> camera;
    Ref<GameObject> place; // below it stands the creature

    /// As soon as its model is there; until then, and for one that the tables do not know, the picture is empty.
    void Show(int32_t creatureID);
    /// It lies dead, also when it is only coming.
    void SetDie(bool die);

    LAYOUT_FIELDS(camera, place)

protected:
    void created() override;

private:
    void Arrived(const ObjectTemplate& look);
    void LookAt(GameObject& creature);

    int32_t creatureID_ = 0;
    bool isDead_ = false;
    Ref<GameObject> creature_;
};
LAYOUT_COMPILED_ONCE(CreaturePicture)
