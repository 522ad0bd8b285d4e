#pragma once

#include "engine/ui/Table.h"
#include "features/growth/StarCategory.h"
#include "features/growth/StarItem.h"
#include "ui/UIInternalBase.h"

struct _PACKET_RESPONSE_STAR_LEVEL_UP;

/// The constellations, the stars of one of them, and what they do for the player. He raises a star by one level, or goes
/// on until he stops it or cannot pay any more.
class UIConstellation : public UIInternalBase
{
public:
    MEMBER_ENUM(ContinueType, int32_t, None, Repeat, Loop) // the same star again, or the weakest one

    int32_t StarType = 0; // 0: blue, 1: red
    void UpdateData();
    /// The same stars as they are now.
    void Renew();

    std::array<Opt<GameObject>, 2> goStarTypeBG; // one for each type
    Ref<GameObject> tranData;                    // has the drawings of the constellations, by their places in the list
    Ref<Sprite> spriteImage;                     // the drawing that shows, below its stars
    Ref<Table> uiTable;
    Template<StarCategory> baseStarCategory;
    Template<StarItem> baseStarItem;
    Ref<Label> labelCategoryName;
    Ref<NameValue> nvCategoryLevel;
    std::array<Ref<NameValue>, 4> nvCategoryAbility;
    Ref<NameValue> nvSelStarLevel;
    std::array<Ref<NameValue>, 5> nvSelStarAbility;
    Ref<GameObject> goSelNextInfo; // what the next level takes
    Ref<Label> labelHighest;       // in its place when there is none
    Ref<Label> labelProbability, labelNeedPiece, labelNeedGold;
    Opt<Sprite> spriteStarType;
    Ref<Toggle> toggleRepeat, toggleLoop;
    Ref<Toggle> toggleContinueEnchantStar; // on while stars are being raised
    float delayEnchant = 2;                // how long that takes each time, in seconds

    std::array<Ref<StarCategory>, 12> arrayStarCategory;
    std::vector<Ref<StarItem>> listStarItem;
    Ref<StarCategory> curStarCategory; // the selected ones
    Ref<StarItem> curStarItem;
    ContinueType continueType = ContinueType::None;
    /// Whether the star can be raised: 0, or the item that is short, such as 2 for gold. -1: it cannot get any higher.
    int32_t conditionEnchantStar = 0;

    // ---- For toggles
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
    int32_t ConditionOf(int32_t starID) const; // see conditionEnchantStar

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

    int32_t raisedStar = 0; // also while the stars are made anew
};
