/*
 * Fills the screen with one random picture on opening and destroys it on closing, so that the next
 * opening chooses anew.
 */
#include "frontend/Loading.h"

#include "assets/ResourceManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Random.h"
#include "engine/ui/Panel.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Lobby/Loading.prefab", Loading)
} // namespace

void Loading::OnOpen()
{
    NGUIBehaviour::OnOpen();
    const auto shows = [](const Ref<GameObject>& picture) {
        return picture->isOn();
    }; // ignores pictures that are fading out
    // Opening again while a picture is on keeps it instead of stacking a second one.
    if (m_List.empty() || std::ranges::any_of(object()->children(), shows)) return;
    const std::string& path = m_List[static_cast<size_t>(Random::range(0, static_cast<int>(m_List.size())))];
    const auto picture = ResourceManager::instance()->Load<ObjectTemplate>(path);
    if (!picture) return;
    const int32_t depth = object()->get<Panel>()->depth();
    // Adds the screen's depth, which keeps the order of the picture's own panels: 100 and 2 give
    // 102.
    for (const auto& panel : picture->make(object())->getAllBelow<Panel>(true)) panel->setDepth(depth + panel->depth());
    object()->setPosition({0, 0, -1000});
}

void Loading::OnClose(bool bBack)
{
    UICommon::DestroyAllChild(object());
    NGUIBehaviour::OnClose(bBack);
}
