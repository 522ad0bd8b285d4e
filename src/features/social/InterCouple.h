#pragma once

#include "features/social/UICoupleInfo.h"
#include "features/social/UICoupleMatch.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Window of the player's couple, or for finding a partner.
class InterCouple : public NGUIBehaviour
{
public:
    inline static bool isCouple = false; // the player has a partner, by the last reply

    Ref<UITitlebar> uiTitlebar;
    Ref<UICoupleMatch> uiCoupleMatch;
    Ref<UICoupleInfo> uiCoupleInfo;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Requests the couple, and shows the reply. `tellsFailure`: if there is no reply and the window is still empty, shows a
    /// message.
    void UpdateData(bool tellsFailure = true);

    static void MakeCouple() { Know(true); }
    static void Breakup() { Know(false); }
    /// Requests the couple after the login, and shows a notice for each new couple request.
    static void CheckCouple();
    /// Shows a notice for each new couple request.
    static void NotifyRequests();

    LAYOUT_FIELDS(uiTitlebar, uiCoupleMatch, uiCoupleInfo)

protected:
    void created() override;

private:
    void LoadAgain();
    static void Know(bool hasPartner);

    int32_t asked_ = 0; // number of the last request; earlier replies are ignored
};
