#pragma once

#include "engine/Fields.h"
#include "features/shop/ExchangeOffers.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

/// What the exchange can be searched for: a tree of kinds, of which the player chooses one at each level, and the orders
/// of what is found. A file describes both; the choice is kept in the tree.
class ExchangeFilterData : public ExchangeOffers
{
public:
    struct FolderData
    {
        struct FilterData
        {
            int32_t type = 0; // from 1: to which list of SelectFilter these belong
            std::vector<int32_t> datas;

            FIELDS(type, datas)
        };

        std::string folderName; // what one chooses; in the file, a term
        std::string filterName; // among what one chooses here; likewise
        std::vector<FilterData> listFilterData;
        std::vector<Held<FolderData>> listChilds;

        int32_t selectChild() const { return selected_; }
        /// Below it, everything begins with the first again.
        void setSelectChild(int32_t index);

    private:
        int32_t selected_ = 0;
    };
    using FolderAction = std::function<void(int32_t depth, const Held<FolderData>& folder)>;

    static void Load();
    static void Clear(); // the choice
    /// Along what is chosen: of the kinds, and of the orders.
    static void RecursiveSelect(const FolderAction& actionFilter, const FolderAction& actionSort);
    /// All values along what is chosen, by their types. The last one has the order, too.
    static std::array<std::vector<int32_t>, 6> SelectFilter();
    static Held<FolderData> CreateChild(const Held<FolderData>& folder, const std::vector<std::string>& path,
                                        size_t depth);

    inline static Held<FolderData> root; // its first child has the kinds, the second one the orders
};
