/*
 * Shows the character on a texture in a window, through a camera shared with other windows. After
 * opening, `Show` takes the camera and keeps its texture in `shown_`. The window has the camera as
 * long as that is still the camera's target, which `updated` and `OnSafeDisable` test. On closing,
 * the camera goes to another window that still holds a picture, or is closed.
 */
#include "world/UIModelTexture.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchEvents.h"
#include "ui/NGUIManager.h"
#include "world/CharBlink.h"
#include "world/EntityMgr.h"
#include "world/PlayerBuildChar.h"
#include "world/RenderTextureMng.h"

namespace
{
PART("UI/Parts/UIModelTexture.json", UIModelTexture)

Ref<EntityUIChar> shownCharacter()
{
    const auto entities = EntityMgr::Get();
    return entities ? entities->uiCharacter : nullptr;
}
} // namespace

void UIModelTexture::created() { TouchEvents::of(uiTexture->object())->onDrag.add(this, &UIModelTexture::OnDrag); }

void UIModelTexture::OnInit() { startTask(ShowModel()); }

Task UIModelTexture::ShowModel()
{
    co_await NextFrame(); // by then, a closing window has released the camera
    Show();
}

void UIModelTexture::Show()
{
    GiveBack();
    interModelCamera = NGUIManager::instance()->GetUI<InterModelCamera>(NGType::ModelCamera, true);
    interModelCamera->OnOpen();
    interModelCamera->Create(uiTexture->width(), uiTexture->height());
    interModelCamera->Attach();
    shown_ = interModelCamera->targetTexture;
    uiTexture->setPicture(shown_);
    // Makes `Blink` start again, even for the same face.
    face_ = nullptr;
    Reposition();
}

void UIModelTexture::GiveBack()
{
    uiTexture->setPicture(nullptr);                // another window may draw on the texture
    const auto textures = RenderTextureMng::Get(); // null at shutdown
    // Clears `shown_` in the same step, so that the texture is not returned twice.
    if (shown_ && textures) textures->Collection(std::exchange(shown_, nullptr));
}

void UIModelTexture::OnSafeDisable()
{
    // Must be worked out before `GiveBack`, which clears `shown_`.
    const bool hasCamera = shown_ && interModelCamera && interModelCamera->targetTexture == shown_;
    GiveBack();
    if (!hasCamera) return;
    if (const auto blink = CharBlink::Get()) blink->BlinkEnd();
    Ref<UIModelTexture> earlier;
    // Of several windows with a picture, the last one found gets the camera. With `shown_`
    // cleared, this one does not find itself.
    for (const auto& panel : NGUIManager::Get()->object()->getAllBelow<UIModelTexture>())
        if (panel->shown_) earlier = panel;
    earlier ? earlier->Show() : interModelCamera->OnClose(false);
}

void UIModelTexture::Reposition()
{
    if (interModelCamera) interModelCamera->SetBackground(spriteBackground, uiTexture->object()->worldPosition());
}

void UIModelTexture::updated()
{
    if (!interModelCamera || interModelCamera->targetTexture != shown_) return;
    Blink();
    if (runOnlyOnce || !spriteBackground) return;
    const Vec3 place = spriteBackground->object()->position();
    const std::array now{place.x, place.y, static_cast<float>(spriteBackground->width()),
                         static_cast<float>(spriteBackground->height())};
    if (now == pose) return;
    pose = now;
    Reposition();
}

/// Lets the eyes of the character's current face blink.
void UIModelTexture::Blink()
{
    const auto model = shownCharacter();
    if (!model || !model->_PBC->_character) return;
    const auto& face = model->_PBC->_character->_equipItem[+Character::eEquipParts::FACE]._item;
    // Blinking starts once per face, not in each frame.
    if (face == face_) return;
    face_ = face;
    CharBlink::instance()->BlinkStart(face, model->_PBC->gender);
}

void UIModelTexture::OnDrag()
{
    const auto touch = Touch::current();
    touch->cancelClick();
    const auto model = shownCharacter();
    if (!model || !model->entityGO) return;
    // Dragging 100 units to the right at speed 1 turns the character by -50 degrees.
    const float degrees = touch->unitsDragged().x * -0.5f * dragSpeed;
    model->entityGO->setRotation(Quat::about({0, 1, 0}, degrees) * model->entityGO->rotation());
}

void UIModelTexture::SetModelShader(const Ref<GameObject>& go, Color color, float amount)
{
    if (!go) return;
    for (const auto& model : go->getAllBelow<Model>(true)) model->look.flash = color.withAlpha(amount);
}
