#pragma once

#include "engine/ui/Texture.h"
#include "engine/ui/Toggle.h"
#include "features/growth/UITreasureInfo.h"
#include "packets/PacketListener.h"
#include "ui/IconSlot.h"
#include "ui/SkillSlot.h"

struct _TABLE_GIBO;

/// List page of the treasures window: a tab for each of the eight treasures, the details of the selected one, and buttons to
/// its upgrades.
class UITreasure : public UIInternalBase
{
public:
    // ---- Selected treasure
    int32_t treasureType = 0;         // 1 to 8; 0: none selected yet
    Held<_GIBO_DATA> giboData;        // player's record; null: not owned
    const _TABLE_GIBO* tbl = nullptr; // its table row

    /// Updates the page from the player's record.
    void UpdateData();
    /// Selects a treasure, 1 to 8.
    void UpdateTab(int32_t type);

    std::array<Ref<Toggle>, 8> toggleType;
    Ref<Texture> texture;
    Ref<GameObject> goInfo; // only for an owned treasure
    Ref<SkillSlot> skillSlot;
    std::array<Ref<IconSlot>, 4> stoneSlots;
    std::array<Ref<Button>, 2> buttonEnable; // for an active treasure, for an inactive one
    Ref<UITreasureInfo> uiTreasureInfo;

    void OnType0() { ChooseType(1); }
    void OnType1() { ChooseType(2); }
    void OnType2() { ChooseType(3); }
    void OnType3() { ChooseType(4); }
    void OnType4() { ChooseType(5); }
    void OnType5() { ChooseType(6); }
    void OnType6() { ChooseType(7); }
    void OnType7() { ChooseType(8); }
    void OnMenuLevelUp();
    void OnMenuEnchnat();
    void OnMenuStone();
    void OnMenuAwaken();
    void OnMenuQuest();
    void OnGiboEnable();
    void OnGiboDisable();

    LAYOUT_FIELDS(toggleType, texture, goInfo, skillSlot, stoneSlots, buttonEnable, uiTreasureInfo)
    LAYOUT_HANDLERS(On(toggleType, OnType0, OnType1, OnType2, OnType3, OnType4, OnType5, OnType6, OnType7),
                    On(buttonEnable, OnGiboDisable, OnGiboEnable), OnMenuLevelUp, OnMenuEnchnat, OnMenuStone,
                    OnMenuAwaken, OnMenuQuest)

    // ---- Helpers for other panels
    /// Returns the large picture of a treasure type.
    static Held<Picture> PictureOf(int32_t type);
    /// Shows the sockets of a treasure with their stones in `slots`. Hides the slots beyond the number of sockets.
    static void ShowSockets(std::span<const Ref<IconSlot>> slots, const Held<_GIBO_DATA>& treasure);

protected:
    void started() override;

private:
    void ChooseType(int32_t type);
    void OpenUpgrade(int32_t menu);
    template <class Reply> PacketListener<Reply> OnSwitched();
};
LAYOUT_COMPILED_ONCE(UITreasure)
