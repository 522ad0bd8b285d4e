#pragma once

#include "engine/ui/Table.h"
#include "features/growth/StarCategory.h"
#include "features/growth/StarItem.h"
#include "ui/UIInternalBase.h"

struct _PACKET_RESPONSE_STAR_LEVEL_UP;

/// Panel of the constellations, with the stars and abilities of the selected one. Levels up stars, in single or repeated
/// attempts.
class UIConstellation : public UIInternalBase
{
public:
    MEMBER_ENUM(ContinueType, int32_t, None, Repeat, Loop) // continue with the same star, or with the weakest

    int32_t StarType = 0; // 0 blue, 1 red
    void UpdateData();
    /// Updates the panel from the player's record. The selected constellation stays selected.
    void Renew();

    std::array<Opt<GameObject>, 2> goStarTypeBG; // by type
    Ref<GameObject> tranData;                    // children: drawings by constellation index
    Ref<Sprite> spriteImage;                     // drawing of the selected constellation
    Ref<Table> uiTable;
    Template<StarCategory> baseStarCategory;
    Template<StarItem> baseStarItem;
    Ref<Label> labelCategoryName;
    Ref<NameValue> nvCategoryLevel;
    std::array<Ref<NameValue>, 4> nvCategoryAbility;
    Ref<NameValue> nvSelStarLevel;
    std::array<Ref<NameValue>, 5> nvSelStarAbility;
    Ref<GameObject> goSelNextInfo; // costs of the next level
    Ref<Label> labelHighest;       // shown at the highest level instead
    Ref<Label> labelProbability, labelNeedPiece, labelNeedGold;
    Opt<Sprite> spriteStarType;
    Ref<Toggle> toggleRepeat, toggleLoop;
    Ref<Toggle> toggleContinueEnchantStar; // on while raising stars
    float delayEnchant = 2;                // duration of an attempt in seconds

    std::array<Ref<StarCategory>, 12> arrayStarCategory;
    std::vector<Ref<StarItem>> listStarItem;
    Ref<StarCategory> curStarCategory; // selected constellation and star
    Ref<StarItem> curStarItem;
    ContinueType continueType = ContinueType::None;
    /// Whether the selected star can be levelled up. 0: yes; -1: no, it has the highest level, or the player does not have it
    /// yet; otherwise: the id of a missing item (2: gold).
    int32_t conditionEnchantStar = 0;

    // ---- Widget handlers
    void OnClickName();
    void OnClickStar();
    void OnToggleRepeat();
    void OnToggleLoop();
    void OnToggleContinueEnchantStar();

    LAYOUT_FIELDS(goStarTypeBG, tranData, spriteImage, uiTable, baseStarCategory, baseStarItem, labelCategoryName,
                  nvCategoryLevel, nvCategoryAbility, nvSelStarLevel, nvSelStarAbility, goSelNextInfo, labelHighest,
                  labelProbability, labelNeedPiece, labelNeedGold, spriteStarType, toggleRepeat, toggleLoop,
                  toggleContinueEnchantStar, delayEnchant)
    LAYOUT_HANDLERS(On(toggleRepeat, OnToggleRepeat), On(toggleLoop, OnToggleLoop),
                    On(toggleContinueEnchantStar, OnToggleContinueEnchantStar))

protected:
    void created() override;
    void Closing() override;

private:
    void SetTable();
    void UpdateConstellation();
    void UpdateCategoryInfo(bool bAni);
    void UpdateStarInfo();
    void ShowCosts(const _TABLE_STAR::LevelData& next);
    bool HasPieces(const _TABLE_STAR::LevelData& next) const;
    int32_t ConditionOf(int32_t starID) const; // as conditionEnchantStar

    // ---- Raising stars
    void OnEnchantStar();
    void Send_ReqStarLevelUp();
    void OnReply(const _PACKET_RESPONSE_STAR_LEVEL_UP& reply);
    void OnFailed();
    void OnRaised(int32_t starID, bool categoryRose);
    void OnCategoryRose(int32_t categoryLevel);
    void ContinueEnchantStar();
    void ContinueLater();
    bool NextStar();
    void CancelEnchantStar();
    void CancelAfterRise();

    int32_t raisedStar = 0; // id; the widgets may be recreated meanwhile
};
