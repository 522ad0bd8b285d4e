/*
 * Searches the object trees of all scenes for a tag.
 */
#include "core/TagManager.h"

#include "engine/Scene.h"

namespace
{
// Depth first: a parent comes before its children in `found`, and the children of a match are
// searched too.
void collect(const Ref<GameObject>& object, const std::string& tag, std::vector<Ref<GameObject>>& found)
{
    if (object->tag == tag) found.push_back(object);
    for (const auto& child : object->children()) collect(child, tag, found);
}
} // namespace

std::vector<Ref<GameObject>> TagManager::Find(const std::string& tag)
{
    std::vector<Ref<GameObject>> found;
    for (const auto& scene : Scenes::all())
        for (const auto& root : scene->roots()) collect(root, tag, found);
    return found;
}
