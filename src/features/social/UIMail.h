#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/social/UIMailItem.h"

#include <array>

struct _PACKET_RESPONSE_RECV_MAIL;

/// The list of mail.
///
/// What the server has told last stays known when the window is gone: the friends' windows read it, too, and take the
/// gifts that are in it.
class UIMail : public UIInternalBase
{
public:
    // ---- With the window or without it
    static bool IsMailItem(uint32_t mailid);
    /// The player leaves the character to whom it was sent.
    static void Forget() { listMail.clear(); }
    /// Asks the server for the mail. The action hears how many there are besides the gifts; it is not called when the
    /// server does not answer.
    static void UpdateMail(Callback<void(int32_t)> actionCount = {});

    /// As many as can be taken at once; 0 where there is none.
    using MailIDs = std::array<uint32_t, 100>;
    /// Takes what is in a mail. The action runs once the player has it.
    static void OnRecive(uint32_t mailid, Action actionSuccess = {});
    /// Takes what is in several. The first action runs for each that was taken, the other one at the end.
    static void Send_ReqMails(const MailIDs& mails, Callback<void(uint32_t)> actionRemoveMailID, Action actionDone);
    /// The points that the player has now; 0 where nothing has changed.
    static void ReciveUserData(int64_t nExp, int32_t nGold, int32_t nRuby, int32_t nSocialPoint, int32_t nSkillPoint,
                               int32_t nCash);

    // ---- The panel
    static constexpr int32_t tab = 0; // of the window's badges: all mail is in this one
    void OnAllRecive();

    Ref<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<UIMailItem> mailItem;
    Opt<Label> labelNoHave; // there is none

    LAYOUT_FIELDS(scrollView, uiTable, mailItem, labelNoHave)
    LAYOUT_HANDLERS(OnAllRecive)

protected:
    void created() override;

private:
    static void Receive(const _PACKET_RESPONSE_RECV_MAIL& reply);
    void ReceiveAll();
    void UpdateList();
    void ShowWhetherEmpty();
    Ref<UIMailItem> Row(uint32_t mailid) const;
    void OnTaken(uint32_t mailid);
    void Remove(uint32_t mailid);

    inline static std::vector<MailData> listMail;
};
