// Tests of the displayed names of classes, grades and abilities, and of banned words.

#include "../tables/MadeTables.h"
#include "net/protocol/records/Items.h"
#include "player/GameData.h"

namespace
{
// Each made text spells its own index, so an expected value such as "t106" shows which row a
// lookup has read.
class Display : public MadeTables
{
protected:
    /// Creates the text "t<index>" for each index in `ranges`. The ranges include both ends.
    void makeTexts(std::initializer_list<std::pair<int, int>> ranges)
    {
        std::string rows = "[tb_mobile_string]\ndwIndex | szText\n";
        for (auto [first, last] : ranges)
            for (int i = first; i <= last; ++i) rows += std::to_string(i) + " | t" + std::to_string(i) + "\n";
        makeAndOpen(rows);
    }
};
} // namespace

TEST_F(Display, FindsDisplayedNames)
{
    using G = GameData;
    // The ranges cover more than the names expected below. Ability 68 and slot 10 must therefore
    // give an empty text by their own rule. Ability names don't follow one offset: 41 reads 10042,
    // 42 reads 119 from another range, 43 reads 10043 and 62 jumps to 10115.
    makeTexts({{100, 160}, {280, 291}, {536, 536}, {10001, 10160}});
    const std::pair<std::string, std::string> names[] = {
        {G::GetClassName(eCLASS::CLASS_1), "t100"},
        {G::GetClassName(eCLASS::CLASS_7), "t106"},
        {G::GetClassName(eCLASS::CLASS_NONE), ""},
        {G::GetFactionName(eFACTION::FACTION_NONE), "t536"},
        {G::GetFactionName(eFACTION::FACTION_CHAOS), "t159"},
        {G::GetFactionName(eFACTION(3)), ""},
        {G::GetItemSlotName(eEQUIPTYPE(1)), "t280"},
        {G::GetItemSlotName(eEQUIPTYPE(8)), "t287"},
        {G::GetItemSlotName(eEQUIPTYPE(10)), ""},
        {G::GetItemSlotName(eEQUIPTYPE(11)), "t288"},
        {G::GetItemSlotName(eEQUIPTYPE(12)), "t290"},
        {G::GetItemSlotName(eEQUIPTYPE(13)), "t291"},
        {G::GetItemSlotName(eEQUIPTYPE(-1)), ""},
        {G::GetSourceName(eCLASS::CLASS_2, false), "S"},
        {G::GetSourceName(eCLASS::CLASS_6, false), "D"},
        {G::GetSourceName(eCLASS::CLASS_6, true), "K"},
        {G::GetSourceName(eCLASS::CLASS_7, false), "K"},
        {G::GetAbilityName(0), "t10001"},
        {G::GetAbilityName(41), "t10042"},
        {G::GetAbilityName(42), "t119"},
        {G::GetAbilityName(43), "t10043"},
        {G::GetAbilityName(61), "t10100"},
        {G::GetAbilityName(62), "t10115"},
        {G::GetAbilityName(68), ""},
        {G::GetAbilityName(95), "t10148"},
        {G::GetAbilityName(96), ""},
        {G::GetAbilityName(101), "t10154"},
        {G::GetAbilityName(110), ""},
        {G::GetAbilityValue(42, 12345.9f), "12,345"},
        {G::GetAbilityValue(0, 1500), "1,500"},
        {G::GetAbilityValue(28, 250), "2.5%"},
        {G::GetAbilityValue(28, 1550), "15.5%"},
    };
    // The index in the message tells which row of the list failed.
    for (size_t i = 0; i < std::size(names); ++i) EXPECT_EQ(names[i].first, names[i].second) << i;

    EXPECT_EQ(G::GradeColor(2), Color::rgb(0xA2DB47));
    // A grade outside the list gives the default colour. The same holds for the index -1 below,
    // which must not read memory before the first colour.
    EXPECT_EQ(G::GradeColor(99), Color());
    EXPECT_EQ(G::NpcGradeColor[5], (Color{0.859f, 0, 0}));
    EXPECT_EQ(G::NpcGradeColor[-1], Color());
    EXPECT_EQ(G::GetClassIcon(eGENDER::GENDER_FEMALE, eCLASS::CLASS_2), 59);
    EXPECT_EQ(G::GetClassIcon(eGENDER::GENDER_MALE, eCLASS::CLASS_7), 0);

    std::array<int32_t, +ePOINT::TOTAL_POINT> points{};
    points[+ePOINT::GOLD] = 500;
    points[+ePOINT::EXP] = 70;
    points[+ePOINT::HP] = 3;
    const auto items = G::GetPointItem(points);
    ASSERT_EQ(items.size(), 2u);
    // ID and count are packed into one number: item 1 with 70 gives 1070, item 2 with 500 gives
    // 2500. HP has a value too, but yields no item.
    EXPECT_EQ(items[0].nItemID * 1000 + items[0].nCount, 1070);
    EXPECT_EQ(items[1].nItemID * 1000 + items[1].nCount, 2500);
}

TEST_F(Display, DetectsAndMasksBannedWords)
{
    // The checks below fix the meaning of the columns: type 1 applies to names, 2 to texts and 3
    // to both, while the row with culture 1 is ignored. The row without a word must match nothing,
    // and "a(+" must be taken literally, not as a pattern.
    makeAndOpen("[tb_mobile_banned_word]\ndwID | szWord | dwType | dwCulture\n"
                "1 | Bad | 3 | 2\n2 | ba | 2 | 2\n3 | rude | 1 | 2\n4 | fine | 3 | 1\n5 |  | 3 | 2\n6 | a(+ | 2 | 2\n"
                "7 | ÄRGER | 2 | 2\n8 | bad | 3 | 2\n");
    GameData::InitBannedWord();
    // Loading twice must give the same results as loading once.
    GameData::InitBannedWord();
    EXPECT_TRUE(GameData::IsBannedName("xBADx"));
    EXPECT_TRUE(GameData::IsBannedName("Rude"));
    for (const char* name : {"Hero", "", "fine", "ba"}) EXPECT_FALSE(GameData::IsBannedName(name)) << name;

    EXPECT_EQ(GameData::GetBannedWord("so bad"), "bad");
    EXPECT_EQ(GameData::GetBannedWord("so good"), "");
    // The mask has one asterisk for each character, not for each byte: "Ärger" gets five, although
    // its first letter takes two bytes in UTF-8. In "Bat" just the part "Ba" is masked.
    const std::pair<const char*, const char*> texts[] = {
        {"Bad, so BAD! Bat.", "***, so ***! **t."},
        {"rude and fine", "rude and fine"},
        {"1 a(+ 2", "1 *** 2"},
        {"Nur Ärger, 愛", "Nur *****, 愛"},
        {"", ""},
    };
    for (auto [text, shown] : texts) EXPECT_EQ(GameData::ChangeBannedText(text), shown);
}
