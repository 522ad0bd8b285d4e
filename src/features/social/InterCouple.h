#pragma once

#include "features/social/UICoupleInfo.h"
#include "features/social/UICoupleMatch.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The couple, or the way to become one.
class InterCouple : public NGUIBehaviour
{
public:
    inline static bool isCouple = false; // the player has a partner, as far as the server has said

    Ref<UITitlebar> uiTitlebar;
    Ref<UICoupleMatch> uiCoupleMatch;
    Ref<UICoupleInfo> uiCoupleInfo;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Asks for the couple. Until the answer comes, and without one, the page stays as it is.
    void UpdateData(bool tellsFailure = true);

    static void MakeCouple() { Know(true); }
    static void Breakup() { Know(false); }
    /// The player has come into the game.
    static void CheckCouple();
    /// Once, in the chat, who would like to be a couple with the player: the page where he answers lies deep.
    static void TellWhoAsks();

    LAYOUT_FIELDS(uiTitlebar, uiCoupleMatch, uiCoupleInfo)

protected:
    void created() override;

private:
    void LoadAgain();
    static void Know(bool hasPartner);

    int32_t asked_ = 0; // only the last answer counts
};
