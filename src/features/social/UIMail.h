#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/social/UIMailItem.h"

#include <array>

struct _PACKET_RESPONSE_RECV_MAIL;

/// Mail list. The mail stays in memory after the window is unloaded: the friends window reads it, and takes its gifts.
class UIMail : public UIInternalBase
{
public:
    // ---- Functions that do not need the window
    static bool IsMailItem(uint32_t mailid);
    /// Returns the ids of the gifts from the player `senderid`.
    static std::vector<uint32_t> GiftsFrom(uint32_t senderid);
    /// Clears the cached mail, without deleting it on the server.
    static void Forget() { listMail.clear(); }
    /// Requests the mail. `actionCount` receives the number of mails that are not gifts. It does not run if the request fails.
    static void UpdateMail(Callback<void(int32_t)> actionCount = {});

    /// Mail ids of a bulk request; 0: unused.
    using MailIDs = std::array<uint32_t, 100>;
    /// Takes the contents of a mail. The action runs after success.
    static void OnRecive(uint32_t mailid, Action actionSuccess = {});
    /// Takes the contents of several mails. After success, `actionRemoveMailID` runs for each taken mail in the cached list,
    /// and then `actionDone` once.
    static void Send_ReqMails(const MailIDs& mails, Callback<void(uint32_t)> actionRemoveMailID, Action actionDone);
    /// Sets the player's experience, currencies and skill points to new totals. A value of 0 changes nothing.
    static void ReciveUserData(int64_t nExp, int32_t nGold, int32_t nRuby, int32_t nSocialPoint, int32_t nSkillPoint,
                               int32_t nCash);

    // ---- Panel
    static constexpr int32_t tab = 0; // badge tab of all mail
    void OnAllRecive();

    Ref<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<UIMailItem> mailItem;
    Opt<Label> labelNoHave; // visible without mail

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
