/*
 * Tests field lists, named enums, fixed-size text and slots. The structs form a chain of bases
 * that is walked twice: by type at compile time, to add up sizes, and by value in a test, to
 * collect names and reset the fields.
 */
#include "engine/Fields.h"
#include "engine/Enum.h"
#include "engine/FixedText.h"
#include "engine/Slots.h"

#include <gtest/gtest.h>

namespace
{
ENUM(eShape, int32_t, NONE = -1, ROUND, SQUARE = 7, ALSO_SQUARE = SQUARE, eShape)

struct Base
{
    int32_t first = 1;
    FIELDS(first)
};
struct Middle : Base // without a field list
{
};
struct Derived : Middle
{
    int32_t nClass = 2;
    std::array<int16_t, 3> numbers{};

    // The pair gives the field an outside name that could not be a C++ identifier, since class is
    // a keyword.
    FIELDS((nClass, "class"), numbers)

    MEMBER_ENUM(State, int32_t, Start, Next)
};
struct Nothing
{
    FIELDS()
};

// Adds up the fields alone, without padding. For Derived that is 4 for first, 4 for nClass and 6
// for numbers: 14.
template <class T> constexpr size_t sizeOfFields()
{
    size_t size = 0;
    forEachFieldType<T>([&]<class Field>(const char*) { size += sizeof(Field); });
    return size;
}
static_assert(sizeOfFields<Derived>() == 14);
static_assert(sizeOfFields<Nothing>() == 0);
static_assert(+eShape::SQUARE == 7);
} // namespace

TEST(Fields, VisitsBasesFirstUnderOutsideNames)
{
    Derived object;
    std::string names;
    forEachField(object, [&](std::string name, auto& value) {
        names += name + " ";
        value = {};
    });
    EXPECT_EQ(names, "first class numbers ");
    EXPECT_EQ(object.first + object.nClass, 0);
}

TEST(Enum, ConvertsToAndFromNames)
{
    EXPECT_EQ(enumName(eShape::NONE), "NONE");
    EXPECT_EQ(enumName(static_cast<eShape>(99)), "99");
    EXPECT_EQ(enumValue<eShape>("eShape"), eShape::eShape);
    EXPECT_EQ(enumValue<eShape>("round"), std::nullopt);
    EXPECT_EQ(enumEntries<Derived::State>().size(), 2u);
}

TEST(FixedText, KeepsWholeCharactersAndReadsToTheFirstNul)
{
    // Two characters would fill all six bytes and leave no room for the NUL, so only one is kept.
    FixedText<6> text("한국어"); // three bytes for each character
    EXPECT_EQ(text, "한");
    text = "abc";
    EXPECT_EQ(text.data()[5], '\0');
    text.data()[1] = '\0';
    EXPECT_EQ(text, "a");
    std::fill_n(text.data(), 6, 'x'); // received without a NUL
    EXPECT_EQ(text.view().size(), 6u);
}

TEST(Slots, HoldersKeepTheirElementThroughSortingAndMerging)
{
    struct Item
    {
        int serial = 0, count = 0;
    };
    Slots<Item, 4> bag;
    for (int i = 0; i < 3; ++i) bag[i] = {3 - i, 10};
    Held<Item> held = bag.held(0);
    // The unused fourth slot has serial 0 and sorts first, so serial 3 moves from slot 0 to slot
    // 3.
    bag.sort([](const Item& a, const Item& b) { return a.serial < b.serial; });
    EXPECT_EQ(&bag[3], held.get());

    Slots<Item, 4> received;
    received[1] = {3, 11};
    received[2] = {9, 1};
    // Serial 3 is found again by its key: the held element moves to slot 1 and takes the new
    // count, instead of being replaced.
    bag.merge(received, [](const Item& item) { return item.serial; });
    EXPECT_EQ(&bag[1], held.get());
    EXPECT_EQ(held->count, 11);
    EXPECT_EQ(bag[2].serial, 9);

    Slots<Item, 4> copy = bag;
    copy[1].count = 5;
    EXPECT_EQ(held->count, 11);
}
