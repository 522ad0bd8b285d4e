/*
 * Runs two queues of scrolling notices and a stack of short error lines. AddNotice() sorts a
 * notice into a queue and starts it if none is running; NoticeTweenEnd() removes the finished one
 * and starts the next, important ones first. Both show notices through SetMessage(), which other
 * code can also call directly. The running notice stays at the front of its queue until it ends,
 * and `currentNoticeType` tells which queue that is. The window closes once the queues, the error
 * lines and the scrolling text are all gone.
 */
#include "ui/InterMessageWhy.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "engine/ui/TweenPosition.h"
#include "features/social/InterChattingMini.h"
#include "net/protocol/packets/System.h"
#include "packets/News.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"

#include <charconv>

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterMessageWhy.prefab", InterMessageWhy)

constexpr size_t mostNormalNotices = 10;

// The whole text must be a number that fits 32 bits. Empty text, "12a" or a number too large gives
// null.
const _TABLE_ITEM* itemOf(std::string_view id)
{
    uint32_t number = 0;
    const char* const end = id.data() + id.size();
    const auto [read, error] = std::from_chars(id.data(), end, number);
    return error == std::errc() && read == end ? TableManager::instance()->mTableItem.TryGetValue(number) : nullptr;
}

/// Returns the text of a notice about an item, such as a rare find. Empty for an unknown item.
std::string itemNotice(const std::string& text, const _PACKET_BROADCAST_NOTICE& notice)
{
    const auto& param = notice.szParam;
    // Looked up before the message id is checked, so an unknown item suppresses every notice
    // handled here.
    const _TABLE_ITEM* item = itemOf(param[1]);
    if (!item) return "";
    const auto coloured = [item](std::string_view words) {
        return StringMng::Format("{0}{1}[-]", GameData::gradeColor[static_cast<int32_t>(item->dwGrade)], words);
    };
    const std::string name = coloured(item->ItemName());
    if (notice.nMessageID < 10501) return text;
    // Ids 10501 and 10502 insert the third parameter as it is; higher ones give it the colour of
    // the item's grade.
    std::string result = StringMng::Format(text, UserText(param[0]), name,
                                           notice.nMessageID < 10503 ? param[2].str() : coloured(param[2]), param[3]);
    // Turns the first occurrence of the coloured name into a link that carries the item id. A text
    // that does not contain the name stays as it is.
    if (const size_t at = result.find(name); at != result.npos)
        result.replace(at, name.size(), StringMng::Format("[url=ItemID.{0}][u]{1}[/u][/url]", item->dwID, name));
    return result;
}

std::string textOf(const _PACKET_BROADCAST_NOTICE& notice)
{
    const int32_t id = notice.nMessageID;
    const _TABLE_ERRORMESSAGE* row = TableManager::instance()->mTableErrorMessage.TryGetValue(id);
    if (!row) return TableHelper::GetString(id);
    // Ids up to 10506 concern items, 10507 to 10514 insert the four parameters, and higher ones
    // have a fixed text.
    if (id <= 10506) return itemNotice(row->Text(), notice);
    if (id > 10514) return row->Text();
    const auto& param = notice.szParam;
    return StringMng::Format(row->Text(), param[0], param[1], param[2], param[3]);
}
} // namespace

void InterMessageWhy::created()
{
    noticeContainer->setActive(false);
    noticeTween = noticeAlertLabel->object()->get<TweenPosition>();
}

// ---- Notices

void InterMessageWhy::AddNotice(const Notice& notice)
{
    auto& param = notice->szParam;
    // Must come before the tests for empty parameters below, which decide the queue and the
    // position.
    for (auto& text : param) text.removeNuls();
    // Needs both of the first two parameters; with either one empty, the notice is important and
    // exempt from the limit.
    const bool isNormal = !param[0].empty() && !param[1].empty();

    auto& queue = isNormal ? normalNoticeList : importantNoticeList;
    if (isNormal && queue.size() >= mostNormalNotices) return;
    // A notice without a first parameter goes right behind the front one: A, B becomes A, C, B. It
    // must not take the front place, because NoticeTweenEnd() removes whatever is there.
    const bool isNext = param[0].empty() && !queue.empty();
    queue.insert(isNext ? queue.begin() + 1 : queue.end(), notice);
    if (currentNoticeType != Running::None) return;

    // Set before the wait below, so that notices arriving in those 4 seconds are queued and do not
    // start themselves.
    currentNoticeType = isNormal ? Running::Normal : Running::Important;
    OnOpen();
    if (notice->szMessage.empty())
        CallAfter(4, {this, &InterMessageWhy::ShowHead});
    else
        ShowHead();
}

