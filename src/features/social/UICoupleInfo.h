#pragma once

#include "features/social/UICoupleCalendar.h"
#include "features/social/UIPlayerInfo.h"

#include <array>

/// The two side by side, and what they can do for each other.
class UICoupleInfo : public UIInternalBase
{
public:
    static constexpr double INTERVAL_MESSAGE = 600, INTERVAL_SENDHEART = 86400; // seconds

    std::array<Ref<UIPlayerInfo>, 2> playerInfo; // the player and the partner
    Ref<Button> btnSendHeart, btnMessage, btnTeleport, btnBreakup;
    Ref<Label> labelRemaintime; // until the next heart can be sent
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
    /// Asks whether to part now: the partner wants it, or does not object to it.
    void RequestBreakup();
    void ShowWaiting();

    Couple::CoupleInfo& own() const { return playerInfo[0]->coupleInfo; }
    Couple::CoupleInfo& partner() const { return playerInfo[1]->coupleInfo; }

    bool hasAsked_ = false; // whether to part, since the page has opened
};
