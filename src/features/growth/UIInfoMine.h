/*
 * Holds the widgets of a character panel, the methods that fill them and the handlers of its
 * buttons. The public update methods each take one portion of a packet, and the private ones each
 * fill one section of the overview. The handlers are thin: they either pass a window type to Open
 * or share ShowPage. Fields and handlers are also listed in the LAYOUT macros, so a new one
 * belongs in both places.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/GrowthBar.h"
#include "ui/NameValue.h"
#include "ui/NGType.h"
#include "ui/UIInternalBase.h"

// A forward declaration is enough, since the type appears here only by reference. Code that reads
// its members needs the full definition.
struct _CHARACTER_INFO;

/// Panel of the player's battle power, growth and statistics, with buttons that open related windows.
class UIInfoMine : public UIInternalBase
{
public:
    /// Requests the character's growth and statistics from the server, and updates the panel on success.
    void UpdateData();
    // The panel has no field for the packet, so a later refresh needs a new one.
    void UpdateBaseTab(const _CHARACTER_INFO& info);
    void UpdateGrowthBar(const _CHARACTER_INFO& info);
    // The highest index read is 11, so gameLog must hold at least 12 elements.
    void UpdateGameReport(std::span<const int32_t> gameLog);
    /// Returns the colour for a rank of battle power.
    static Color GradeColor(int32_t grade);

    // ---- Widget handlers
    void OnOpenReceiving() { Open(NGType::Receiving); }
    void OnOpenAchievement() { Open(NGType::Achievement); }
    void OnOpenArena() { Open(NGType::ArenaList); }
    void OnOpenSkillList() { Open(NGType::SkillList); }
    void OnOpenConstellation() { Open(NGType::Constellation); }
    void OnOpenPetBook() { Open(NGType::PetBook); }
    void OnOpenInventory() { Open(NGType::Inventory); }
    void OnOpenItemUpgrade() { Open(NGType::ItemUpgrade); }
    void OnOpenMonsterBook() { Open(NGType::MonsterBook); }
    // The page handlers do not tell ShowPage which page was chosen, because resetting the scroll
    // position and the layout is the same for each.
    void OnCharGrowth() { ShowPage(); }
    void OnItemAchievement() { ShowPage(); }
    void OnChallengeAchievement() { ShowPage(); }

    // ---- Overview
    Opt<Sprite> spritePowerBaseTab, spritePowerGrowthTab; // rank of the battle power
    Opt<Label> labelCurPower, labelBasePower;
    // Gets its atlas in Opening and loses it in Closing. Players outside a guild see a default
    // icon.
    Opt<Sprite> spriteMunpa;
    Opt<Label> labelMunpaName;
    // Disabled once there is no next grade to receive.
    Ref<Button> btnReceiving;
    Opt<Label> labelReceiving;
    Opt<Sprite> spriteAchievement;
    Opt<Label> labelAchievement;
    Opt<Sprite> spriteArena;
    // labelArenaRank shows the ranking with the league in brackets, or a dash without a ranking.
    Opt<Label> labelArena, labelArenaRank;

    // ---- Growth
    Ref<UIScrollView> scrollViewGrowth;
    Ref<Table> tableGrowth;
    // The three groups of bars follow CharacterPoint, ItemPoint and ChallengePoint of the packet.
    // Two names differ from their values: spriteGrowthPoint shows the level part and
    // spritePropertyPoint the stones.
    Ref<GrowthBar> spriteCharPoint, spriteSkillPoint, spriteConstellationPoint, spritePetPoint;
    Ref<GrowthBar> spriteItemPoint, spriteEquipPoint, spriteGrowthPoint, spriteEnchantPoint, spritePropertyPoint,
        spriteWingPoint;
    Ref<GrowthBar> spriteChallengePoint, spriteMonsterBookPoint, spriteAchievementPoint, spriteArenaPoint;

    // The size of this array also sets how many entries UpdateGameReport reads.
    std::array<Ref<NameValue>, 11> gameReport; // statistics, by eGAME_LOG from 1

    LAYOUT_FIELDS(spritePowerBaseTab, spritePowerGrowthTab, labelCurPower, labelBasePower, spriteMunpa, labelMunpaName,
                  btnReceiving, labelReceiving, spriteAchievement, labelAchievement, spriteArena, labelArena,
                  labelArenaRank, scrollViewGrowth, tableGrowth, spriteCharPoint, spriteSkillPoint,
                  spriteConstellationPoint, spritePetPoint, spriteItemPoint, spriteEquipPoint, spriteGrowthPoint,
                  spriteEnchantPoint, spritePropertyPoint, spriteWingPoint, spriteChallengePoint,
                  spriteMonsterBookPoint, spriteAchievementPoint, spriteArenaPoint, gameReport)
    LAYOUT_HANDLERS(OnOpenReceiving, OnOpenAchievement, OnOpenArena, OnOpenSkillList, OnOpenConstellation,
                    OnOpenPetBook, OnOpenInventory, OnOpenItemUpgrade, OnOpenMonsterBook, OnCharGrowth,
                    OnItemAchievement, OnChallengeAchievement)

protected:
    void Opening() override;
    void Closing() override;

private:
    void UpdatePower(const _CHARACTER_INFO& info);
    // Changes nothing while there is no own character or its info is not set.
    void UpdataMunpa();
    void UpdateReceiving();
    void UpdateAchievement();
    void UpdateArena();
    // Forwards to open, which differs only in the case of its first letter. Calling Open from
    // within it would recurse without end.
    void Open(NGType ngType);
    void ShowPage();
};
