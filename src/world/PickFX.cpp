/*
 * Shows, moves and hides the tap marker, whose effect loads asynchronously. place_ records the
 * wanted position whether or not ClickFX exists yet, so a tap made during loading is drawn on
 * arrival, and one hidden in the meantime is not.
 */
#include "world/PickFX.h"

#include "assets/ResourceManager.h"
#include "engine/GameObject.h"
#include "engine/LayoutBuilder.h"

void PickFX::created()
{
    const auto arrived = [this](const Held<ObjectTemplate>& effect) {
        if (!effect) return;
        ClickFX = effect->make(object()->parent()); // not a child of the character, so that it stays in place
        ClickFX->setActive(false);
        if (place_) DrawClickFX(*place_);
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>("fx/1_common/fx_cursor.prefab", {this, arrived});
}

void PickFX::DrawClickFX(const Vec3& vPos)
{
    place_ = vPos;
    if (!ClickFX) return;
    ClickFX->setActive(true);
    ClickFX->setWorldPosition(vPos);
}

void PickFX::hideClickFX()
{
    place_.reset();
    if (ClickFX) ClickFX->setActive(false);
}

void PickFX::destroyed()
{
    // The effect hangs below the character's parent, so it has to be destroyed explicitly.
    if (ClickFX) ClickFX->destroy();
}
