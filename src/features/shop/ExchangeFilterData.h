#pragma once

#include "engine/Fields.h"
#include "features/shop/ExchangeOffers.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

/// Search filters of the exchange (auction house): a tree of categories, with one choice at each level, and the sort
/// orders. Loaded from a file.
class ExchangeFilterData : public ExchangeOffers
{
public:
    struct FolderData
    {
        struct FilterData
        {
            int32_t type = 0; // list of SelectFilter, from 1
            std::vector<int32_t> datas;

            FIELDS(type, datas)
        };

        std::string folderName; // name of this choice; a localization key in the file
        std::string filterName; // title of the choices below; a localization key in the file
        std::vector<FilterData> listFilterData;
        std::vector<Held<FolderData>> listChilds;

        int32_t selectChild() const { return selected_; }
        /// Selects a child, and resets all levels below it.
        void setSelectChild(int32_t index);

    private:
        int32_t selected_ = 0;
    };
    using FolderAction = std::function<void(int32_t depth, const Held<FolderData>& folder)>;

    static void Load();
    static void Clear(); // resets all choices
    /// Calls `actionFilter` for each folder on the path to the selected category, and then `actionSort` for each folder on the
    /// path to the selected sort order. Both paths start at the top.
    static void RecursiveSelect(const FolderAction& actionFilter, const FolderAction& actionSort);
    /// Returns the filter values of the selected categories: one list for each filter type. The last list also contains the
    /// sort order.
    static std::array<std::vector<int32_t>, 6> SelectFilter();
    static Held<FolderData> CreateChild(const Held<FolderData>& folder, const std::vector<std::string>& path,
                                        size_t depth);

    inline static Held<FolderData> root; // children: categories, sort orders
};
