#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Menu with buttons for the friend list, the mentoring window and the couple window.
class InterFriendList : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<Button> btnFriend, btnTeacher, btnCouple;

    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(uiTitlebar, btnFriend, btnTeacher, btnCouple)
    LAYOUT_HANDLERS(On(btnFriend, OnFriend), On(btnTeacher, OnTeacher), On(btnCouple, OnCouple))

protected:
    void started() override;

private:
    void OnFriend();
    void OnTeacher();
    void OnCouple();
};
