/*
 * Makes one face blink: a countdown runs each frame, and when it drops below zero, the eyes change
 * and the model shows another quarter of its texture.
 */
#include "world/CharBlink.h"

#include "engine/Model.h"
#include "engine/Time.h"

namespace
{
constexpr float openEyeTime = 3, closeEyeTime = 0.1f;
}

void CharBlink::BlinkStart(const Ref<GameObject>& face, eGENDER gender)
{
    if (!face) return;
    face_ = face;
    gender_ = gender;
    areOpen_ = true;
    bTime = openEyeTime;
    ShowEyes(face, gender, true);
}

void CharBlink::BlinkEnd() { face_ = nullptr; }

void CharBlink::updated()
{
    if (!face_ || (bTime -= Time::step()) >= 0) return;
    areOpen_ = !areOpen_;
    // Adds to the negative rest instead of overwriting it, so delays do not add up: at -0.02, the
    // eyes stay closed for 0.1 - 0.02 = 0.08 seconds.
    bTime += areOpen_ ? openEyeTime : closeEyeTime;
    ShowEyes(face_, gender_, areOpen_);
}

void CharBlink::ShowEyes(const Ref<GameObject>& face, eGENDER gender, bool areOpen)
{
    const auto model = face ? face->getBelow<Model>(true) : nullptr;
    if (!model || !model->look.picture) return; // the eyes of simple faces are part of the mesh
    // A man's closed eyes give {0.5, 0.5, 1, 1}.
    const float x = areOpen ? 0 : 0.5f, y = gender == eGENDER::GENDER_MALE ? 0.5f : 0;
    model->look.part = {x, y, x + 0.5f, y + 0.5f};
}
