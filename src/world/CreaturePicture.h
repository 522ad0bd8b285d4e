#pragma once

#include "engine/Camera.h"
#include "engine/ui/Texture.h"

class ObjectTemplate;

/// Texture that shows a rendered 3D model of a creature, such as a boss in a window. Its camera adapts to the size of the
/// creature. Layout:
///
///     "pictureBoss": {"position": [0, 40], "width": 300, "height": 360}
class CreaturePicture : public Texture
{
public:
    Ref<Camera> camera;
    Ref<GameObject> place; // parent of the creature

    /// Shows a creature once its model is loaded. The picture is empty until then, and for an unknown id.
    void Show(int32_t creatureID);
    /// Sets whether the creature is shown dead. Can be called before its model is loaded.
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
