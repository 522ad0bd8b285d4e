#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "features/guild/UIGuildMenu2.h"
#include "features/guild/UIGuildMenu7.h"
#include "features/guild/UIGuildMenu8.h"
#include "features/guild/UIGuildMenu9.h"

/// First page of a guild: its data, and the actions for members.
class UIGuildInfo : public UIInternalBase
{
public:
    Ref<Sprite> imgMark, imgSiege, imgGuild;
    Ref<Label> labelGuildName, labelName, labelMemberCount, labelGuildRank, labelGuildPower, labelGradePer, labelGrade,
        labelPoint, labelGold, labelTime2, labelNotice, labelAgitLevel;
    Ref<ProgressBar> sliderGrade, sliderPoint, sliderGold;
    Ref<Button> btnPoint, btnGold, btnCheck, btnWin, btnDeath, btnShop, btnInven, btnMng;
    Ref<Grid> uiTableBtn; // parent of the buttons
    Ref<UIGuildMenu2> _popupMng;
    Ref<UIGuildMenu7> _popupPoint;
    Ref<UIGuildMenu8> _popupGold;
    Ref<UIGuildMenu9> _popupManor;
    int32_t nAgitOpen = 0; // nonzero: the manor can be entered

    /// Shows the loaded guild.
    void OnOpen() override;
    /// Requests the current data of the player's guild if the pages show that guild. Then runs `callback`, unless the player
    /// was removed from the guild.
    void ReqRefreshMunpa(Action callback = {});
    /// Shows the points and gold of the player's guild, as stored in `user().MunpaData`.
    void UpdateMunpaGold();
    /// Enables the donation buttons for merit and gold, each only if the player has any to donate.
    void ShowWhatCanBeGiven();
    /// Reloads and shows the own guild.
    void UpdateData();
    /// Shows the manor's level, and changes the text of the manor button. Called when the guild has a manor.
    void AgitOpen();

    LAYOUT_FIELDS(imgMark, imgSiege, imgGuild, labelGuildName, labelName, labelMemberCount, labelGuildRank,
                  labelGuildPower, labelGradePer, labelGrade, labelPoint, labelGold, labelTime2, labelNotice,
                  labelAgitLevel, sliderGrade, sliderPoint, sliderGold, uiTableBtn, btnPoint, btnGold, btnCheck, btnWin,
                  btnDeath, btnShop, btnInven, btnMng, _popupMng, _popupPoint, _popupGold, _popupManor)
    LAYOUT_HANDLERS(On(btnPoint, onPoint), On(btnGold, onGold), On(btnCheck, onCheck), On(btnWin, onPlace),
                    On(btnDeath, onDeath), On(btnShop, onShop), On(btnInven, onInven), On(btnMng, onMng))

private:
    void SetData();
    void ShowMunpaGold();
    void WithWhatIsGiven(Action open);
    void onPoint();
    void onGold();
    void onCheck();
    void onPlace();
    void onDeath();
    void onShop();
    void onInven();
    void onMng();
};
