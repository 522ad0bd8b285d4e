#pragma once

#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "ui/NGUIBehaviour.h"

#include <deque>
#include <string>

class TweenPosition;
struct _PACKET_BROADCAST_NOTICE;

/// Window for notices and errors. Notices scroll across the top of the screen; short error lines appear below them.
class InterMessageWhy : public NGUIBehaviour
{
public:
    Ref<GameObject> noticeContainer;
    Ref<Label> noticeAlertLabel;   // moved by its tween
    Ref<GameObject> stateAlertObj; // parent of the error lines
    Template<Label> stateAlertLabel;

    /// Queues a notice. Drops a notice of low priority, such as one about a rare item, if ten of these are already queued.
    void AddNotice(const Held<_PACKET_BROADCAST_NOTICE>& notice);
    /// Writes a message to the chat. `showType` 5 also scrolls it across the top of the screen at once, ahead of the queued
    /// notices. `showType` 4 also shows it briefly as an error line.
    void SetMessage(const UserText& sender, const std::string& message, uint32_t showType, Action onClose = {});
    void OnClose(bool bBack) override;
    /// Whether a line that explains an error is shown.
    bool ExplainsError() const { return !stateAlertList.empty(); }

    // ---- Called by tweens
    void NoticeTweenEnd();
    /// Removes the oldest error line.
    void DestroyStateLabel();

    LAYOUT_FIELDS(noticeContainer, noticeAlertLabel, stateAlertObj, stateAlertLabel)
    LAYOUT_HANDLERS(NoticeTweenEnd, DestroyStateLabel)

protected:
    void created() override;

private:
    using Notice = Held<_PACKET_BROADCAST_NOTICE>;
    void ShowHead();
    /// Shows a notice. False if it has no text.
    bool Show(const _PACKET_BROADCAST_NOTICE& notice);
    void Scroll(const std::string& text);
    void CheckClose();

    static constexpr float noticeTextStartPoint = 300, noticeTextWidth = 544;
    static constexpr float noticeTextSpeed = 50; // units per second

    Ref<TweenPosition> noticeTween;
    std::deque<Ref<GameObject>> stateAlertList; // oldest first
    // The running notice is the first of its queue.
    std::deque<Notice> importantNoticeList, normalNoticeList;
    enum class Running { None, Important, Normal } currentNoticeType = Running::None;
    Action onClose;
};
