#pragma once

#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "ui/NGUIBehaviour.h"

#include <deque>
#include <string>

class TweenPosition;
struct _PACKET_BROADCAST_NOTICE;

/// Notices of the server run through a strip at the top, one after the other; short lines below say why something does
/// not work.
class InterMessageWhy : public NGUIBehaviour
{
public:
    Ref<GameObject> noticeContainer; // the strip
    Ref<Label> noticeAlertLabel;     // with the tween that moves it
    Ref<GameObject> stateAlertObj;   // the lines are below it
    Template<Label> stateAlertLabel;

    /// Waits for its turn. Notices without a sender are the next, those of what players have found come last.
    void AddNotice(const Held<_PACKET_BROADCAST_NOTICE>& notice);
    /// By the show type of errors: 5 runs through the strip at once, 4 is a line; all show in the chat as well.
    void SetMessage(const UserText& sender, const std::string& message, uint32_t showType, Action onClose = {});
    void OnClose(bool bBack) override;

    // ---- For the tweens
    void NoticeTweenEnd();
    /// The oldest line goes.
    void DestroyStateLabel();

    LAYOUT_FIELDS(noticeContainer, noticeAlertLabel, stateAlertObj, stateAlertLabel)
    LAYOUT_HANDLERS(NoticeTweenEnd, DestroyStateLabel)

protected:
    void created() override;

private:
    using Notice = Held<_PACKET_BROADCAST_NOTICE>;
    void ShowHead();
    /// False when there is nothing to say.
    bool Show(const _PACKET_BROADCAST_NOTICE& notice);
    void Scroll(const std::string& text);
    void CheckClose();

    static constexpr float noticeTextStartPoint = 300, noticeTextWidth = 544;
    static constexpr float noticeTextSpeed = 50; // units per second

    Ref<TweenPosition> noticeTween;
    std::deque<Ref<GameObject>> stateAlertList; // the oldest first
    // The one that runs is the first of its queue.
    std::deque<Notice> importantNoticeList, normalNoticeList;
    enum class Running { None, Important, Normal } currentNoticeType = Running::None;
    Action onClose;
};
