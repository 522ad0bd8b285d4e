#pragma once

#include "core/MonoSingleton.h"
#include "net/protocol/Enums.h"

/// Lets the eyes of one face blink. The picture of a face has four quarters: men above and women below, with open eyes on
/// the left and with closed ones on the right.
class CharBlink : public MonoSingleton<CharBlink>
{
public:
    void BlinkStart(const Ref<GameObject>& face, eGENDER gender);
    void BlinkEnd();

    /// Also of a face that does not blink.
    static void ShowEyes(const Ref<GameObject>& face, eGENDER gender, bool areOpen);

protected:
    void updated() override;

private:
    Ref<GameObject> face_; // none: nobody blinks
    eGENDER gender_{};
    bool areOpen_ = true;
    float bTime = 0; // until they change
};
