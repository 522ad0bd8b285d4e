#pragma once

#include "engine/Fields.h"
#include "world/BaseCharBuildInfo.h"

/// Character in the character selection, with its data and its figure.
class SelectBuildChar : public BaseCharBuildInfo
{
public:
    struct item
    {
        int32_t itemid = 0, serial = 0, enchant = 0;

        FIELDS(itemid, serial, enchant)
    };
    using Serials = std::array<int32_t, 10>;

    SelectBuildChar();

    uint32_t playerid = 0;
    uint8_t facestyle = 0, hairstyle = 0, haircolor = 0, voicestyle = 0;
    int32_t level = 0;
    int32_t deckpreset = 0; // index of the worn preset; the arrays contain serials of items, 0: none
    Serials equipitem0{}, equipitem1{}, equipitem2{};
    Hidden equipcostume0{}, equipcostume1{}, equipcostume2{};
    Hidden hidecostume0{}, hidecostume1{}, hidecostume2{};
    int32_t battlepower = 0, physicaloffence = 0, physicaldefence = 0, magicaloffence = 0, magicaldefence = 0,
            healthpoint = 0, manapoint = 0;
    float playereffect = 0; // percent
    std::vector<item> items;

    /// Sets the visible equipment before the figure is built: that of the selected preset, or the starting equipment if `items`
    /// is empty.
    void SetEquipItem();
    void SetActive(bool on);

    FIELDS(playerid, nickname, (wclass, "class"), gender, faction, grade, facestyle, hairstyle, haircolor, voicestyle,
           level, deckpreset, equipitem0, equipitem1, equipitem2, equipcostume0, equipcostume1, equipcostume2,
           hidecostume0, hidecostume1, hidecostume2, battlepower, physicaloffence, physicaldefence, magicaloffence,
           magicaldefence, healthpoint, manapoint, playereffect, items)

private:
    void SetStartEquip();
    /// Returns the item with this serial; null if there is none.
    const item* GetCurItem(int32_t serial) const;
};
