#pragma once

#include "engine/Layout.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

class Entity;
class FreeScreen;

/// Speech bubble of an NPC. Appears, for example, when the player comes near.
class BalloonText : public Component
{
public:
    Ref<Sprite> image; // background of the text
    Ref<Sprite> tail;  // points to the speaker
    Ref<Label> text;
    std::array<std::string, 2> balloonImg; // sprites for the shapes 2 and 3; all others use that of the layout
    float balloonFadeDuration = 0.5f;      // seconds

    /// Updates the speech bubble. Called regularly. `dis`: squared distance between the NPC and the player's character, in
    /// square metres.
    void BalloonTextCtrl(const Ref<Entity>& en, float dis);
    /// Shows one of the NPC's lines, if there are any. Does nothing while the NPC has the mark of the main quest.
    void ShowBalloonText(const Ref<Entity>& en);
    /// Shows the text `words` for `seconds`.
    void Say(const std::string& words, float seconds);
    /// Moves the bubble towards a free place on the screen, if there is one.
    void StepAside(FreeScreen& screen);

    LAYOUT_FIELDS(image, tail, text, balloonImg)

private:
    /// Returns the text id of a random line from a row of the speech bubble table. Returns 0 if there is no such row.
    static int32_t RandomSay(int32_t ID);
    void SetData(const std::string& str);
    void ChangeBalloonType(int32_t type);
    void BalloonFade(float startAlpha, float endAlpha, float duration);
    void FadeOutBalloon();
    void Hide();

    Ref<Entity> mEntity; // the NPC, once it has spoken to the near player; otherwise null
    std::string usualImage_;
    bool isNew_ = false; // has no position yet
};
