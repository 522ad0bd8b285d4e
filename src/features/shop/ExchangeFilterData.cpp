#include "features/shop/ExchangeFilterData.h"

#include "assets/ResourceManager.h"
#include "engine/Asset.h"
#include "engine/ContentLimits.h"
#include "engine/Guard.h"
#include "engine/Json.h"
#include "engine/Localization.h"

#include <algorithm>
#include <sstream>

using FolderData = ExchangeFilterData::FolderData;

namespace
{
std::vector<std::string> split(const std::string& text, char separator)
{
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
    return parts;
}

void translate(FolderData& folder)
{
    folder.filterName = Localization::text(folder.filterName);
    folder.folderName = Localization::text(folder.folderName);
    for (const auto& child : folder.listChilds) translate(*child);
}

void followChoice(Held<FolderData> folder, const ExchangeFilterData::FolderAction& action)
{
    for (int32_t depth = 0;; ++depth) {
        action(depth, folder);
        if (folder->listChilds.empty()) return;
        folder = folder->listChilds.at(static_cast<size_t>(folder->selectChild()));
    }
}
} // namespace

void FolderData::setSelectChild(int32_t index)
{
    selected_ = index;
    for (const auto& child : listChilds) child->setSelectChild(0);
}

Held<FolderData> ExchangeFilterData::CreateChild(const Held<FolderData>& folder, const std::vector<std::string>& path,
                                                 size_t depth)
{
    if (depth + 1 >= path.size()) return folder;
    auto& children = folder->listChilds;
    const std::string& name = path[depth + 1];
    auto child = std::ranges::find_if(children, [&](const auto& it) { return it->folderName == name; });
    if (child == children.end()) {
        child = children.insert(child, std::make_shared<FolderData>());
        (*child)->folderName = name;
    }
    return CreateChild(*child, path, depth + 1);
}

void ExchangeFilterData::Load()
{
    root = std::make_shared<FolderData>();
    root->folderName = "data";
    const auto file = ResourceManager::instance()->Load<TextAsset>("_ExtraBundles/ExchangeFilter.txt");
    if (!file) return;
    for (const std::string& line : split(file->bytes, '\n')) {
        const auto fields = split(line, '|');
        if (fields.size() != 3) continue;
        Guard("a filter of the exchange", [&] {
            const auto path = split(fields[0], '/');
            if (path.size() > ContentLimits::deepestFilter) throw std::runtime_error("it lies too deep");
            const auto values = fromJson<std::vector<FolderData::FilterData>>(Json::parse(fields[2]));
            const auto folder = CreateChild(root, path, 0);
            folder->filterName = fields[1];
            folder->listFilterData = values;
        });
    }
    translate(*root);
}

void ExchangeFilterData::Clear()
{
    if (!root) return;
    for (const auto& tree : root->listChilds) tree->setSelectChild(0);
}

void ExchangeFilterData::RecursiveSelect(const FolderAction& actionFilter, const FolderAction& actionSort)
{
    if (!root) return;
    const auto& trees = root->listChilds;
    if (!trees.empty()) followChoice(trees[0], actionFilter);
    if (trees.size() > 1) followChoice(trees[1], actionSort);
}

std::array<std::vector<int32_t>, 6> ExchangeFilterData::SelectFilter()
{
    std::array<std::vector<int32_t>, 6> lists;
    const auto addValues = [&](int32_t, const Held<FolderData>& folder) {
        for (const auto& [type, datas] : folder->listFilterData)
            if (type >= 1 && type <= 6) lists[type - 1].insert(lists[type - 1].end(), datas.begin(), datas.end());
    };
    const auto addOrder = [&](int32_t depth, const Held<FolderData>& folder) {
        if (depth == 0) lists.back().push_back(folder->selectChild());
    };
    RecursiveSelect(addValues, addOrder);
    return lists;
}
