#pragma once

#include "engine/Layout.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

class Entity;
class FreeScreen;

/// What an NPC says when the player comes near: one of three lines, once until he comes back.
class BalloonText : public Component
{
public:
    Ref<Sprite> image; // around the text
    Ref<Sprite> tail;  // towards who says it
    Ref<Label> text;
    std::array<std::string, 2> balloonImg; // sprites of the shapes 2 and 3; all others look as the layout says
    float balloonFadeDuration = 0.5f;      // seconds

    /// From time to time; `dis`: square metres between them.
    void BalloonTextCtrl(const Ref<Entity>& en, float dis);
    /// One of its lines, if it has any.
    void ShowBalloonText(const Ref<Entity>& en);
    /// Something else, until so many seconds are over.
    void Say(const std::string& words, float seconds);
    /// To where nothing of the interface covers it.
    void StepAside(FreeScreen& screen);

    LAYOUT_FIELDS(image, tail, text, balloonImg)

private:
    /// Of this row, and not the same one of the three as the last time, whoever said that.
    static int32_t RandomSay(int32_t ID);
    void SetData(const std::string& str);
    void ChangeBalloonType(int32_t type);
    void BalloonFade(float startAlpha, float endAlpha, float duration);
    void FadeOutBalloon();
    void Hide();

    Ref<Entity> mEntity; // has had its say since the player came near
    std::string usualImage_;
    bool isNew_ = false; // it has not found its place yet
};
