#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

struct _ITEM_DATA;
struct _TABLE_ITEM;
struct _USER_DATA;

/// What the exchange can be searched for: a tree of kinds, of which the player chooses one at each level, and the orders
/// of what is found. A file describes both; the choice is kept in the tree.
class ExchangeFilterData
{
public:
    /// An offer, as the web API of the game server has it.
    struct AuctionData
    {
        int32_t auctionid = 0;
        eAUCTION_STATE auctionstate{};
        int32_t playerid = 0; // who sells it
        int32_t itemid = 0;
        int32_t sellprice = 0; // of one, in gold
        int32_t sellcount = 0; // so many are left
        int32_t buycount = 0;  // so many have been bought
        int32_t itemtype = 0, faction = 0, wclass = 0, gender = 0, grade = 0;
        int32_t serial = 0;
        std::vector<int32_t> random; // what chance has given it
        DateTime registtime, expiretime, finishtime;

        FIELDS(auctionid, auctionstate, playerid, itemid, sellprice, sellcount, buycount, itemtype, faction,
               (wclass, "class"), gender, grade, serial, random, registtime, expiretime, finishtime)
    };
    using Auctions = std::vector<Held<AuctionData>>;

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

    /// Only what is as new can be offered, and has no end: a buyer would not see it.
    static bool ConditionAuction(const _ITEM_DATA* itemData);
    /// And only what can be traded, and nobody wears.
    static bool CanOffer(const _USER_DATA& user, const _ITEM_DATA& itemData, const _TABLE_ITEM& row);

    inline static Held<FolderData> root; // its first child has the kinds, the second one the orders
};
