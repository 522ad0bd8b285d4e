#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/TweenPosition.h"
#include "ui/NGUIBehaviour.h"

class Entity;

/// Somebody talks to the player. A touch shows all of a line, the next one leads on; so does some patience.
class InterNpcTalk : public NGUIBehaviour
{
public:
    class TalkType : public Component
    {
    public:
        Ref<Label> labelName, labelTalk;
        Ref<GameObject> goNext; // there is more

        void Clear();
        LAYOUT_FIELDS(labelName, labelTalk, goNext)
    };

    std::array<Ref<TalkType>, 1> talkType;
    Ref<Button> skipButton;
    Ref<TweenPosition> upperBg; // a bar that comes down from the top
    float fDelay = 5;           // seconds until the next line

    /// `finish` hears true when the last of the lines has been read, or all are skipped, and false when the talk is broken
    /// off: the player has to go somewhere else. Nobody needs to stand there.
    void OnOpenTalk(const std::vector<uint32_t>& listTalk, Callback<void(bool)> finish, const Ref<Entity>& entity);
    /// For who reads it once more: each line stays until it is touched.
    void OpenAgain(const std::vector<uint32_t>& listTalk);
    /// Without `bBack` it is broken off.
    void OnClose(bool bBack) override;

    void OnNext();
    void OnSkip();
    void ActiveSkipButton() { skipButton->object()->setActive(true); }
    void SetUpperBg();

    LAYOUT_FIELDS(talkType, skipButton, upperBg, fDelay)
    LAYOUT_HANDLERS(OnNext, On(skipButton, OnSkip), ActiveSkipButton, SetUpperBg)

protected:
    void afterUpdated() override;

private:
    void Greet(const Ref<Entity>& entity);
    void ShowTalk(size_t n);
    bool isTyping() const;

    std::vector<uint32_t> listTalk;
    size_t curTalk = 0;
    float fTime = 0; // seconds that the line still stays
    bool turnsByItself_ = true;
    Callback<void(bool)> finish;
    Ref<Entity> currentTalkEntity;
    Quat talkEntityRotation; // before it has turned to the player
};
