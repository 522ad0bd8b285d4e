#pragma once

#include "features/social/UICoupleCalendar.h"
#include "features/social/UIPlayerInfo.h"

#include <array>

/// Panel with both partners and the actions of a couple.
class UICoupleInfo : public UIInternalBase
{
public:
    static constexpr double INTERVAL_MESSAGE = 600, INTERVAL_SENDHEART = 86400; // cooldowns in seconds

    std::array<Ref<UIPlayerInfo>, 2> playerInfo; // player, partner
    Ref<Button> btnSendHeart, btnMessage, btnTeleport, btnBreakup;
    Ref<Label> labelRemaintime; // cooldown of the next heart
    Ref<UICoupleCalendar> uiCoupleCalendar;

    void SetData(const std::vector<Couple::CoupleInfo>& partners);

    LAYOUT_FIELDS(playerInfo, btnSendHeart, btnMessage, btnTeleport, btnBreakup, labelRemaintime, uiCoupleCalendar)
    LAYOUT_HANDLERS(On(btnSendHeart, OnClickSendHeart), On(btnMessage, OnClickMessage),
                    On(btnTeleport, OnClickTeleport), On(btnBreakup, OnClickBreakup))

protected:
    void created() override;
    void Opening() override { hasAsked_ = false; }
    void updated() override { ShowWaiting(); }

private:
    void OnClickSendHeart();
    void OnClickMessage();
    void OnClickTeleport();
    void OnClickBreakup();
    /// Asks the player for the final confirmation of a breakup, and sends the breakup to the server if the player agrees.
    void RequestBreakup();
    void ShowWaiting();

    Couple::CoupleInfo& own() const { return playerInfo[0]->coupleInfo; }
    Couple::CoupleInfo& partner() const { return playerInfo[1]->coupleInfo; }

    bool hasAsked_ = false; // the breakup question was shown since the panel was opened
};
