#pragma once

#include "engine/Layout.h"

/// Buttons of the field that lead to nothing yet for a newcomer: they show from when a content of tb_mobile_content_limit
/// is open to him, or a lesson points to them. On a host without such a row they are there from the start. A layout says
/// so, of one button or of what stands around it:
///
///     "skills": {"type": "Button", "components": {"ComesLater": {"content": 1}}}
class ComesLater : public Component
{
public:
    int32_t content = 0;
    /// From now on it is there.
    void Come();

    LAYOUT_FIELDS(content)

protected:
    void created() override;

private:
    void Check();

    bool hasCome_ = false;
};
