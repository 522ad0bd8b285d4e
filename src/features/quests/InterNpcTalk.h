#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/TweenPosition.h"
#include "ui/NGUIBehaviour.h"

class Entity;

/// Dialogue window with an NPC. A tap completes the line or shows the next one. The lines of a new dialogue also advance after
/// a timeout.
class InterNpcTalk : public NGUIBehaviour
{
public:
    class TalkType : public Component
    {
    public:
        Ref<Label> labelName, labelTalk;
        Ref<GameObject> goNext; // visible if more lines follow

        void Clear();
        LAYOUT_FIELDS(labelName, labelTalk, goNext)
    };

    std::array<Ref<TalkType>, 1> talkType;
    Ref<Button> skipButton;
    Ref<TweenPosition> upperBg; // letterbox bar at the top
    float fDelay = 5;           // timeout of a line in seconds

    /// Opens the dialogue. `finish` receives true after the last line or a skip, and false if the dialogue is interrupted.
    /// `entity`: the speaker, or null.
    void OnOpenTalk(const std::vector<uint32_t>& listTalk, Callback<void(bool)> finish, const Ref<Entity>& entity);
    /// Shows a past dialogue again. Its lines do not advance by themselves.
    void OpenAgain(const std::vector<uint32_t>& listTalk);
    /// Closes the dialogue. `bBack` false: it was interrupted.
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
    float fTime = 0; // remaining seconds of the current line
    bool turnsByItself_ = true;
    Callback<void(bool)> finish;
    Ref<Entity> currentTalkEntity;
    Quat talkEntityRotation; // rotation of the speaker before the dialogue
};
