#pragma once

#include "engine/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "ui/NGUIBehaviour.h"

/// The own character has died, or a dungeon has ended: how shall it go on? It stays until the server has answered. The small
/// chat is in reach below it, and as long as the player writes there, it makes room. Its time runs on.
class InterRevive : public NGUIBehaviour
{
public:
    enum Kind : int32_t {
        Death,
        Murder,
        PartyDungeon,
        TimeOver,
        SomeTimeLeft,
        NoTimeLeft,
        FactionDungeon,
        Cleared,
        Boss,
        GuildBattle
    };

    inline static int32_t RateOffset = 0;     // how much experience that has cost, in percent of a level; below 0
    inline static bool bExpDropGuard = false; // an aura has saved it
    /// The own character, who was missing so much health, has lost so much more, to a spell on red ground or to an ordinary
    /// blow, and has so much left.
    static void Wounded(float missing, int32_t lost, int32_t left, bool isRedGround);

    Ref<Panel> panelShade; // below the small chat
    Ref<Sprite> frame;     // around the texts, and the button below them
    Ref<Label> _labelTitle, _labelText1, _labelText2;
    Ref<Button> _btnStronger;     // opens the page that makes the character stronger
    Ref<Button> _btnChargeRevive; // on the spot
    Ref<Label> _labelruby;        // what that costs
    Ref<Button> _btnRevive, _btnExit;
    Ref<Label> _labelCount; // seconds

    using NGUIBehaviour::OnOpen;
    /// `timer`: seconds until it goes on by itself, or 0.
    void OnOpen(Kind nType, const std::string& message, float timer);
    /// Only for "close": the back key leads nowhere.
    void OnClose(bool bBack) override;

    void OnStronger();
    void OnChargeRevive();
    void OnRevive();

    /// It shows, or will when the player has written.
    bool IsAsking() const { return IsOpened() || comesBack_; }

    LAYOUT_FIELDS(panelShade, frame, _labelTitle, _labelText1, _labelText2, _btnStronger, _btnChargeRevive, _labelruby,
                  _btnRevive, _btnExit, _labelCount)
    LAYOUT_HANDLERS(On(_btnStronger, OnStronger), On(_btnChargeRevive, OnChargeRevive), On(_btnRevive, OnRevive),
                    On(_btnExit, OnRevive))

protected:
    void updated() override;
    void disabled() override;

private:
    static std::string Tip();
    void ShowWayToStrength(Kind nType);
    void FitFrame();
    void SetData(Kind nType, const std::string& message, const std::string& message2);
    void ShowWayBack();
    void RubyCheck();
    void ShowCaptions();
    void Show();
    void WaitForWriter();
    Task ComeBack(float left);

    float remainTime = 0; // 0: it waits
    Kind kind_{};
    std::string exitText, reviveText;
    int32_t lostRate_ = 0; // what it has said of RateOffset
    NGType page_{};        // where the character becomes stronger
    TaskHandle comesBack_;
};
