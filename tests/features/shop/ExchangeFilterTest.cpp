/*
 * Checks how the tree of exchange filters is built from asset text, and how the folders selected
 * in it are merged into six lists of numbers for a search. The tests share the static root of
 * ExchangeFilterData, so each one builds or loads its own tree before it checks anything.
 */
#include "features/shop/ExchangeFilterData.h"

#include "engine/App.h"
#include "engine/Asset.h"
#include "engine/Localization.h"

#include <gtest/gtest.h>

using FolderData = ExchangeFilterData::FolderData;

namespace
{
Held<FolderData> add(const std::vector<std::string>& path, std::vector<FolderData::FilterData> values = {})
{
    const auto folder = ExchangeFilterData::CreateChild(ExchangeFilterData::root, path, 0);
    folder->listFilterData = std::move(values);
    return folder;
}
} // namespace

TEST(ExchangeFilterTest, IgnoresTooDeepFolders)
{
    // A path of a million levels, which has to be skipped while the short line before it still
    // loads.
    std::string deep = "data";
    for (int i = 0; i < 1'000'000; ++i) deep += "/d";
    Assets::setFiles([&](const std::string&) { return "data/Kind|Kind|[]\n" + deep + "|x|[]\n"; });
    ExchangeFilterData::Load();
    Assets::setFiles(nullptr);
    ASSERT_EQ(ExchangeFilterData::root->listChilds.size(), 1);
    EXPECT_EQ(ExchangeFilterData::root->listChilds[0]->folderName, "Kind");
}

TEST(ExchangeFilterTest, CombinesFiltersOfSelectedPath)
{
    ExchangeFilterData::root = nullptr;
    EXPECT_TRUE(ExchangeFilterData::SelectFilter()[5].empty());
    ExchangeFilterData::root = std::make_shared<FolderData>();
    EXPECT_TRUE(ExchangeFilterData::SelectFilter()[5].empty());

    // First and Deep are added before the folders above them, because creating a parent later must
    // keep the children it already has.
    add({"data", "A", "First"});
    const auto deep = add({"data", "A", "B", "Deep"});
    // The first number of a pair picks the list, counted from 1: {3, {7}} puts 7 into the third
    // list. 9 is beyond the six lists and must be ignored.
    const auto b = add({"data", "A", "B"}, {{1, {5}}, {3, {7}}, {9, {1}}});
    const auto a = add({"data", "A"}, {{1, {3, 4}}});
    EXPECT_EQ(b->listChilds, std::vector{deep}) << "existing folder is kept";
    add({"data", "Order", "Low"});
    const auto order = add({"data", "Order"});
    add({"data", "Order", "High"});
    a->setSelectChild(1);
    order->setSelectChild(1);
    using Lists = std::array<std::vector<int32_t>, 6>;
    EXPECT_EQ(ExchangeFilterData::SelectFilter(), (Lists{{{3, 4, 5}, {}, {7}, {}, {}, {1}}}));

    b->setSelectChild(1);
    // Once A selects another child, B has to be back at 0.
    a->setSelectChild(0);
    EXPECT_EQ(b->selectChild(), 0);
    ExchangeFilterData::Clear();
    EXPECT_EQ(ExchangeFilterData::SelectFilter(), (Lists{{{3, 4}, {}, {}, {}, {}, {0}}}));
}

TEST(ExchangeFilterTest, EveryFilterHasTextsInBothLanguages)
{
    Localization::load(App::contentPath() / "texts");
    ExchangeFilterData::Load();
    ASSERT_EQ(ExchangeFilterData::root->listChilds.size(), 2u);
    // A text that starts with its key prefix was not translated.
    const std::function<void(const FolderData&)> check = [&](const FolderData& folder) {
        for (const std::string& text : {folder.folderName, folder.filterName})
            EXPECT_TRUE(!text.empty() && !text.starts_with("ExchangeFilter.")) << text;
        for (const auto& child : folder.listChilds) check(*child);
    };
    for (const char* language : {"en", "zh-TW"}) {
        Localization::setLanguage(language);
        ExchangeFilterData::Load();
        check(*ExchangeFilterData::root);
    }
}
