#pragma once

#include "engine/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "ui/NGUIBehaviour.h"

/// Dialog after the own character's death or the end of a dungeon. Hides while the player types in the chat, but its timer
/// continues.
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

    inline static int32_t RateOffset = 0;     // lost experience in percent of a level; negative
    inline static bool bExpDropGuard = false; // an aura has prevented the loss of experience
    /// Records damage to the own character, on which the tip in the dialog depends. `missing`: health missing before the
    /// damage, `lost`: health lost, `left`: remaining health, `isRedGround`: whether the damage comes from a telegraphed area.
    static void Wounded(float missing, int32_t lost, int32_t left, bool isRedGround);

    Ref<Panel> panelShade; // below the chat panel
    Ref<Sprite> frame;     // frame around the texts and btnStronger
    Ref<Label> _labelTitle, _labelText1, _labelText2;
    Ref<Button> _btnStronger;     // opens a window for improving the character
    Ref<Button> _btnChargeRevive; // revives on the spot
    Ref<Label> _labelruby;        // price of reviving on the spot
    Ref<Button> _btnRevive, _btnExit;
    Ref<Label> _labelCount; // remaining seconds

    using NGUIBehaviour::OnOpen;
    /// Opens the dialog. `timer`: seconds until the character automatically revives or leaves the dungeon; 0: no limit.
    void OnOpen(Kind nType, const std::string& message, float timer);
    /// Closes the dialog. Does nothing for the back key (`bBack`).
    void OnClose(bool bBack) override;

    void OnStronger();
    void OnChargeRevive();
    void OnRevive();

    /// Whether the dialog is open, or waits for the player to finish typing.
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

    float remainTime = 0; // 0: no timer
    Kind kind_{};
    std::string exitText, reviveText;
    int32_t lostRate_ = 0; // value of RateOffset that the dialog shows
    NGType page_{};        // window that _btnStronger opens
    TaskHandle comesBack_;
};
