/*
 * Keeps the messages of a chat view and gives the container their heights.
 */
#include "features/social/UIChatLines.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIChatLines)
}

void UIChatLines::Show(ChatLines newLines)
{
    lines = std::move(newLines);
    const auto tops = std::make_shared<Tops>();
    float height = 0;
    for (const auto& line : lines) {
        // Heights of 20, 30 and 20 give the tops 0, 20 and 50.
        tops->push_back(height);
        height += static_cast<float>(heightOf(*line));
    }
    Clear();
    Resize(height, tops, true);
}

void UIChatLines::Forget(const ChatLines& old)
{
    if (old.empty()) return;
    forget(old, lines);
    // Removed lines shift the later ones, so all tops are computed again.
    Show(std::move(lines));
}

void UIChatLines::Add(const Held<ChatData>& line)
{
    lines.push_back(line);
    Clear();
    ResizeAddHeight(static_cast<float>(heightOf(*line)), true);
}
