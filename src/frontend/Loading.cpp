#include "frontend/Loading.h"

#include "assets/ResourceManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Random.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Lobby/Loading.prefab", Loading)
} // namespace

void Loading::OnOpen()
{
    NGUIBehaviour::OnOpen();
    if (object()->childCount() > 0 || m_List.empty()) return;
    const std::string& path = m_List[static_cast<size_t>(Random::range(0, static_cast<int>(m_List.size())))];
    const auto picture = ResourceManager::instance()->Load<ObjectTemplate>(path);
    if (!picture) return;
    picture->make(object());
    object()->setPosition({0, 0, -1000});
}

void Loading::OnClose(bool bBack)
{
    UICommon::DestroyAllChild(object());
    NGUIBehaviour::OnClose(bBack);
}
