#pragma once

#include "features/social/UICoupleInfo.h"
#include "features/social/UICoupleMatch.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Couple window. Shows both partners, or helps a player without a partner to find one.
class InterCouple : public NGUIBehaviour
{
public:
    inline static bool isCouple = false; // the player has a partner, by the last reply

    Ref<UITitlebar> uiTitlebar;
    Ref<UICoupleMatch> uiCoupleMatch;
    Ref<UICoupleInfo> uiCoupleInfo;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Updates the window from the server. `tellsFailure`: shows an error message if the request fails while the window is
    /// still empty.
    void UpdateData(bool tellsFailure = true);

    static void MakeCouple() { Know(true); }
    static void Breakup() { Know(false); }
    /// Updates `isCouple` from the server, and shows notices for new couple requests from other players.
    static void CheckCouple();
    /// Loads the couple requests from other players, and shows notices for new ones.
    static void NotifyRequests();

    LAYOUT_FIELDS(uiTitlebar, uiCoupleMatch, uiCoupleInfo)

protected:
    void created() override;

private:
    void LoadAgain();
    static void Know(bool hasPartner);

    int32_t asked_ = 0; // number of the last request; earlier replies are ignored
};