void InterMessageWhy::ShowHead()
{
    const auto& queue = currentNoticeType == Running::Normal ? normalNoticeList : importantNoticeList;
    // A notice without text starts no tween that could end, so the queue is advanced here.
    if (!Show(*queue.front())) NoticeTweenEnd();
}

bool InterMessageWhy::Show(const _PACKET_BROADCAST_NOTICE& notice)
{
    // A notice that brings its own message shows it with the first parameter as sender. Others get
    // their text from the tables.
    const bool isOperators = !notice.szMessage.empty();
    const std::string text = isOperators ? notice.szMessage.str() : textOf(notice);
    if (!text.empty()) SetMessage(isOperators ? UserText(notice.szParam[0]) : "", text, 5);
    return !text.empty();
}

void InterMessageWhy::NoticeTweenEnd()
{
    // A message passed directly to SetMessage() can scroll while the first notice still waits for
    // its 4 seconds. Its end must not remove that waiting notice.
    if (IsCallPending({this, &InterMessageWhy::ShowHead}))
        return noticeContainer->setActive(false); // an error message ran
    do {
        // With Running::None, only a direct message has scrolled, and nothing is removed.
        if (currentNoticeType == Running::Important) importantNoticeList.pop_front();
        if (currentNoticeType == Running::Normal) normalNoticeList.pop_front();
        // Chosen anew after each notice: an important one that arrives during a normal one runs
        // before the remaining normal ones.
        currentNoticeType = !importantNoticeList.empty() ? Running::Important
                            : !normalNoticeList.empty()  ? Running::Normal
                                                         : Running::None;
        if (currentNoticeType == Running::None) {
            noticeContainer->setActive(false);
            return CheckClose();
        }
    } while (!Show(*(currentNoticeType == Running::Normal ? normalNoticeList : importantNoticeList).front()));
}

// ---- Display

void InterMessageWhy::SetMessage(const UserText& sender, const std::string& message, uint32_t showType, Action onClose)
{
    if (showType == 5) Scroll(sender.empty() ? message : StringMng::Format("{0} : {1}", sender, message));
    if (showType == 4) {
        // Moves older lines up before the new one is added at the origin. Three lines thus stand
        // at 60, 30 and 0.
        for (const auto& line : stateAlertList) line->setPosition(line->position() + Vec3{0, 30, 0});
        const auto line = stateAlertLabel.copy(stateAlertObj);
        line->setText(message);
        line->object()->setPosition({});
        stateAlertList.push_back(line->object());
    }
    this->onClose = std::move(onClose);
    OnOpen();
    InterChattingMini::AddChatData(eCHATTYPE::CHATTYPE_NOTICE, 0, eCLASS::CLASS_NONE, sender, message, "");
}

void InterMessageWhy::Scroll(const std::string& text)
{
    noticeContainer->setActive(true);
    noticeAlertLabel->setText(text);
    // Read after setText(), as the distance depends on the new text.
    const auto width = static_cast<float>(noticeAlertLabel->width());
    noticeTween->from = {noticeTextStartPoint, 0, 0};
    noticeTween->to = {noticeTextStartPoint - noticeTextWidth - width, 0, 0};
    // Keeps the speed equal for all lengths. A text 456 wide moves from 300 to -700, and these
    // 1000 units take 1000 / 50 = 20 seconds.
    noticeTween->duration = (noticeTextWidth + width) / noticeTextSpeed;
    noticeTween->play();
    noticeTween->reset();
}

void InterMessageWhy::DestroyStateLabel()
{
    if (!stateAlertList.empty()) {
        stateAlertList.front()->destroy();
        stateAlertList.pop_front();
    }
    CheckClose();
}

void InterMessageWhy::CheckClose()
{
    const bool isEmpty = stateAlertList.empty() && importantNoticeList.empty() && normalNoticeList.empty();
    // The container is checked too, because a direct message can scroll while both queues are
    // empty.
    if (isEmpty && !noticeContainer->isOn()) OnClose(false);
}

void InterMessageWhy::OnClose(bool bBack)
{
    // Resets all state: with anything left, the next notice would wait forever.
    CancelCalls(this);
    currentNoticeType = Running::None;
    importantNoticeList.clear();
    normalNoticeList.clear();
    noticeContainer->setActive(false);
    for (const auto& line : stateAlertList) line->destroy();
    stateAlertList.clear();

    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    // Runs last, after the reset, so an action that shows another message starts from an empty
    // window.
    std::exchange(onClose, {})();
}

// ---- Notifications from the service

RECV(_PACKET_BROADCAST_NOTICE)
{
    if (const auto notices = window<InterMessageWhy>(NGType::MessageWhy)) notices->AddNotice(data);
    return 0;
}

RECV(_PACKET_BROADCAST_ERRORCODE)
{
    TableHelper::ErrorMessage(data->nErrorCode);
    return 0;
}
