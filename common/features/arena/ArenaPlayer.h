#pragma once

#include "engine/Fields.h"
#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "net/protocol/records/Items.h"

#include <cstdint>
#include <string>
#include <vector>

struct _CREATURE_PC;

/// Data of a character in replies of the web API, for example to "loadplayerinfoarena".
struct ArenaPlayer
{
    using Numbers = std::vector<int32_t>;
    static constexpr int32_t MYID = 1'000'001, TARGETID = 1'000'002; // entities of the single arena's fighters

    struct item
    {
        int32_t itemid = 0, serial = 0, enchant = 0, count = 0, exp = 0, level = 0, property = 0, propertyrate = 0;
        Numbers random;
        int32_t lock = 0, transcend = 0, date = 0, time = 0;
        Numbers stoneid, stonelevel, stoneexp, stonedate, stonetime; // one element for each socket

        item() = default;
        explicit item(const _ITEM_DATA& data);
        _ITEM_DATA GetItemData() const;

        FIELDS(itemid, serial, enchant, count, exp, level, property, propertyrate, random, lock, transcend, date, time,
               stoneid, stonelevel, stoneexp, stonedate, stonetime)
    };
    struct skill
    {
        int32_t skillid = 0;
        bool autolock = false; // not used by automatic combat

        FIELDS(skillid, autolock)
    };
    struct munpainfo
    {
        uint32_t munpaid = 0;
        UserText munpaname;
        std::string mark;

        FIELDS(munpaid, munpaname, mark)
    };
    struct titleinfo
    {
        int32_t titleid = 0;
        int32_t titlestate = 0; // 3: active title

        FIELDS(titleid, titlestate)
    };
    struct pet
    {
        int32_t petid = 0, level = 0, count = 0, state = 0;

        FIELDS(petid, level, count, state)
    };

    uint32_t playerid = 0;
    UserText nickname;
    int32_t faction = 0, wclass = 0, gender = 0, level = 0, grade = 0;
    int32_t hairstyle = 0, haircolor = 0, voicestyle = 0;
    Numbers point;              // indexed by ePOINT
    std::vector<float> ability; // indexed by eABILITY
    int32_t arenadeckpreset = 0;
    // By preset. Equipment is listed by serial.
    Numbers equipitem0 = Numbers(10), equipitem1 = equipitem0, equipitem2 = equipitem0;
    Numbers equipcostume0 = Numbers(3), equipcostume1 = equipcostume0, equipcostume2 = equipcostume0;
    Numbers hidecostume0 = Numbers(3), hidecostume1 = hidecostume0, hidecostume2 = hidecostume0;
    Numbers equipskill0 = Numbers(5), equipskill1 = equipskill0, equipskill2 = equipskill0;
    Numbers equippet0 = Numbers(2), equippet1 = equippet0, equippet2 = equippet0;
    Numbers equipcouple0, equipcouple1, equipcouple2;
    std::vector<item> items;
    std::vector<skill> skills;
    std::vector<munpainfo> munpa; // at most one
    std::vector<titleinfo> title;
    std::vector<pet> pets;
    std::string nicknamecolor, nicknamelinecolor;

    int32_t deckPreset = 0; // selected preset

    /// Selects the preset `arenadeckpreset` (equipment, skills and pet), and converts the character to a creature with full
    /// health.
    Held<_CREATURE_PC> GetCreatureInfo();
    /// Converts the character to a fighter in the single arena, and fills `skills`. The player's own character uses its current
    /// skills, not those of the arena preset.
    Held<_CREATURE_PC> GetCreatureInfo(int32_t sequenceid);
    /// Returns the item that the character wears in couple slot `index`, such as the ring of a couple. Null if there is none.
    /// All presets have the same couple items.
    Held<_ITEM_DATA> GetCoupleItem(size_t index) const;
    /// Returns the item with this serial; null if there is none.
    const item* GetCurItem(int32_t serial) const;
    // Values of the selected preset.
    Numbers GetCurEquipItem() const { return current(equipitem0, equipitem1, equipitem2); }
    Numbers GetCurEquipCostume() const { return current(equipcostume0, equipcostume1, equipcostume2); }
    Numbers GetCurHideCostume() const { return current(hidecostume0, hidecostume1, hidecostume2); }
    Numbers GetCurEquipSkill() const { return current(equipskill0, equipskill1, equipskill2); }
    Numbers GetCurEquipPet() const { return current(equippet0, equippet1, equippet2); }
    int32_t GetTitleID() const;

    FIELDS(playerid, nickname, faction, (wclass, "class"), gender, level, grade, hairstyle, haircolor, voicestyle,
           point, ability, arenadeckpreset, equipitem0, equipitem1, equipitem2, equipcostume0, equipcostume1,
           equipcostume2, hidecostume0, hidecostume1, hidecostume2, equipskill0, equipskill1, equipskill2, equippet0,
           equippet1, equippet2, equipcouple0, equipcouple1, equipcouple2, items, skills, munpa, title, pets,
           nicknamecolor, nicknamelinecolor)

private:
    /// Returns the value of the selected preset; empty for an invalid preset.
    Numbers current(const Numbers& first, const Numbers& second, const Numbers& third) const
    {
        return deckPreset == 0 ? first : deckPreset == 1 ? second : deckPreset == 2 ? third : Numbers();
    }
    void SetEquipItem(_CREATURE_PC& creature) const;
    void SetEquipSkill(bool isOwn);
    void SetSummonPet(_CREATURE_PC& creature) const;
};
