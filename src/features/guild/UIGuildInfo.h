#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "features/guild/UIGuildMenu2.h"
#include "features/guild/UIGuildMenu7.h"
#include "features/guild/UIGuildMenu8.h"
#include "features/guild/UIGuildMenu9.h"

/// The first page of a guild: what it is, and all that it has for its members.
class UIGuildInfo : public UIInternalBase
{
public:
    Ref<Sprite> imgMark, imgSiege, imgGuild;
    Ref<Label> labelGuildName, labelName, labelMemberCount, labelGuildRank, labelGuildPower, labelGradePer, labelGrade,
        labelPoint, labelGold, labelTime2, labelNotice, labelAgitLevel;
    Ref<ProgressBar> sliderGrade, sliderPoint, sliderGold;
    Ref<Button> btnPoint, btnGold, btnCheck, btnWin, btnDeath, btnShop, btnInven, btnMng;
    Ref<Grid> uiTableBtn; // has them
    Ref<UIGuildMenu2> _popupMng;
    Ref<UIGuildMenu7> _popupPoint;
    Ref<UIGuildMenu8> _popupGold;
    Ref<UIGuildMenu9> _popupManor;
    int32_t nAgitOpen = 0; // other than 0: the guild's manor can be entered

    /// When a guild has been loaded.
    void OnOpen() override;
    /// The player's record of the own guild, if that is the loaded one. The callback runs in any case.
    void ReqRefreshMunpa(Action callback = {});
    /// Takes points and gold from the player's record.
    void UpdateMunpaGold();
    /// By what the player has.
    void ShowWhatCanBeGiven();
    /// Loads the own guild, and shows it anew.
    void UpdateData();
    /// The own guild has a manor.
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
