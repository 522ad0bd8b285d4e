#pragma once

#include "core/MonoSingleton.h"
#include "net/protocol/Enums.h"

/// Blink animation of a character's face. Shows one quarter of the face texture at a time: men above, women below; open eyes on
/// the left, closed eyes on the right.
class CharBlink : public MonoSingleton<CharBlink>
{
public:
    void BlinkStart(const Ref<GameObject>& face, eGENDER gender);
    void BlinkEnd();

    /// Opens or closes the eyes of a face.
    static void ShowEyes(const Ref<GameObject>& face, eGENDER gender, bool areOpen);

protected:
    void updated() override;

private:
    Ref<GameObject> face_; // null: no face blinks
    eGENDER gender_{};
    bool areOpen_ = true;
    float bTime = 0; // seconds until the eyes open or close
};
