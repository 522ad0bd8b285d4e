#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "features/social/CoupleLeaderboard.h"
#include "ui/UIInternalBase.h"

/// List item of a possible partner.
class UICoupleItem : public UIInternalBase
{
public:
    uint32_t playerid = 0;
    using ClickButton = Callback<void(uint32_t playerid, Couple::Action)>;
    ClickButton retClickButton;

    Ref<Sprite> spriteFace;
    Opt<Label> labelNickname, labelFaction, labelLevel, labelJob, labelLasttime;
    Opt<Button> buttonRequest, buttonCancel, buttonAccept, buttonRefuse;

    void SetData(const Couple::CoupleData& data, Couple::Tab tab, ClickButton onClickButton);

    LAYOUT_FIELDS(spriteFace, labelNickname, labelFaction, labelLevel, labelJob, labelLasttime, buttonRequest,
                  buttonCancel, buttonAccept, buttonRefuse)
    LAYOUT_HANDLERS(On(buttonRequest, OnRequest), On(buttonCancel, OnCancel), On(buttonAccept, OnAccept),
                    On(buttonRefuse, OnRefuse))

private:
    void OnRequest() { retClickButton(playerid, Couple::Action::Request); }
    void OnCancel() { retClickButton(playerid, Couple::Action::Cancel); }
    void OnRefuse() { retClickButton(playerid, Couple::Action::Refuse); }
    void OnAccept();
};
