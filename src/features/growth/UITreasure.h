#pragma once

#include "engine/ui/Texture.h"
#include "engine/ui/Toggle.h"
#include "features/growth/UITreasureInfo.h"
#include "packets/PacketListener.h"
#include "ui/IconSlot.h"
#include "ui/SkillSlot.h"

struct _TABLE_GIBO;

/// The eight treasures: what the chosen one is and does, and the ways to improve it.
class UITreasure : public UIInternalBase
{
public:
    // ---- What shows
    int32_t treasureType = 0;         // 1 to 8; 0 until the player chooses one
    Held<_GIBO_DATA> giboData;        // the player's own record; none: he lacks this treasure
    const _TABLE_GIBO* tbl = nullptr; // its row

    /// All of it, from the present records.
    void UpdateData();
    /// From 1 to 8.
    void UpdateTab(int32_t type);

    std::array<Ref<Toggle>, 8> toggleType;
    Ref<Texture> texture;
    Ref<GameObject> goInfo; // only for a treasure that the player has
    Ref<SkillSlot> skillSlot;
    std::array<Ref<IconSlot>, 4> stoneSlots;
    std::array<Ref<Button>, 2> buttonEnable; // while it is on; while it is off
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

    // ---- For whoever shows a treasure
    /// The large picture of a type.
    static Held<Picture> PictureOf(int32_t type);
    /// Shows its sockets with what is in them, and hides the other slots.
    static void ShowSockets(std::span<const Ref<IconSlot>> slots, const Held<_GIBO_DATA>& treasure);

protected:
    void started() override;

private:
    void ChooseType(int32_t type);
    void OpenUpgrade(int32_t menu);
    template <class Reply> PacketListener<Reply> OnSwitched();
};
LAYOUT_COMPILED_ONCE(UITreasure)
